/*
 * Plays two devices, a and b, against one service, and checks that a cheque which both changed
 * while apart is booked a single time. A test lets both know the paper, cuts one or both off,
 * changes it on each and then syncs in a fixed order, a before b. What the service then holds is
 * compared with a short text from defter(), and b's outbox shows which steps were refused. The
 * fixture keeps the current paper in two fields, its id in evrak and its number in sayac; both
 * have to mean the same paper when defter() is called.
 */
#include "moduller/iki_cihazli.h"

#include "moduller/cek_senet/cek_servisi.h"

namespace {

// Two tills of one company that change the same paper without knowing of each other.
class IkiVezne : public IkiCihazli {
protected:
    IkiVezne()
    {
        // Done for b while the service still answers, since the tests cut b off before it changes
        // a paper.
        bekle(numaraSaglayici(b.kap()).hazirla("cek_senet_bordro"));
        // The tests index up to cariler[2] and kasalar[1], so the company needs three accounts,
        // two lira cash boxes and a lira bank account.
        cariler = idler("SELECT id FROM cariler WHERE silindi = 0 LIMIT 3");
        kasalar = idler("SELECT id FROM kasalar WHERE silindi = 0 AND doviz_kod = 'TRY'");
        banka = idler("SELECT id FROM banka_hesaplari WHERE silindi = 0 AND doviz_kod = 'TRY'").first();
    }

    QStringList idler(const char *sql)
    {
        QStringList sonuc;
        for (const Satir &s : bekle(a.vt().oku(sql)))
            sonuc << s[0].toString();
        return sonuc;
    }
    void gir(Cihaz &c)
    {
        // Raises sayac first, so each call enters a new number and leaves evrak and sayac pointing
        // at that paper.
        evrak = bekle(cekServisiSaglayici(c.kap()).giris({.tur = "musteri_cek",
                                                          .cariId = cariler[0],
                                                          .evrakNo = QString::number(++sayac),
                                                          .tarih = QDate::currentDate(),
                                                          .vade = QDate::currentDate(),
                                                          .tutar = 100}));
    }
    void yeniCek() // that both know of
    {
        gir(a);
        ASSERT_TRUE(a.esitle() && b.esitle());
    }
    void degistir(Cihaz &c, CekDegisimi d)
    {
        // Overwrites whatever date the caller gave; a step with another date has to call
        // durumDegistir() itself.
        d.tarih = QDate::currentDate();
        CekServisi &cekler = cekServisiSaglayici(c.kap());
        // Read from the device's own database, so the step starts from what this device knows,
        // even if the service is further on. The paper must be there, as the result is
        // dereferenced unchecked.
        const Satir satir = *bekle(c.vt().satirOku("cek_senetler", evrak));
        // "sil" is no state of a paper here but a mark that picks the deletion.
        bekle(d.durum == "sil" ? cekler.sil(satir) : cekler.durumDegistir(satir, d));
    }
    // What the paper has in the service's books: its state, and each ledger's sum.
    QString defter()
    {
        // Sums by paper number over all accounts, boxes and banks. A paper entered twice would
        // show as -200, while an endorsement shows as 0, the customer's -100 and the 100 against
        // it.
        const auto toplam = [&](const char *tablo, const char *arti, const char *eksi) {
            const QByteArray sql = QByteArray("SELECT CAST(COALESCE(SUM(") + arti + " - " + eksi +
                                   "), 0) AS INTEGER) FROM " + tablo + " WHERE evrak_no = ? AND silindi = 0";
            return ' ' + servis.oku(sql, {QString::number(sayac)})[0][0].toString();
        };
        return servis
                   .oku("SELECT CASE WHEN silindi THEN 'yok' ELSE durum END FROM cek_senetler WHERE id = ?",
                        {evrak})[0][0]
                   .toString() +
               toplam("cari_hareketleri", "borc", "alacak") + toplam("kasa_hareketleri", "giris", "cikis") +
               toplam("banka_hareketleri", "borc", "alacak");
    }

    const QString kopuk = "http://127.0.0.1:1"; // keeps a device from being the first, however slow the other one is
    QStringList cariler;
    QStringList kasalar;
    QString banka;
    QString evrak;
    int sayac = 900000;
};

} // namespace

