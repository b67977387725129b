// Products of the web shop with their pictures. A product is a stock card, or all cards of a variant model; what the
// shop tells beyond them is kept here.
#include "magaza.h"

#include "cekirdek/json.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

// gorselEkle enforces this limit, and urunOku passes it on as en_cok_gorsel, so that both follow
// one value.
static constexpr int enCokGorsel = 10;

// ---------------------------------------------------------------- products as they follow from the books
// Every active card with the product that it belongs to, and its price with VAT in kuruş.
static const QByteArray kartSorgusu =
    "WITH kartlar AS MATERIALIZED (SELECT s.id, COALESCE(m.id, s.id) AS ref, COALESCE(m.ad, s.ad) AS ad,"
    " COALESCE(m.kod, s.kod) AS kod, m.aciklama AS kart_aciklama, s.webde_gorunsun,"
    " (SELECT CAST(ROUND(f.fiyat * iif(f.kdv_dahil, 100, 100 + s.kdv_orani)) AS INTEGER) FROM stok_fiyatlari f"
    " WHERE f.stok_id = s.id AND f.tur = 'satis' AND f.fiyat_no = 1 AND f.doviz_kod = 'TRY' AND f.silindi = 0"
    " ORDER BY f.id LIMIT 1) AS kurus"
    " FROM stoklar s LEFT JOIN stok_modelleri m ON m.id = s.model_id AND m.silindi = 0"
    " WHERE s.silindi = 0 AND s.aktif = 1";
// ref is the id of the model, or the card's own without one, and grouping by it makes cards into
// products. kurus comes from the first sales price in TRY: 50 without VAT at 20 percent gives 50 *
// 120 = 6000, and 60 with VAT gives 60 * 100 = 6000.
static const QByteArray kartlar = kartSorgusu + ")";
// Narrows the cards before their prices are worked out, for the request of a single product. ?1 is
// the id of a card or a model, and what follows in the query can use the same ?1 again.
static const QByteArray urununKartlari = kartSorgusu + " AND ?1 IN (s.id, s.model_id))";
// A card without a price has NULL in kurus, which fails this test too, so it stays out of the shop
// even when it is marked for it.
static const QByteArray yayinda = "webde_gorunsun = 1 AND kurus > 0";

// A piece of SQL that writes kuruş as text with two decimals: 1250 gives '12.50'. Dividing by
// 100.0 rather than 100 keeps the decimals.
static QString tutar(const char *kurus) { return u"printf('%.2f', %1 / 100.0)"_s.arg(QLatin1String(kurus)); }
// SQLite has no boolean of its own; json() makes json_object write true or false instead of 1 or
// 0. A condition that is NULL gives false.
static QString evetse(const char *kosul) { return u"json(iif(%1, 'true', 'false'))"_s.arg(QLatin1String(kosul)); }

