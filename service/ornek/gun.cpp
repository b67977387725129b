// The restaurant and the till of a company at work: what a first look finds there today.
#include "../defter.h"
#include "../deneme_servisi.h"
#include "../kullanicilar.h"
#include "cekirdek/senkron/yerel_yazici.h"
#include "ornek_sirket.h"
#include "temel/bicim.h"

#include <QJsonArray>
#include <QRegularExpression>

#include <ranges>

using namespace Qt::StringLiterals;
using namespace servis;

namespace {
// A table, or a package order of a customer. What was ordered reads "2 Lahmacun, 1 Ayran".
struct Hesap {
    QString yer; // null for a package order
    int once;    // minutes ago
    QString siparis;
    // An index into Gun::garsonlar: 1 and 2 are the waiters in the order that garsonlariYaz() adds
    // them.
    int garson = 0; // none for the first one
    QString mutfak = u"teslim"_s;
    QString musteri = {};
    QString adres = {}; // none for who fetches it
    QString durum = {};
};
struct Satis {
    // Here hesap.once is when the account was closed, not opened. For once 75 and sure 62, kapat()
    // puts the opening 137 minutes ago.
    Hesap hesap;
    bool kart;
    int sure; // minutes that the table was taken
};

// Orders, receipts and payments go through the service as requests of another device. The rows
// that it stamped with the present moment are then moved back in time directly in the database,
// through vt. The history and the cash register receipts are written through vt alone.
class Gun {
public:
    Gun(DenemeServisi &servis, const QString &dosya) : servis(servis), vt(dosya, false) {}
    void yaz();

private:
    void malzemeleriYaz();
    void garsonlariYaz();
    QString ac(const Hesap &h);
    void kapat(const Satis &s);
    QString fisKes(const QString &adisyonId, const QDateTime &an, bool kart);
    void yazarKasaFisleriYaz();
    void ebelgeleriYaz();
    void gecmisiYaz();
    void cihazlariYaz();
    QDateTime onceki(int dakika) const;

    DenemeServisi &servis;
    VtDosyasi vt; // for what the service dates and signs itself
    // Read once, so that every offset in minutes counts from the same moment however long the
    // writing takes.
    const QDateTime simdi = QDateTime::currentDateTime();
    QList<std::pair<QString, QString>> garsonlar{{}}; // id and name
};
} // namespace

// yaz() later looks for an open line of Çoban Salata, one of Şalgam and an open account at Masa 1,
// and takes the first hit, so these have to stay in the list.
static const QList<Hesap> acikHesaplar{
    {u"B2"_s, 41, u"2 Izgara Köfte, 1 Çoban Salata, 2 Ayran"_s, 1},
    {u"B5"_s, 12, u"3 Lahmacun, 3 Şalgam"_s, 1, u"hazirlaniyor"_s},
    {u"B6"_s, 19, u"2 Türk Kahvesi, 1 Künefe"_s, 2, u"hazir"_s},
    {u"Masa 1"_s, 54, u"2 Mercimek Çorbası, 2 Adana Dürüm, 2 Ayran"_s, 2},
    {u"Masa 4"_s, 5, u"1 Kuşbaşılı Pide, 1 Tavuk Şiş, 2 Ev Limonatası"_s, 2, u"bekliyor"_s},
};
// The third has no address, so ac() makes it one to be fetched and paid by card. Only the first
// has a durum, so only that one goes to the courier.
static const QList<Hesap> paketler{
    {{},
     34,
     u"2 Adana Dürüm, 2 Ayran"_s,
     0,
     u"hazir"_s,
     u"Ceren Aksoy"_s,
     u"Zeytinli Mah. Defne Sk. No: 6/3"_s,
     u"yolda"_s},
    {{},
     15,
     u"4 Lahmacun, 1 Humus, 4 Ayran"_s,
     0,
     u"hazirlaniyor"_s,
     u"Tolga Önal"_s,
     u"İskele Mah. Balıkçı Sk. No: 21"_s},
    {{}, 8, u"1 Izgara Köfte, 1 Yayla Çorbası"_s, 0, u"bekliyor"_s, u"Nihan Uçar"_s},
};
// Newest first; yaz() walks it backwards. The minutes may reach over days: 1510 is 25 hours and 10
// minutes ago. Keep each below 4500, the age of the stock intake in malzemeleriYaz(), or a dish is
// sold before it is there.
static const QList<Satis> kapananlar{
    {{u"Masa 2"_s, 75, u"4 Kuşbaşılı Pide, 4 Ayran, 4 Çay"_s, 2}, true, 62},
    {{u"B1"_s, 95, u"2 Tavuk Şiş, 1 Humus, 2 Şalgam"_s, 1}, true, 48},
    {{u"B3"_s, 130, u"1 Mercimek Çorbası, 1 Çay"_s, 1}, false, 21},
    {{u"Masa 5"_s, 170, u"3 Izgara Köfte, 2 Çoban Salata, 3 Ev Limonatası, 3 Fırın Sütlaç"_s, 2}, true, 71},
    {{u"Masa 1"_s, 210, u"2 Adana Dürüm, 2 Ayran"_s, 2}, false, 33},
    {{u"B4"_s, 1510, u"6 Lahmacun, 1 Çoban Salata, 6 Ayran"_s, 1}, false, 44},
    {{u"Masa 3"_s, 1600, u"2 Izgara Köfte, 2 Künefe, 2 Türk Kahvesi"_s, 2}, true, 66},
    {{u"Masa 8"_s, 2950, u"5 Mercimek Çorbası, 5 Kuşbaşılı Pide, 5 Çay"_s, 2}, true, 58},
    {{u"B2"_s, 4400, u"2 Tavuk Şiş, 2 Şalgam, 1 Künefe"_s, 1}, true, 52},
};

