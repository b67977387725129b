// The kitchen's stations and the paper that they get.
//
// A ticket is printed by the device that claims it, which reports how it went. One that may be on paper is given to no
// other device by itself: a person decides.
#include "restoran.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

// Turns ordered and cancelled items into tickets, one for each printing station concerned, and
// leads them through their states. A waiting ticket (bekliyor) becomes alindi when al gives it to
// a device, then basildi or hata when sonuc reports; yeniden sets it waiting again or gives it up
// as vazgecildi. Items point to their ticket by fis_id, which iptaliYaz follows to see what the
// kitchen may have read. cihaz_id names the holder and onceki_cihaz the one before. kuyruk and
// basilamayanlar go by the time in an to find tickets left lying.
static qint64 simdi() { return QDateTime::currentMSecsSinceEpoch(); }

// What a device reaches: any printer of the network, and those that are its own.
static constexpr char basabilir[] = " (i.yazici_tur = 'ag' OR i.yazici_tur = 'sistem' AND i.kopru_cihaz_id = ?)";

QString restoran::istasyonBul(VtDosyasi &vt, const QString &stokId)
{
    // The narrowest group wins: for a product of subgroup 7 in group 2, a station that lists 7
    // ranks 1 and comes before one that lists 2, which ranks 3. The left join keeps the stations
    // even if the product is unknown; no group matches then and the default one is taken. The
    // result is empty only when there are no stations.
    const auto istasyon = vt.tek("SELECT i.id FROM rst_istasyonlar i LEFT JOIN stoklar s ON s.id = ?"
                                 " ORDER BY CASE WHEN s.alt_grup_id IN (SELECT value FROM json_each(i.gruplar)) THEN 1"
                                 " WHEN s.ara_grup_id IN (SELECT value FROM json_each(i.gruplar)) THEN 2"
                                 " WHEN s.grup_id IN (SELECT value FROM json_each(i.gruplar)) THEN 3"
                                 " WHEN i.varsayilan THEN 4 ELSE 5 END LIMIT 1",
                                 {stokId});
    return istasyon ? istasyon->metin("id") : QString();
}

// ---------------------------------------------------------------- making tickets
static QJsonObject icerik(const Satir &fis) { return QJsonDocument::fromJson(fis.metin("icerik").toUtf8()).object(); }
static QString metin(const QJsonObject &icerik) { return QString::fromUtf8(Cevap(icerik).json); }

// Writes the tickets and returns their ids. Items whose station has the printer type yok get no
// paper: two dishes for a printing station and a drink for such a one make a single ticket with
// two lines.
static QStringList fisleriYaz(const Is &is, const QString &adisyonId, const QString &tur, const QStringList &kalemler,
                              const QString &sebep)
{
    QMap<QString, QJsonArray> satirlar; // by station
    for (const QString &id : kalemler) {
        const Satir k = bul(is.vt, "rst_kalemler", id);
        // The line carries kok and not the row's id, because kagittanDus looks for its line by
        // kok; both places must use the same field.
        satirlar[k.metin("istasyon_id")] << QJsonObject{
            {"kalem", k.metin("kok")}, {"miktar", k.metin("miktar")}, {"ad", k.metin("ad")}, {"not", k.metin("not")}};
    }
    const Satir a = bul(is.vt, "rst_hesaplar", adisyonId);
    QStringList fisler;
    for (const Satir &i : is.vt.oku("SELECT id, ad FROM rst_istasyonlar WHERE yazici_tur <> 'yok' ORDER BY rowid")) {
        if (!satirlar.contains(i.metin("id")))
            continue;
        const QJsonObject kagit{{"istasyon", i.metin("ad")},
                                {"masa", a.metin("masa")},
                                {"salon", a.metin("salon")},
                                {"garson", is.kim.ad},
                                {"zaman", QTime::currentTime().toString(u"HH:mm"_s)},
                                {"satirlar", satirlar[i.metin("id")]},
                                {"sebep", sebep}};
        fisler << ekle(
            is.vt, "rst_fisler",
            {{u"tur"_s, tur}, {u"istasyon_id"_s, i.metin("id")}, {u"icerik"_s, metin(kagit)}, {u"an"_s, simdi()}});
    }
    return fisler;
}

