/*
 * Drives the report pages through the window and compares their tables, texts and Excel files with
 * figures worked out from a few invoices. The fixture writes these through the invoice service; a
 * test then opens a report by its route and waits until it shows the expected rows, since reading
 * runs in the background. Tabs stay open behind the active one, so the helpers look for visible
 * widgets. Several tests change the period, the data, the company or the service while a report is
 * open, and check that no figures are left standing under a heading they don't belong to.
 */
#include "kabuk/sekme_yoneticisi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/isyeri.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/yuklenen_icerik.h"
#include "ortak/bugun.h"
#include "ortak/rapor_ortak.h"
#include "ortak/sirket.h"
#include "ortak/tablo_okuyucu.h"

#include <QScrollBar>

namespace {
class RaporEkranlari : public Isyeri {
protected:
    void raporAc(const QString &rota)
    {
        rotaAc(kabukta(), rota);
        EXPECT_TRUE(olunca([&] { return tablo() && pencere->dugme("Yenile"); }))
            << rota.toStdString();
    }
    // Books one piece on one invoice, without VAT in the price, so 100 leaves 120 to pay. The
    // partner is whatever cari holds at the moment; tests change it in between.
    void sat(const Satir &stok, Ondalik fiyat, QDate gun, const QString &tur = "satis_faturasi")
    {
        FaturaTaslagi t(tur);
        t.cari = cari;
        t.tarih = gun;
        FaturaSatiri s("stok", stok.metin("ad"));
        s.stokId = stok.metin("id");
        s.miktar = 1;
        s.fiyat = fiyat;
        t.satirlar << s;
        bekle(faturaServisiSaglayici(cihaz.kap()).kaydet(t));
    }
    QList<QStringList> dosya(const std::function<void()> &bas) // the cells of the file that it leaves, by row
    {
        const QString yer = klasor.filePath("rapor.xlsx");
        // Replaces the dialog that asks for a place by a task that gives the path at once. The old
        // one comes back only after the notice, because a pressed button may first wait for its
        // figures and ask later.
        const auto eski = std::exchange(
            disDunya.kayitYeriSec, [yer](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yer; });
        bas();
        // A notice left over from a former file would end this wait too early, so tests that
        // export twice put another one in its place.
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Excel dosyası kaydedildi."); }));
        disDunya.kayitYeriSec = eski;
        QFile dosya(yer);
        EXPECT_TRUE(dosya.open(QIODevice::ReadOnly));
        QList<QStringList> satirlar;
        for (const auto &satir : tabloOku(dosya.readAll(), yer)) {
            satirlar << QStringList();
            for (const auto &h : satir)
                satirlar.last() << h.metin;
        }
        return satirlar;
    }
    QStringList excel(const std::function<void()> &bas)
    {
        QStringList hucreler;
        for (const QStringList &satir : dosya(bas))
            hucreler << satir;
        return hucreler;
    }
    DilimliSecim *donemler() const
    {
        for (auto *d : pencere->findChildren<DilimliSecim *>())
            if (d->isVisible())
                return d;
        return nullptr;
    }

