// The books between the devices and the service.
#include "servis.h"

using namespace Qt::StringLiterals;
using namespace servis;

// The error text in gonder() spells out the same 50, so the two have to change together.
static constexpr int enCokPaket = 50;
static constexpr int enCokKayit = 1000;

// A package that names records of another company was written for that one.
static bool baskasinin(Servis &servis, const Defter *defter, const QJsonObject &paket)
{
    // The columns through which a change can point at another record, each with the table that
    // record is in. A link column that isn't listed here isn't checked.
    static const QList<std::pair<QString, QString>> baglar{
        {u"cari_id"_s, u"cariler"_s}, {u"stok_id"_s, u"stoklar"_s},          {u"belge_id"_s, u"belgeler"_s},
        {u"kasa_id"_s, u"kasalar"_s}, {u"hesap_id"_s, u"banka_hesaplari"_s}, {u"depo_id"_s, u"depolar"_s}};
    for (const auto &baska : servis.defterler) {
        if (baska.get() == defter)
            continue;
        // One hit is enough to refuse the whole package, be it the changed record itself or a
        // record it points at.
        for (const QJsonValue &islem : paket["islemler"].toArray()) {
            if (baska->icerir(islem["tablo"].toString(), islem["id"].toString()))
                return true;
            // An empty or missing link names nothing and is passed over; otherwise a change whose
            // cari_id is a customer in other books counts as belonging there.
            for (const auto &[sutun, tablo] : baglar)
                if (const QString id = islem["alanlar"][sutun].toString(); !id.isEmpty() && baska->icerir(tablo, id))
                    return true;
        }
    }
    return false;
}

static Cevap gonder(Servis &servis, const Cagri &c)
{
    // Asked before the packages are looked at, so a user who may only read can't get any of them
    // applied.
    if (c.kim->saltOkunur)
        throw ServisHatasi(403, u"YETKI_YOK"_s, u"Sadece görüntüleme yetkiniz var."_s);
    const QJsonArray paketler = c.veri["paketler"].toArray();
    if (paketler.isEmpty() || paketler.size() > enCokPaket)
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Bir istekte 1 ile 50 arasında paket olmalı."_s);

    QJsonArray sonuclar;
    // Packages are taken in the order they were sent. One that belongs to another company gets a
    // refusal among the results, under its own id, and the loop goes on with the next.
    for (const QJsonValue &deger : paketler) {
        const QJsonObject paket = deger.toObject();
        if (paket["id"].toString().isEmpty() || paket["islemler"].toArray().isEmpty())
            throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Paketin kimliği veya işlemleri eksik."_s);
        if (baskasinin(servis, c.defter, paket))
            sonuclar << QJsonObject{
                {"id", paket["id"]},
                {"durum", "reddedildi"},
                {"hata", QJsonObject{{"kod", "SIRKET_UYUSMUYOR"}, {"mesaj", u"Bu kayıt başka bir şirkete ait."_s}}}};
        else
            sonuclar << c.defter->uygula(paket, {c.kim->id, c.cihazId});
    }
    return QJsonObject{{"sonuclar", sonuclar}};
}

static Cevap al(Servis &, const Cagri &c)
{
    const QUrlQuery &sorgu = c.istek.sorgu;
    // A missing, unreadable, zero or negative limit means the full 1000; 20 stays 20 and 5000 is
    // cut to 1000.
    const int istenen = sorgu.queryItemValue(u"limit"_s).toInt();
    // Without a cursor the number reads as 0.
    return c.defter->degisiklikler(sorgu.queryItemValue(u"imlec"_s).toLongLong(),
                                   istenen > 0 ? std::min(istenen, enCokKayit) : enCokKayit);
}

static Cevap kayit(Servis &, const Cagri &c)
{
    return c.defter->kayit(c.istek.sorgu.queryItemValue(u"tablo"_s), c.istek.sorgu.queryItemValue(u"id"_s));
}

static Cevap numaraBlogu(Servis &, const Cagri &c) { return c.defter->numaraBlogu(c.veri["belge_tur"].toString()); }

QList<Uc> servis::senkronUclari()
{
    return {
        {"POST", u"senkron/gonder"_s, Uc::sirkete, gonder},
        {"GET", u"senkron/al"_s, Uc::sirkete, al},
        {"GET", u"senkron/kayit"_s, Uc::sirkete, kayit},
        {"POST", u"senkron/numara-blogu"_s, Uc::sirkete, numaraBlogu},
    };
}