// The database builds the JSON itself, so no object is made here for each product. Just the
// published cards count towards a product's variants, price range and stock.
static Cevap urunler(const Is &is)
{
    // The discount is measured on the lowest price: with en_az 8000 kuruş and an old price of 100,
    // it is 100 - 8000 / 100 = 20 percent. Without an old price, or with one that isn't higher, it
    // is 0.
    const QString alanlar =
        u"'ref', u.ref, 'stok_idler', json(u.idler), 'ad', u.ad, 'kod', u.kod, 'varyant', u.varyant,"
        " 'marka', COALESCE(b.marka, ''), 'fiyat_min', "_s +
        tutar("u.en_az") + u", 'fiyat_max', "_s + tutar("u.en_cok") +
        u", 'indirim', iif(b.eski_fiyat * 100 > u.en_az,"
        " CAST(ROUND(100 - u.en_az / b.eski_fiyat) AS INTEGER), 0), 'onizleme', g.kucuk,"
        " 'gorsel_sayi', COALESCE(g.sayi, 0), 'aciklama_var', "_s +
        evetse("TRIM(COALESCE(b.aciklama, '') || COALESCE(u.kart_aciklama, '')) <> ''") + u", 'stokta', "_s +
        evetse("u.miktar > 0");
    // Movements are summed per card before the join, otherwise a card would count once for each
    // movement in varyant and idler. kucuk stands beside MIN(sira), and SQLite then takes it from
    // the row with that minimum, which is the product's first picture. Open orders are not taken
    // off the stock here.
    const QByteArray liste = listeMetni(
        is.vt,
        kartlar +
            ", urunler AS (SELECT ref, ad, kod, kart_aciklama, COUNT(*) AS varyant, MIN(kurus) AS en_az,"
            " MAX(kurus) AS en_cok, json_group_array(k.id) AS idler, SUM(h.miktar) AS miktar FROM kartlar k LEFT JOIN"
            " (SELECT stok_id, SUM(yon * miktar) AS miktar FROM stok_hareketleri WHERE silindi = 0 GROUP BY stok_id) h"
            " ON h.stok_id = k.id WHERE " +
            yayinda + " GROUP BY ref) SELECT json_object(" + alanlar.toUtf8() +
            ") FROM urunler u LEFT JOIN mgz_urunler b ON b.id = u.ref LEFT JOIN (SELECT urun_id, COUNT(*) AS sayi, "
            "kucuk,"
            " MIN(sira) FROM mgz_urun_gorselleri GROUP BY urun_id) g ON g.urun_id = u.ref ORDER BY u.ad COLLATE "
            "TURKCE");
    // Brands are read from mgz_urunler alone, so one stays in the list while its product is out of
    // the shop.
    const QByteArray markalar = listeMetni(
        is.vt, "SELECT DISTINCT json_quote(marka) FROM mgz_urunler WHERE marka <> '' ORDER BY marka COLLATE TURKCE");
    return QByteArray("{\"urunler\":" + liste + ",\"markalar\":" + markalar + '}');
}

static Cevap yayindaOlmayanlar(const Is &is)
{
    // Groups just the cards that aren't marked for the web. A model with some variants published
    // is therefore here with its other cards, and in urunler with the published ones. fiyatli
    // tells whether publishing would show at least one of them.
    const QByteArray liste =
        listeMetni(is.vt, kartlar +
                              "SELECT json_object('ref', ref, 'stok_idler', json_group_array(id), 'ad', ad, 'kod', kod,"
                              " 'varyant', COUNT(*), 'fiyatli', " +
                              evetse("MAX(kurus) > 0").toUtf8() +
                              ") FROM kartlar WHERE webde_gorunsun = 0 GROUP BY ref ORDER BY ad COLLATE TURKCE");
    return QByteArray("{\"urunler\":" + liste + '}');
}

static Cevap yayinla(const Is &is)
{
    const int yayin = json::bayrak(is.c.veri["yayin"]);
    int degisen = 0;
    // Picks just the cards whose mark really changes, so the others aren't written and degisen
    // counts true changes: of three ids with one already published, it is 2.
    for (const Satir &s : is.vt.oku("SELECT id FROM stoklar WHERE silindi = 0 AND webde_gorunsun <> ?1"
                                    " AND id IN (SELECT value FROM json_each(?2))",
                                    {yayin, idler(is.c.veri["stok_idler"])})) {
        // stoklar belongs to the books, so the change goes through Defter, unlike the shop's own
        // mgz_ tables.
        is.c.defter->guncelle(u"stoklar"_s, s.metin("id"), {{u"webde_gorunsun"_s, yayin}});
        ++degisen;
    }
    return QJsonObject{{"degisen", degisen}};
}