TEST_F(IkiVezne, theMoneyOfAPaperMovesOnce)
{
    const CekDegisimi bankada{.durum = "tahsil_edildi", .yer = {"dekont", banka}};
    const CekDegisimi kasada{.durum = "tahsil_edildi", .yer = {"nakit", kasalar[0]}};
    const CekDegisimi digerinde{.durum = "tahsil_edildi", .yer = {"nakit", kasalar[1]}};
    const CekDegisimi takasta{.durum = "takasta", .yer = {"dekont", banka}};
    const CekDegisimi ciro{.durum = "ciro_edildi", .hedefCariId = cariler[1]};
    const CekDegisimi baskasina{.durum = "ciro_edildi", .hedefCariId = cariler[2]};
    const CekDegisimi donen{.durum = "odenmedi"};
    const CekDegisimi silinen{.durum = "sil"};
    // In each case a makes the steps of ilk and b those of ikinci, and a syncs first, so the
    // expected books are those that a's steps leave.
    const struct {
        const char *ad;
        QList<CekDegisimi> ilk;
        QList<CekDegisimi> ikinci;
        QString defter; // state, accounts, cash, bank
        int reddedilen; // that the user has to decide on; the others are only told
    } durumlar[] = {
        {"the same", {bankada}, {bankada}, "tahsil_edildi -100 0 100", 0},
        {"another box", {kasada}, {digerinde}, "tahsil_edildi -100 100 0", 1},
        {"cash and bank", {kasada}, {bankada}, "tahsil_edildi -100 100 0", 1},
        {"two endorsees", {ciro}, {baskasina}, "ciro_edildi 0 0 0", 1},
        {"sent to the bank when it was collected", {kasada}, {takasta}, "tahsil_edildi -100 100 0", 1},
        {"collected when it was at the bank", {takasta}, {kasada}, "takasta -100 0 0", 1},
        {"collected elsewhere and come back", {kasada}, {bankada, donen}, "tahsil_edildi -100 100 0", 2},
        {"come back after the same", {bankada}, {bankada, donen}, "tahsil_edildi -100 0 100", 1},
        {"deleted when it was collected", {kasada}, {silinen}, "tahsil_edildi -100 100 0", 1},
        {"collected when it was deleted", {silinen}, {kasada}, "yok 0 0 0", 1},
        {"deleted twice", {silinen}, {silinen}, "yok 0 0 0", 0},
    };
    for (const auto &[ad, ilk, ikinci, beklenen, sayi] : durumlar) {
        SCOPED_TRACE(ad);
        yeniCek();
        // Set after yeniCek(), which needs b to sync; from here on b's steps wait in its outbox.
        b.api().adres = kopuk;
        for (const CekDegisimi &d : ilk)
            degistir(a, d);
        for (const CekDegisimi &d : ikinci)
            degistir(b, d);
        ASSERT_TRUE(a.esitle());
        b.api().adres = servis.adres();
        ASSERT_TRUE(b.esitle());
        EXPECT_EQ(defter(), beklenen);
        const Satirlar reddedilen = bekle(b.vt().oku("SELECT sira, hata FROM giden_kutusu WHERE durum = 'hata'"));
        EXPECT_EQ(reddedilen.size(), sayi);
        // No step of b may vanish silently: it is either refused or told. "come back after the
        // same" gives 1 + 1 = 2 for two steps. The exception is the paper deleted on both sides,
        // where there is nothing to say.
        EXPECT_EQ(reddedilen.size() + b.okunanlar().size(), ilk[0].durum == "sil" && sayi == 0 ? 0 : ikinci.size());
        // Walked from the back, so that of two refused steps the return is given up before the
        // collection it was built on.
        for (auto s = reddedilen.rbegin(); s != reddedilen.rend(); ++s)
            bekle(b.motor().vazgec(s->sayi("sira")));
        // With the refused steps given up, neither device may differ from the service any more.
        for (Cihaz *c : {&a, &b}) {
            EXPECT_TRUE(c->esitle());
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        }
    }
}