    const QDate bugun = QDate::currentDate();
    // Ordered by code, so that stoklar[0] is the article with the lowest one. cari is made from
    // cariler and has to stay below it.
    const Satirlar stoklar = bekle(cihaz.vt().oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY kod"));
    const Satirlar cariler = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1"));
    Satir cari = cariler[0];
};
} // namespace

TEST_F(RaporEkranlari, figuresPeriodAndExportGoTogether)
{
    // Of 400 this month 300 are 75 % and 100 are 25 %; the larger sale stands first.
    sat(stoklar[0], 100, bugun);
    sat(stoklar[1], 300, bugun);
    sat(stoklar[0], 50, bugun.addMonths(-1));
    raporAc("/rapor/satis-analizi");
    listede({"Kod", "Satış"}, {stoklar[1].metin("kod") + "|300,00", stoklar[0].metin("kod") + "|100,00"});
    EXPECT_EQ(satirlar({"Pay %"}), QStringList({"%75", "%25"}));

    donemler()->setFocus();
    // Three readings are asked for in a row, and an earlier one that ends late must not replace
    // the last, the 50 of the previous month.
    tusla(Qt::Key_Right);
    tusla(Qt::Key_Left);
    tusla(Qt::Key_Right); // whoever is asked last counts
    listede({"Kod", "Satış"}, {stoklar[0].metin("kod") + "|50,00"});

    // A name that changes is another one here too, at once.
    bekle(cihaz.vt().isle([id = stoklar[0].metin("id")](VtDosyasi &d) {
        d.satirGuncelle("stoklar", id, {{"ad", "Kestane Balı"}});
    }));
    listede({"Ürün"}, {"Kestane Balı"});

    donemler()->setFocus(); // pressed before the figures are there, the button waits for them
    tusla(Qt::Key_Left);
    tusla(Qt::Key_Right);
    const QStringList hucreler = excel([this] { pencere->bas("Excel"); });
    const QDate ay(bugun.addMonths(-1).year(), bugun.addMonths(-1).month(), 1);
    EXPECT_TRUE(hucreler.contains("Kestane Balı"));
    EXPECT_TRUE(std::ranges::any_of(
        hucreler, [&](const QString &h) { return h.startsWith(donemMetni({ay, ay.addMonths(1).addDays(-1)})); }));
}

// Whoever works on with the files relies on their columns, which aren't always those of the screen.
TEST_F(RaporEkranlari, everyFileHasItsColumnsAndItsTotals)
{
    // Article 0 is bought for 40 and sold for 100, article 1 is sold for 300 without a purchase
    // here, article 2 is only bought. The second partner's 50, 200 days old, stays out of this
    // month and falls into the oldest column of the ageing.
    sat(stoklar[0], 40, bugun, "alis_faturasi");
    sat(stoklar[2], 70, bugun, "alis_faturasi");
    sat(stoklar[0], 100, bugun);
    sat(stoklar[1], 300, bugun);
    cari = cariler[1];
    sat(stoklar[1], 50, bugun.addDays(-200));
    ASSERT_TRUE(cihaz.esitle()); // the service keeps the history
    struct Dosya {
        const char *yol;
        int secim;
        const char *sutunlar;
        // Beginning of the last row; cells after it are not compared, and an empty text fits any
        // row.
        const char *son;
    };
    // Cost is 40, as article 1 has none, so 400 sold leave 360, or 900 % of the cost. VAT is 80 on
    // sales less 22 on the 110 bought, which leaves 58. The open 408 are 480 − 132 = 348 of the
    // first partner, whose purchases are set against its sales, and 60 of the second. Article 2,
    // bought for 70 and not sold, makes up the value of the idle stock.
    const Dosya dosyalar[] = {
        {"satis-analizi", 0, "Kod|Ürün|Miktar|Satış|Maliyet|Kâr|Kâr %|Satıştaki Pay %", "|Toplam||400|40|360|900"},
        {"satis-analizi", 3, "Kod|Ay|Satış|Maliyet|Kâr|Kâr %|Satıştaki Pay %", "|Toplam|400|40|360|900"},
        {"karsilastirma", 2, "Kod|Ürün grubu|Önceki Satış|Şimdiki Satış|Fark|Değişim %|Önceki Kâr|Şimdiki Kâr",
         "|Toplam|0|400|400||0|360"},
        {"hareketsiz", 0, "Kod|Ürün|Stok|Birim|Stok Değeri|Son Satış|Geçen Gün", "|Toplam|||70"},
        {"hareketsiz", 1, "Kod|Cari|Telefon|Son Alış|Geçen Gün|Son 12 Ay Alış|Bakiye", "CR00002|"},
        {"kdv", 0, "KDV Oranı|Satış Matrahı|Hesaplanan KDV|Alış/Gider Matrahı|İndirilecek KDV|Fark",
         "Toplam|400|80|110|22|58"},
        {"stok-kar", 0, "Kod|Ürün|Satılan|Birim|Satış Tutarı|Ort. Maliyet|Maliyet Tutarı|Kâr|Kâr %",
         "|Toplam|||400||40|360|900"},
        {"yaslandirma", 0, "Kod|Cari|Vadesi gelmemiş|1–30 gün|31–60 gün|61–90 gün|90+ gün|Vadesi Geçen|Toplam Açık",
         "|Toplam|348|0|0|0|60|60|408"},
        {"finans", 0, "Ay|Satış|Alış|Masraf|Gelir − Gider|Nakit Giriş|Nakit Çıkış|Net Nakit",
         "Toplam|450|110|0|340|0|0|0"},
        {"islem-gecmisi", 0, "Zaman|Kullanıcı|Cihaz|İşlem|Kayıt", ""}};
    for (const auto &[yol, secim, sutunlar, son] : dosyalar) {
        raporAc(QString("/rapor/") + yol);
        for (auto *s : pencere->findChildren<SecimTemeli *>())
            if (s->isVisible() && (s->itemText(0) == "Ürün bazında" || s->itemText(0) == "Satmayan ürünler"))
                secenegeGit(s, secim);
        const QList<QStringList> satirlar = dosya([this] { pencere->bas("Excel"); });
        bildir(kabukta(), "…"); // takes the place of what was said
        EXPECT_TRUE(satirlar.contains(QString(sutunlar).split('|'))) << yol;
        EXPECT_TRUE(satirlar.last().join('|').startsWith(son)) << yol << satirlar.last().join('|').toStdString();
    }
}

TEST_F(RaporEkranlari, balancesAndTheirTotalLeaveAsNumbers)
{
    sat(stoklar[0], 100, bugun, "alis_faturasi");
    // 120 with VAT is owed for the purchase, less 36 for the sale: −84. On the screen this is a
    // formatted text; the file has to hold the plain number.
    sat(stoklar[0], 30, bugun);
    for (const QString &yol : {"/cari/ekstre?id=" + cari.metin("id"), QString("/cari/rapor")}) {
        ac(yol);
        EXPECT_TRUE(olunca([this] { return satirlar({"Bakiye"}).join(' ').contains("84,00"); })); // the second one too
        const QList<QStringList> satirlar = dosya([this] { pencere->bas("Excel"); });
        bildir(kabukta(), "…"); // takes the place of what was said
        EXPECT_EQ(satirlar.last().last(), "-84") << yol.toStdString();
    }
}

TEST_F(RaporEkranlari, aPeriodIsReadWhenItHasBeenTyped)
{
    sat(stoklar[0], 100, bugun);
    sat(stoklar[1], 50, bugun.addMonths(-1));
    raporAc("/rapor/stok-kar");
    const auto gun = [this](const QString &ad) {
        for (auto *kutu : pencere->findChildren<QLineEdit *>())
            if (kutu->isVisible() && kutu->accessibleName() == ad)
                return kutu;
        return static_cast<QLineEdit *>(nullptr);
    };
    const QString ilk = gun("Başlangıç")->text();
    gun("Başlangıç")->setFocus();
    gun("Başlangıç")->selectAll();
    // Not a whole date, so leaving the field puts back the one the figures were read with.
    yazdir("31.");
    gun("Bitiş")->setFocus();
    EXPECT_EQ(gun("Başlangıç")->text(), ilk); // what the figures are of
    gun("Başlangıç")->setFocus();
    gun("Başlangıç")->selectAll();
    yazdir(Bicim::tarih(bugun.addMonths(-1)));
    listede({"Satış Tutarı"}, {"100,00"});
    tusla(Qt::Key_Return);
    listede({"Satış Tutarı"}, {"100,00", "50,00"});
    EXPECT_EQ(donemler()->secilen(), 5);
}

// A long list is put in order in the background. Who is quicker than that gets what still stands there, with its period.
TEST_F(RaporEkranlari, aLongReportLeavesUnderItsOwnPeriod)
{
    bekle(cihaz.vt().isle([this](VtDosyasi &d) {
        const QString gecenAy = Bicim::sunucuTarih(bugun.addMonths(-1));
        // Each of the 5001 articles gets 1 this month and 2 last month, so the totals, 5001 and
        // 10002, tell the two periods apart. The date in front of the number keeps the ids of the
        // two runs different.
        for (const auto &[tarih, tutar] : {std::pair(Bicim::sunucuTarih(bugun), 1), std::pair(gecenAy, 2)})
            d.yaz("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 5001)"
                  " INSERT INTO stok_hareketleri (id, sirket_id, stok_id, depo_id, tarih, yon, islem_turu, miktar, tutar)"
                  " SELECT ?1 || i, ?2, i, '', ?1, -1, 'fatura', '1', ?3 FROM n",
                  {tarih, sirketSaglayici(cihaz.kap()).deger(), tutar});
    }));
    raporAc("/rapor/satis-analizi");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 5001; }));
    bool okundu = false;
    // Follows the loading state itself, so the loop below ends as soon as the figures are read,
    // while putting them in order may still be going on.
    for (auto *icerik : pencere->findChildren<YuklenenIcerik *>())
        if (icerik->isVisible())
            QObject::connect(icerik, &YuklenenIcerik::durumDegisti, icerik,
                             [icerik, &okundu] { okundu = !icerik->yukleniyor(); });
    donemler()->setFocus();
    tusla(Qt::Key_Right);
    while (!okundu) // and not a moment longer
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    const QStringList hucreler = excel([this] { pencere->dugme("Excel")->click(); });
    // Either month is right, depending on who was quicker; the total only has to belong to the
    // period in the second cell. value(1) gives an empty text if the file has no such cell.
    const bool buAy = hucreler.value(1).startsWith("01." + bugun.toString("MM.yyyy"));
    EXPECT_EQ(hucreler.contains("5001"), buAy);
    EXPECT_EQ(hucreler.contains("10002"), !buAy);
}