// The service gives numbers of this year, so the days are in it too.
QDateTime Gun::onceki(int dakika) const
{
    const QDateTime an = simdi.addSecs(-60 * dakika);
    const QDateTime ilkGun(QDate(simdi.date().year(), 1, 1), QTime(13, 0));
    // A time that falls in the last year is moved to 1 January, two seconds before 13:00 for each
    // minute. On 2 January at 10:00, 4400 minutes ago is 30 December, so it becomes 8800 seconds
    // before 13:00, which is 10:33:20. The minimum keeps the result out of the future early on 1
    // January.
    return an.date().year() == simdi.date().year() ? an : std::min(simdi, ilkGun.addSecs(-2 * dakika));
}

// What is cooked is there, and some of it is made of what the company sells.
void Gun::malzemeleriYaz()
{
    // The oldest warehouse, chosen as in fisKes(), so that goods leave the place where they came
    // in.
    const QString depo = servis.oku("SELECT id FROM depolar ORDER BY olusturma LIMIT 1").first()[0].toString();
    for (const Satir &s : servis.oku("SELECT s.id, f.fiyat FROM stoklar s JOIN stok_fiyatlari f ON f.stok_id = s.id"
                                     " WHERE s.kod LIKE 'YMK%' OR s.kod LIKE 'ICK%'")) {
        // The cost is drawn from the sale price: 220.00 gives 220 × 35 / 110 = 70.00, and the 80
        // units below come in at 5600.00.
        const Ondalik maliyet = (ond(s["fiyat"]) * 35).bol(110).y(2);
        servis.ekle(u"stok_hareketleri"_s, {{"stok_id", s.metin("id")},
                                            {"depo_id", depo},
                                            {"tarih", onceki(4500).toString(u"yyyy-MM-dd HH:mm:ss"_s)},
                                            {"yon", 1},
                                            {"islem_turu", "devir"},
                                            {"miktar", "80.0000"},
                                            {"birim_fiyat", maliyet.m(6)},
                                            {"tutar", (maliyet * 80).m(2)},
                                            {"maliyete_ekle", 1},
                                            {"evrak_no", "DEVIR"},
                                            {"aciklama", u"Mutfak üretimi"_s}});
    }
    const auto stok = [this](const QString &ad) {
        return servis.oku("SELECT id FROM stoklar WHERE ad = ?", {ad}).first()[0].toString();
    };
    // The first tuple sets the type that the braces after it convert to. Both names of a row must
    // be in stoklar exactly as written here.
    for (const auto &[yemek, et, miktar] : {std::tuple(u"Izgara Köfte"_s, u"Dana Kıyma"_s, "0.1800"),
                                            {u"Adana Dürüm"_s, u"Dana Kıyma"_s, "0.1400"},
                                            {u"Lahmacun"_s, u"Dana Kıyma"_s, "0.0600"},
                                            {u"Kuşbaşılı Pide"_s, u"Dana But"_s, "0.1200"}})
        servis.ekle(u"stok_receteleri"_s,
                    {{"stok_id", stok(yemek)}, {"hammadde_id", stok(et)}, {"miktar", miktar}, {"sira", 1}});
}

