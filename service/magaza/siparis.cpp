// Orders of the web shop.
#include "siparis.h"

#include "cekirdek/senkron/yerel_yazici.h"
#include "magaza.h"
#include "siparis_belgesi.h"
#include "temel/bicim.h"
#include "temel/metin.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

// The lines keep name, code and price as they were when ordered, so a later change to the stock
// card does not alter an old order. `urunler` and `aranan` are derived texts, for showing and
// searching the list without a join. Tables that exist are left as they are, so new columns need a
// step of their own.
void magaza::siparisTablolari(VtDosyasi &vt)
{
    vt.komut("CREATE TABLE IF NOT EXISTS web_siparisler (id TEXT PRIMARY KEY, no INTEGER, tarih TEXT, uye INTEGER,"
             " musteri TEXT, telefon TEXT, eposta TEXT, adres TEXT, ilce TEXT, il TEXT, fatura_tipi TEXT, unvan TEXT,"
             " vergi_dairesi TEXT, vergi_no TEXT, not_metni TEXT, kargo_firma TEXT, takip_no TEXT, odeme TEXT,"
             " odeme_durum TEXT, durum TEXT, ara_toplam TEXT, bayi_indirim TEXT, indirim TEXT, kupon_kod TEXT,"
             " kargo TEXT, ek_ucret TEXT, toplam TEXT, belge_id TEXT, belge_no TEXT, urunler TEXT, aranan TEXT);"
             "CREATE INDEX IF NOT EXISTS web_siparisler_durum ON web_siparisler (durum, odeme_durum);"
             "CREATE INDEX IF NOT EXISTS web_siparisler_no ON web_siparisler (no);"
             "CREATE TABLE IF NOT EXISTS web_siparis_satirlari (siparis_id TEXT, sira INTEGER, ad TEXT, kod TEXT,"
             " secenek TEXT, miktar TEXT, birim_fiyat TEXT, toplam TEXT, PRIMARY KEY (siparis_id, sira));"
             "CREATE TABLE IF NOT EXISTS web_siparis_gecmisi (sira INTEGER PRIMARY KEY, siparis_id TEXT,"
             " olusturma TEXT, durum TEXT, aciklama TEXT);"
             "CREATE INDEX IF NOT EXISTS web_siparis_gecmisi_siparis ON web_siparis_gecmisi (siparis_id)");
}

// The codes are stored in the rows and also appear literally in the transitions of durumVer and in
// the SQL conditions, so a new state has to be added there as well.
static const QList<std::pair<QString, QString>> durumAdlari{{u"yeni"_s, u"Yeni"_s},
                                                            {u"hazirlaniyor"_s, u"Hazırlanıyor"_s},
                                                            {u"kargoda"_s, u"Kargoda"_s},
                                                            {u"teslim"_s, u"Teslim edildi"_s},
                                                            {u"iptal"_s, u"İptal edildi"_s}};
static const QList<std::pair<QString, QString>> odemeAdlari{{u"kart"_s, u"Kredi Kartı"_s},
                                                            {u"havale"_s, u"Havale / EFT"_s},
                                                            {u"kapida"_s, u"Kapıda Ödeme"_s},
                                                            {u"cari"_s, u"Cari Hesap"_s}};

// ---------------------------------------------------------------- a new one
static void gecmiseYaz(VtDosyasi &vt, const QString &siparisId, const QString &durum, const QDateTime &an,
                       const QString &aciklama = u""_s)
{
    // `sira` is not given, so SQLite numbers the rows as they are inserted. The history is read in
    // that order and not by time, so entries must be written from the earliest to the latest.
    vt.yaz("INSERT INTO web_siparis_gecmisi (siparis_id, olusturma, durum, aciklama) VALUES (?, ?, ?, ?)",
           {siparisId, Bicim::isoAn(an), durum, aciklama});
}