TEST_F(IkiVezne, aPaperThatBothEnterStandsOnce)
{
    // Hides the fixture's gir() and leaves sayac alone, so that both devices enter the same number
    // in each round.
    const auto gir = [&](Cihaz &c, const QString &cariId, int tutar) {
        return bekle(cekServisiSaglayici(c.kap()).giris({.tur = "musteri_cek",
                                                         .cariId = cariId,
                                                         .evrakNo = QString::number(sayac),
                                                         .tarih = QDate::currentDate(),
                                                         .vade = QDate::currentDate(),
                                                         .tutar = tutar}));
    };
    const struct {
        const char *ad;
        QString cariId;
        int tutar;
        int reddedilen; // that the user has to decide on
    } durumlar[] = {
        {"the same", cariler[0], 100, 0},
        {"the same once more, after it was deleted", cariler[0], 100, 0},
        {"from another customer", cariler[1], 100, 1},
        {"another amount", cariler[0], 150, 1},
    };
    for (const auto &[ad, cariId, tutar, reddedilen] : durumlar) {
        SCOPED_TRACE(ad);
        servis.dur();
        // degistir() later finds b's row by this id from a, with the service down. That works only
        // if both devices give a paper of the same number the same id, even with another customer
        // or amount.
        evrak = gir(a, cariler[0], 100);
        gir(b, cariId, tutar);
        if (reddedilen) // and collects it, which is not the other one's money
            degistir(b, {.durum = "tahsil_edildi", .yer = {"nakit", kasalar[0]}});
        // When the papers differ, b's entry and the collection built on it are both refused, 2 * 1
        // = 2. When they are the same, nothing is refused and b is told once.
        EXPECT_EQ(siraylaEsitle(), 2 * reddedilen);
        EXPECT_EQ(b.okunanlar().size(), 1 - reddedilen);
        EXPECT_EQ(defter(), "portfoy -100 0 0");
        // Frees the number for the next round, which enters it again.
        degistir(a, {.durum = "sil"});
        ASSERT_TRUE(a.esitle() && b.esitle());
    }
}

TEST_F(IkiVezne, aPaperIsEnteredAgainOnlyWhereItWasDeleted)
{
    yeniCek();
    servis.dur();
    degistir(a, {.durum = "takasta", .yer = {"dekont", banka}});
    degistir(b, {.durum = "sil"});
    // gir() raises it again, so b's second entry carries the number of the paper it has just
    // deleted.
    --sayac;
    const QString ilki = evrak;
    gir(b); // put right
    // defter() has to look at the first paper, not at the one b entered in its place.
    evrak = ilki;
    // The deletion and the new entry are both refused. If the entry alone were taken, the account
    // would show -200 instead of -100.
    EXPECT_EQ(siraylaEsitle(), 2);
    EXPECT_EQ(defter(), "takasta -100 0 0");
}

// It was dated in a month that somebody has locked since, and is put right with today's date.
TEST_F(IkiVezne, moneyThatWasRefusedForALockedMonthIsNotTakenBack)
{
    yeniCek();
    const QDate gecenAy = QDate::currentDate().addMonths(-1);
    b.api().adres = kopuk;
    // Calls the service directly, because degistir() would replace last month's date with today's.
    bekle(cekServisiSaglayici(b.kap()).durumDegistir(
        *bekle(b.vt().satirOku("cek_senetler", evrak)),
        {.durum = "tahsil_edildi", .tarih = gecenAy, .yer = {"nakit", kasalar[0]}}));
    // The lock falls on the very date of the collection, so this also checks that the locked day
    // itself is closed.
    servis.ayarla("donem_kilit_tarihi", gecenAy.toString(Qt::ISODate));
    b.api().adres = servis.adres();
    ASSERT_TRUE(b.esitle());
    servis.dur();
    degistir(b, {.durum = "portfoy"});
    // The collection and the step back from it are both refused: the 100 never reached the cash
    // box, so taking it out again must not be booked either.
    EXPECT_EQ(siraylaEsitle(), 2);
    EXPECT_EQ(defter(), "portfoy -100 0 0");
}

