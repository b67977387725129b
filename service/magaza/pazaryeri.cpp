// Stores on marketplaces, the products that they offer, and their orders. No real marketplace stands behind any of
// them: a store that has its keys answers as if one did.
#include "magaza.h"
#include "siparis_belgesi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

// Of the key's secret only a digest is kept: that there is one, and whether it has changed. `bekleyen` orders, and the
// cancelled one, wait at the marketplace until the store's orders are fetched. An order keeps the name of its store,
// which may be gone.
static constexpr char tablolar[] = R"(
CREATE TABLE IF NOT EXISTS pzr_magazalar (id TEXT PRIMARY KEY, saglayici TEXT, ad TEXT, satici_id TEXT,
    api_anahtar TEXT, sifre_ozeti TEXT DEFAULT '', fiyat_tipi TEXT, fiyat_deger TEXT, guvenlik_stoku TEXT, depo_id TEXT,
    aktif INTEGER, kargo_vkn TEXT, kargo_unvan TEXT, son_hata TEXT DEFAULT '', son_test_sonuc TEXT DEFAULT '',
    son_siparis_cekim TEXT, bekleyen INTEGER DEFAULT 0, bekleyen_iptal TEXT DEFAULT '');
CREATE TABLE IF NOT EXISTS pzr_eslemeler (magaza_id TEXT, stok_id TEXT, barkod TEXT, ozel_fiyat TEXT, aktif INTEGER,
    an INTEGER, son_gonderim TEXT, son_stok TEXT, son_hata TEXT DEFAULT '', PRIMARY KEY (magaza_id, stok_id));
CREATE TABLE IF NOT EXISTS pzr_siparisler (id TEXT PRIMARY KEY, magaza_id TEXT, magaza TEXT, saglayici TEXT,
    dis_no TEXT, tarih TEXT, musteri TEXT, tutar TEXT, durum TEXT DEFAULT 'yeni', hata TEXT DEFAULT '',
    kargo_firma TEXT DEFAULT '', takip_no TEXT DEFAULT '', belge_id TEXT, belge_no TEXT, fatura_link_durum TEXT,
    fatura_link_hata TEXT);
CREATE INDEX IF NOT EXISTS pzr_siparis_tarihi ON pzr_siparisler (tarih);
)";

// IF NOT EXISTS leaves a table that is already there as it is, so a column added to the text above
// does not reach a database made earlier.
void magaza::pazaryeriTablolari(VtDosyasi &vt) { vt.komut(tablolar); }

// Store and order rows keep the code, and the name is looked up on reading, so a code must not
// change once stores use it. "sanal" is also compared literally in baglanir, siparisGelsin and
// denemeSiparisi.
static const std::pair<QString, QString> saglayicilar[] = {{u"trendyol"_s, u"Trendyol"_s},
                                                           {u"hepsiburada"_s, u"Hepsiburada"_s},
                                                           {u"n11"_s, u"N11"_s},
                                                           {u"sanal"_s, u"Deneme Mağazası"_s}};

// An unknown code gives a null string, which is how magazaEkle recognises a marketplace that is
// not supported.
static QString saglayiciAdi(const QString &kod)
{
    const auto s = std::ranges::find(saglayicilar, kod, &std::pair<QString, QString>::first);
    return s == std::end(saglayicilar) ? QString() : s->second;
}

static QString simdi() { return Bicim::isoAn(QDateTime::currentDateTime()); }
// Being noreturn, it can end a branch, and the code after it may rely on the check having passed,
// as sayiMetni does when it dereferences its optional.
[[noreturn]] static void reddet(const QString &mesaj) { throw ServisHatasi(422, u"GECERSIZ_ISTEK"_s, mesaj); }

// ---------------------------------------------------------------- stores
static Cevap magazalar(const Is &is)
{
    // The marketplaces to choose from go out with the stores, so a form for a new store needs no
    // second request.
    QJsonArray secenekler;
    for (const auto &[kod, ad] : saglayicilar)
        secenekler << QJsonObject{{"kod", kod}, {"ad", ad}};
    QJsonArray liste;
    // The digest stays in the database: the query turns it into a yes or no, which SQLite gives as
    // 0 or 1 and which becomes a JSON boolean below.
    for (const Satir &s :
         is.vt.oku("SELECT id, saglayici, ad, satici_id, api_anahtar, sifre_ozeti <> '' AS"
                   " api_sifre_var, fiyat_tipi, fiyat_deger, guvenlik_stoku, depo_id, aktif, kargo_vkn,"
                   " kargo_unvan, son_hata, son_test_sonuc, son_siparis_cekim FROM pzr_magazalar"
                   " ORDER BY rowid")) {
        QJsonObject m = nesne(s);
        m["saglayici_ad"] = saglayiciAdi(s.metin("saglayici"));
        m["api_sifre_var"] = s.bayrak("api_sifre_var");
        liste << m;
    }
    return QJsonObject{{"hesaplar", liste}, {"saglayicilar", secenekler}};
}