// Has to run before the first ac(), which finds a waiter by the place in garsonlar. Another order
// here changes who served the accounts listed above.
void Gun::garsonlariYaz()
{
    for (const auto &[ad, pin, sef] :
         {std::tuple(u"Deniz Yalın"_s, u"1234"_s, false), {u"Yasin Ekici"_s, u"4321"_s, true}})
        garsonlar.append({servis.garsonKur(ad, pin, sef), ad});
}

// As a device orders it; then it gets the time and the waiter that it should have.
QString Gun::ac(const Hesap &h)
{
    // A number, a space and then all up to the next comma: "2 Lahmacun, 1 Ayran" gives 2 with
    // Lahmacun and 1 with Ayran. A dish name may therefore hold spaces but no comma, and it must
    // equal stoklar.ad.
    static const QRegularExpression kalip(u"(\\d+) ([^,]+)"_s);
    QJsonArray kalemler;
    for (const QRegularExpressionMatch &m : kalip.globalMatch(h.siparis)) {
        const Satir s =
            servis
                .oku("SELECT s.id, s.kod, s.birim, s.kdv_orani, f.fiyat FROM stoklar s JOIN stok_fiyatlari f"
                     " ON f.stok_id = s.id WHERE s.ad = ?",
                     {m.captured(2)})
                .first();
        // The line gets its id here, because the same array is sent again below to set the kitchen
        // state.
        kalemler << QJsonObject{{"id", YerelYazici::yeniId()}, {"stok_id", s.metin("id")},
                                {"kod", s.metin("kod")},       {"ad", m.captured(2)},
                                {"birim", s.metin("birim")},   {"kdv_orani", int(ond(s["kdv_orani"]).tamSayi())},
                                {"fiyat", s.metin("fiyat")},   {"miktar", m.captured(1)}};
    }
    QString yol = u"restoran/adisyonlar/"_s;
    // The test is for null, which the {} in paketler gives. A package needs a request of its own
    // first, because the path for its lines contains the id from that answer.
    if (h.yer.isNull()) {
        // Without an address the customer fetches the order and pays by card; with one the payment
        // is cash.
        yol += servis
                   .baskaCihaz("POST", u"restoran/paketler"_s,
                               {{"id", YerelYazici::yeniId()},
                                {"tur", h.adres.isEmpty() ? "gelal" : "paket"},
                                {"musteri_ad", h.musteri},
                                {"telefon", u"0500 000 3%1 4%2"_s.arg(h.once % 10).arg(h.once)},
                                {"adres", h.adres},
                                {"odeme_tercih", h.adres.isEmpty() ? "kart" : "nakit"}})["id"]
                   .toString();
    } else {
        yol = u"restoran/masalar/"_s +
              servis.oku("SELECT id FROM rst_masalar WHERE ad = ?", {h.yer}).first()[0].toString();
    }
    const QString id = servis.baskaCihaz("POST", yol + u"/kalemler"_s, {{"kalemler", kalemler}})["id"].toString();
    servis.baskaCihaz("POST", u"restoran/mutfak/durum"_s, {{"durum", h.mutfak}, {"kalemler", kalemler}});
    const QString an = onceki(h.once).toString(u"yyyy-MM-dd HH:mm:ss"_s);
    const auto &[garsonId, garson] = garsonlar[h.garson];
    // The opening is set back to the time in the list. An empty name leaves the waiter that the
    // service wrote.
    vt.yaz("UPDATE rst_adisyonlar SET acilis = ?1, garson = iif(?2 = '', garson, ?2) WHERE id = ?3", {an, garson, id});
    vt.yaz("UPDATE rst_kalemler SET zaman = ?1, mutfak_zaman = ?1, garson = iif(?2 = '', garson, ?2), garson_id = ?3"
           " WHERE adisyon_id = ?4",
           {an, garson, garsonId, id});
    return id;
}