TEST_F(RaporEkranlari, whatCannotBeReadSaysSoAndLeavesNoOldFigures)
{
    sat(stoklar[0], 100, bugun);
    raporAc("/rapor/kdv");
    EXPECT_EQ(satirlar({"KDV Oranı", "Fark"}), QStringList("%20|20,00"));
    // Hides the helper tablo() within this test. Renaming a table that the report needs makes a
    // failure that can be undone later.
    const auto tablo = [&](const char *sql) { bekle(cihaz.vt().isle([sql](VtDosyasi &d) { d.komut(sql); })); };
    tablo("ALTER TABLE masraf_fisleri RENAME TO gizli");
    pencere->bas("Yenile");
    // The period is the same, so the figures may stay beside the offer to try again. Under another
    // period, below, they have to go.
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Tekrar dene"); }));
    EXPECT_TRUE(pencere->yaziyor("Oran Bazında"));
    donemler()->setFocus();
    tusla(Qt::Key_Right);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Rapor okunamadı"); }));
    EXPECT_FALSE(pencere->yaziyor("Oran Bazında"));
    pencere->bas("Excel"); // the figures of the former period are not exported either
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Dışa aktarılacak satır yok."); }));
    tablo("ALTER TABLE gizli RENAME TO masraf_fisleri");
    pencere->bas("Tekrar dene");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Oran Bazında"); }));
}