static QString sayiMetni(const Is &is, const char *alan, const QString &ad)
{
    // Text that does not parse and numbers below zero end in a 422 that names the field; 0 passes.
    // What is stored is the parsed number written out again, not the text as typed.
    const auto sayi = Ondalik::coz(metin(is.c, alan, 30));
    if (!sayi || sayi->negatif())
        reddet(ad + u" sıfır veya daha büyük bir sayı olmalı."_s);
    return sayi->metin();
}

// Checks and gathers the fields that magazaEkle and magazaDegistir share. The marketplace is not
// among them, so a store keeps the one it was added with.
static Alanlar magazaAlanlari(const Is &is)
{
    const QString tip = metin(is.c, "fiyat_tipi", 20);
    if (!QStringList{u"kart"_s, u"yuzde"_s, u"sabit"_s}.contains(tip))
        reddet(u"Fiyat kuralı bilinmiyor."_s);
    const QString depo = metin(is.c, "depo_id", 40);
    // An empty depot is stored as NULL, so that "no depot chosen" differs from a depot id.
    Alanlar a{{u"ad"_s, gerekli(is.c, "ad", 60, u"Mağaza adı"_s)},
              {u"satici_id"_s, metin(is.c, "satici_id", 60)},
              {u"api_anahtar"_s, metin(is.c, "api_anahtar", 190)},
              {u"fiyat_tipi"_s, tip},
              {u"fiyat_deger"_s, sayiMetni(is, "fiyat_deger", u"Artış"_s)},
              {u"guvenlik_stoku"_s, sayiMetni(is, "guvenlik_stoku", u"Güvenlik stoku"_s)},
              {u"depo_id"_s, depo.isEmpty() ? QVariant() : QVariant(depo)},
              {u"aktif"_s, int(is.c.veri["aktif"].toBool())},
              {u"kargo_vkn"_s, metin(is.c, "kargo_vkn", 11)},
              {u"kargo_unvan"_s, metin(is.c, "kargo_unvan", 120)}};
    // The digest joins the fields only when a password was sent. An edit that leaves it blank
    // therefore keeps the stored one, and a new store without one gets the column's default of ''.
    if (const QString sifre = is.c.veri["api_sifre"].toString(); !sifre.isEmpty())
        a.koy(u"sifre_ozeti"_s,
              QString::fromLatin1(QCryptographicHash::hash(sifre.toUtf8(), QCryptographicHash::Sha256).toHex()));
    return a;
}

static Cevap magazaEkle(const Is &is)
{
    const QString saglayici = metin(is.c, "saglayici", 20);
    if (saglayiciAdi(saglayici).isNull())
        reddet(u"Bu pazaryeri desteklenmiyor."_s);
    Alanlar alanlar = magazaAlanlari(is);
    alanlar.koy(u"saglayici"_s, saglayici);
    return QJsonObject{{"id", ekle(is.vt, "pzr_magazalar", alanlar)}};
}

static Cevap magazaDegistir(const Is &is)
{
    // Looked up first for the sake of a store that has gone in the meantime, before the update is
    // tried.
    bul(is.vt, "pzr_magazalar", is.c.parca);
    guncelle(is.vt, "pzr_magazalar", is.c.parca, magazaAlanlari(is));
    return QJsonObject{{"id", is.c.parca}};
}

static Cevap magazaSil(const Is &is)
{
    // The mappings go with the store, as their key contains its id. Its orders stay, which is why
    // pzr_siparisler holds a copy of the store's name and marketplace. Orders still waiting in
    // `bekleyen` vanish with the row.
    sil(is.vt, "pzr_magazalar", is.c.parca);
    is.vt.yaz("DELETE FROM pzr_eslemeler WHERE magaza_id = ?", {is.c.parca});
    return QJsonObject();
}

static bool baglanir(const Satir &magaza)
{
    // The trial store needs no keys. The others need both the key and the digest of a password;
    // whether these are right is not examined.
    return magaza.metin("saglayici") == "sanal"_L1 ||
           (!magaza.metin("api_anahtar").isEmpty() && !magaza.metin("sifre_ozeti").isEmpty());
}
static const QString anahtarEksik = u"API bilgileri eksik: anahtarı ve şifreyi girin."_s;