static Ondalik satisFiyati(VtDosyasi &vt, const Satir &stok) // with VAT
{
    // Looks for the first sales price in lira. Without one the result is an empty Ondalik and no
    // error. A price of 100 without VAT at 20 percent gives 100 * 120 / 100 = 120.
    const auto f = vt.tek("SELECT fiyat, kdv_dahil FROM stok_fiyatlari WHERE stok_id = ? AND tur = 'satis'"
                          " AND fiyat_no = 1 AND silindi = 0 AND doviz_kod = 'TRY'",
                          {stok["id"]});
    if (!f)
        return {};
    const Ondalik fiyat = ond((*f)["fiyat"]);
    return (f->bayrak("kdv_dahil") ? fiyat : (fiyat * (ond(stok["kdv_orani"]) + 100)).bol(100)).y(2);
}

// Lets a telephone number be found without its spaces: "0 12-34" becomes "01234".
static QString rakamlar(const QString &metin)
{
    QString sonuc;
    for (const QChar c : metin)
        if (c.isDigit())
            sonuc += c;
    return sonuc;
}

// Takes in an order of the web shop and returns its id. The lines are priced and stored first,
// then siparisAc opens the order document from them, and last come the order row, which needs the
// document's id and number, and the first entry of its history. The order begins as "yeni"; the
// caller moves it on.
QString servis::webSiparisiAl(Defter &d, const QJsonObject &s, const QDateTime &an)
{
    // Going through QVariant accepts numbers as well as text, so 79.9 and "79.90" both work, and a
    // missing key gives an empty text. In this function the name hides the `metin` that reads
    // request fields.
    const auto metin = [&s](const char *alan) { return s[QLatin1String(alan)].toVariant().toString(); };
    const auto tutar = [&s](const char *alan) { return ond(s[QLatin1String(alan)].toVariant()).y(2); };
    AlinanSiparis belge{.musteri = {.ad = metin("musteri"),
                                    .unvan = metin("unvan"),
                                    .vergiDairesi = metin("vergi_dairesi"),
                                    .vergiNo = metin("vergi_no"),
                                    .telefon = metin("telefon"),
                                    .eposta = metin("eposta"),
                                    .adres = metin("adres"),
                                    .il = metin("il"),
                                    .ilce = metin("ilce")},
                        .kalemler = {},
                        .indirim = tutar("indirim"),
                        .ekler = {{.stokId = {}, .fiyat = tutar("kargo"), .ad = u"Kargo bedeli"_s},
                                  {.stokId = {}, .fiyat = tutar("ek_ucret"), .ad = u"Kapıda ödeme bedeli"_s}}};
    const QString id = YerelYazici::yeniId();
    // The first order gets 1001: MAX over an empty table is NULL, which reads as 0, and 1000 is
    // the lower bound. After 1010 comes 1011.
    const qint64 no = std::max<qint64>(1000, (*d.vt.tek("SELECT MAX(no) FROM web_siparisler"))[0].toLongLong()) + 1;
    belge.aciklama = u"Web siparişi #%1"_s.arg(no);

    Ondalik araToplam;
    QStringList urunler;
    const QJsonArray satirlar = s["satirlar"].toArray();
    for (int i = 0; i < satirlar.size(); ++i) {
        const QJsonObject u = satirlar[i].toObject();
        // The product is named by its card code, not by its id. An unknown or deleted code refuses
        // the whole order.
        const auto stok = d.vt.tek("SELECT * FROM stoklar WHERE kod = ? AND silindi = 0", {u["kod"].toString()});
        if (!stok)
            throw ServisHatasi(422, u"URUN_YOK"_s, u"Ürün bulunamadı: %1"_s.arg(u["kod"].toString()));
        // A line without a quantity counts as one piece, and one without a price takes the card's.
        // A price that is sent goes in as it is, so it must already include VAT.
        const Ondalik miktar = u.contains("miktar"_L1) ? ond(u["miktar"].toVariant()) : Ondalik(1);
        const Ondalik fiyat = u.contains("fiyat"_L1) ? ond(u["fiyat"].toVariant()).y(2) : satisFiyati(d.vt, *stok);
        // The line total is settled before it is added up, so the subtotal equals the sum of the
        // totals that the lines show.
        const Ondalik toplam = (miktar * fiyat).y(2);
        const QString ad = stok->metin("ad");
        belge.kalemler.append({.stokId = stok->metin("id"), .miktar = miktar, .fiyat = fiyat});
        araToplam += toplam;
        // The short text for the list names a quantity only if it is not 1, such as "Bal, Peynir ×
        // 2".
        urunler << (miktar == 1 ? ad : ad + u" × "_s + Bicim::miktar(miktar));
        // The VALUES have no column names, so their order and number must match the CREATE TABLE
        // of web_siparis_satirlari. `sira` starts at 1.
        d.vt.yaz(
            "INSERT INTO web_siparis_satirlari VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
            {id, i + 1, ad, stok->metin("kod"), u["secenek"].toString(u""_s), miktar.m(4), fiyat.m(2), toplam.m(2)});
    }
    // Has to follow the loop, which fills belge.kalemler.
    const SiparisBelgesi acilan = siparisAc(d, belge);
    // For an order from another day, as the samples are, the document's date is set to the day of
    // the order.
    if (const QString gun = Bicim::sunucuTarih(an.date()); gun != Bicim::sunucuTarih(QDate::currentDate()))
        d.guncelle(u"belgeler"_s, acilan.id, {{u"tarih"_s, gun}});

    // A company name alone decides between a company's invoice and a person's; the tax number is
    // not consulted.
    const bool sirket = !metin("unvan").isEmpty();
    // The total is subtotal - indirim + kargo + ek_ucret: 200 - 50 + 79.90 + 15 gives 244.90.
    // bayi_indirim is stored for information and not subtracted. In `aranan` the fields are
    // separated by line breaks, so a search cannot match the end of one field joined to the start
    // of the next.
    ekle(d.vt, "web_siparisler",
         {{u"id"_s, id},
          {u"no"_s, no},
          {u"tarih"_s, Bicim::isoAn(an)},
          {u"uye"_s, int(s["uye"].toBool())},
          {u"musteri"_s, metin("musteri")},
          {u"telefon"_s, metin("telefon")},
          {u"eposta"_s, metin("eposta")},
          {u"adres"_s, metin("adres")},
          {u"ilce"_s, metin("ilce")},
          {u"il"_s, metin("il")},
          {u"fatura_tipi"_s, sirket ? u"kurumsal"_s : u"bireysel"_s},
          {u"unvan"_s, metin("unvan")},
          {u"vergi_dairesi"_s, metin("vergi_dairesi")},
          {u"vergi_no"_s, metin("vergi_no")},
          {u"not_metni"_s, metin("not")},
          {u"odeme"_s, s["odeme"].toString(u"kart"_s)},
          {u"odeme_durum"_s, s["odendi"].toBool() ? u"odendi"_s : u"bekliyor"_s},
          {u"durum"_s, u"yeni"_s},
          {u"ara_toplam"_s, araToplam.m(2)},
          {u"bayi_indirim"_s, tutar("bayi_indirim").m(2)},
          {u"indirim"_s, tutar("indirim").m(2)},
          {u"kupon_kod"_s, metin("kupon_kod")},
          {u"kargo"_s, tutar("kargo").m(2)},
          {u"ek_ucret"_s, tutar("ek_ucret").m(2)},
          {u"toplam"_s, (araToplam - tutar("indirim") + tutar("kargo") + tutar("ek_ucret")).m(2)},
          {u"belge_id"_s, acilan.id},
          {u"belge_no"_s, acilan.no},
          {u"urunler"_s, urunler.join(u", "_s)},
          {u"aranan"_s, aramaBicimi(QStringList{QString::number(no), metin("musteri"), metin("unvan"), metin("eposta"),
                                                metin("telefon"), rakamlar(metin("telefon"))}
                                        .join(u'\n'))}});
    gecmiseYaz(d.vt, id, u"yeni"_s, an);
    return id;
}