// More has been done before each next page is asked for, and the button is pressed twice.
TEST_F(RaporEkranlari, everyOperationStandsOnceHoweverManyArriveMeanwhile)
{
    int sayi = 0;
    const auto islemler = [&](int kac) {
        for (int i = 0; i < kac; ++i) {
            // The counter never goes back, so each operation has a name of its own and
            // removeDuplicates() below would drop a row shown twice.
            const QString ad = "Grup " + QString::number(++sayi);
            bekle(cihaz.yazici().islem(ad, [ad](IslemKurucu &k) -> Gorev<> {
                co_await k.ekle("gruplar", {{"modul", "cari"}, {"seviye", 1}, {"ad", ad}});
            }));
        }
        EXPECT_TRUE(cihaz.esitle());
    };
    islemler(250);
    raporAc("/rapor/islem-gecmisi");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 200; }));
    // These 5 arrive after the first page was read. The second page adds the 50 that were left, so
    // 250 and not 255, and the double press must not bring it twice.
    islemler(5);
    pencere->bas("Daha fazla");
    pencere->bas("Daha fazla");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 250; }));
    EXPECT_FALSE(pencere->dugme("Daha fazla"));
    QStringList yazilanlar = satirlar({"İşlem"});
    EXPECT_EQ(yazilanlar.removeDuplicates(), 0);
}

