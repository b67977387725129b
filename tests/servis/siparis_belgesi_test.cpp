/*
 * Checks how an order from a shop becomes a document in a company's books: its total, the stock it
 * reserves and the customer it is booked to. Each test opens a small sample company in its own
 * folder, passes an order to siparisAc inside a write and compares the result with the rows in the
 * database. Money is built from whole kuruş, so the expected sums involve no rounding. Cancelling
 * releases the reservation without deleting the lines.
 */
#include "magaza/siparis_belgesi.h"

#include "deneme.h"
#include "ornek/ornek_sirket.h"

#include <QTemporaryDir>

using namespace Qt::StringLiterals;
using namespace servis;

struct SiparisBelgesiTesti : testing::Test {
    QTemporaryDir klasor;
    Defter defter{ornekDosyalar(klasor.path(), {}, {.olcek = 0}).first()};
    const QString stok = defter.vt.tek("SELECT id FROM stoklar WHERE kdv_orani = '10.00'")->metin("id");

    // Takes the row for granted: a query without a result would dereference nothing, so only use
    // it where one must exist.
    Satir satir(const QByteArray &sql, const QVariantList &degerler = {}) { return *defter.vt.tek(sql, degerler); }
    // siparisAc has to run inside a write, and the optional carries its result out of the lambda.
    SiparisBelgesi ac(const AlinanSiparis &siparis)
    {
        std::optional<SiparisBelgesi> b;
        defter.vt.yazimda([&] { b = siparisAc(defter, siparis); });
        return *b;
    }
    // 1999 becomes 19.99. Quantities with two decimals are written with it as well.
    static Ondalik tl(int kurus) { return Ondalik::basamakli(kurus, 2); }
};