void restoran::mutfagaYaz(const Is &is, const QString &adisyonId, const QStringList &kalemler)
{
    // The whole list of items is passed for each ticket, so the condition on the station is what
    // gives an item the ticket it stands on. Without it the last ticket would claim them all.
    for (const QString &fis : fisleriYaz(is, adisyonId, u"siparis"_s, kalemler, {}))
        is.vt.yaz("UPDATE rst_kalemler SET fis_id = ?1 WHERE id IN (SELECT value FROM json_each(?2)) AND istasyon_id ="
                  " (SELECT istasyon_id FROM rst_fisler WHERE id = ?1)",
                  {fis, idler(QJsonArray::fromStringList(kalemler))});
}

static void kagittanDus(const Is &is, const Satir &fis, const Satir &kalem)
{
    QJsonObject kagit = icerik(fis);
    QJsonArray kalanlar;
    for (const QJsonValue &s : kagit["satirlar"].toArray()) {
        QJsonObject satir = s.toObject();
        if (satir["kalem"] == kalem.metin("kok")) {
            // The cancelled item may be just a part of the line: 3 on paper less 1 leaves 2, while
            // 3 less 3 drops the line.
            const Ondalik miktar = ond(satir["miktar"].toVariant()) - ond(kalem["miktar"]);
            if (!miktar.pozitif())
                continue;
            satir["miktar"] = miktar.m(4);
        }
        kalanlar << satir;
    }
    kagit["satirlar"] = kalanlar;
    // A ticket with no lines left is given up, so that al refuses it and nobody prints an empty
    // sheet. The time in an is not renewed, and the ticket grows old as before.
    guncelle(is.vt, "rst_fisler", fis.metin("id"),
             {{u"icerik"_s, metin(kagit)}, {u"durum"_s, kalanlar.isEmpty() ? u"vazgecildi"_s : fis.metin("durum")}});
}

static QJsonArray buCihaza(const Is &is, const QString &fisler)
{
    QJsonArray sonuc;
    // Picks what the asking device can print by itself right away. The other tickets stay waiting
    // for the device that kuyruk gives them to.
    for (const Satir &f : is.vt.oku("SELECT f.id FROM rst_fisler f JOIN rst_istasyonlar i ON i.id = f.istasyon_id"
                                    " WHERE f.id IN (SELECT value FROM json_each(?)) AND f.durum = 'bekliyor' AND" +
                                        QByteArray(basabilir) + " ORDER BY f.rowid",
                                    {fisler, is.c.cihazId}))
        sonuc << f.metin("id");
    return sonuc;
}

QJsonArray restoran::basilacaklar(const Is &is, const QString &kalemler)
{
    // An aggregate without GROUP BY gives one row even when no item matches, so the result can be
    // dereferenced. Items without a ticket add a null to the list, which matches no id.
    return buCihaza(is, (*is.vt.tek("SELECT json_group_array(fis_id) FROM rst_kalemler"
                                    " WHERE id IN (SELECT value FROM json_each(?))",
                                    {kalemler}))[0]
                            .toString());
}

QJsonArray restoran::iptaliYaz(const Is &is, const QString &adisyonId, const QStringList &kalemler,
                               const QString &sebep)
{
    QStringList bilinenler; // which the kitchen may have read of
    for (const QString &id : kalemler) {
        const Satir kalem = bul(is.vt, "rst_kalemler", id);
        // Read anew for each item: kagittanDus may just have changed the same ticket for the item
        // before, and an older copy would bring the removed line back.
        const auto fis = is.vt.tek("SELECT * FROM rst_fisler WHERE id = ?", {kalem.metin("fis_id")});
        if (!fis || fis->metin("durum") == "vazgecildi"_L1)
            continue;
        // No paper is out if printing failed, or if the ticket waits and no device has had it
        // before. Then the line is simply taken off. A ticket that is claimed, printed or waiting
        // for a second try may have been read, so the kitchen gets a cancellation on paper.
        if (fis->metin("durum") == "hata"_L1 ||
            (fis->metin("durum") == "bekliyor"_L1 && fis->metin("onceki_cihaz").isEmpty()))
            kagittanDus(is, *fis, kalem);
        else
            bilinenler << id;
    }
    return buCihaza(is, idler(QJsonArray::fromStringList(fisleriYaz(is, adisyonId, u"iptal"_s, bilinenler, sebep))));
}

// ---------------------------------------------------------------- printing them
static ServisHatasi basilamaz(const QString &mesaj) { return {409, u"FIS_ALINAMAZ"_s, mesaj}; }

