// Orders that leave the house: delivery and take-away. One is on the board until it is paid and has arrived.
#include "restoran.h"

#include "moduller/cari/cariler.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

// ---------------------------------------------------------------- the order
static Alanlar musteri(const Is &is)
{
    // Whatever is not gelal counts as a delivery, a missing value too, and so needs an address.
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

static Satir paketBul(const Is &is, const QString &id)
{
    const Satir paket = bul(is.vt, "rst_adisyonlar", id);
    if (paket.metin("tur") == "masa"_L1)
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Bu bir masa hesabı."_s);
    return paket;
}

// An order that has come before takes the data that came last: its answer was lost, and the user may have corrected it.
static Cevap paketYaz(const Is &is)
{
    const QString id = is.c.parca.isEmpty() ? gerekli(is.c, "id", 64, u"Sipariş"_s) : is.c.parca;
    Alanlar alanlar = musteri(is);
    // The id of a new order comes from the client, which is how a repeated POST is recognised. An
    // update leaves the number, the opening time, the waiter and the delivery state as they are.
    if (!is.c.parca.isEmpty() || is.vt.tek("SELECT 1 FROM rst_adisyonlar WHERE id = ?", {id})) {
        guncelle(is.vt, "rst_adisyonlar", paketBul(is, id).metin("id"), alanlar);
        return adisyon(is.vt, id);
    }
    const QString simdi = simdiStr();
    // Numbers start again each day, and deliveries and take-away share them: after 14 comes 15,
    // and the first order of the day finds no maximum and gets 1. Cancelled orders count too, so
    // their numbers are not given out twice.
    const auto no = is.vt.tek("SELECT COALESCE(MAX(no), 0) + 1 FROM rst_adisyonlar WHERE tur <> 'masa' AND acilis >= ?",
                              {simdi.left(10)});
    alanlar += Alanlar{{u"id"_s, id},
                       {u"no"_s, (*no)[0]},
                       {u"acilis"_s, simdi},
                       {u"garson"_s, is.kim.ad},
                       {u"paket_durum"_s, u"hazirlaniyor"_s}};
    ekle(is.vt, "rst_adisyonlar", alanlar);
    return adisyon(is.vt, id);
}

static Cevap durumYaz(const Is &is)
{
    const QString id = paketBul(is, is.c.parca).metin("id");
    const QString durum = is.c.veri["durum"].toString();
    Alanlar alanlar{{u"paket_durum"_s, durum}};
    // Going back to hazirlaniyor clears the courier's name and the departure, while teslim keeps
    // both as they were. An order may be on its way without a courier; its name is then empty.
    if (durum == "yolda"_L1 || durum == "hazirlaniyor"_L1) {
        const QString kurye = is.c.veri["kurye_id"].toString();
        const bool yolda = durum == "yolda"_L1;
        alanlar +=
            Alanlar{{u"kurye_id"_s, kurye},
                    {u"kurye"_s, yolda && !kurye.isEmpty() ? bul(is.vt, "rst_kuryeler", kurye).metin("ad") : QString()},
                    {u"yola_cikis"_s, yolda ? QVariant(simdiStr()) : QVariant()}};
    } else if (durum != "teslim"_L1) {
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Bilinmeyen durum: %1"_s.arg(durum));
    }
    guncelle(is.vt, "rst_adisyonlar", id, alanlar);
    if (durum != "hazirlaniyor"_L1) { // it has left the kitchen
        // Dishes that are still being cooked keep their state. A later return to hazirlaniyor
        // doesn't undo this for the others.
        is.vt.yaz("UPDATE rst_kalemler SET mutfak_durum = 'teslim' WHERE adisyon_id = ? AND mutfak_durum = 'hazir'",
                  {id});
        topla(is, id, false);
    }
    return QJsonObject();
}

// ---------------------------------------------------------------- the board
static QByteArray kalemSayisi(const char *kosul)
{
    // Makes SQL text for use inside a query that calls the bill a. kosul is put within the
    // brackets as it stands, so it must begin with a space and AND.
    return QByteArray("(SELECT COUNT(*) FROM rst_kalemler k WHERE k.adisyon_id = a.id AND k.durum <> 'iptal'") + kosul +
           ")";
}

static Cevap pano(const Is &is)
{
    // A closed order shows what was paid, an open one its running total. json() turns the text
    // into a real true or false; otherwise the client would get a string.
    static const QByteArray acik =
        "SELECT " +
        nesneSql("id, no, tur, paket_durum, musteri_ad, telefon, adres, paket_not, kurye, yola_cikis, acilis,"
                 " odeme_tercih, json(iif(durum = 'kapandi','true','false')) AS odendi, iif(durum = "
                 "'kapandi',odenen,toplam) AS toplam",
                 "'kalem', " + kalemSayisi("") + ", 'mutfakta', " +
                     kalemSayisi(" AND k.mutfak_durum IN ('bekliyor', 'hazirlaniyor')") + ", 'hazir', " +
                     kalemSayisi(" AND k.mutfak_durum = 'hazir'")) +
        " FROM rst_hesaplar a WHERE" + panodaki + " ORDER BY acilis, no";
    // Takes the opposite of panodaki, so that no order stands in both lists. A cancelled one shows
    // the sum of its items, the cancelled ones included, in place of what was paid.
    static const QByteArray biten =
        "SELECT " +
        nesneSql("id, masa AS ad, durum, musteri_ad, acilis, kurye, kapanis_sebep",
                 "'toplam', iif(durum = 'iptal', (SELECT printf('%.2f', COALESCE(SUM(tutar), 0)) FROM rst_kalemler k"
                 " WHERE k.adisyon_id = a.id), odenen)") +
        " FROM rst_hesaplar a WHERE tur <> 'masa' AND durum <> 'acik' AND NOT (" + panodaki +
        ") AND kapanis >= ? ORDER BY kapanis DESC";
    return "{\"siparisler\":" + listeMetni(is.vt, acik) +
           ",\"biten\":" + listeMetni(is.vt, biten, {simdiStr().left(10)}) + ",\"sunucu_zaman\":\"" +
           simdiStr().toUtf8() + "\"}";
}

// ---------------------------------------------------------------- who calls
static QByteArray rakamlari(QByteArray sutun) // of a telephone number
{
    // Wraps the column in one REPLACE after another, so that the database compares bare digits:
    // (0212) 55-66 becomes 02125566.
    for (const char *isaret : {" ", "(", ")", "-", "+", "/", "."})
        sutun = "REPLACE(" + sutun + ", '" + isaret + "', '')";
    return sutun;
}

static Cevap musteriBul(const Is &is)
{
    QString telefon = is.c.istek.sorgu.queryItemValue(u"telefon"_s);
    // Country code and leading zeros go, as numbers are stored with or without them: +90 (212) 555
    // becomes 90212555 and then 212555. Since digits alone are left, the LIKE pattern holds no
    // wildcards but its own two.
    telefon.remove(QRegularExpression(u"[^0-9]"_s)).remove(QRegularExpression(u"^(90|0)+"_s));
    if (telefon.size() < 6)
        return QJsonObject{{"gecmis", QJsonArray()}, {"cariler", QJsonArray()}};
    const QString kalip = u'%' + telefon + u'%';
    // One row for each pair of name and address, the latest first. MAX skips nulls, so an account
    // linked to one of these orders is found even if the others have none.
    const QJsonArray gecmis =
        dizi(is.vt, "musteri_ad, adres, cari_id, siparis_sayisi",
             "(SELECT musteri_ad, adres, MAX(cari_id) AS cari_id, COUNT(*) AS siparis_sayisi"
             " FROM rst_adisyonlar WHERE tur <> 'masa' AND durum <> 'iptal' AND " +
                 rakamlari("telefon") + " LIKE ? GROUP BY musteri_ad, adres ORDER BY MAX(acilis) DESC LIMIT 5)",
             {kalip});
    // The bar between the three numbers is not among the signs that rakamlari removes, so a match
    // can't run from the end of one number into the next.
    const QJsonArray cariler =
        dizi(is.vt, "id, kod, ad, adres",
             "(SELECT c.id, c.kod, " + cariAdiSql("c") +
                 " AS ad, TRIM(adres || ' ' || ilce || iif(ilce <> '' AND il <> '', ' / ', '')"
                 " || il) AS adres FROM cariler c WHERE silindi = 0 AND aktif = 1 AND " +
                 rakamlari("cep || '|' || tel1 || '|' || tel2") + " LIKE ? ORDER BY kod LIMIT 5)",
             {kalip});
    return QJsonObject{{"gecmis", gecmis}, {"cariler", cariler}};
}

QList<Uc> restoran::paketUclari()
{
    using enum Gerek;
    return {
        {"GET", u"restoran/paketler"_s, Uc::sirkete, uc<gormek, pano>},
        {"POST", u"restoran/paketler"_s, Uc::sirkete, uc<siparis, paketYaz>},
        {"POST", u"restoran/paketler/*/durum"_s, Uc::sirkete, uc<siparis, durumYaz>},
        {"PUT", u"restoran/paketler/*"_s, Uc::sirkete, uc<siparis, paketYaz>},
        {"GET", u"restoran/paket-musteri"_s, Uc::sirkete, uc<gormek, musteriBul>},
    };
}