// ---------------------------------------------------------------- the list, and one of them
static QByteArray adSql(const QByteArray &sutun, const QList<std::pair<QString, QString>> &adlar)
{
    // Builds a CASE that turns a code into its name inside the query. Codes and names go in as SQL
    // literals unchanged, so the lists must not contain an apostrophe. A code that is not in the
    // list shows as itself.
    QByteArray sql = "CASE " + sutun;
    for (const auto &[kod, ad] : adlar)
        sql += " WHEN '" + kod.toUtf8() + "' THEN '" + ad.toUtf8() + '\'';
    return sql + " ELSE " + sutun + " END";
}

// Used for both the filter and its counter, so the number shown agrees with the list behind it. A
// cancelled order no longer waits for payment.
static constexpr char odemeBekler[] = "odeme_durum = 'bekliyor' AND durum <> 'iptal'";

// Answers with the orders that match the search and filter, together with the counters for the
// tabs.
static Cevap listele(const Is &is)
{
    const auto sorgu = [&is](const QString &ad) { return is.c.istek.sorgu.queryItemValue(ad, QUrl::FullyDecoded); };
    const QString durum = sorgu(u"durum"_s);
    // The search text gets the same form as the stored `aranan`, without which the two would not
    // meet. A leading # is dropped because the number is stored without it: "#1001" finds 1001.
    QString aranan = aramaBicimi(sorgu(u"q"_s).trimmed());
    if (aranan.startsWith(u'#'))
        aranan.remove(0, 1);
    // An empty search matches every order, as instr finds '' at position 1. `?2 = ?2` is always
    // true and is there so that the statement has two parameters in each variant, since `degerler`
    // always brings two values.
    QByteArray kosul = "instr(aranan, ?1) > 0 AND ?2 = ?2";
    // "odeme_bekleyen" is a filter and not a state, so it must be caught before the comparison
    // with the durum column.
    if (durum == "odeme_bekleyen"_L1)
        kosul += QByteArray(" AND ") + odemeBekler;
    else if (!durum.isEmpty())
        kosul += " AND durum = ?2";
    // Null texts become empty ones: instr with NULL gives NULL, and no order would match.
    const QVariantList degerler{aranan.isNull() ? u""_s : aranan, durum.isNull() ? u""_s : durum};
    const QByteArray siparisler =
        listeMetni(is.vt,
                   "SELECT " +
                       nesneSql("id, no, tarih, unvan, musteri, urunler, toplam, odeme, odeme_durum, durum",
                                "'odeme_adi', " + adSql("odeme", odemeAdlari)) +
                       " FROM web_siparisler WHERE " + kosul + " ORDER BY no DESC",
                   degerler);
    // Counts by state over all orders, independent of the search. States without orders are absent
    // from the object. `toplam` further down, by contrast, counts what the current search and
    // filter match.
    QJsonObject sayilar;
    for (const Satir &s : is.vt.oku("SELECT durum, COUNT(*) FROM web_siparisler GROUP BY durum"))
        sayilar[s[0].toString()] = s[1].toInt();
    QJsonObject durumlar;
    for (const auto &[kod, ad] : durumAdlari)
        durumlar[kod] = ad;
    const int bekleyen =
        (*is.vt.tek(QByteArray("SELECT COUNT(*) FROM web_siparisler WHERE ") + odemeBekler))[0].toInt();
    const int toplam = (*is.vt.tek("SELECT COUNT(*) FROM web_siparisler WHERE " + kosul, degerler))[0].toInt();
    QByteArray yanit =
        Cevap(
            QJsonObject{{"sayilar", sayilar}, {"durumlar", durumlar}, {"odeme_bekleyen", bekleyen}, {"toplam", toplam}})
            .json;
    // The orders are already JSON text. Taking off the closing brace lets them be appended as a
    // last member without parsing and writing them again.
    yanit.chop(1);
    return yanit + ",\"siparisler\":" + siparisler + '}';
}