// The receipt with everything that it posts, as one package of a device.
QString Gun::fisKes(const QString &adisyonId, const QDateTime &an, bool kart)
{
    const QString belgeId = YerelYazici::yeniId();
    const QString no = u"TASLAK-"_s + belgeId; // the service gives the number
    const QString gun = Bicim::sunucuTarih(an.date());
    // One row with all the ids that the receipt needs. It hangs on banka_poslari, so a row must
    // exist there even for a cash sale.
    const Satir yerler = servis
                             .oku("SELECT (SELECT deger FROM ayarlar WHERE anahtar = 'perakende_cari_id') AS cari,"
                                  " (SELECT deger FROM ayarlar WHERE anahtar = 'varsayilan_kasa_id') AS kasa,"
                                  " (SELECT id FROM depolar ORDER BY olusturma LIMIT 1) AS depo, id AS pos, hesap_id"
                                  " FROM banka_poslari LIMIT 1")
                             .first();
    const auto yer = [&](const char *ad) { return yerler.metin(ad); };
    QJsonArray islemler;
    // The default id is made anew at each call. A caller gives its own only when other rows have
    // to name the row, as for the receipt and its lines.
    const auto ekle = [&](const char *tablo, const QJsonObject &alanlar, const QString &id = YerelYazici::yeniId()) {
        islemler << QJsonObject{{"tur", "ekle"}, {"tablo", tablo}, {"id", id}, {"alanlar", alanlar}};
    };
    Ondalik matrahlar;
    Ondalik toplam;
    Ondalik miktarlar;
    int sira = 0;
    // Ordered by rowid to keep the lines as they were entered. Their state is not asked, which
    // holds because kapat() passes an account that ac() has just filled.
    for (const Satir &k : servis.oku("SELECT * FROM rst_kalemler WHERE adisyon_id = ? ORDER BY rowid", {adisyonId})) {
        const Ondalik miktar = ond(k["miktar"]);
        const Ondalik tutar = ond(k["tutar"]);
        // Prices include the tax, so the net amount is taken out of the total: 220.00 at 10
        // percent is 22000 / 110 = 200.00.
        const Ondalik matrah = (tutar * 100).bol(100 + int(k.sayi("kdv_orani"))).y(2);
        const QString satirId = YerelYazici::yeniId();
        // The tax is what is left of the total, 20.00 in that example, so net and tax add up to it
        // exactly. The unit price divides the net amount by the quantity, 100.00 for two, so the
        // quantity must not be zero.
        ekle("belge_satirlari",
             {{"belge_id", belgeId},
              {"sira", ++sira},
              {"satir_tipi", "stok"},
              {"stok_id", k.metin("stok_id")},
              {"kod", k.metin("kod")},
              {"ad", k.metin("ad")},
              {"birim", k.metin("birim")},
              {"depo_id", yer("depo")},
              {"miktar", miktar.m(4)},
              {"fiyat_turu", "dahil"},
              {"girilen_fiyat", ond(k["fiyat"]).m(6)},
              {"net_fiyat", matrah.bol(miktar).m(6)},
              {"ara_tutar", matrah.m(2)},
              {"kdv_orani", k.metin("kdv_orani") + ".00"_L1},
              {"kdv_tutar", (tutar - matrah).m(2)},
              {"toplam", tutar.m(2)}},
             satirId);
        // Goes out at the net amount of the line and carries the time of day, while the receipt
        // has only the date. kaynak_satir_id ties it to the line, which is why satirId was made
        // beforehand.
        ekle("stok_hareketleri", {{"stok_id", k.metin("stok_id")},
                                  {"depo_id", yer("depo")},
                                  {"tarih", an.toString(u"yyyy-MM-dd HH:mm:ss"_s)},
                                  {"yon", -1},
                                  {"islem_turu", "fatura"},
                                  {"miktar", miktar.m(4)},
                                  {"birim_fiyat", matrah.bol(miktar).m(6)},
                                  {"tutar", matrah.m(2)},
                                  {"evrak_no", no},
                                  {"aciklama", u"Satış Fişi"_s},
                                  {"cari_id", yer("cari")},
                                  {"kaynak_tur", "belge"},
                                  {"kaynak_id", belgeId},
                                  {"kaynak_satir_id", satirId}});
        matrahlar += matrah;
        toplam += tutar;
        miktarlar += miktar;
    }
    ekle("belgeler",
         {{"tur", "satis_fisi"},
          {"belge_no", no},
          {"tarih", gun},
          {"vade", gun},
          {"cari_id", yer("cari")},
          {"cari_unvan", u"Perakende Müşteri"_s},
          {"depo_id", yer("depo")},
          {"ara_toplam", matrahlar.m(2)},
          {"matrah", matrahlar.m(2)},
          {"kdv_toplam", (toplam - matrahlar).m(2)},
          {"genel_toplam", toplam.m(2)},
          {"odenecek", toplam.m(2)},
          {"miktar_toplam", miktarlar.m(4)},
          {"aciklama", u"Hızlı Satış"_s}},
         belgeId);

    const QJsonObject ortak{{"tarih", gun},          {"evrak_no", no},       {"cari_id", yer("cari")},
                            {"kaynak_tur", "belge"}, {"kaynak_id", belgeId}, {"aciklama", u"Satış Fişi"_s}};
    // Takes its first object by copy, so ortak and odeme stay as they are for the next row. A
    // field in ek replaces one of the same name, as the aciklama of odeme does.
    const auto ile = [](QJsonObject o, const QJsonObject &ek) {
        for (auto e = ek.begin(); e != ek.end(); ++e)
            o[e.key()] = e.value();
        return o;
    };
    const QString tutar = toplam.m(2);
    // The sale is put in borc in full and the payment below in alacak with the same amount, so the
    // retail account ends where it began.
    ekle("cari_hareketleri", ile(ortak, {{"vade", gun}, {"islem_turu", "fatura"}, {"borc", tutar}}));
    const QJsonObject odeme = ile(ortak, {{"aciklama", u"Peşin tahsilat"_s}, {"bag_id", YerelYazici::yeniId()}});
    if (kart) {
        const QJsonObject banka =
            ile(odeme,
                {{"islem_turu", "pos"}, {"pos_id", yer("pos")}, {"valor", Bicim::sunucuTarih(an.date().addDays(1))}});
        ekle("cari_hareketleri", ile(banka, {{"vade", gun}, {"banka_hesap_id", yer("hesap_id")}, {"alacak", tutar}}));
        ekle("banka_hareketleri", ile(banka, {{"hesap_id", yer("hesap_id")}, {"borc", tutar}}));
    } else {
        ekle("cari_hareketleri",
             ile(odeme, {{"vade", gun}, {"islem_turu", "nakit"}, {"kasa_id", yer("kasa")}, {"alacak", tutar}}));
        ekle("kasa_hareketleri", ile(odeme, {{"islem_turu", "tahsilat"}, {"kasa_id", yer("kasa")}, {"giris", tutar}}));
    }
    const QJsonObject paket{
        {"id", YerelYazici::yeniId()}, {"ozet", u"Satış Fişi: %1 TL"_s.arg(tutar)}, {"islemler", islemler}};
    const QJsonObject sonuc =
        servis.baskaCihaz("POST", u"senkron/gonder"_s, {{"paketler", QJsonArray{paket}}})["sonuclar"][0].toObject();
    // The exception leaves kapat() before it closes the account, so none is closed with a receipt
    // that was refused.
    if (sonuc["durum"] != "uygulandi"_L1)
        throw ServisHatasi(422, u"ORNEK"_s, sonuc["hata"]["mesaj"].toString());
    const QString zaman = Bicim::isoAn(an);
    // The package is taken to be the newest row of the history, and its operations the newest rows
    // of the log. A receipt of two lines has 8 operations: two for each line, the receipt and
    // three ledger rows. With a highest id of 50, rows 43 to 50 are dated back. Nothing else may
    // write there in between.
    vt.yaz("UPDATE servis_gecmisi SET zaman = ? WHERE sira = (SELECT MAX(sira) FROM servis_gecmisi)", {zaman});
    vt.yaz("UPDATE servis_gunlugu SET zaman = ? WHERE id > (SELECT MAX(id) FROM servis_gunlugu) - ?",
           {zaman, islemler.size()});
    return belgeId;
}