static Cevap al(const Is &is)
{
    const Satir fis = bul(is.vt, "rst_fisler", is.c.parca);
    const QString durum = fis.metin("durum");
    if (durum == "basildi"_L1 || durum == "vazgecildi"_L1)
        throw basilamaz(durum == "basildi"_L1 ? u"Bu fiş basıldı."_s : u"Bu fişten vazgeçildi."_s);
    // The holder may claim again, for instance when the answer to its first claim was lost. A
    // failed ticket can be claimed directly, without passing through yeniden.
    if (durum == "alindi"_L1 && fis.metin("cihaz_id") != is.c.cihazId)
        throw basilamaz(u"Bu fişi başka bir cihaz basıyor."_s);
    guncelle(is.vt, "rst_fisler", is.c.parca,
             {{u"durum"_s, u"alindi"_s}, {u"cihaz_id"_s, is.c.cihazId}, {u"an"_s, simdi()}});
    // The printer's settings are read at the claim, so a ticket written earlier goes out with the
    // present ones; the names on the paper stay as they were.
    const auto istasyon = is.vt.tek("SELECT ad, yazici_tur, ip, port, yazici_adi, kagit, turkce FROM rst_istasyonlar"
                                    " WHERE id = ?",
                                    {fis.metin("istasyon_id")});
    return QJsonObject{{"id", is.c.parca},
                       {"tur", fis.metin("tur")},
                       {"istasyon", istasyon ? nesne(*istasyon) : QJsonObject()},
                       {"icerik", icerik(fis)}};
}

static Cevap sonuc(const Is &is) // what was printed stays printed, whatever comes after it
{
    const Satir fis = bul(is.vt, "rst_fisler", is.c.parca);
    const QString durum = fis.metin("durum");
    const bool basarili = is.c.veri["basarili"].toBool();
    // A repeated report changes nothing. A failure leaves a given-up ticket as it is, but a
    // success goes on and makes it basildi, since the paper exists.
    if (durum == "basildi"_L1 || (durum == "vazgecildi"_L1 && !basarili))
        return QJsonObject{{"durum", durum}};
    // Say A claims a ticket and falls silent, yeniden frees it and B claims it. A late success
    // from A still counts, because onceki_cihaz names A. A late failure from A is refused, as B
    // may be printing by now.
    if (fis.metin("cihaz_id") != is.c.cihazId && !(basarili && fis.metin("onceki_cihaz") == is.c.cihazId))
        throw basilamaz(u"Bu fiş artık bu cihazda değil."_s);
    const QString yeni = basarili ? u"basildi"_s : u"hata"_s;
    guncelle(is.vt, "rst_fisler", is.c.parca,
             {{u"durum"_s, yeni}, {u"hata"_s, basarili ? QString() : metin(is.c, "hata", 400)}, {u"an"_s, simdi()}});
    return QJsonObject{{"durum", yeni}};
}

static Cevap yeniden(const Is &is)
{
    const Satir fis = bul(is.vt, "rst_fisler", is.c.parca);
    if (fis.metin("durum") == "basildi"_L1)
        return QJsonObject{{"durum", "basildi"}};
    const QString durum = is.c.veri["vazgec"].toBool() ? u"vazgecildi"_s : u"bekliyor"_s;
    // If yeniden is called twice in a row, the second call finds cihaz_id null and keeps the
    // onceki_cihaz of the first; otherwise it would be forgotten that paper may exist. Clearing
    // hata and renewing an gives the ticket its full time before basilamayanlar shows it again.
    guncelle(is.vt, "rst_fisler", is.c.parca,
             {{u"durum"_s, durum},
              {u"hata"_s, u""_s},
              {u"onceki_cihaz"_s, fis["cihaz_id"].isNull() ? fis["onceki_cihaz"] : fis["cihaz_id"]},
              {u"cihaz_id"_s, QVariant()},
              {u"an"_s, simdi()}});
    return QJsonObject{{"durum", durum}};
}