// Whatever is closed, changed or left while reports are being read: nothing of it is used afterwards.
TEST_F(RaporEkranlari, canBeClosedAndLeftWhileTheyAreRead)
{
    sat(stoklar[0], 100, bugun);
    const QStringList yollar{"finans", "satis-analizi", "karsilastirma", "hareketsiz",
                             "kdv",    "stok-kar",      "yaslandirma",   "islem-gecmisi"};
    auto &sekmeler = sekmeSaglayici(cihaz.kap());
    for (const QString &yol : yollar) {
        // Opened without raporAc(), which would wait for the table; here keys and buttons have to
        // arrive while the report may still be being read.
        rotaAc(kabukta(), "/rapor/" + yol, yol);
        if (auto *d = donemler()) {
            d->setFocus();
            for (int i = 0; i < 6; ++i)
                tusla(i % 3 ? Qt::Key_Right : Qt::Key_Left);
        }
        for (const char *dugme : {"Excel", "Yenile"})
            if (pencere->dugme(dugme))
                pencere->bas(dugme);
        // Closes the tab without waiting for the export or the refresh just asked for.
        sekmeler.kapat(sekmeler.deger().aktif);
    }
    const auto hepsiniAc = [&] {
        for (const QString &yol : yollar)
            rotaAc(kabukta(), "/rapor/" + yol, yol);
    };
    ASSERT_TRUE(cihaz.esitle());
    hepsiniAc();
    bekle(cihaz.oturum().sirketSec(servis.sirketId(1)));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Hızlı İşlem"); }));
    raporAc("/rapor/satis-analizi"); // the other company has sold nothing
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu dönemde satış yok"); }));
    hepsiniAc();
    bekle(cihaz.oturum().cikisYap());
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Giriş Yap"); }));
}

TEST_F(RaporEkranlari, theServiceTellsWhoDidWhat)
{
    sat(stoklar[0], 100, bugun);
    ASSERT_TRUE(cihaz.esitle());
    raporAc("/rapor/islem-gecmisi");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    EXPECT_TRUE(satirlar({"Kullanıcı", "Cihaz", "İşlem"})[0].startsWith("Selin Akar|Mac · Zelmora "));
    servis.dur();
    const QString neden = "İşlem geçmişi sunucudan okunur; internet bağlantısı gerekli.";
    pencere->bas("Yenile");
    EXPECT_TRUE(olunca([&] {
        return std::ranges::any_of(pencere->findChildren<QWidget *>(), [&](const QWidget *w) {
            return w->isVisible() && w->accessibleName().startsWith(neden);
        });
    }));
    EXPECT_EQ(tablo()->satirSayisi(), 1); // what is known stays
    donemler()->setFocus();
    tusla(Qt::Key_Right);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor(neden); }));
    EXPECT_FALSE(tablo()); // and nothing stands under another period
    servis.basla();
    pencere->bas("Tekrar dene");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu dönemde işlem yok"); }));
}