void Gun::kapat(const Satis &s)
{
    const QDateTime an = onceki(s.hesap.once);
    const QString id = ac(s.hesap);
    // The receipt is written first, since closing the account needs its id.
    servis.baskaCihaz("POST", u"restoran/adisyonlar/%1/kapat"_s.arg(id), {{"belge_id", fisKes(id, an, s.kart)}});
    // ac() has put the closing time in acilis, because once means that for a sale, so both times
    // are set anew.
    vt.yaz("UPDATE rst_adisyonlar SET acilis = ?, kapanis = ? WHERE id = ?",
           {an.addSecs(-60 * s.sure).toString(u"yyyy-MM-dd HH:mm:ss"_s), an.toString(u"yyyy-MM-dd HH:mm:ss"_s), id});
}

// The receipts of the last days that the till sent to its cash register. That is switched off now, so that a sale needs
// nobody at its keys.
void Gun::yazarKasaFisleriYaz()
{
    const QString cihazlar = u"yazar-kasa/cihazlar"_s;
    servis.baskaCihaz("POST", cihazlar,
                      {{"saglayici", "sanal"},
                       {"ad", u"Mağaza Yazar Kasası"_s},
                       {"model", "YK-200"},
                       {"aktif", false},
                       {"cihaz_no", "YK0000118"}});
    const QJsonObject cihaz = servis.baskaCihaz("GET", cihazlar)["cihazlar"][0].toObject();
    const QString cihazYolu = cihazlar + u'/' + cihaz["id"].toString();
    servis.baskaCihaz("POST", cihazYolu + u"/test"_s);
    servis.baskaCihaz("PUT", cihazYolu + u"/kdv"_s, {{"esleme", QJsonObject{{"1", 1}, {"10", 2}, {"20", 4}}}});

    // The newest 14 receipts before today; the joined row of the account tells cash from card, and
    // gun is the age in days. The restaurant's receipts are not among them, because yaz() calls
    // this before kapat() makes any.
    Satirlar fisler =
        servis.oku("SELECT b.id, b.odenecek, b.olusturma, h.islem_turu, JULIANDAY(?1) - JULIANDAY(b.tarih)"
                   " AS gun FROM belgeler b JOIN cari_hareketleri h ON h.kaynak_id = b.id"
                   " AND h.islem_turu IN ('nakit', 'pos') WHERE b.tur = 'satis_fisi' AND b.tarih < ?1"
                   " ORDER BY b.olusturma DESC LIMIT 14",
                   {Bicim::sunucuTarih(simdi.date())});
    // Newest first was needed for the limit; from here the oldest comes first, so that the receipt
    // numbers rise with time.
    std::ranges::reverse(fisler);
    QStringList idler; // which rise with the receipts
    for (qsizetype i = 0; i < fisler.size(); ++i)
        idler << YerelYazici::yeniId();
    idler.sort();
    int no = 0;
    for (const Satir &f : std::as_const(fisler)) {
        // Read before no is raised below, so the first receipt has idler[0] and the number 0001.
        const QString id = idler[no];
        const QDateTime an = QDateTime::fromString(f.metin("olusturma"), Qt::ISODate);
        const QString tur = f.metin("islem_turu") == "pos"_L1 ? u"kart"_s : u"nakit"_s;
        // Receipts of one day share a z_no, which falls by one for each day back: 0117 for
        // yesterday, 0115 for three days ago.
        const QJsonObject satis{{"id", id},
                                {"belge_id", f.metin("id")},
                                {"cihaz_id", cihaz["id"]},
                                {"cihaz_ad", cihaz["ad"]},
                                {"tutar", f.metin("odenecek")},
                                {"durum", "basarili"},
                                {"mesaj", u"Fiş kesildi."_s},
                                {"fis_no", QString::number(++no).rightJustified(4, u'0')},
                                {"z_no", QString::number(118 - f["gun"].toInt()).rightJustified(4, u'0')},
                                {"odemeler", QJsonArray{QJsonObject{{"tur", tur}, {"tutar", f.metin("odenecek")}}}},
                                {"kaydedildi", 1},
                                {"olusturma", an.toUTC().toString(Qt::ISODateWithMs)}};
        vt.ayarYaz(u"yazar_kasa_satisi:"_s + id,
                   QString::fromUtf8(QJsonDocument(satis).toJson(QJsonDocument::Compact)));
    }
}

