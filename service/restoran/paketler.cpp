// Orders that leave the house: delivery and take-away.
#include "restoran.h"

#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

static Alanlar musteri(const Is &is)
{
    const QString tur = is.c.veri["tur"] == "gelal"_L1 ? u"gelal"_s : u"paket"_s;
    const QString adres = metin(is.c, "adres", 400);
    if (tur == "paket"_L1 && adres.isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Paket servis için adres yazın."_s);
    return {{u"tur"_s, tur},
            {u"musteri_ad"_s, metin(is.c, "musteri_ad", 100)},
            {u"telefon"_s, metin(is.c, "telefon", 20)},
            {u"adres"_s, adres},
            {u"cari_id"_s, is.c.veri["cari_id"].toVariant()},
            {u"paket_not"_s, metin(is.c, "paket_not", 200)},
            {u"odeme_tercih"_s, is.c.veri["odeme_tercih"].toVariant()}};
}

// An order that has come before takes the data that came last: its answer was lost, and the user may have corrected it.
static Cevap paketYaz(const Is &is)
{
    const QString id = is.c.parca.isEmpty() ? gerekli(is.c, "id", 64, u"Sipariş"_s) : is.c.parca;
    Alanlar alanlar = musteri(is);
    if (!is.c.parca.isEmpty() || is.vt.tek("SELECT 1 FROM rst_adisyonlar WHERE id = ?", {id})) {
        if (bul(is.vt, "rst_adisyonlar", id).metin("tur") == "masa"_L1)
            throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Bu bir masa hesabı."_s);
        guncelle(is.vt, "rst_adisyonlar", id, alanlar);
    } else {
        const QString simdi = simdiStr();
        const int no =
            (*is.vt.tek("SELECT COALESCE(MAX(no), 0) + 1 FROM rst_adisyonlar WHERE acilis >= ?", {simdi.left(10)}))[0]
                .toInt();
        alanlar += Alanlar{{u"id"_s, id},
                           {u"no"_s, no},
                           {u"acilis"_s, simdi},
                           {u"garson"_s, is.kim.ad},
                           {u"paket_durum"_s, u"hazirlaniyor"_s}};
        ekle(is.vt, "rst_adisyonlar", alanlar);
    }
    return adisyon(is.vt, id);
}

QList<Uc> restoran::paketUclari()
{
    using enum Gerek;
    return {
        {"POST", u"restoran/paketler"_s, Uc::sirkete, uc<siparis, paketYaz>},
        {"PUT", u"restoran/paketler/*"_s, Uc::sirkete, uc<siparis, paketYaz>},
    };
}
