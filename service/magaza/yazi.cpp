// The shop's blog, coupons and reviews.
#include "magaza.h"
#include "ornek_yazilar.h"
#include "yiyecekler.h"

#include "cekirdek/json.h"
#include "ortak/gorsel.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

// `yayin`: the day from which on customers can read a post; `onayli`: they can read a review.
static constexpr char tablolar[] = R"(
CREATE TABLE mgz_yazilar (id TEXT PRIMARY KEY, baslik TEXT, ozet TEXT, icerik TEXT, yayin TEXT, okunma INTEGER DEFAULT 0,
    aktif INTEGER, veri TEXT, onizleme TEXT);
CREATE TABLE mgz_kuponlar (id TEXT PRIMARY KEY, kod TEXT COLLATE NOCASE UNIQUE, aciklama TEXT, tur TEXT, deger TEXT,
    min_tutar TEXT, sinir INTEGER, kullanilan INTEGER DEFAULT 0, kisi_basi INTEGER, ucretsiz_kargo INTEGER,
    baslangic TEXT, bitis TEXT, aktif INTEGER);
CREATE TABLE mgz_yorumlar (id TEXT PRIMARY KEY, urun TEXT, ad TEXT, puan INTEGER, metin TEXT, yanit TEXT,
    onayli INTEGER DEFAULT 0, olusturma TEXT);
CREATE INDEX mgz_yorum_onayi ON mgz_yorumlar (onayli, olusturma);
)";

// Only builds the 422 answer; each caller throws it, before it has written anything.
static ServisHatasi gecersiz(const QString &mesaj) { return {422, u"GECERSIZ_ISTEK"_s, mesaj}; }

// Reads an optional day from the request body. A missing or empty field gives a null QVariant,
// which callers test with isNull and can store as it is.
static QVariant gun(const Is &is, const char *alan) // null for none
{
    // Ten characters are the day of an ISO time: "2024-05-01T09:30:00" becomes "2024-05-01".
    const QString metin = is.c.veri[QLatin1String(alan)].toString().left(10);
    if (metin.isEmpty())
        return {};
    // Catches text that is no date as well as days that do not exist, such as "2024-02-30".
    if (!QDate::fromString(metin, Qt::ISODate).isValid())
        throw gecersiz(u"Tarih okunamadı."_s);
    return metin;
}

// An int rather than a bool, because the flag columns are INTEGER and the queries here compare
// them with 0 and 1.
static int bayrak(const Is &is, const char *alan) { return int(json::bayrak(is.c.veri[QLatin1String(alan)])); }

// ---------------------------------------------------------------- blog
static Cevap yazilar(const Is &is)
{
    // The list comes as JSON text and is set between the braces without being parsed. A stored day
    // such as "2024-05-01" goes out as "2024-05-01T00:00:00". Posts of the same day are ordered by
    // rowid, the last one inserted first.
    return "{\"yazilar\":" +
           listeMetni(is.vt, "SELECT " + nesneSql("id, baslik, onizleme, yayin||'T00:00:00' AS yayin, okunma, aktif") +
                                 " FROM mgz_yazilar ORDER BY yayin DESC, rowid DESC") +
           '}';
}

static Cevap yazi(const Is &is)
{
    QJsonObject sonuc = nesne(bul(is.vt, "mgz_yazilar", is.c.parca));
    sonuc.remove(u"veri"_s); // the shop alone needs it whole
    return sonuc;
}

static constexpr QSize yaziKutusu(400, 250); // of the small picture

// Saves a post and answers with the whole list, so that the screen can redraw from one reply. The
// id comes from the body here, while yazi and yaziSil take theirs from the path.
static Cevap yaziKaydet(const Is &is)
{
    const QString veri = is.c.veri["veri"].toString();
    // Read before the fields are put together: a bad date throws here and nothing is saved.
    // Without a date the post gets today's.
    const QVariant yayin = gun(is, "yayin");
    Alanlar alanlar{{u"baslik"_s, gerekli(is.c, "baslik", 160, u"Yazı başlığı"_s)},
                    {u"ozet"_s, metin(is.c, "ozet", 300)},
                    {u"icerik"_s, is.c.veri["icerik"].toString()},
                    {u"yayin"_s, yayin.isNull() ? Bicim::sunucuTarih(QDate::currentDate()) : yayin},
                    {u"aktif"_s, bayrak(is, "aktif")}};
    // The picture and its small copy change together or not at all. A new picture wins over
    // gorsel_kaldir; with neither, both columns stay out of alanlar, so saving just a new title
    // names no picture column.
    if (!veri.isEmpty())
        alanlar += Alanlar{{u"veri"_s, veri}, {u"onizleme"_s, onizleme(veri, yaziKutusu)}};
    else if (bayrak(is, "gorsel_kaldir"))
        alanlar += Alanlar{{u"veri"_s, QVariant()}, {u"onizleme"_s, QVariant()}};
    kaydet(is.vt, "mgz_yazilar", metin(is.c, "id", 60), alanlar);
    return yazilar(is);
}