// What the asking device prints for others: at once what only it reaches, later what went wrong or nobody came for.
static Cevap kuyruk(const Is &is)
{
    QJsonArray fisler;
    // Half of fisSuresi is enough here, while basilamayanlar waits for the whole of it: the bridge
    // device gets its chance before people are bothered. Claimed tickets are left out however old
    // they are.
    for (const Satir &f : is.vt.oku("SELECT f.id FROM rst_fisler f JOIN rst_istasyonlar i ON i.id = f.istasyon_id"
                                    " WHERE i.kopru_cihaz_id = ? AND (f.durum = 'bekliyor' AND i.yazici_tur = 'sistem'"
                                    " OR f.durum IN ('bekliyor', 'hata') AND f.an < ?) ORDER BY f.rowid",
                                    {is.c.cihazId, simdi() - is.servis.fisSuresi.count() / 2}))
        fisler << f.metin("id");
    return QJsonObject{{"fisler", fisler}};
}

static QString neden(const Satir &f)
{
    // What the device reported comes first. A ticket without such a text is here for its age
    // alone, and its state and printer tell who was to act.
    if (!f.metin("hata").isEmpty())
        return f.metin("hata");
    if (f.metin("durum") == "alindi"_L1)
        return u"Basılıp basılmadığı bildirilmedi; kâğıda bakın."_s;
    if (f.metin("yazici_tur") == "ag"_L1)
        return u"Siparişi gönderen cihaz fişi basmadı."_s;
    return f.metin("kopru_cihaz_id").isEmpty() ? u"Bu yazıcı için yazdıran bilgisayar seçilmemiş."_s
                                               : u"Yazdıran bilgisayar fişi almadı; program orada açık mı?"_s;
}

QJsonArray restoran::basilamayanlar(const Is &is)
{
    QJsonArray sonuc;
    // A reported error shows at once, silence only after fisSuresi.
    for (const Satir &f : is.vt.oku("SELECT f.*, i.yazici_tur, i.kopru_cihaz_id FROM rst_fisler f"
                                    " JOIN rst_istasyonlar i ON i.id = f.istasyon_id"
                                    " WHERE f.durum IN ('bekliyor', 'alindi', 'hata') AND (f.hata <> '' OR f.an < ?)"
                                    " ORDER BY f.rowid",
                                    {simdi() - is.servis.fisSuresi.count()}))
        sonuc << QJsonObject{{"id", f.metin("id")},
                             {"tur", f.metin("tur")},
                             {"masa", icerik(f)["masa"]},
                             {"istasyon", icerik(f)["istasyon"]},
                             {"hata", neden(f)}};
    return sonuc;
}

// ---------------------------------------------------------------- stations
static Cevap istasyonlar(const Is &is)
{
    QJsonArray liste;
    for (const Satir &i : is.vt.oku("SELECT * FROM rst_istasyonlar ORDER BY rowid")) {
        QJsonObject istasyon = nesne(i);
        istasyon["gruplar"] = QJsonDocument::fromJson(i.metin("gruplar").toUtf8()).array();
        liste << istasyon;
    }
    return QJsonObject{{"istasyonlar", liste}, {"cihaz_id", is.c.cihazId}};
}

static void varsayilaniKoru(const Is &is) // there is always one
{
    // Changes nothing while a default exists. Otherwise the first station by rowid takes the part.
    is.vt.yaz("UPDATE rst_istasyonlar SET varsayilan = 1 WHERE id = (SELECT id FROM rst_istasyonlar ORDER BY rowid"
              " LIMIT 1) AND NOT EXISTS (SELECT 1 FROM rst_istasyonlar WHERE varsayilan = 1)");
}