// What Selin Akar earns as an adviser beside the trade, and the archives of the integrator before.
void Gun::ebelgeleriYaz()
{
    // Goes 6, 4 and 2 weeks back, and the fee follows it: 7000, 6000 and 5000. With fewer than 23
    // accounts that have a tax number there are fewer documents.
    int hafta = 6;
    for (const Satir &c : servis.oku("SELECT id FROM cariler WHERE vergi_no <> '' ORDER BY kod LIMIT 3 OFFSET 20")) {
        servis.baskaCihaz("POST", u"ebelge/smm"_s,
                          {{"cari_id", c.metin("id")},
                           {"tarih", Bicim::sunucuTarih(simdi.date().addDays(-7 * hafta))},
                           {"satirlar", QJsonArray{QJsonObject{{"ad", u"Gıda güvenliği danışmanlığı"_s},
                                                               {"brut", 4000 + 500 * hafta},
                                                               {"kdv_orani", 20}}}},
                           {"stopaj_orani", 20},
                           {"tevkifat_orani", 0}});
        hafta -= 2;
    }
    for (const auto &[tur, aciklama] :
         {std::pair(u"efatura"_s, u"412 belge arşive alındı."_s), {u"earsiv"_s, u"1.086 belge arşive alındı."_s}}) {
        // A list with one finished job of 23 days ago; the count of documents stands only in its
        // text.
        const QJsonArray kuyruk{QJsonObject{{"id", YerelYazici::yeniId()},
                                            {"tarih", simdi.addDays(-23).toUTC().toString(Qt::ISODate)},
                                            {"durum", "basarili"},
                                            {"aciklama", aciklama}}};
        vt.ayarYaz(u"eski_belgeler:"_s + tur, QString::fromUtf8(QJsonDocument(kuyruk).toJson(QJsonDocument::Compact)));
    }
}