static Cevap yaziSil(const Is &is)
{
    sil(is.vt, "mgz_yazilar", is.c.parca);
    return yazilar(is);
}

// ---------------------------------------------------------------- coupons
static Cevap kuponlar(const Is &is)
{
    // The ordering travels at the end of the table argument. Active coupons come first, and within
    // each half the last one inserted.
    return QJsonObject{{"kuponlar", dizi(is.vt,
                                         "id, kod, aciklama, tur, deger, min_tutar, sinir, kullanilan, kisi_basi,"
                                         " ucretsiz_kargo, baslangic, bitis, aktif",
                                         "mgz_kuponlar ORDER BY aktif DESC, rowid DESC")}};
}

// Checks everything first and writes last, so a refused coupon leaves the table as it was.
static Cevap kuponKaydet(const Is &is)
{
    const QString id = metin(is.c, "id", 60);
    const QString kod = gerekli(is.c, "kod", 30, u"Kupon kodu"_s);
    // Any value other than "yuzde", even a missing one, counts as a fixed amount and is stored as
    // "tutar".
    const bool yuzde = is.c.veri["tur"] == "yuzde"_L1;
    const Ondalik deger = ond(is.c.veri["deger"].toVariant());
    const QVariant baslangic = gun(is, "baslangic");
    const QVariant bitis = gun(is, "bitis");
    const QJsonValue sinir = is.c.veri["sinir"];
    // Leaves out the coupon's own row, so it can be saved again under its code. IS NOT also works
    // with a null id, where <> would match no row. The column is NOCASE, so "yaz10" clashes with
    // "YAZ10". The UNIQUE constraint would refuse a duplicate too, but without this message.
    if (is.vt.tek("SELECT 1 FROM mgz_kuponlar WHERE kod = ? AND id IS NOT ?", {kod, id}))
        throw gecersiz(kod + u" kodlu bir kupon zaten var."_s);
    // The upper limit holds for percentages alone: 150 is refused as "yuzde" but accepted as an
    // amount.
    if (deger.negatif() || (yuzde && deger > Ondalik(100)))
        throw gecersiz(u"İndirim oranı 0 ile 100 arasında olmalıdır."_s);
    // A value of 0 is accepted only together with free shipping, since the coupon would otherwise
    // give nothing.
    if (deger.sifir() && !bayrak(is, "ucretsiz_kargo"))
        throw gecersiz(u"Kupon bir indirim ya da ücretsiz kargo vermelidir."_s);
    // ISO days sort as text in the order of time, "2024-09-30" before "2024-10-01", so comparing
    // strings is enough. The same day for both passes, and a missing end leaves that side open.
    if (!baslangic.isNull() && !bitis.isNull() && bitis.toString() < baslangic.toString())
        throw gecersiz(u"Bitiş tarihi başlangıçtan önce olamaz."_s);
    // The counter kullanilan is not among these fields: a new row takes its default of 0, and an
    // edit does not name it. A sinir that is not a JSON number, such as null or "50", is stored as
    // null.
    const Alanlar alanlar{{u"kod"_s, kod},
                          {u"aciklama"_s, metin(is.c, "aciklama", 200)},
                          {u"tur"_s, yuzde ? u"yuzde"_s : u"tutar"_s},
                          {u"deger"_s, deger.m(2)},
                          {u"min_tutar"_s, ond(is.c.veri["min_tutar"].toVariant()).m(2)},
                          {u"sinir"_s, sinir.isDouble() ? sinir.toInt() : QVariant()},
                          {u"kisi_basi"_s, bayrak(is, "kisi_basi")},
                          {u"ucretsiz_kargo"_s, bayrak(is, "ucretsiz_kargo")},
                          {u"baslangic"_s, baslangic},
                          {u"bitis"_s, bitis},
                          {u"aktif"_s, bayrak(is, "aktif")}};
    kaydet(is.vt, "mgz_kuponlar", id, alanlar);
    return kuponlar(is);
}

static Cevap kuponSil(const Is &is)
{
    sil(is.vt, "mgz_kuponlar", is.c.parca);
    return kuponlar(is);
}