// What a device sent was taken, but it hears of that only after another one has gone on with the paper.
TEST_F(IkiVezne, aPaperIsTakenBackOnce)
{
    evrak = bekle(cekServisiSaglayici(a.kap()).giris({.tur = "firma_cek",
                                                      .cariId = cariler[0],
                                                      .evrakNo = QString::number(++sayac),
                                                      .tarih = QDate::currentDate(),
                                                      .vade = QDate::currentDate(),
                                                      .tutar = 100}));
    ASSERT_TRUE(a.esitle() && b.esitle());
    // With the engines stopped, syncing happens where the test asks for it; the order of the steps
    // below depends on that.
    for (Cihaz *c : {&a, &b})
        c->motor().durdur();
    const auto bozukEsitle = [&](const char *yol, Kusur kusur) {
        servis.kusurVer(yol, kusur, 100);
        EXPECT_FALSE(b.esitle());
        servis.kusurlariSil();
        b.motor().durdur();
    };
    degistir(b, {.durum = "bankadan_odendi", .yer = {"dekont", banka}});
    // The connection closes without an answer, so b can't know whether its payment was taken. That
    // a can take the paper back afterwards shows that it was.
    bozukEsitle("senkron/gonder", Kusur::yanitsizKapat);
    ASSERT_TRUE(a.esitle());
    degistir(a, {.durum = "iade_alindi"});
    ASSERT_TRUE(a.esitle());
    bozukEsitle("senkron/gonder", Kusur::ulasmaz);
    // Now just the fetching fails, so b's waiting step can go out again while a's return of the
    // paper stays unknown to b.
    bozukEsitle("senkron/al", Kusur::ulasmaz);
    // Refused on the device itself by an exception, so no step is queued; hence the 0 refused
    // steps below.
    EXPECT_THROW(degistir(b, {.durum = "iade_alindi"}), KuralHatasi);
    servis.dur();
    EXPECT_EQ(siraylaEsitle(), 0);
    EXPECT_EQ(defter(), "iade_alindi 0 0 0");
}

// Several steps without a network arrive as they were made.
TEST_F(IkiVezne, aWholeJourneyWithoutANetworkArrives)
{
    yeniCek();
    servis.dur();
    // The order matters, as each step starts from the state the one before it left. The bank's 100
    // is taken back by "odenmedi", so the books end with 100 in cash and 0 at the bank.
    for (const CekDegisimi &d :
         {CekDegisimi{.durum = "takasta", .yer = {"dekont", banka}},
          CekDegisimi{.durum = "tahsil_edildi", .yer = {"dekont", banka}}, CekDegisimi{.durum = "odenmedi"},
          CekDegisimi{.durum = "portfoy"}, CekDegisimi{.durum = "tahsil_edildi", .yer = {"nakit", kasalar[0]}}})
        degistir(a, d);
    servis.basla();
    // Tried until the restarted service answers; b comes after a, or it would have nothing to
    // fetch.
    ASSERT_TRUE(olunca([&] { return a.esitle(); }) && b.esitle());
    EXPECT_EQ(a.motor().durum.deger().hatali, 0);
    EXPECT_EQ(defter(), "tahsil_edildi -100 100 0");
    degistir(b, {.durum = "odenmedi"}); // the other device knows what to take back
    // b sends first and a fetches after it, otherwise a would still hold the collected paper in
    // the comparison below.
    EXPECT_TRUE(b.esitle() && a.esitle());
    EXPECT_EQ(defter(), "odenmedi 0 0 0");
    for (Cihaz *c : {&a, &b})
        EXPECT_EQ(farklar(c->vt(), servis), QStringList());
}

TEST_F(IkiVezne, aPaperThatWasEnteredWithoutANetworkGetsItsCodeLater)
{
    servis.dur();
    gir(a);
    degistir(a, {.durum = "odenmedi"});
    servis.basla();
    ASSERT_TRUE(olunca([&] { return a.esitle(); }));
    EXPECT_TRUE(servis.oku("SELECT islem_kodu FROM cek_senetler")[0][0].toString().startsWith("CS"));
    // The lowest rowid is the entry's own posting; its text was written before the paper had a
    // code and stays as it was.
    EXPECT_EQ(servis.oku("SELECT aciklama FROM cari_hareketleri ORDER BY rowid")[0][0].toString(), "Müşteri Çeki");
    EXPECT_EQ(farklar(a.vt(), servis), QStringList());
}