static Cevap istasyonYaz(const Is &is)
{
    const QString tur = metin(is.c, "yazici_tur", 10);
    if (!QStringList{u"ag"_s, u"sistem"_s, u"yok"_s}.contains(tur))
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Yazıcı türü geçersiz."_s);
    const QString gruplar = idler(is.c.veri["gruplar"]);
    const bool varsayilan = is.c.veri["varsayilan"].toBool();
    const Alanlar alanlar{{u"ad"_s, gerekli(is.c, "ad", 40, u"Ad"_s)},
                          {u"yazici_tur"_s, tur},
                          {u"ip"_s, metin(is.c, "ip", 60)},
                          {u"port"_s, is.c.veri["port"].toInt(9100)},
                          {u"yazici_adi"_s, metin(is.c, "yazici_adi", 150)},
                          {u"kagit"_s, is.c.veri["kagit"].toInt(80)},
                          {u"turkce"_s, is.c.veri["turkce"].toBool(true)},
                          {u"kopru_cihaz_id"_s, is.c.veri["kopru_cihaz_id"].toVariant()},
                          {u"ekran"_s, is.c.veri["ekran"].toBool(true)},
                          {u"varsayilan"_s, varsayilan},
                          {u"gruplar"_s, gruplar}};
    QString id = is.c.parca;
    if (id.isEmpty()) {
        id = ekle(is.vt, "rst_istasyonlar", alanlar);
    } else {
        bul(is.vt, "rst_istasyonlar", id);
        guncelle(is.vt, "rst_istasyonlar", id, alanlar);
    }
    // A group belongs to one station, or istasyonBul would find two of the same rank. If another
    // station has 3 and 5 and this one is saved with 5 and 8, the other keeps 3. This needs the
    // id, so it comes after the insert.
    is.vt.yaz("UPDATE rst_istasyonlar SET gruplar = (SELECT json_group_array(value) FROM json_each(gruplar)"
              " WHERE value NOT IN (SELECT value FROM json_each(?))) WHERE id <> ?",
              {gruplar, id});
    if (varsayilan)
        is.vt.yaz("UPDATE rst_istasyonlar SET varsayilan = 0 WHERE id <> ?", {id});
    // Comes last, because the station just saved may have been the default and have given that up.
    varsayilaniKoru(is);
    return QJsonObject{{"id", id}};
}

static Cevap istasyonSil(const Is &is) // what it still had to make goes to the default one
{
    sil(is.vt, "rst_istasyonlar", is.c.parca);
    // Must stand between the two steps: if the deleted station was the default, the query below
    // would find no station to move things to.
    varsayilaniKoru(is);
    for (const QByteArray tablo : {"rst_kalemler", "rst_fisler"})
        is.vt.yaz("UPDATE " + tablo +
                      " SET istasyon_id = (SELECT id FROM rst_istasyonlar WHERE varsayilan = 1)"
                      " WHERE istasyon_id = ?",
                  {is.c.parca});
    return QJsonObject();
}

static Cevap denemeFisi(const Is &is)
{
    const Satir i = bul(is.vt, "rst_istasyonlar", is.c.parca);
    const QJsonObject kagit{
        {"istasyon", i.metin("ad")},
        {"masa", u"DENEME"_s},
        {"garson", is.kim.ad},
        {"zaman", QTime::currentTime().toString(u"HH:mm"_s)},
        {"satirlar", QJsonArray{QJsonObject{{"miktar", "1"}, {"ad", u"Deneme fişi"_s}, {"not", u"ğüşıöç ĞÜŞİÖÇ"_s}}}}};
    // Stored as an ordinary order ticket, so the test takes the same way through al and sonuc as a
    // real one.
    const QString id = ekle(
        is.vt, "rst_fisler",
        {{u"tur"_s, u"siparis"_s}, {u"istasyon_id"_s, is.c.parca}, {u"icerik"_s, metin(kagit)}, {u"an"_s, simdi()}});
    // dogrudan tells the asking device whether it can print the ticket itself; if not, the ticket
    // waits in the queue.
    return QJsonObject{{"id", id}, {"dogrudan", !buCihaza(is, idler(QJsonArray{id})).isEmpty()}};
}

QList<Uc> restoran::mutfakUclari()
{
    using enum Gerek;
    return {
        {"GET", u"restoran/mutfak/kuyruk"_s, Uc::sirkete, uc<mutfak, kuyruk>},
        {"POST", u"restoran/mutfak/fisler/*/al"_s, Uc::sirkete, uc<mutfak, al>},
        {"POST", u"restoran/mutfak/fisler/*/sonuc"_s, Uc::sirkete, uc<mutfak, sonuc>},
        {"POST", u"restoran/mutfak/fisler/*/yeniden"_s, Uc::sirkete, uc<mutfak, yeniden>},
        {"GET", u"restoran/istasyonlar"_s, Uc::sirkete, uc<ayarlar, istasyonlar>},
        {"POST", u"restoran/istasyonlar"_s, Uc::sirkete, uc<ayarlar, istasyonYaz>},
        {"POST", u"restoran/istasyonlar/*/deneme"_s, Uc::sirkete, uc<ayarlar, denemeFisi>},
        {"PUT", u"restoran/istasyonlar/*"_s, Uc::sirkete, uc<ayarlar, istasyonYaz>},
        {"DELETE", u"restoran/istasyonlar/*"_s, Uc::sirkete, uc<ayarlar, istasyonSil>},
    };
}