// The full view of an order. durumVer and odemeVer answer with it too, so the screen has the new
// state after a step without asking again.
static QJsonObject tamami(VtDosyasi &vt, const QString &id)
{
    const Satir s = bul(vt, "web_siparisler", id);
    QJsonObject sonuc = nesne(s);
    // The search text is a helper column and not part of the order.
    sonuc.remove("aranan"_L1);
    sonuc["uye"] = s.bayrak("uye");
    sonuc["odeme_adi"] = gorunenAd(odemeAdlari, s.metin("odeme"));
    sonuc["satirlar"] = dizi(vt, "ad, kod, secenek, miktar, birim_fiyat, toplam",
                             "web_siparis_satirlari WHERE siparis_id = ? ORDER BY sira", {id});
    sonuc["gecmis"] =
        dizi(vt, "olusturma, durum, aciklama", "web_siparis_gecmisi WHERE siparis_id = ? ORDER BY sira", {id});
    // The number is given only when the invoice's e-document is neither waiting nor in error; in
    // those cases, and without an invoice, it is null.
    const auto fatura = vt.tek("SELECT ebelge_no FROM belgeler WHERE id = " + siparisFaturasiSql("?") +
                                   " AND ebelge_durum NOT IN ('bekliyor', 'hata')",
                               {s["belge_id"]});
    sonuc["ebelge_no"] = fatura ? QJsonValue::fromVariant((*fatura)[0]) : QJsonValue();
    return sonuc;
}