// ---------------------------------------------------------------- reviews
static Cevap yorumlar(const Is &is)
{
    const QString durum = is.c.istek.sorgu.queryItemValue(u"durum"_s);
    // The word from the request only picks one of these fixed pieces of SQL. Any other word, or
    // none, lists all reviews. The space at the end keeps the piece apart from ORDER BY.
    const QByteArray hangileri = durum == "bekleyen"_L1 ? "WHERE onayli = 0 "
                                 : durum == "onayli"_L1 ? "WHERE onayli = 1 "
                                                        : "";
    // Counts all waiting reviews whatever the filter, so the number stays the same when only
    // approved ones are listed. COUNT always yields one row, which is why the result is read
    // without a test.
    const auto bekleyen = is.vt.tek("SELECT COUNT(*) FROM mgz_yorumlar WHERE onayli = 0");
    return "{\"bekleyen\":" + (*bekleyen)[0].toByteArray() + ",\"yorumlar\":" +
           listeMetni(is.vt, "SELECT " + nesneSql("id, urun, ad, puan, metin, yanit, onayli, olusturma") +
                                 " FROM mgz_yorumlar " + hangileri + "ORDER BY olusturma DESC, rowid DESC") +
           '}';
}

// Changes only what the body names: {"onayli": true} approves a review and leaves its reply alone.
static Cevap yorumGuncelle(const Is &is)
{
    bul(is.vt, "mgz_yorumlar", is.c.parca);
    Alanlar alanlar;
    if (is.c.veri.contains("onayli"_L1))
        alanlar.koy(u"onayli"_s, bayrak(is, "onayli"));
    if (is.c.veri.contains("yanit"_L1)) {
        // An empty reply is stored as null, which is how a reply is taken back.
        const QString yanit = metin(is.c, "yanit", 2000);
        alanlar.koy(u"yanit"_s, yanit.isEmpty() ? QVariant() : yanit);
    }
    // Reached with nothing to set when the body has neither key; the update below needs at least
    // one column.
    if (alanlar.isEmpty())
        throw gecersiz(u"Değişecek bir şey yok."_s);
    guncelle(is.vt, "mgz_yorumlar", is.c.parca, alanlar);
    return yorumlar(is);
}

static Cevap yorumSil(const Is &is)
{
    sil(is.vt, "mgz_yorumlar", is.c.parca);
    return yorumlar(is);
}

// Leaves onayli out, so the column's default of 0 applies and the review waits for approval. The
// answer is just the new id, not the list that the other review handlers return.
static Cevap yorumYaz(const Is &is) // a customer does, on the product's page
{
    const QString an = metin(is.c, "olusturma", 30);
    // The score is held between 1 and 5: a missing one reads as 0 and becomes 1, and 9 becomes 5.
    // A creation time that was sent is kept; otherwise it is now.
    return QJsonObject{
        {"id", ekle(is.vt, "mgz_yorumlar",
                    {{u"urun"_s, metin(is.c, "urun", 200)},
                     {u"ad"_s, metin(is.c, "ad", 80)},
                     {u"puan"_s, std::clamp(is.c.veri["puan"].toInt(), 1, 5)},
                     {u"metin"_s, metin(is.c, "metin", 2000)},
                     {u"olusturma"_s, an.isEmpty() ? Bicim::isoAn(QDateTime::currentDateTime()) : an}})}};
}