static Cevap magazaDene(const Is &is)
{
    // Sends nothing: the result rests on baglanir alone. Missing keys are not an error of the
    // request, so they come back as ok = false with a message.
    const Satir magaza = bul(is.vt, "pzr_magazalar", is.c.parca);
    const bool tamam = baglanir(magaza);
    const QString mesaj =
        tamam ? u"Bağlantı başarılı: %1."_s.arg(saglayiciAdi(magaza.metin("saglayici"))) : anahtarEksik;
    // A success clears the store's last error, while a failure leaves the earlier one standing and
    // shows only in son_test_sonuc.
    guncelle(is.vt, "pzr_magazalar", is.c.parca,
             {{u"son_test_sonuc"_s, mesaj}, {u"son_hata"_s, tamam ? u""_s : magaza.metin("son_hata")}});
    return QJsonObject{{"ok", tamam}, {"mesaj", mesaj}};
}

// ---------------------------------------------------------------- products
// Of all cards, or of one: with their own barcode, the card's price and the store's mapping.
static Satirlar kartlar(VtDosyasi &vt, const QString &magazaId, const QString &stokId = {})
{
    // The LEFT JOINs keep cards that have no price or no mapping, with NULL in those columns.
    // Barcode and price come from subqueries with LIMIT 1, so a card with several of them still
    // gives one row. An empty ?2 means all cards; a null stokId is replaced by '' because a
    // comparison with NULL is never true and would leave no card.
    return vt.oku("SELECT s.id, s.kod, s.ad, s.kdv_orani, f.fiyat, f.kdv_dahil, e.barkod AS es_barkod, e.ozel_fiyat,"
                  " e.aktif AS es_aktif, e.an, e.son_gonderim, e.son_stok, e.son_hata,"
                  " (SELECT barkod FROM stok_barkodlari WHERE stok_id = s.id AND silindi = 0 AND barkod <> '' LIMIT 1)"
                  " AS barkod FROM stoklar s"
                  " LEFT JOIN stok_fiyatlari f ON f.id = (SELECT id FROM stok_fiyatlari WHERE stok_id = s.id AND"
                  " tur = 'satis' AND fiyat_no = 1 AND doviz_kod = 'TRY' AND silindi = 0 LIMIT 1)"
                  " LEFT JOIN pzr_eslemeler e ON e.magaza_id = ?1 AND e.stok_id = s.id"
                  " WHERE s.silindi = 0 AND s.aktif = 1 AND (?2 = '' OR s.id = ?2) ORDER BY s.kod",
                  {magazaId, stokId.isNull() ? u""_s : stokId});
}

// What the store asks for a card, or nothing if the card has no price. The mapping's own price
// comes first and is used as it stands, without VAT or markup being added. Otherwise a card price
// of 100 without VAT at 20 percent becomes 120, and then 132 under "yuzde" with 10 or 130 under
// "sabit" with 10. Under "kart" it stays 120.
static std::optional<Ondalik> fiyati(const Satir &magaza, const Satir &kart)
{
    if (const Ondalik ozel = ond(kart["ozel_fiyat"]); ozel.pozitif())
        return ozel.y(2);
    Ondalik fiyat = ond(kart["fiyat"]);
    if (!fiyat.pozitif())
        return {};
    // VAT comes before the markup, so that a fixed amount is added to the final price and is not
    // taxed on top.
    if (!kart.bayrak("kdv_dahil"))
        fiyat = fiyat * (100 + ond(kart["kdv_orani"])).bol(100);
    const Ondalik artis = ond(magaza["fiyat_deger"]);
    const QString tip = magaza.metin("fiyat_tipi");
    if (tip == "yuzde"_L1)
        fiyat = fiyat * (100 + artis).bol(100);
    else if (tip == "sabit"_L1)
        fiyat += artis;
    return fiyat.y(2);
}

// In whole pieces, and nothing once the stock has fallen below the store's safety stock.
static Ondalik gonderilecek(const Satir &magaza, const Ondalik &satilabilir)
{
    // The safety stock is a threshold and is not subtracted: with 5 set, 7.5 on hand sends 7, and
    // 4 on hand sends 0. A stock of exactly 5 still sends 5.
    return satilabilir.pozitif() && satilabilir >= ond(magaza["guvenlik_stoku"]) ? satilabilir.kes() : Ondalik();
}