// ---------------------------------------------------------------- one product
static Satir urunBul(const Is &is) // refuses one that the shop doesn't show
{
    // GROUP BY ref matters even for one product: without it the aggregates would give a row when
    // no card matches, and the refusal below would never come. A card of a model can't be asked
    // for by its own id, as its ref is that of the model. stok_gorsel counts the pictures in the
    // books, not those of the shop.
    const auto urun = is.vt.tek(urununKartlari +
                                    "SELECT ref, ad, kod, kart_aciklama, COUNT(*) AS varyant, MIN(kurus) AS en_az,"
                                    " MAX(kurus) AS en_cok, (SELECT COUNT(*) FROM stok_gorselleri g"
                                    " WHERE g.silindi = 0 AND g.stok_id IN (SELECT id FROM kartlar WHERE ref = ?1"
                                    " AND webde_gorunsun = 1)) AS stok_gorsel FROM kartlar WHERE ref = ?1 AND " +
                                    yayinda + " GROUP BY ref",
                                {is.c.parca});
    if (!urun)
        throw ServisHatasi(404, u"URUN_YOK"_s, u"Ürün mağazada yok; bu arada kaldırılmış olabilir."_s);
    return *urun;
}

static QJsonArray gorseller(const Is &is, const QString &urunId)
{
    // Sends the previews and leaves out veri, the picture in full. rowid settles the order of
    // pictures with the same sira.
    return dizi(is.vt, "id, onizleme", "mgz_urun_gorselleri WHERE urun_id = ? ORDER BY sira, rowid", {urunId});
}

static Cevap urunOku(const Is &is)
{
    const Satir urun = urunBul(is);
    const QString id = urun.metin("ref");
    const auto bilgi = is.vt.tek("SELECT * FROM mgz_urunler WHERE id = ?", {id});
    // A product has no row in mgz_urunler until it is first saved; the answer then holds just what
    // the books and the pictures give.
    QJsonObject sonuc = bilgi ? nesne(*bilgi) : QJsonObject();
    sonuc.remove("id"_L1);
    // The column holds a JSON array as text. Without a row, or with text that doesn't parse, this
    // gives an empty array.
    sonuc["ozellikler"] = QJsonDocument::fromJson(sonuc["ozellikler"].toString().toUtf8()).array();
    sonuc["ref"] = id;
    for (const char *alan : {"ad", "kod", "kart_aciklama", "varyant", "stok_gorsel"})
        sonuc[QLatin1String(alan)] = QJsonValue::fromVariant(urun[alan]);
    // The query counts in kuruş; with two decimals, 1250 is 12.50.
    sonuc["fiyat_min"] = Ondalik::basamakli(urun.sayi("en_az"), 2).m(2);
    sonuc["fiyat_max"] = Ondalik::basamakli(urun.sayi("en_cok"), 2).m(2);
    sonuc["gorseller"] = gorseller(is, id);
    sonuc["en_cok_gorsel"] = enCokGorsel;
    return sonuc;
}

static Cevap urunYaz(const Is &is)
{
    // Refuses a product that isn't in the shop before anything is written.
    const QString id = urunBul(is).metin("ref");
    QJsonArray ozellikler;
    // Drops a row where both name and value are empty, and keeps one where either is filled in.
    for (const QJsonValue &o : is.c.veri["ozellikler"].toArray())
        if (!o["ad"].toString().isEmpty() || !o["deger"].toString().isEmpty())
            ozellikler << o;
    const Ondalik eski = ond(is.c.veri["eski_fiyat"].toVariant());
    // Makes the row on the first save, so that the update below has one to change. An existing row
    // is left as it is.
    is.vt.yaz("INSERT OR IGNORE INTO mgz_urunler (id) VALUES (?)", {id});
    // Writes all the shop's fields at once, so the request must carry the whole form: aciklama
    // left out, for one, empties the stored text.
    guncelle(is.vt, "mgz_urunler", id,
             {{u"marka"_s, metin(is.c, "marka", 80)},
              {u"eski_fiyat"_s, eski.pozitif() ? QVariant(eski.m(2)) : QVariant()},
              {u"kisa_aciklama"_s, metin(is.c, "kisa_aciklama", 400)},
              {u"aciklama"_s, is.c.veri["aciklama"].toString()},
              {u"ozellikler"_s, QString::fromUtf8(QJsonDocument(ozellikler).toJson(QJsonDocument::Compact))},
              {u"ek_baslik"_s, metin(is.c, "ek_baslik", 60)},
              {u"ek_icerik"_s, is.c.veri["ek_icerik"].toString()},
              {u"seo_baslik"_s, metin(is.c, "seo_baslik", 120)},
              {u"seo_aciklama"_s, metin(is.c, "seo_aciklama", 300)}});
    return urunOku(is);
}