// What happens between two pages pushes a known operation onto the next one.
TEST_F(RaporEkranlari, everyOperationStandsThereOnce)
{
    const auto degistir = [this] { servis.ekle("gruplar", {{"modul", "stok"}, {"seviye", 1}, {"ad", "Şarküteri"}}); };
    for (int i = 0; i < 202; ++i)
        degistir();
    raporAc("/rapor/islem-gecmisi");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 200; }));
    EXPECT_EQ(satirlar({"İşlem", "Kayıt"})[0], "Kayıt değişikliği: grup|1");
    // The service now has 203. Counted from the top, number 201 is the one that was last on the
    // first page; it must not be shown again, and the newest is not fetched, which leaves 202.
    degistir();
    pencere->bas("Daha fazla");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() > 200; }));
    EXPECT_EQ(tablo()->satirSayisi(), 202);
    EXPECT_FALSE(pencere->dugme("Daha fazla"));
}

TEST_F(RaporEkranlari, aPageThatGotNarrowBehindAnotherStillShowsAllItsRows)
{
    raporAc("/rapor/finans");
    raporAc("/rapor/kdv");
    pencere->resize(960, 900);
    raporAc("/rapor/finans");
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 12; }));
    const auto kayiyor = [&](Qt::Orientation yon) {
        return std::ranges::any_of(tablo()->findChildren<QScrollBar *>(),
                                   [=](auto *c) { return c->orientation() == yon && c->isVisible(); });
    };
    EXPECT_TRUE(olunca([&] { return kayiyor(Qt::Horizontal); }));
    // The horizontal bar takes height from the table. A vertical one would mean that it did not
    // grow by as much and covers a row.
    EXPECT_FALSE(kayiyor(Qt::Vertical));
}

TEST_F(RaporEkranlari, aSearchWithoutAHitSaysNothingAboutTheCompany)
{
    sat(stoklar[1], 70, bugun, "alis_faturasi");
    sat(stoklar[0], 100, bugun);
    const std::pair<const char *, const char *> raporlar[] = {{"yaslandirma", "Aramaya uyan cari yok"},
                                                              {"hareketsiz", "Aramaya uyan ürün yok"},
                                                              {"stok-kar", "Aramaya uyan ürün yok"},
                                                              {"satis-analizi", "Aramaya uyan kayıt yok"},
                                                              {"karsilastirma", "Aramaya uyan kayıt yok"}};
    for (const auto &[yol, metin] : raporlar) {
        raporAc(QString("/rapor/") + yol);
        // Rows have to be there first, so that the text after the search is about the search and
        // not about an empty report.
        EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi(); })) << yol;
        ara("böylesi yok");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor(metin); })) << yol;
    }
}