// Records a push on the mapping. A product without a price gets its time and stock written as
// well, together with the error, so it no longer counts as unsent. The UPDATE makes no mapping;
// the callers pass only cards whose mapping is active.
static void gonderildi(const Is &is, const Satir &magaza, const Satir &kart, const Ondalik &stok)
{
    const bool fiyatVar = fiyati(magaza, kart).has_value();
    is.vt.yaz(
        "UPDATE pzr_eslemeler SET son_gonderim = ?, son_stok = ?, son_hata = ? WHERE magaza_id = ? AND stok_id = ?",
        {simdi(), stok.metin(), fiyatVar ? u""_s : u"Ürünün satış fiyatı yok."_s, magaza["id"], kart["id"]});
}

// Lists the store's cards with stock, price and mapping. Although it answers a GET it may write
// first: mappings that have waited long enough are marked as pushed, which stands in for a
// background job.
static Cevap urunler(const Is &is)
{
    static constexpr qint64 siradaKalir = 30'000; // until the service has pushed a new product by itself
    const Satir magaza = bul(is.vt, "pzr_magazalar", is.c.parca);
    const QHash<QString, Ondalik> stoklar = satilabilirler(is.vt, magaza.metin("depo_id"));
    const qint64 an = QDateTime::currentMSecsSinceEpoch();
    const auto oku = [&] { return kartlar(is.vt, is.c.parca); };
    Satirlar liste = oku();
    // Due is an active mapping that has never been pushed and was saved more than 30 seconds ago.
    // urunEsle clears son_gonderim and renews `an`, so an edited mapping waits anew.
    const auto sirasiGeldi = [&](const Satir &k) {
        return k.bayrak("es_aktif") && k["son_gonderim"].isNull() && k.sayi("an") + siradaKalir < an;
    };
    // The check before the write means that a list with nothing due is only read.
    if (magaza.bayrak("aktif") && std::ranges::any_of(liste, sirasiGeldi)) {
        is.vt.yazimda([&] {
            for (const Satir &k : std::as_const(liste))
                if (sirasiGeldi(k))
                    gonderildi(is, magaza, k, gonderilecek(magaza, stoklar.value(k.metin("id"))));
        });
        // Read again, because the rows in hand still have the empty push time and stock from
        // before.
        liste = oku();
    }

    QJsonArray data;
    for (const Satir &k : std::as_const(liste)) {
        // A card without a price has JSON null here, which differs from a price of 0.
        const auto fiyat = fiyati(magaza, k);
        QJsonObject urun{{"stok_id", k.metin("id")},
                         {"kod", k.metin("kod")},
                         {"ad", k.metin("ad")},
                         {"barkod", QJsonValue::fromVariant(k["barkod"])},
                         {"satilabilir", gonderilecek(magaza, stoklar.value(k.metin("id"))).metin()},
                         {"fiyat", fiyat ? QJsonValue(fiyat->m(2)) : QJsonValue()},
                         {"eslesme", QJsonValue()}};
        // Mappings are never stored without a barcode, so NULL here means that the LEFT JOIN found
        // none, and `eslesme` stays null.
        if (!k["es_barkod"].isNull())
            urun["eslesme"] = QJsonObject{
                {"barkod", k.metin("es_barkod")},  {"ozel_fiyat", QJsonValue::fromVariant(k["ozel_fiyat"])},
                {"aktif", k.sayi("es_aktif")},     {"son_gonderim", QJsonValue::fromVariant(k["son_gonderim"])},
                {"son_stok", k.metin("son_stok")}, {"son_hata", k.metin("son_hata")}};
        data << urun;
    }
    return QJsonObject{{"data", data}};
}

