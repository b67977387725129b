// Products with their prices, barcodes and pictures, variants and recipes.
#include "numaralar.h"
#include "ornek.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>

using namespace Qt::StringLiterals;
using namespace servis;

namespace {
// Writes the product catalogue from fixed tables: meats first, then gift variants, then branded
// groceries, and last a breakfast plate with a recipe. kartYaz is the common path; it inserts the
// card, its prices and its barcode and appends the result to o.stoklar. The order of that list
// matters, because pictures and recipe find their products by position and the daily sales pick
// meat from its first places. Prices are whole kuruş, so 14'500 is 145.00 lira.
struct Urun {
    QString ad;
    QString birim;
    int kdv;
    int alis;
    int satis;
};
} // namespace

// Sold under several labels.
static const Urun urunler[] = {
    {u"Beyaz Peynir 900 g"_s, u"Adet"_s, 1, 14'500, 18'900},
    {u"Kaşar Peyniri 700 g"_s, u"Adet"_s, 1, 19'800, 25'500},
    {u"Tereyağı 500 g"_s, u"Adet"_s, 1, 16'200, 20'900},
    {u"Süzme Yoğurt 1 kg"_s, u"Adet"_s, 1, 7'200, 9'400},
    {u"Günlük Süt 1 L"_s, u"Litre"_s, 1, 2'650, 3'400},
    {u"Siyah Zeytin 1 kg"_s, u"Adet"_s, 1, 13'900, 18'200},
    {u"Yeşil Zeytin 1 kg"_s, u"Adet"_s, 1, 12'400, 16'500},
    {u"Sızma Zeytinyağı 1 L"_s, u"Adet"_s, 1, 24'500, 31'900},
    {u"Ayçiçek Yağı 5 L"_s, u"Adet"_s, 1, 32'500, 39'900},
    {u"Domates Salçası 830 g"_s, u"Adet"_s, 1, 5'900, 7'900},
    {u"Biber Salçası 830 g"_s, u"Adet"_s, 1, 8'800, 11'500},
    {u"Çiçek Balı 850 g"_s, u"Adet"_s, 1, 21'000, 28'500},
    {u"Vişne Reçeli 380 g"_s, u"Adet"_s, 1, 5'200, 7'200},
    {u"Tahin 600 g"_s, u"Adet"_s, 1, 11'200, 14'900},
    {u"Üzüm Pekmezi 700 g"_s, u"Adet"_s, 1, 8'900, 12'200},
    {u"Baldo Pirinç 1 kg"_s, u"Paket"_s, 1, 7'800, 9'900},
    {u"Pilavlık Bulgur 1 kg"_s, u"Paket"_s, 1, 2'900, 3'950},
    {u"Kırmızı Mercimek 1 kg"_s, u"Paket"_s, 1, 4'600, 6'100},
    {u"Nohut 1 kg"_s, u"Paket"_s, 1, 6'200, 8'200},
    {u"Kuru Fasulye 1 kg"_s, u"Paket"_s, 1, 7'400, 9'700},
    {u"Burgu Makarna 500 g"_s, u"Paket"_s, 1, 1'650, 2'250},
    {u"Un 5 kg"_s, u"Paket"_s, 1, 9'800, 12'500},
    {u"Toz Şeker 5 kg"_s, u"Paket"_s, 1, 18'500, 21'900},
    {u"Siyah Çay 1 kg"_s, u"Paket"_s, 1, 17'800, 22'900},
    {u"Türk Kahvesi 250 g"_s, u"Paket"_s, 1, 12'900, 16'900},
    {u"Maden Suyu 6'lı"_s, u"Koli"_s, 10, 4'100, 5'600},
    {u"Meyve Suyu 1 L"_s, u"Adet"_s, 10, 3'200, 4'500},
    {u"Ayran 300 ml"_s, u"Adet"_s, 1, 950, 1'400},
    {u"Gazoz 250 ml"_s, u"Adet"_s, 10, 1'150, 1'750},
    {u"Ketçap 650 g"_s, u"Adet"_s, 1, 5'400, 7'300},
    {u"Mayonez 550 g"_s, u"Adet"_s, 1, 6'100, 8'300},
    {u"Pul Biber 1 kg"_s, u"Kg"_s, 1, 28'000, 36'500},
    {u"Kekik 500 g"_s, u"Adet"_s, 1, 9'500, 13'200},
    {u"Kimyon 500 g"_s, u"Adet"_s, 1, 12'800, 17'200},
    {u"İyotlu Tuz 1,5 kg"_s, u"Paket"_s, 1, 1'100, 1'650},
    {u"Peçete 250'li"_s, u"Paket"_s, 20, 2'800, 3'900},
    {u"Kâğıt Havlu 12'li"_s, u"Paket"_s, 20, 14'200, 18'900},
    {u"Streç Film 30 cm"_s, u"Adet"_s, 20, 8'700, 11'900},
    {u"Alüminyum Folyo 30 cm"_s, u"Adet"_s, 20, 11'900, 15'900},
    {u"Bulaşık Deterjanı 4 L"_s, u"Adet"_s, 20, 9'900, 13'500},
    {u"Yüzey Temizleyici 2,5 L"_s, u"Adet"_s, 20, 7'600, 10'400},
    {u"Çöp Torbası Jumbo"_s, u"Paket"_s, 20, 3'900, 5'500},
    {u"Karton Bardak 50'li"_s, u"Paket"_s, 20, 3'300, 4'700},
    {u"Sucuk 500 g"_s, u"Adet"_s, 1, 22'900, 29'900},
    {u"Pastırma 250 g"_s, u"Adet"_s, 1, 27'500, 36'000},
    {u"Sosis 1 kg"_s, u"Adet"_s, 1, 14'800, 19'500},
    {u"Salam 1 kg"_s, u"Adet"_s, 1, 13'900, 18'400},
    {u"Yumurta 30'lu"_s, u"Koli"_s, 1, 11'500, 14'200},
    {u"Donuk Patates 2,5 kg"_s, u"Paket"_s, 1, 12'300, 16'200},
    {u"Lavaş 10'lu"_s, u"Paket"_s, 1, 3'600, 5'100},
};
// The position in this list is used in the naming of products below, and its length decides when a
// second kind of the same product begins.
static const QStringList markalar{u"Doruktepe"_s, u"Gündoğar"_s, u"Ballıpınar"_s, u"Sazlıdere"_s, u"Mavikaya"_s,
                                  u"Tuzlugöl"_s,  u"Esendal"_s,  u"Ilgınlı"_s,    u"Yaylaören"_s, u"Kuşluca"_s};

// From the company's own butchery.
static const Urun etler[] = {
    {u"Dana Karkas"_s, u"Kg"_s, 1, 39'000, 46'000},  {u"Dana But"_s, u"Kg"_s, 1, 46'000, 59'000},
    {u"Dana Kol"_s, u"Kg"_s, 1, 43'000, 55'000},     {u"Dana Kıyma"_s, u"Kg"_s, 1, 42'000, 53'500},
    {u"Dana Bonfile"_s, u"Kg"_s, 1, 78'000, 98'000}, {u"Dana Kemik"_s, u"Kg"_s, 1, 3'500, 5'000},
    {u"İç Yağı"_s, u"Kg"_s, 1, 4'000, 6'000},
};

// Draws a plain package with a white label and returns it as Base64 text of a JPEG. Nothing is
// random, so the same sira gives the same picture.
static QString resim(int sira)
{
    QImage resim(240, 240, QImage::Format_RGB32);
    // The background and the package share one hue and differ in saturation and brightness. Steps
    // of 47 degrees keep neighbours apart: 0, 47, 94, up to 329 for the eighth picture.
    resim.fill(QColor::fromHsv(sira * 47 % 360, 40, 250));
    QPainter p(&resim);
    p.setRenderHint(QPainter::Antialiasing);
    p.setPen(Qt::NoPen);
    p.setBrush(QColor::fromHsv(sira * 47 % 360, 150, 200));
    p.drawRoundedRect(70, 50, 100, 140, 18, 18);
    // The label comes after the body because it is painted over it, at the same left edge and
    // width.
    p.setBrush(Qt::white);
    p.drawRect(70, 100, 100, 46);
    // The painter has to let go of the image before the image is encoded.
    p.end();
    QByteArray jpeg;
    QBuffer tampon(&jpeg);
    resim.save(&tampon, "JPEG", 85);
    return QString::fromLatin1(jpeg.toBase64());
}

// Writes one card with what belongs to it and returns a copy of the entry added to o.stoklar.
// Later changes to the list entry, such as its stock, do not show in that copy. The name comes
// from ad and not from u.ad, kat multiplies both prices, and ek adds columns for special cards
// such as variants.
static OrnekStok kartYaz(Ornek &o, const Urun &u, const QString &ad, int kat, const QStringList &gruplar,
                         const Alanlar &ek = {})
{
    OrnekStok s{.id = {},
                .kod = o.numara("stok_kod"),
                .ad = ad,
                .birim = u.birim,
                .kdv = u.kdv,
                .alis = qint64(u.alis) * kat,
                .satis = qint64(u.satis) * kat,
                .kilolu = u.birim == "Kg"_L1};
    // gruplar may hold one to three levels. value() gives an empty text for a level that is not
    // there, where at() would need the index to exist.
    Alanlar alanlar{{u"kod"_s, s.kod},
                    {u"ad"_s, s.ad},
                    {u"birim"_s, s.birim},
                    {u"kdv_orani"_s, Ornek::oran(s.kdv)},
                    {u"grup_id"_s, gruplar.value(0)},
                    {u"ara_grup_id"_s, gruplar.value(1)},
                    {u"alt_grup_id"_s, gruplar.value(2)},
                    {u"varsayilan_depo_id"_s, o.depolar.first()},
                    {u"kritik_seviye"_s, o.olur(40) ? QVariant(u"10.0000"_s) : QVariant()},
                    {u"webde_gorunsun"_s, int(o.olur(30))}};
    // The extra columns have to join before the insert, since the card is written in one go.
    alanlar += ek;
    // The prices and the barcode below refer to this id, so the card goes in first.
    s.id = o.ekle(u"stoklar"_s, alanlar);

    const auto fiyat = [&](const QString &tur, int no, qint64 kurus) {
        o.ekle(u"stok_fiyatlari"_s,
               {{u"stok_id"_s, s.id}, {u"tur"_s, tur}, {u"fiyat_no"_s, no}, {u"fiyat"_s, Ornek::fiyat(kurus)}});
    };
    fiyat(u"alis"_s, 1, s.alis);
    // Three sale prices, each three points of the full price lower than the one before. For 18'900
    // they are 18'900, 18'333 and 17'766, with fractions of a kuruş cut off.
    for (int no = 1; no <= 3; ++no)
        fiyat(u"satis"_s, no, s.satis * (100 - 3 * (no - 1)) / 100);
    // The number for the barcode is the length of the list plus one, so it differs from card to
    // card only because the card is appended after this step. Appending first would shift the
    // numbers.
    o.ekle(u"stok_barkodlari"_s, {{u"stok_id"_s, s.id},
                                  {u"barkod"_s, barkod(int(o.stoklar.size()) + 1)},
                                  {u"birim"_s, s.birim},
                                  {u"carpan"_s, u"1"_s}});
    o.stoklar << s;
    return s;
}

static void varyantlariYaz(Ornek &o, const QStringList &grup)
{
    const QStringList boylar{u"250 g"_s, u"500 g"_s};
    const QStringList cesitler{u"Güllü"_s, u"Fıstıklı"_s};
    // The property names and values here are repeated in the varyant column of the cards below;
    // both must be spelled alike for a card to match its model.
    const QJsonArray ozellikler{QJsonObject{{"ad", u"Boy"_s}, {"degerler", QJsonArray::fromStringList(boylar)}},
                                QJsonObject{{"ad", u"Çeşit"_s}, {"degerler", QJsonArray::fromStringList(cesitler)}}};
    const QString model =
        o.ekle(u"stok_modelleri"_s,
               {{u"kod"_s, u"LOKUM"_s}, {u"ad"_s, u"Hediyelik Lokum"_s}, {u"ozellikler"_s, Ornek::json(ozellikler)}});
    // Two sizes times two kinds give four cards. The larger size doubles both prices: 6'000 and
    // 8'900 become 12'000 and 17'800.
    for (const QString &boy : boylar)
        for (const QString &cesit : cesitler)
            kartYaz(o, {u""_s, u"Adet"_s, 1, 6'000, 8'900}, u"Hediyelik Lokum %1 / %2"_s.arg(boy, cesit),
                    boy == boylar[0] ? 1 : 2, grup,
                    {{u"model_id"_s, model},
                     {u"varyant"_s, Ornek::json(QJsonObject{{u"Boy"_s, boy}, {u"Çeşit"_s, cesit}})}});
}

void servis::stoklariYaz(Ornek &o)
{
    const QStringList et = o.gruplar(u"stok"_s, {u"Et Ürünleri"_s, u"Dana"_s});
    const QStringList gida = o.gruplar(u"stok"_s, {u"Gıda"_s, u"Bakkaliye"_s, u"Kuru Gıda"_s});
    const QStringList sarf = o.gruplar(u"stok"_s, {u"Sarf Malzemesi"_s});

    // Keep the meats first and the five main cuts at the head of their table: the sales code draws
    // from the first five entries of o.stoklar when it wants meat.
    for (const Urun &u : etler)
        kartYaz(o, u, u.ad, 1, et);
    varyantlariYaz(o, gida);
    // Marks where the branded products begin, after the meats and the variants, so that the
    // positions below do not depend on how many of those there are.
    const int ilk = int(o.stoklar.size());
    for (int n = 0; n < o.kartSayisi(500); ++n) { // past all labels each product comes in more kinds
        // The product changes with each step and the brand after a full round of 50 products. For
        // n = 57 this is product 7, the olive oil, under brand 1.
        const Urun &u = urunler[size_t(n) % std::size(urunler)];
        // 50 products under 10 brands give 500 different names. From n = 500 on cesit is 2 and
        // goes into the name, which keeps the names distinct.
        const int cesit = n / int(std::size(urunler) * markalar.size()) + 1;
        const QString ad = markalar[n / std::size(urunler) % markalar.size()] + u' ' + u.ad;
        // A VAT rate of 20 is what sends a product to the consumables group; the others count as
        // food.
        kartYaz(o, u, cesit == 1 ? ad : u"%1 · çeşit %2"_s.arg(ad).arg(cesit), 1, u.kdv == 20 ? sarf : gida);
    }
    // The first eight branded products get a picture, so the loop above must have made at least
    // that many.
    for (int n = 0; n < 8; ++n)
        o.ekle(u"stok_gorselleri"_s, {{u"stok_id"_s, o.stoklar[ilk + n].id}, {u"veri"_s, resim(n)}});

    const OrnekStok tabak = kartYaz(o, {u""_s, u"Adet"_s, 10, 11'000, 24'000}, u"Kahvaltı Tabağı"_s, 1, gida);
    // Positions in urunler, which fit the cards only because the first round runs through that
    // table in order. Moving a row there changes the recipe, and the loop must have made at least
    // twelve cards.
    const int tarif[] = {0, 5, 11}; // cheese, olives, honey
    for (int n = 0; n < 3; ++n)
        o.ekle(u"stok_receteleri"_s, {{u"stok_id"_s, tabak.id},
                                      {u"hammadde_id"_s, o.stoklar[ilk + tarif[n]].id},
                                      {u"miktar"_s, Ornek::miktar(120 - 30 * n)},
                                      {u"sira"_s, n + 1}});
}