TEST_F(RaporEkranlari, whoComesBackToAReportFindsItUpToDate)
{
    struct Rapor {
        const char *yol;
        const char *sutun;
        const char *tutar;
    };
    const Rapor raporlar[] = {{"yaslandirma", "Toplam Açık", "360,00"},   {"kdv", "Hesaplanan KDV", "60,00"},
                              {"satis-analizi", "Satış", "300,00"},       {"stok-kar", "Satış Tutarı", "300,00"},
                              {"karsilastirma", "Şimdiki Satış", "300,00"}, {"finans", "Satış", "300,00"}};
    sat(stoklar[0], 100, bugun);
    for (const Rapor &r : raporlar)
        raporAc(QString("/rapor/") + r.yol);

    // What was chosen there stays: the months in their order, and the page where it stood.
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 12; }));
    // The click lands on the headings and changes the order, so this month comes last. Finans is
    // in front because the loop opened it last.
    QTest::mouseClick(tablo(), Qt::LeftButton, {}, {50, 15});
    EXPECT_EQ(satirlar({"Satış"}).last(), "100,00");
    QScrollBar *cubuk = nullptr;
    for (auto *alan : pencere->findChildren<QScrollArea *>())
        if (alan->isAncestorOf(tablo()))
            cubuk = alan->verticalScrollBar();
    // setValue() cuts off at the maximum, so without this much room the position checked at the
    // end would not be 100.
    ASSERT_TRUE(cubuk && cubuk->maximum() > 100);
    cubuk->setValue(100);

    raporAc("/rapor/yaslandirma");
    ara(cari.metin("kod"));
    raporAc("/rapor/kdv");
    sat(stoklar[0], 200, bugun);
    cari = cariler[1];
    // Three years back, it adds nothing to the sums expected above but gives the ageing a second
    // partner. One row there then shows that the search for the first was kept.
    sat(stoklar[1], 10, bugun.addYears(-3));
    for (const Rapor &r : raporlar) {
        raporAc(QString("/rapor/") + r.yol);
        EXPECT_TRUE(olunca([&] { return tablo() && satirlar({r.sutun}).contains(r.tutar); })) << r.yol;
        if (r.yol == QString("yaslandirma"))
            EXPECT_EQ(tablo()->satirSayisi(), 1);
    }
    EXPECT_EQ(satirlar({"Satış"}).last(), "300,00");
    QApplication::processEvents();
    EXPECT_EQ(cubuk->value(), 100);
}

TEST_F(RaporEkranlari, aReportOfTodayGoesOnToTheNextDay)
{
    // mutable keeps its own day from call to call: the first moves to tomorrow, the second to the
    // day after. The ageing report is behind another tab when the day changes.
    auto ertesiGun = [this, gun = bugun]() mutable {
        raporAc("/rapor/kdv");
        bugunSaglayici(cihaz.kap()).koy(gun = gun.addDays(1));
        raporAc("/rapor/yaslandirma");
        return static_cast<QLineEdit *>(alan("Referans tarihi"))->text();
    };
    raporAc("/rapor/yaslandirma");
    EXPECT_EQ(ertesiGun(), Bicim::tarih(bugun.addDays(1)));
    // A date that somebody chose is not moved on; only the proposed one follows the day.
    doldur("Referans tarihi", Bicim::tarih(bugun.addDays(-9)));
    tusla(Qt::Key_Return);
    EXPECT_EQ(ertesiGun(), Bicim::tarih(bugun.addDays(-9)));
}

TEST_F(RaporEkranlari, aPeriodAlwaysHasItsDays)
{
    raporAc("/rapor/stok-kar");
    auto *gun = static_cast<QLineEdit *>(alan("Başlangıç"));
    const QString gecerli = gun->text();
    // A day that doesn't exist and one that isn't finished. Both stay as typed until the field
    // loses the keyboard, and then the last valid day returns.
    for (const char *yazilan : {"31.02.2026", "1"}) {
        doldur("Başlangıç", yazilan);
        tusla(Qt::Key_Return);
        EXPECT_EQ(gun->text(), yazilan); // as long as it has the keyboard
        tusla(Qt::Key_Tab);
        EXPECT_EQ(gun->text(), gecerli);
    }
}

TEST_F(RaporEkranlari, tabLeavesAScreenThatBeginsAtItsSearch)
{
    raporAc("/rapor/stok-kar");
    // The widget that has the keyboard when the page opens. Ten steps must meet ten different
    // widgets and not come back to it; otherwise Tab would be caught among a few.
    QWidget *ara = QApplication::focusWidget();
    QSet<QWidget *> gezilenler;
    for (int i = 0; i < 10; ++i) {
        tusla(Qt::Key_Tab);
        gezilenler.insert(QApplication::focusWidget());
    }
    EXPECT_EQ(gezilenler.size(), 10);
    EXPECT_FALSE(gezilenler.contains(ara));
}