// Sets, changes or removes the mapping of one card in one store; the first id in the path is the
// store and the second the card.
static Cevap urunEsle(const Is &is)
{
    const QString magazaId = is.c.parca;
    const QString stokId = is.c.altParca;
    const Satir magaza = bul(is.vt, "pzr_magazalar", magazaId);
    // Uses the same query as the list, so a card that has been deleted or made inactive cannot be
    // mapped.
    const Satirlar kart = kartlar(is.vt, magazaId, stokId);
    if (kart.isEmpty())
        throw ServisHatasi(404, u"KAYIT_YOK"_s, u"Ürün bulunamadı; bu arada silinmiş olabilir."_s);
    const QString barkod = metin(is.c, "barkod", 60);
    // An empty barcode is how a mapping is removed. If there was none, the DELETE matches nothing
    // and the answer is the same.
    if (barkod.isEmpty()) {
        is.vt.yaz("DELETE FROM pzr_eslemeler WHERE magaza_id = ? AND stok_id = ?", {magazaId, stokId});
        return QJsonObject();
    }
    // Within a store a barcode belongs to one product. The table's key does not enforce this, as
    // it covers store and card, so the check has to come before the write. The card itself is left
    // out, or saving it again with its own barcode would be refused.
    if (const auto baska = is.vt.tek("SELECT s.ad FROM pzr_eslemeler e JOIN stoklar s ON s.id = e.stok_id"
                                     " WHERE e.magaza_id = ? AND e.barkod = ? AND e.stok_id <> ?",
                                     {magazaId, barkod, stokId}))
        throw ServisHatasi(409, u"BARKOD_VAR"_s,
                           u"Bu barkod bu mağazada başka bir üründe: %1"_s.arg(baska->metin("ad")));
    // JSON null means no own price. A missing key is undefined rather than null, so it goes
    // through the check of sayiMetni like a value.
    const QJsonValue ozel = is.c.veri["ozel_fiyat"];
    // On a second save the existing row is overwritten and its push time and error are cleared,
    // which makes it due for pushing again. son_stok is left, so the last stock sent stays visible
    // until then.
    is.vt.yaz("INSERT INTO pzr_eslemeler (magaza_id, stok_id, barkod, ozel_fiyat, aktif, an) VALUES (?, ?, ?, ?, ?, ?)"
              " ON CONFLICT DO UPDATE SET barkod = excluded.barkod, ozel_fiyat = excluded.ozel_fiyat,"
              " aktif = excluded.aktif, an = excluded.an, son_gonderim = NULL, son_hata = ''",
              {magazaId, stokId, barkod, ozel.isNull() ? QVariant() : QVariant(sayiMetni(is, "ozel_fiyat", u"Fiyat"_s)),
               int(is.c.veri["aktif"].toBool()), QDateTime::currentMSecsSinceEpoch()});
    return QJsonObject();
}

static Cevap otomatikEsle(const Is &is)
{
    bul(is.vt, "pzr_magazalar", is.c.parca);
    // Maps the active cards that the store does not have yet to a barcode of their own. Taken
    // barcodes are filtered out before MIN picks one: a card with A and B, where A is already
    // mapped, gets B. Existing mappings are not touched, so a second run adds only what is new.
    // The number of rows inserted is the answer.
    const int eslenen = is.vt.yaz(
        "INSERT INTO pzr_eslemeler (magaza_id, stok_id, barkod, aktif, an)"
        " SELECT ?1, b.stok_id, MIN(b.barkod), 1, ?2 FROM stok_barkodlari b JOIN stoklar s ON s.id = b.stok_id"
        " WHERE b.silindi = 0 AND b.barkod <> '' AND s.silindi = 0 AND s.aktif = 1"
        " AND b.stok_id NOT IN (SELECT stok_id FROM pzr_eslemeler WHERE magaza_id = ?1)"
        " AND b.barkod NOT IN (SELECT barkod FROM pzr_eslemeler WHERE magaza_id = ?1) GROUP BY b.stok_id",
        {is.c.parca, QDateTime::currentMSecsSinceEpoch()});
    return QJsonObject{{"eslenen", eslenen}};
}

static Cevap stokGonder(const Is &is)
{
    // Pushes at once, without the 30 seconds that urunler waits, and includes mappings that were
    // pushed before. Unlike there, missing keys are refused.
    const Satir magaza = bul(is.vt, "pzr_magazalar", is.c.parca);
    if (!baglanir(magaza))
        reddet(anahtarEksik);
    const QHash<QString, Ondalik> stoklar = satilabilirler(is.vt, magaza.metin("depo_id"));
    int sayi = 0;
    for (const Satir &k : kartlar(is.vt, is.c.parca)) {
        if (!k.bayrak("es_aktif"))
            continue;
        gonderildi(is, magaza, k, gonderilecek(magaza, stoklar.value(k.metin("id"))));
        ++sayi;
    }
    return QJsonObject{{"gonderilen", sayi}};
}