TEST_F(SiparisBelgesiTesti, theTotalIsWhatTheCustomerWasToldToTheKurus)
{
    // The goods come to 5997 + 2331 + 5000 = 13328 kuruş. The odd discounts don't divide evenly
    // among the lines, and the last is larger than the goods.
    for (const int indirim : {0, 1, 999, 1000, 3333, 999'999}) {
        const AlinanSiparis siparis{
            .musteri = {.ad = u"Ayşe Nur Demir"_s, .telefon = u"0532 111 22 33"_s},
            .kalemler = {{.stokId = stok, .miktar = 3, .fiyat = tl(1999)},
                         {.stokId = stok, .miktar = 7, .fiyat = tl(333)},
                         {.stokId = {}, .miktar = 1, .fiyat = tl(5000), .ad = u"Hediye paketi"_s, .kdv = 1}},
            .indirim = tl(indirim),
            .ekler = {{.stokId = {}, .fiyat = tl(4990), .ad = u"Kargo bedeli"_s}, {.stokId = {}, .ad = u"Yok"_s}}};
        const SiparisBelgesi b = ac(siparis);
        const int mallar = 3 * 1999 + 7 * 333 + 5000;
        // The discount stops at the value of the goods and never touches the shipping. With 1000
        // the total is 173.18; with 999999 the 49.90 for shipping is left.
        const Ondalik beklenen = tl(mallar - std::min(indirim, mallar) + 4990);
        EXPECT_EQ(b.toplam, beklenen) << indirim;
        // Adds up the lines in whole kuruş, so a kuruş lost while spreading the discount would
        // show.
        const Satir belge = satir("SELECT *, (SELECT COUNT(*) FROM belge_satirlari WHERE belge_id = b.id) AS n,"
                                  " (SELECT SUM(ROUND(toplam * 100)) FROM belge_satirlari WHERE belge_id = b.id) AS t"
                                  " FROM belgeler b WHERE id = ?",
                                  {b.id});
        EXPECT_EQ(belge.metin("genel_toplam"), beklenen.m(2));
        EXPECT_EQ(Ondalik::basamakli(belge.sayi("t"), 2), beklenen);
        // Three goods and the shipping; the extra without a price gets no line.
        EXPECT_EQ(belge.sayi("n"), 4);
        EXPECT_EQ(belge.metin("cari_unvan"), u"Ayşe Nur Demir"_s);
        EXPECT_EQ(belge.metin("belge_no"), b.no);
    }
    // All of them from the same customer.
    EXPECT_EQ(satir("SELECT COUNT(DISTINCT cari_id) FROM belgeler WHERE tur = 'alinan_siparis'")[0].toInt(), 1);
}

TEST_F(SiparisBelgesiTesti, anOrderReservesItsGoodsUntilItIsCancelled)
{
    const QString depo = satir("SELECT id FROM depolar ORDER BY varsayilan DESC").metin("id");
    defter.ekle(u"stok_hareketleri"_s, {{u"stok_id"_s, stok},
                                        {u"depo_id"_s, depo},
                                        {u"tarih"_s, u"2026-01-01 09:00:00"_s},
                                        {u"yon"_s, 1},
                                        {u"islem_turu"_s, u"devir"_s},
                                        {u"miktar"_s, u"20.5000"_s}});
    const SiparisBelgesi b =
        ac({.musteri = {.ad = u"Can"_s}, .kalemler = {{.stokId = stok, .miktar = 3, .fiyat = 10}}, .depoId = depo});
    // 20.50 in stock less 3 ordered is 17.50, both over all warehouses and in the order's own.
    EXPECT_EQ(satilabilirler(defter.vt)[stok], tl(1750));
    EXPECT_EQ(satilabilirler(defter.vt, depo)[stok], tl(1750));
    EXPECT_EQ(satilabilirler(defter.vt, u"baska"_s).value(stok), 0);

    siparisiIptalEt(defter, b.id);
    // The second call must change nothing; otherwise the stock would be released twice.
    siparisiIptalEt(defter, b.id);
    EXPECT_EQ(satilabilirler(defter.vt)[stok], tl(2050));
    const Satir satiri = satir("SELECT * FROM belge_satirlari WHERE belge_id = ?", {b.id});
    EXPECT_EQ(satiri.metin("iptal_miktar"), "3.0000");
    EXPECT_EQ(satiri.sayi("surum"), 2); // changed once
}

TEST_F(SiparisBelgesiTesti, aCompanyIsKnownByItsTaxNumberAndAPersonIsNotTakenForOne)
{
    const Satir sirket = satir("SELECT * FROM cariler WHERE length(vergi_no) = 10 AND aktif = 1 AND silindi = 0");
    const QList<SiparisKalemi> kalemler{{.stokId = stok, .fiyat = 10}};
    // The tax number decides, although the name is a different one.
    EXPECT_EQ(ac({.musteri = {.ad = u"Başka Ad"_s, .vergiNo = sirket.metin("vergi_no")}, .kalemler = kalemler}).cariId,
              sirket.metin("id"));
    // Shares at most the company's e-mail address and gives no tax number, so a new account is
    // opened instead of billing the company.
    const SiparisBelgesi kisi =
        ac({.musteri = {.ad = u"Elif Kaya"_s,
                        .eposta = sirket.metin("eposta").isEmpty() ? u"e@k.test"_s : sirket.metin("eposta")},
            .kalemler = kalemler});
    EXPECT_NE(kisi.cariId, sirket.metin("id"));
    const Satir yeni = satir("SELECT * FROM cariler WHERE id = ?", {kisi.cariId});
    EXPECT_EQ(yeni.metin("soyad"), "Kaya");
    EXPECT_EQ(yeni.metin("tc_kimlik_no"), "11111111111"); // which its invoice needs
    // This number stands for persons who gave none. Many accounts carry it, so it must not lead to
    // the previous customer's.
    EXPECT_NE(ac({.musteri = {.ad = u"Mert Ak"_s, .vergiNo = u"11111111111"_s}, .kalemler = kalemler}).cariId,
              kisi.cariId);
}