static Cevap oku(const Is &is) { return tamami(is.vt, is.c.parca); }

// ---------------------------------------------------------------- its way
// The same step twice does nothing the second time. One that another device has made impossible is refused.
static Cevap durumVer(const Is &is)
{
    // For each state, those from which it may be reached. An order may go from "yeni" straight to
    // "kargoda", but "teslim" only follows "kargoda". "teslim" and "iptal" occur in no list, so
    // nothing leads out of them.
    static const QHash<QString, QStringList> oncekiler{{u"hazirlaniyor"_s, {u"yeni"_s}},
                                                       {u"kargoda"_s, {u"yeni"_s, u"hazirlaniyor"_s}},
                                                       {u"teslim"_s, {u"kargoda"_s}},
                                                       {u"iptal"_s, {u"yeni"_s, u"hazirlaniyor"_s, u"kargoda"_s}}};
    const Satir s = bul(is.vt, "web_siparisler", is.c.parca);
    const QString id = s.metin("id");
    const QString simdiki = s.metin("durum");
    const QString yeni = metin(is.c, "durum", 20);
    const QString firma = metin(is.c, "kargo_firma", 60);
    const QString takip = metin(is.c, "takip_no", 60);
    const bool kargoya = yeni == "kargoda"_L1;
    // For a shipment, "the same" includes carrier and tracking number. If one of them differs the
    // request goes on to the table, where "kargoda" does not follow itself, and it is refused.
    if (simdiki == yeni && (!kargoya || (s.metin("kargo_firma") == firma && s.metin("takip_no") == takip)))
        return tamami(is.vt, id);
    // An unknown state has no entry, so value() gives an empty list and it is refused here as
    // well.
    if (!oncekiler.value(yeni).contains(simdiki))
        throw ServisHatasi(
            409, u"DURUM_DEGISTI"_s,
            u"Bu işlem yapılamaz; sipariş bu arada şu duruma geçmiş: %1"_s.arg(gorunenAd(durumAdlari, simdiki)));
    guncelle(is.vt, "web_siparisler", id, {{u"durum"_s, yeni}});
    // Carrier and number are written only on this step, so later ones such as "teslim" leave them
    // in place.
    if (kargoya)
        guncelle(is.vt, "web_siparisler", id, {{u"kargo_firma"_s, firma}, {u"takip_no"_s, takip}});
    // The order document must follow, or the books would still carry an order that the shop has
    // cancelled.
    if (yeni == "iptal"_L1)
        siparisiIptalEt(*is.c.defter, s.metin("belge_id"));
    // For a shipment the note holds carrier and number; trimming removes the space when one of
    // them is empty.
    gecmiseYaz(is.vt, id, yeni, QDateTime::currentDateTime(),
               kargoya ? QString(firma + u' ' + takip).trimmed() : u""_s);
    return tamami(is.vt, id);
}