// ---------------------------------------------------------------- orders come in
static const SiparisMusterisi musteriler[] = {
    {.ad = u"Burak Sezgin"_s,
     .telefon = u"0530 000 20 01"_s,
     .adres = u"Lale Sk. No: 4"_s,
     .il = u"İzmir"_s,
     .ilce = u"Bornova"_s},
    {.ad = u"Elif Aydın"_s,
     .telefon = u"0530 000 20 02"_s,
     .adres = u"Menekşe Cad. No: 18/3"_s,
     .il = u"Ankara"_s,
     .ilce = u"Çankaya"_s},
    {.ad = u"Mert Kaya"_s,
     .telefon = u"0530 000 20 03"_s,
     .adres = u"Çınar Sk. No: 7"_s,
     .il = u"Bursa"_s,
     .ilce = u"Nilüfer"_s},
    {.ad = u"Zeynep Koç"_s,
     .telefon = u"0530 000 20 04"_s,
     .adres = u"Ihlamur Cad. No: 51/12"_s,
     .il = u"İstanbul"_s,
     .ilce = u"Kadıköy"_s},
};

// One or two of the products that the store offers, those in stock before the others.
static void siparisGelsin(const Is &is, const Satir &magaza)
{
    // Makes up an order: picks the products, opens an order document in the shop's books through
    // siparisAc, and then records the marketplace order that points to it.
    const QHash<QString, Ondalik> stoklar = satilabilirler(is.vt, magaza.metin("depo_id"));
    Satirlar satilanlar = kartlar(is.vt, magaza.metin("id"));
    // Products without a price go out here, so fiyati can be dereferenced further down without
    // another check.
    satilanlar.removeIf([&](const Satir &k) { return !k.bayrak("es_aktif") || !fiyati(magaza, k); });
    if (satilanlar.isEmpty())
        reddet(u"Bu mağazada satılan ürün yok. Önce Ürün Eşleme ekranından fiyatı olan bir ürün eşleyin."_s);
    // The limit is 2 because the second product is ordered in two pieces. A stable partition keeps
    // the order by card code within both groups, so the same data gives the same choice. Products
    // short of stock still serve if there are no others.
    std::ranges::stable_partition(satilanlar, [&](const Satir &k) { return stoklar.value(k.metin("id")) >= 2; });

    // The number is the count of orders in all stores plus one, which stays unique as long as
    // order rows are not deleted. With 5 orders stored the next is DNM-000006 in the trial store
    // and 7201000006 elsewhere.
    const qint64 no = (*is.vt.tek("SELECT COUNT(*) FROM pzr_siparisler"))[0].toLongLong() + 1;
    const QString disNo =
        u"%1%2"_s.arg(magaza.metin("saglayici") == "sanal"_L1 ? u"DNM-"_s : u"7201"_s).arg(no, 6, 10, QChar(u'0'));
    // The number also picks the customer: 6 modulo 4 gives index 2, so the sample customers take
    // turns.
    AlinanSiparis siparis{.musteri = musteriler[size_t(no) % std::size(musteriler)],
                          .aciklama = magaza.metin("ad") + u' ' + disNo,
                          .depoId = magaza.metin("depo_id")};
    // One product gives one line. With two or more, the first is ordered once and the second
    // twice.
    for (int i = 0; i < std::min<int>(2, int(satilanlar.size())); ++i)
        siparis.kalemler << SiparisKalemi{
            .stokId = satilanlar[i].metin("id"), .miktar = 1 + i, .fiyat = *fiyati(magaza, satilanlar[i])};
    // Opened before the row is written, because the row takes its total, id and number from the
    // document.
    const SiparisBelgesi belge = siparisAc(*is.c.defter, siparis);
    ekle(is.vt, "pzr_siparisler",
         {{u"magaza_id"_s, magaza["id"]},
          {u"magaza"_s, magaza["ad"]},
          {u"saglayici"_s, magaza["saglayici"]},
          {u"dis_no"_s, disNo},
          {u"tarih"_s, simdi()},
          {u"musteri"_s, siparis.musteri.ad},
          {u"tutar"_s, belge.toplam.m(2)},
          {u"belge_id"_s, belge.id},
          {u"belge_no"_s, belge.no}});
}

static void iptalGelsin(const Is &is, const Satir &magaza, const QString &disNo)
{
    const auto siparis =
        is.vt.tek("SELECT * FROM pzr_siparisler WHERE magaza_id = ? AND dis_no = ?", {magaza["id"], disNo});
    if (!siparis)
        throw ServisHatasi(404, u"KAYIT_YOK"_s, u"Sipariş bulunamadı: %1"_s.arg(disNo));
    // A cancellation that arrives again ends here, so the document is not cancelled twice.
    if (siparis->metin("durum") == "iptal"_L1)
        return;
    siparisiIptalEt(*is.c.defter, siparis->metin("belge_id"));
    guncelle(is.vt, "pzr_siparisler", siparis->metin("id"), {{u"durum"_s, u"iptal"_s}});
}