// ---------------------------------------------------------------- its pictures
namespace {
// A picture with both previews worked out once, so that ornekYaz can give the same one to many
// products without scaling it again. onizleme is for the product's own page data, kucuk for the
// list.
struct Gorseli {
    QString veri;
    QString onizleme;
    QString kucuk;

    // Inside the initializers veri is the parameter, not the member. The function needs its
    // magaza:: because the member onizleme hides it.
    explicit Gorseli(const QString &veri)
        : veri(veri)
        , onizleme(magaza::onizleme(veri, {320, 320}))
        , kucuk(magaza::onizleme(veri, {112, 112}))
    {
    }
};
} // namespace

// Doesn't check enCokGorsel; that is up to the caller.
static void gorselYaz(VtDosyasi &vt, const QString &urunId, const Gorseli &gorsel)
{
    // A new picture goes last: after 1 and 3 comes 4, and the first one gets 1 through COALESCE.
    // An aggregate without GROUP BY always gives a row, so the result can be read without a test.
    ekle(vt, "mgz_urun_gorselleri",
         {{u"urun_id"_s, urunId},
          {u"sira"_s,
           vt.tek("SELECT COALESCE(MAX(sira), 0) + 1 AS s FROM mgz_urun_gorselleri WHERE urun_id = ?", {urunId})
               ->sayi("s")},
          {u"veri"_s, gorsel.veri},
          {u"onizleme"_s, gorsel.onizleme},
          {u"kucuk"_s, gorsel.kucuk}});
}

static Cevap gorselEkle(const Is &is)
{
    const QString id = urunBul(is).metin("ref");
    // The tenth picture still goes in, as there are nine before it; the eleventh is refused.
    if (gorseller(is, id).size() >= enCokGorsel)
        throw ServisHatasi(422, u"GORSEL_SINIRI"_s, u"Bir ürünün en çok %1 görseli olabilir."_s.arg(enCokGorsel));
    gorselYaz(is.vt, id, Gorseli(is.c.veri["veri"].toString()));
    return QJsonObject{{"gorseller", gorseller(is, id)}};
}

static Cevap gorselSil(const Is &is)
{
    // Asks for the product as well, so the id of another product's picture deletes nothing. There
    // is no urunBul here, so pictures can also be removed from a product that has left the shop.
    is.vt.yaz("DELETE FROM mgz_urun_gorselleri WHERE id = ? AND urun_id = ?", {is.c.altParca, is.c.parca});
    return QJsonObject{{"gorseller", gorseller(is, is.c.parca)}};
}

static Cevap gorselSirala(const Is &is)
{
    sirala(is, "mgz_urun_gorselleri");
    // Reads the list again, so the answer shows the order as stored.
    return QJsonObject{{"gorseller", gorseller(is, is.c.parca)}};
}