static Cevap odemeVer(const Is &is)
{
    const Satir s = bul(is.vt, "web_siparisler", is.c.parca);
    // Payment can only be set to received; there is no way back through here.
    if (metin(is.c, "odeme_durum", 20) != "odendi"_L1)
        throw ServisHatasi(422, u"GECERSIZ_ISTEK"_s, u"Bilinmeyen ödeme durumu."_s);
    // A payment already marked gives the unchanged order, even if it has been cancelled since, and
    // adds no second history entry. Only an unpaid cancelled order is refused.
    if (s.metin("odeme_durum") != "odendi"_L1) {
        if (s.metin("durum") == "iptal"_L1)
            throw ServisHatasi(409, u"DURUM_DEGISTI"_s, u"Sipariş iptal edilmiş; ödemesi işlenemez."_s);
        guncelle(is.vt, "web_siparisler", s.metin("id"), {{u"odeme_durum"_s, u"odendi"_s}});
        // The entry repeats the current state, because a payment does not move the order along;
        // the note tells what happened.
        gecmiseYaz(is.vt, s.metin("id"), s.metin("durum"), QDateTime::currentDateTime(), u"Ödeme alındı"_s);
    }
    return tamami(is.vt, s.metin("id"));
}

// Reading and changing need the same right. The * is the id of the order, not the number that
// customers see.
QList<Uc> magaza::siparisUclari()
{
    return {{"GET", u"eticaret/siparis"_s, Uc::sirkete, uc<Gerek::siparis, listele>},
            {"GET", u"eticaret/siparis/*"_s, Uc::sirkete, uc<Gerek::siparis, oku>},
            {"POST", u"eticaret/siparis/*/durum"_s, Uc::sirkete, uc<Gerek::siparis, durumVer>},
            {"POST", u"eticaret/siparis/*/odeme"_s, Uc::sirkete, uc<Gerek::siparis, odemeVer>}};
}

// ---------------------------------------------------------------- those of the start
namespace {
// One sample order in short form. webSiparisiOrnekleri turns it into the JSON that webSiparisiAl
// takes and then brings it to its state.
struct Ornek {
    int saatOnce;
    QString musteri;
    QString telefon;
    QString il;
    QString ilce;
    QString adres;
    QList<int> urunler; // places among the cards, each with how many
    QString odeme;
    bool odendi;
    // The state that the order ends in; the steps before it are worked out from `yol`.
    QString durum;
    // Further keys of the order's JSON, which replace the common ones if they have the same name.
    QJsonObject ek = {};
};
} // namespace

static QString eposta(const QString &ad) // "Işıl Tan" has isil.tan@posta.example
{
    // Form D splits letters such as ş into s and a mark, and the marks are then removed along with
    // whatever else is beyond ASCII. The dotless ı has no such split and would vanish, so it is
    // replaced by hand.
    QString sonuc = ad.normalized(QString::NormalizationForm_D).toLower().replace(u'ı', u'i').replace(u' ', u'.');
    sonuc.removeIf([](QChar c) { return c.unicode() > 127; });
    return sonuc + u"@posta.example"_s;
}