// Who did what in the last days, in place of how this company was made.
void Gun::gecmisiYaz()
{
    const QString ilk = Bicim::sunucuTarih(simdi.date().addDays(-4));
    // Must come before any sale: it empties both tables, and fisKes() later dates back the newest
    // rows in them.
    vt.komut("DELETE FROM servis_gecmisi; DELETE FROM servis_gunlugu");
    // Shared by both inserts, each with one date to bind. The order by olusturma matters because
    // neither insert gives sira or the id of the log, so these follow the order of insertion.
    const QByteArray belgeler = " FROM belgeler WHERE tarih >= ? AND olusturan IS NOT NULL ORDER BY olusturma";
    // The count is the document and its lines: three lines give 4.
    vt.yaz(
        "INSERT INTO servis_gecmisi (id, zaman, kullanici_id, cihaz_id, ozet, tablolar, islem_sayisi)"
        " SELECT id, olusturma, olusturan, 'baska-cihaz', 'Belge kaydedildi: ' || belge_no, 'belgeler belge_satirlari',"
        " 1 + (SELECT COUNT(*) FROM belge_satirlari WHERE belge_id = belgeler.id)" +
            belgeler,
        {ilk});
    vt.yaz("INSERT INTO servis_gunlugu (zaman, kullanici_id, tablo, islem, kayit_id, eski, yeni)"
           " SELECT olusturma, olusturan, 'belgeler', 'ekle', id, '',"
           " json_object('belge_no', belge_no, 'cari_unvan', cari_unvan, 'genel_toplam', genel_toplam)" +
               belgeler,
           {ilk});
}