// ---------------------------------------------------------------- tables
// The sample company has dressed most of its products already.
static void ornekYaz(VtDosyasi &vt)
{
    // Scales at most eight pictures from the books, however many products share them below.
    QList<Gorseli> resimler;
    for (const Satir &r : vt.oku("SELECT veri FROM stok_gorselleri WHERE silindi = 0 ORDER BY id LIMIT 8"))
        resimler << Gorseli(r.metin("veri"));
    const Satirlar urunler = vt.oku(kartlar + "SELECT ref, ad, MIN(kurus) AS kurus FROM kartlar WHERE " + yayinda +
                                    " GROUP BY ref ORDER BY ref LIMIT 200");
    for (qsizetype i = 0; i < urunler.size(); ++i) {
        const QString ad = urunler[i].metin("ad");
        const QString marka = ad.section(u' ', 0, 0);
        // Products 1, 12, 23 and so on get an old price.
        const bool indirimli = i % 11 == 1;
        // The old price is a quarter above the present one: 8000 kuruş gives 10000, so 100.00, and
        // urunler then shows 20 percent off.
        const QString eski = Ondalik::basamakli(urunler[i].sayi("kurus") * 5 / 4, 2).m(2);
        ekle(vt, "mgz_urunler",
             {{u"id"_s, urunler[i]["ref"]},
              {u"marka"_s, marka},
              {u"eski_fiyat"_s, indirimli ? QVariant(eski) : QVariant()},
              {u"kisa_aciklama"_s, u"Sofranıza günlük ve taze gelir."_s},
              {u"aciklama"_s, i % 12
                                  ? ad + u" özenle seçilir, aynı gün paketlenir.\n\n## Saklama\n- Serin ve kuru yerde\n"
                                         "- Açıldıktan sonra **buzdolabında**"_s
                                  : QString()},
              {u"ozellikler"_s,
               u"[{\"ad\":\"Marka\",\"deger\":\"%1\"},{\"ad\":\"Menşei\",\"deger\":\"Türkiye\"}]"_s.arg(marka)}});
        // Every ninth product, from 0 on, has no picture. The others have one, or two when i % 3
        // is 2, as the integer division i % 3 / 2 gives 1 only then. The bound by resimler.size()
        // also skips the loop when there are no pictures, so the modulo below never divides by
        // zero.
        for (qsizetype g = 0; g < std::min(resimler.size(), i % 9 ? 1 + i % 3 / 2 : 0); ++g)
            gorselYaz(vt, urunler[i].metin("ref"), resimler[(i + g) % resimler.size()]);
    }
}

void magaza::urunTablolari(VtDosyasi &vt)
{
    // Can run again on a database that already has the tables. The index serves the pictures of a
    // product in their order and the search for its highest sira.
    vt.komut(
        "CREATE TABLE IF NOT EXISTS mgz_urunler (id TEXT PRIMARY KEY, marka TEXT, eski_fiyat TEXT, kisa_aciklama TEXT,"
        " aciklama TEXT, ozellikler TEXT, ek_baslik TEXT, ek_icerik TEXT, seo_baslik TEXT, seo_aciklama TEXT);"
        "CREATE TABLE IF NOT EXISTS mgz_urun_gorselleri (id TEXT PRIMARY KEY, urun_id TEXT NOT NULL,"
        " sira INTEGER NOT NULL, veri TEXT NOT NULL, onizleme TEXT NOT NULL, kucuk TEXT NOT NULL);"
        "CREATE INDEX IF NOT EXISTS mgz_urun_gorselleri_urun ON mgz_urun_gorselleri (urun_id, sira)");
    // Needs the table made above. Samples are written only while no product has a row and the
    // books hold at least one document, so a later run adds none once a product is there.
    const bool ilk = !vt.tek("SELECT 1 FROM mgz_urunler LIMIT 1");
    if (ilk && vt.tek("SELECT 1 FROM belgeler LIMIT 1"))
        vt.yazimda([&] { ornekYaz(vt); });
}

QList<Uc> magaza::urunUclari()
{
    using enum Gerek;
    return {
        {"GET", u"eticaret/urun"_s, Uc::sirkete, uc<urun, urunler>},
        {"GET", u"eticaret/urun/yayinda-olmayan"_s, Uc::sirkete, uc<urun, yayindaOlmayanlar>},
        {"POST", u"eticaret/urun/yayin"_s, Uc::sirkete, uc<urun, yayinla>},
        {"POST", u"eticaret/urun/*/gorsel/sira"_s, Uc::sirkete, uc<urun, gorselSirala>},
        {"POST", u"eticaret/urun/*/gorsel"_s, Uc::sirkete, uc<urun, gorselEkle>},
        {"DELETE", u"eticaret/urun/*/gorsel/*"_s, Uc::sirkete, uc<urun, gorselSil>},
        {"GET", u"eticaret/urun/*"_s, Uc::sirkete, uc<urun, urunOku>},
        {"POST", u"eticaret/urun/*"_s, Uc::sirkete, uc<urun, urunYaz>},
    };
}