// Puts in the sample orders, going through webSiparisiAl like an order from the shop, so
// documents, lines and totals come about in the same way.
void servis::webSiparisiOrnekleri(Defter &d)
{
    // Does nothing once there is a web order, so a second call adds no duplicates, and nothing in
    // books without a sales invoice.
    if (d.vt.tek("SELECT 1 FROM web_siparisler") ||
        !d.vt.tek("SELECT 1 FROM belgeler WHERE tur = 'satis_faturasi' AND silindi = 0"))
        return;
    QStringList kodlar;
    // Only cards with a sales price in lira qualify, because the sample lines carry no price and
    // rely on satisFiyati. Goods sold by the kilo are left out. Sorting by code makes a place in
    // the list mean the same card each time.
    for (const Satir &s : d.vt.oku("SELECT s.kod FROM stoklar s JOIN stok_fiyatlari f ON f.stok_id = s.id"
                                   " AND f.tur = 'satis' AND f.fiyat_no = 1 AND f.silindi = 0 AND f.doviz_kod = 'TRY'"
                                   " WHERE s.silindi = 0 AND s.aktif = 1 AND s.birim <> 'Kg' ORDER BY s.kod LIMIT 24"))
        kodlar << s.metin("kod");
    // Without cards the modulo below would divide by zero.
    if (kodlar.isEmpty())
        return;
    // Oldest first, since numbers are given out in this order: the one of 98 hours ago becomes
    // 1001 and the one of an hour ago 1011.
    const QList<Ornek> ornekler{
        {98,
         u"Aslı Gümüş"_s,
         u"0533 000 20 37"_s,
         u"İzmir"_s,
         u"Bornova"_s,
         u"Kazımdirik Mah. 372. Sk. No: 8/2"_s,
         {1, 1, 12, 2},
         u"kart"_s,
         true,
         u"teslim"_s},
        {92,
         u"Can Yalçın"_s,
         u"0532 000 20 38"_s,
         u"Bursa"_s,
         u"Nilüfer"_s,
         u"Özlüce Mah. Ihlamur Cad. No: 21"_s,
         {7, 2},
         u"kart"_s,
         true,
         u"teslim"_s,
         {{"uye", true}}},
        {86,
         u"Gökçe Tunalı"_s,
         u"0224 000 20 39"_s,
         u"Balıkesir"_s,
         u"Ayvalık"_s,
         u"Sanayi Sitesi B Blok No: 14"_s,
         {16, 24},
         u"cari"_s,
         true,
         u"teslim"_s,
         {{"unvan", u"Gökçe Zeytincilik Ltd. Şti."_s},
          {"vergi_dairesi", u"Ayvalık"_s},
          {"vergi_no", "4110987652"},
          {"uye", true},
          {"bayi_indirim", "60"},
          {"indirim", "60"}}},
        {73,
         u"Derya Er"_s,
         u"0535 000 20 40"_s,
         u"Ankara"_s,
         u"Keçiören"_s,
         u"Etlik Mah. Yunus Emre Cad. No: 67/5"_s,
         {2, 2, 9, 1},
         u"kapida"_s,
         true,
         u"teslim"_s,
         {{"ek_ucret", "15"}}},
        {67,
         u"Kaan Bozok"_s,
         u"0536 000 20 41"_s,
         u"İstanbul"_s,
         u"Kadıköy"_s,
         u"Moda Cad. No: 112/7"_s,
         {4, 2, 5, 1},
         u"havale"_s,
         false,
         u"iptal"_s},
        {62,
         u"Işıl Tan"_s,
         u"0537 000 20 42"_s,
         u"Eskişehir"_s,
         u"Odunpazarı"_s,
         u"Akarbaşı Mah. Ata Sk. No: 3"_s,
         {11, 3},
         u"kart"_s,
         true,
         u"teslim"_s},
        {47,
         u"Ebru Deniz"_s,
         u"0538 000 20 45"_s,
         u"Antalya"_s,
         u"Muratpaşa"_s,
         u"Lara Cad. No: 204/11"_s,
         {0, 1, 3, 1, 8, 1},
         u"kart"_s,
         true,
         u"kargoda"_s,
         {{"kupon_kod", "HOSGELDIN"}, {"indirim", "50"}}},
        {41,
         u"Serkan Pelik"_s,
         u"0242 000 20 44"_s,
         u"Muğla"_s,
         u"Bodrum"_s,
         u"Neyzen Tevfik Cad. No: 90"_s,
         {13, 6, 6, 4},
         u"havale"_s,
         true,
         u"kargoda"_s,
         {{"unvan", u"Pelikan Otel A.Ş."_s},
          {"vergi_dairesi", u"Bodrum"_s},
          {"vergi_no", "7290112349"},
          {"uye", true}}},
        {20,
         u"Selin Kara"_s,
         u"0539 000 20 46"_s,
         u"İstanbul"_s,
         u"Üsküdar"_s,
         u"Çengelköy Mah. Lale Sk. No: 14"_s,
         {10, 1, 14, 1},
         u"kapida"_s,
         false,
         u"hazirlaniyor"_s,
         {{"ek_ucret", "15"}}},
        {6,
         u"Derya Akın"_s,
         u"0530 000 10 11"_s,
         u"Ankara"_s,
         u"Çankaya"_s,
         u"Kızılırmak Mah. 1443. Cad. No: 12/4"_s,
         {15, 2, 17, 2},
         u"kart"_s,
         true,
         u"hazirlaniyor"_s,
         {{"unvan", u"Akçınar Gıda Ltd. Şti."_s},
          {"vergi_dairesi", u"Çankaya"_s},
          {"vergi_no", "0120345678"},
          {"uye", true},
          {"kupon_kod", "EYLUL10"},
          {"indirim", "43.70"},
          {"not", u"Cumartesi kapalıyız, hafta içi teslim edin."_s}}},
        {1,
         u"Onur Ilgaz"_s,
         u"0531 000 20 48"_s,
         u"Kocaeli"_s,
         u"İzmit"_s,
         u"Yahya Kaptan Mah. Şehit Sk. No: 5/9"_s,
         {18, 2, 19, 1},
         u"havale"_s,
         false,
         u"yeni"_s},
    };
    // The position in this list counts the steps taken: "yeni" is 0 and "teslim" 3. "iptal" is not
    // on it and gives -1, so the loop and the carrier check below pass it by.
    static const QStringList yol{u"yeni"_s, u"hazirlaniyor"_s, u"kargoda"_s, u"teslim"_s};
    const QDateTime simdi = QDateTime::currentDateTime();
    d.vt.yazimda([&] {
        for (const Ornek &o : ornekler) {
            QJsonObject s{{"musteri", o.musteri}, {"telefon", o.telefon}, {"il", o.il},
                          {"ilce", o.ilce},       {"adres", o.adres},     {"odeme", o.odeme},
                          {"odendi", o.odendi},   {"kargo", "79.90"},     {"eposta", eposta(o.musteri)}};
            QJsonArray satirlar;
            // Steps by two, as place and quantity alternate: {7, 2} is two pieces of card 7. With
            // fewer than 24 cards the modulo wraps round, so of 10 cards place 16 is card 6.
            for (qsizetype i = 0; i < o.urunler.size(); i += 2)
                satirlar << QJsonObject{{"kod", kodlar[o.urunler[i] % kodlar.size()]}, {"miktar", o.urunler[i + 1]}};
            s["satirlar"] = satirlar;
            // Comes after the common fields, so that a sample can override them.
            for (auto ek = o.ek.begin(); ek != o.ek.end(); ++ek)
                s[ek.key()] = ek.value();
            // The extra minutes keep the orders from all falling at the same minute of the hour:
            // 98 hours ago becomes 98 hours and 13 minutes, as 98 modulo 17 is 13.
            const QDateTime an = simdi.addSecs(-3600 * o.saatOnce - 60 * (o.saatOnce % 17));
            const QString id = webSiparisiAl(d, s, an);
            if (o.durum == "iptal"_L1) {
                // webSiparisiAl returns only the order's id, so the document to cancel is read
                // from the stored row.
                siparisiIptalEt(d, bul(d.vt, "web_siparisler", id).metin("belge_id"));
                gecmiseYaz(d.vt, id, o.durum, an.addSecs(3600 * 5), u"Müşteri vazgeçti"_s);
            }
            // The steps fall at 1/16, 4/16 and 9/16 of the order's age, so they are in order and
            // none lies in the future. For 98 hours these are about 6, 24.5 and 55 hours after the
            // order.
            for (qsizetype i = 1; i <= yol.indexOf(o.durum); ++i)
                gecmiseYaz(d.vt, id, yol[i], an.addSecs(qint64(i) * i * 3600 * o.saatOnce / 16));
            // The state is set directly and not through durumVer, which would date the history
            // entries now.
            guncelle(d.vt, "web_siparisler", id, {{u"durum"_s, o.durum}});
            // From "kargoda" on an order has a parcel. The tracking number follows from the age,
            // so it differs between the samples: 47 hours gives RK8800459.
            if (yol.indexOf(o.durum) >= 2)
                guncelle(d.vt, "web_siparisler", id,
                         {{u"kargo_firma"_s, u"Rüzgâr Kargo"_s}, {u"takip_no"_s, u"RK%1"_s.arg(8800412 + o.saatOnce)}});
        }
    });
}