static Cevap siparisCek(const Is &is)
{
    const Satir magaza = bul(is.vt, "pzr_magazalar", is.c.parca);
    if (!baglanir(magaza))
        reddet(anahtarEksik);
    // New orders come in before the cancellation, so that the cancellation may name an order from
    // this same fetch.
    const qint64 yeni = magaza.sayi("bekleyen");
    for (qint64 i = 0; i < yeni; ++i)
        siparisGelsin(is, magaza);
    const QString iptal = magaza.metin("bekleyen_iptal");
    if (!iptal.isEmpty())
        iptalGelsin(is, magaza, iptal);
    // Empties what was waiting; otherwise the next fetch would bring the same number of orders
    // again. The last error goes too, as the fetch has succeeded.
    guncelle(
        is.vt, "pzr_magazalar", is.c.parca,
        {{u"bekleyen"_s, 0}, {u"bekleyen_iptal"_s, u""_s}, {u"son_siparis_cekim"_s, simdi()}, {u"son_hata"_s, u""_s}});
    return QJsonObject{{"yeni", yeni}, {"iptal", int(!iptal.isEmpty())}};
}

// A test order comes in at once. {bekleyen, bekleyen_iptal} are orders and a cancelled one that the marketplace has,
// for the next time when somebody fetches them.
static Cevap denemeSiparisi(const Is &is)
{
    const Satir magaza = bul(is.vt, "pzr_magazalar", is.c.parca);
    // One of the two keys is enough to get here, and both columns are then written: if `bekleyen`
    // is missing, it becomes 0 and replaces an earlier count. Nothing enters the books until
    // siparisCek runs.
    if (is.c.veri.contains("bekleyen"_L1) || is.c.veri.contains("bekleyen_iptal"_L1)) {
        guncelle(
            is.vt, "pzr_magazalar", is.c.parca,
            {{u"bekleyen"_s, is.c.veri["bekleyen"].toInt()}, {u"bekleyen_iptal"_s, metin(is.c, "bekleyen_iptal", 60)}});
        return QJsonObject();
    }
    if (magaza.metin("saglayici") != "sanal"_L1)
        reddet(u"Deneme siparişi yalnızca Deneme Mağazası'na verilir."_s);
    // With `iptal` the request cancels the order of that number instead of making a new one.
    if (const QString iptal = metin(is.c, "iptal", 60); !iptal.isEmpty())
        iptalGelsin(is, magaza, iptal);
    else
        siparisGelsin(is, magaza);
    return QJsonObject();
}

// ---------------------------------------------------------------- and go out
static QByteArray siparisKaynagi()
{
    // Shared by the list and faturaLinki, so both mean the same invoice by "the order's invoice".
    // The LEFT JOIN keeps orders that have none, with NULL in the columns of f.
    return "pzr_siparisler s LEFT JOIN belgeler f ON f.id = " + siparisFaturasiSql("s.belge_id");
}

// The states are moved on before the SELECT, so the answer already shows the new one. COALESCE is
// needed because NULL <> 'gonderildi' is not true in SQL, and an order without a link state would
// never start.
static Cevap siparisler(const Is &is)
{
    // The link follows the e-document by itself: it waits when this is first seen, and is there the next time.
    is.vt.yaz(
        "UPDATE pzr_siparisler SET fatura_link_hata = NULL,"
        " fatura_link_durum = iif(fatura_link_durum = 'bekliyor', 'gonderildi', 'bekliyor')"
        " WHERE durum <> 'iptal' AND COALESCE(fatura_link_durum, '') <> 'gonderildi' AND id IN (SELECT s.id FROM " +
        siparisKaynagi() + " WHERE f.ebelge_durum IN ('gonderildi', 'basarili', 'kabul'))");
    // Orders with the same time are told apart by rowid, so the later one comes first.
    return QJsonObject{
        {"data", dizi(is.vt,
                      "s.id, s.tarih, s.magaza, s.saglayici, s.dis_no, s.musteri, s.tutar, s.durum, s.hata,"
                      " s.kargo_firma, s.takip_no, s.belge_id, s.belge_no, f.id AS fatura_id, f.belge_no AS fatura_no,"
                      " f.ebelge_durum AS fatura_ebelge_durum, s.fatura_link_hata,"
                      // the link to a cancelled invoice says nothing of the next one
                      " iif(f.ebelge_durum NOT IN ('','bekliyor','hata'),s.fatura_link_durum,NULL) AS"
                      " fatura_link_durum",
                      siparisKaynagi() + " ORDER BY s.tarih DESC, s.rowid DESC")}};
}