void Gun::cihazlariYaz()
{
    // baska-cihaz is also the id that gecmisiYaz() puts in the history, so both have to change
    // together.
    for (const auto &[id, ad, platform, once] : {std::tuple(u"baska-cihaz"_s, u"Mağaza Kasası"_s, u"windows"_s, 4),
                                                 {u"telefon"_s, u"Selin Akar · Telefon"_s, u"android"_s, 190}})
        vt.yaz(
            "INSERT OR REPLACE INTO servis_cihazlari (id, ad, platform, kullanici_id, surum, son_gorulme, son_senkron)"
            " VALUES (?1, ?2, ?3, ?4, '1.1.1', ?5, ?5)",
            {id, ad, platform, denemeKullanicilari().first().kullanici.id, Bicim::isoAn(simdi.addSecs(-60 * once))});
}

// The order counts. Ingredients come before the sales that use them, and waiters before the
// accounts that name them. The history is emptied before the sales add to it, and the shop's
// receipts are gathered before the restaurant has any. Closed sales come before open accounts, as
// some tables are in both lists.
void Gun::yaz()
{
    malzemeleriYaz();
    garsonlariYaz();
    gecmisiYaz();
    yazarKasaFisleriYaz();
    ebelgeleriYaz();
    // Oldest first, so that the numbers which the service gives rise with the dates.
    for (const Satis &s : kapananlar | std::views::reverse)
        kapat(s);
    for (const Hesap &h : acikHesaplar)
        ac(h);
    // One portion is given free and one is cancelled, each with a reason. Closed sales hold the
    // same dishes, hence the question for an open line. Of the three Şalgam at B5 only one is
    // cancelled.
    for (const auto &[yemek, islem, sebep] :
         {std::tuple(u"Çoban Salata"_s, u"ikram"_s, u"Geç geldi"_s), {u"Şalgam"_s, u"iptal"_s, u"Yanlış girildi"_s}}) {
        const QString kalem =
            servis.oku("SELECT id FROM rst_kalemler WHERE durum = 'acik' AND ad = ?", {yemek}).first()[0].toString();
        servis.baskaCihaz("POST", u"restoran/kalemler/%1/%2"_s.arg(kalem, islem),
                          {{"deger", true}, {"miktar", 1}, {"sebep", sebep}});
    }
    const QString hesap =
        servis.oku("SELECT id FROM rst_hesaplar WHERE masa = 'Masa 1' AND durum = 'acik'").first()[0].toString();
    servis.baskaCihaz("POST", u"restoran/adisyonlar/%1/hesap-istendi"_s.arg(hesap), {{"deger", true}});
    const QJsonValue kurye = servis.baskaCihaz("POST", u"restoran/kuryeler"_s,
                                               {{"ad", u"Emir Savaş"_s}, {"telefon", u"0500 000 30 55"_s}})["id"];
    // ac() runs for every package, as it stands in the first part of the if; only the status
    // depends on durum.
    for (const Hesap &h : paketler)
        if (const QString id = ac(h); !h.durum.isEmpty())
            servis.baskaCihaz("POST", u"restoran/paketler/%1/durum"_s.arg(id),
                              {{"durum", h.durum}, {"kurye_id", kurye}});
    cihazlariYaz();
}

// Does its work once: the first run leaves accounts in rst_adisyonlar, and then the first test
// fails. The second test asks for a company that already has sales invoices. The file has to be
// the database that servis works on, because Gun changes rows there that the service has just
// written.
void servis::ornekGunuYaz(DenemeServisi &servis, const QString &klasor)
{
    if (servis.oku("SELECT 1 FROM rst_adisyonlar LIMIT 1").isEmpty() &&
        !servis.oku("SELECT 1 FROM belgeler WHERE tur = 'satis_faturasi' LIMIT 1").isEmpty())
        Gun(servis, klasor + "/sirket1.sqlite"_L1).yaz();
}