// ---------------------------------------------------------------- a shop that has been open for a while
static void ornekler(VtDosyasi &vt)
{
    // All sample dates are counted from today, so the shop looks equally old on whatever day it is
    // made.
    const QDate bugun = QDate::currentDate();
    for (const OrnekYazi &y : ornekYazilar()) {
        Alanlar alanlar{{u"baslik"_s, y.baslik},
                        {u"ozet"_s, y.ozet},
                        {u"icerik"_s, y.icerik},
                        {u"yayin"_s, Bicim::sunucuTarih(bugun.addDays(y.gun))},
                        {u"okunma"_s, y.okunma},
                        {u"aktif"_s, int(y.aktif)}};
        if (!y.resim.isEmpty()) {
            // The view count picks the background, so each post keeps its own colour. The hue lies
            // between 40 and 339: 1250 views give 1250 % 300 = 50, and so 90.
            const QImage resim = vitrinResmi(QColor::fromHsv(40 + y.okunma % 300, 130, 210), y.resim);
            // Base64 text, the form in which onizleme also gets the picture of a saved post.
            const QString veri = QString::fromLatin1(Gorsel::jpeg(resim, 1 << 20, {85})->toBase64());
            alanlar += Alanlar{{u"veri"_s, veri}, {u"onizleme"_s, onizleme(veri, yaziKutusu)}};
        }
        ekle(vt, "mgz_yazilar", alanlar);
    }
    // In the samples a 0 stands for none: sinir and bitis become null then, while a bitis of 30
    // means thirty days from today.
    for (const OrnekKupon &k : ornekKuponlar())
        ekle(vt, "mgz_kuponlar",
             {{u"kod"_s, k.kod},
              {u"aciklama"_s, k.aciklama},
              {u"tur"_s, k.tur},
              {u"deger"_s, k.deger},
              {u"min_tutar"_s, k.enAz},
              {u"sinir"_s, k.sinir ? k.sinir : QVariant()},
              {u"kullanilan"_s, k.kullanilan},
              {u"kisi_basi"_s, 1},
              {u"ucretsiz_kargo"_s, int(k.ucretsizKargo)},
              {u"bitis"_s, k.bitis ? Bicim::sunucuTarih(bugun.addDays(k.bitis)) : QVariant()},
              {u"aktif"_s, int(k.aktif)}});
    for (const OrnekYorum &y : ornekYorumlar()) {
        // Ties the review to a product that the company really has, by part of its name. Ordering
        // by code makes the choice the same each time when several match; with no match the review
        // is skipped.
        const auto stok = vt.tek("SELECT ad FROM stoklar WHERE ad LIKE ? AND silindi = 0 ORDER BY kod LIMIT 1",
                                 {u'%' + y.urun + u'%'});
        if (!stok)
            continue;
        // Here gun counts backwards, unlike for posts. A gun of 3 gives 3 days and another 3000
        // seconds ago, so the reviews do not all carry the same time of day.
        ekle(vt, "mgz_yorumlar",
             {{u"urun"_s, (*stok)[0]},
              {u"ad"_s, y.ad},
              {u"puan"_s, y.puan},
              {u"metin"_s, y.metin},
              {u"yanit"_s, y.yanit.isEmpty() ? QVariant() : y.yanit},
              {u"onayli"_s, int(y.onayli)},
              {u"olusturma"_s, Bicim::isoAn(QDateTime::currentDateTime().addDays(-y.gun).addSecs(-y.gun * 1000))}});
    }
}

// Can be called at each start: one table stands for all three, as they are created together. The
// tables belgeler and stoklar must exist before the first call, because the samples are chosen
// from them.
void magaza::yaziTablolari(VtDosyasi &vt)
{
    if (vt.tek("SELECT 1 FROM sqlite_master WHERE name = 'mgz_yazilar'"))
        return;
    vt.yazimda([&vt] {
        vt.komut(tablolar);
        // Samples go only into a company that already has a sales invoice; a new one starts with
        // empty tables.
        if (vt.tek("SELECT 1 FROM belgeler WHERE tur = 'satis_faturasi' LIMIT 1"))
            ornekler(vt);
    });
}

QList<Uc> magaza::yaziUclari()
{
    using enum Gerek;
    // The five routes that end in * are those whose handlers read is.c.parca. Posts and coupons
    // are created and changed through one POST route each, with the id in the body.
    return {
        {"GET", u"eticaret/blog"_s, Uc::sirkete, uc<icerik, yazilar>},
        {"GET", u"eticaret/blog/*"_s, Uc::sirkete, uc<icerik, yazi>},
        {"POST", u"eticaret/blog"_s, Uc::sirkete, uc<icerik, yaziKaydet>},
        {"DELETE", u"eticaret/blog/*"_s, Uc::sirkete, uc<icerik, yaziSil>},
        {"GET", u"eticaret/kupon"_s, Uc::sirkete, uc<icerik, kuponlar>},
        {"POST", u"eticaret/kupon"_s, Uc::sirkete, uc<icerik, kuponKaydet>},
        {"DELETE", u"eticaret/kupon/*"_s, Uc::sirkete, uc<icerik, kuponSil>},
        {"GET", u"eticaret/yorum"_s, Uc::sirkete, uc<icerik, yorumlar>},
        {"POST", u"eticaret/yorum/*"_s, Uc::sirkete, uc<icerik, yorumGuncelle>},
        {"DELETE", u"eticaret/yorum/*"_s, Uc::sirkete, uc<icerik, yorumSil>},
        {"POST", u"magaza/yorum"_s, Uc::sirkete, uc<icerik, yorumYaz>},
    };
}