// Only a new order changes. One that is already being prepared gets the same empty answer, so
// repeating the request is harmless.
static Cevap hazirlaniyor(const Is &is)
{
    const QString durum = bul(is.vt, "pzr_siparisler", is.c.parca).metin("durum");
    if (durum == "iptal"_L1 || durum == "iade"_L1)
        throw ServisHatasi(409, u"SIPARIS_IPTAL"_s, u"Bu sipariş iptal edilmiş."_s);
    if (durum == "yeni"_L1)
        guncelle(is.vt, "pzr_siparisler", is.c.parca, {{u"durum"_s, u"hazirlaniyor"_s}});
    return QJsonObject();
}

static Cevap faturaLinki(const Is &is)
{
    const Satir siparis = bul(is.vt, "pzr_siparisler", is.c.parca);
    if (siparis.metin("durum") == "iptal"_L1)
        throw ServisHatasi(409, u"SIPARIS_IPTAL"_s, u"Bu sipariş iptal edilmiş."_s);
    // The order itself gives a row even if it has no invoice, so a missing invoice shows as a null
    // id and not as a missing row.
    const auto fatura =
        is.vt.tek("SELECT f.id, f.ebelge_durum FROM " + siparisKaynagi() + " WHERE s.id = ?", {is.c.parca});
    const QString ebelge = fatura->metin("ebelge_durum");
    if ((*fatura)["id"].isNull() || ebelge.isEmpty() || ebelge == "bekliyor"_L1 || ebelge == "hata"_L1)
        throw ServisHatasi(409, u"EBELGE_YOK"_s, u"Siparişin faturası henüz e-belge olarak gönderilmedi."_s);
    // Sets the link as sent straight away, skipping the waiting step that siparisler goes through,
    // and clears the error of an earlier try.
    guncelle(is.vt, "pzr_siparisler", is.c.parca,
             {{u"fatura_link_durum"_s, u"gonderildi"_s}, {u"fatura_link_hata"_s, QVariant()}});
    return QJsonObject();
}

// The rights divide the paths in three: pazarAyarlar for the stores themselves, pazarUrun for
// mappings and stock, and pazarSiparis for orders. The first * of a path reaches the function as
// `parca`, the second as `altParca`.
QList<Uc> magaza::pazaryeriUclari()
{
    using enum Gerek;
    return {
        {"GET", u"pazaryeri/hesaplar"_s, Uc::sirkete, uc<pazarAyarlar, magazalar>},
        {"POST", u"pazaryeri/hesaplar"_s, Uc::sirkete, uc<pazarAyarlar, magazaEkle>},
        {"POST", u"pazaryeri/hesaplar/*/test"_s, Uc::sirkete, uc<pazarAyarlar, magazaDene>},
        {"GET", u"pazaryeri/hesaplar/*/urunler"_s, Uc::sirkete, uc<pazarUrun, urunler>},
        {"PUT", u"pazaryeri/hesaplar/*/urunler/*"_s, Uc::sirkete, uc<pazarUrun, urunEsle>},
        {"POST", u"pazaryeri/hesaplar/*/otomatik-esle"_s, Uc::sirkete, uc<pazarUrun, otomatikEsle>},
        {"POST", u"pazaryeri/hesaplar/*/stok-gonder"_s, Uc::sirkete, uc<pazarUrun, stokGonder>},
        {"POST", u"pazaryeri/hesaplar/*/siparis-cek"_s, Uc::sirkete, uc<pazarSiparis, siparisCek>},
        {"POST", u"pazaryeri/hesaplar/*/deneme-siparis"_s, Uc::sirkete, uc<pazarSiparis, denemeSiparisi>},
        {"PUT", u"pazaryeri/hesaplar/*"_s, Uc::sirkete, uc<pazarAyarlar, magazaDegistir>},
        {"DELETE", u"pazaryeri/hesaplar/*"_s, Uc::sirkete, uc<pazarAyarlar, magazaSil>},
        {"GET", u"pazaryeri/siparisler"_s, Uc::sirkete, uc<pazarSiparis, siparisler>},
        {"POST", u"pazaryeri/siparisler/*/hazirlaniyor"_s, Uc::sirkete, uc<pazarSiparis, hazirlaniyor>},
        {"POST", u"pazaryeri/siparisler/*/fatura-linki"_s, Uc::sirkete, uc<pazarSiparis, faturaLinki>},
    };
}
