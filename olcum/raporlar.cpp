// The reports of the large company: their first figures at first use and after a change of the period, another grouping,
// a search, fifty thousand rows on their way to a file, and a save while one of them is read.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/kasa/kasa_servisi.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "ortak/bilesenler/yuklenen_icerik.h"
#include "ortak/sirket.h"

using namespace olcum;

// Collects the loading parts of the screen once and waits until each has loaded and none is
// reading again. Parts created after the call are not waited for, and a screen without such parts
// counts as ready at once.
static Sure okununca(const Ekran &ekran)
{
    const auto icerikler = ekran.findChildren<YuklenenIcerik *>();
    return olunca([&] {
        return std::ranges::all_of(icerikler, [](auto *i) { return i->yuklendi() && !i->okunuyor(); });
    });
}

// The choice whose entry reads so, as a user makes it.
static void sec(const Ekran &ekran, const QString &metin)
{
    // The first choice that has the entry wins, so a text found in two of them reaches only the
    // first.
    for (auto *secim : ekran.findChildren<SecimTemeli *>())
        if (const int yer = secim->findText(metin); yer >= 0) {
            secim->setCurrentIndex(yer);
            // Setting the index from code does not send activated, which Qt keeps for the user's
            // own choice, so it is sent by hand.
            emit secim->activated(yer);
            return;
        }
    // Stopping here keeps a renamed entry from being measured as a change that never took place.
    qFatal("no choice %s", qPrintable(metin));
}
// Works like sec, but by position: the slice is set and its signal is then sent by hand, so the
// caller can go straight on to okununca.
static void dilimSec(const Ekran &ekran, int dilim)
{
    auto *dilimler = ekran.findChild<DilimliSecim *>();
    dilimler->sec(dilim);
    emit dilimler->degisti(dilim);
}

// Finds a button by its accessible name and gives null if there is none. aktar relies on that null
// while the preview has not opened yet.
static QAbstractButton *dugme(const Ekran &ekran, const QString &ad)
{
    const auto hepsi = ekran.findChildren<QAbstractButton *>();
    const auto i = std::ranges::find(hepsi, ad, &QAbstractButton::accessibleName);
    return i == hepsi.end() ? nullptr : *i;
}
// Until the file is written or the preview is there, and a moment longer: letting go of the rows takes time, too.
static Sure aktar(const Ekran &ekran, const QString &tur)
{
    const QTemporaryDir klasor;
    const QString yer = klasor.filePath("rapor.xlsx");
    // The question for a place to save is replaced by one that answers at once with a path in the
    // temporary folder. The old one is kept and put back after the waiting.
    const auto eski =
        std::exchange(disDunya.kayitYeriSec, [yer](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yer; });
    dugme(ekran, tur)->click();
    const Sure sure = olunca([&] {
        // Looked up anew at each check, since the button only comes with the preview. A
        // spreadsheet ends the wait by its file, a PDF by the enabled button.
        const auto *kaydet = dugme(ekran, "PDF Olarak Kaydet");
        return QFile::exists(yer) || (kaydet && kaydet->isEnabled());
    });
    QElapsedTimer sonrasi;
    sonrasi.start();
    // These 500 ms count only towards the longest hold; the total returned below is that of the
    // export alone.
    const Sure birakma = olunca([&] { return sonrasi.elapsed() > 500; });
    if (auto *kapat = dugme(ekran, "Kapat"))
        kapat->click();
    disDunya.kayitYeriSec = eski;
    return {sure.toplam, std::max(sure.enUzunTutma, birakma.enUzunTutma)};
}

OLCUM(raporlar)
{
    BuyukDefter d;
    constexpr int gecenAy = 1;
    constexpr int gecenYil = 4;
    // Each name gives two figures: "excel" becomes rapor_excel_ms for the whole time and
    // rapor_excel_tutma_ms for the longest hold, the latter always against 50.
    const auto yazAdli = [](const QString &ad, const Sure &s, double sinir) {
        yaz(qPrintable("rapor_" + ad + "_ms"), s.toplam, sinir);
        yaz(qPrintable("rapor_" + ad + "_tutma_ms"), s.enUzunTutma, 50);
    };
    // The first figure is the time to build the screen plus the time until its parts are read. The
    // caller owns the screen that is returned.
    const auto ac = [&](const QString &rota, const QString &ad, double sinir) {
        std::unique_ptr<Ekran> ekran;
        const double kurulus = sureMs([&] { ekran = d.ekranAc("/rapor/" + rota); });
        const Sure s = okununca(*ekran);
        yaz(qPrintable("rapor_" + ad + "_ilk_ms"), kurulus + s.toplam, sinir);
        return ekran;
    };
    const auto donem = [&](const std::unique_ptr<Ekran> &ekran, int dilim, const QString &ad, double sinir) {
        dilimSec(*ekran, dilim);
        yazAdli(ad, okununca(*ekran), sinir);
    };

    // All three reports are opened and moved to two other periods; only the first goes on to the
    // grouping, search, export and save below.
    for (const auto &[rota, ad] : {std::pair("satis-analizi", "satis"), {"stok-kar", "kar"}, {"kdv", "kdv"}}) {
        const auto ekran = ac(rota, ad, 500);
        donem(ekran, gecenAy, QString(ad) + "_ay", 500);
        donem(ekran, gecenYil, QString(ad) + "_yil", 4000);
        if (QString(ad) != "satis")
            continue;
        for (const char *grup : {"Müşteri bazında", "Ay bazında", "Ürün bazında"}) {
            sec(*ekran, grup);
            // The first word of the entry makes the name: "Müşteri bazında" becomes "Müşteri",
            // then "müşteri", then "musteri", so the figure is rapor_satis_grup_musteri_ms.
            yazAdli(QString("satis_grup_") + QString(grup).section(' ', 0, 0).toLower().replace("ü", "u").replace("ş", "s"),
                    okununca(*ekran), 1000);
        }
        const auto tablolar = ekran->findChildren<TabloGorunumu *>();
        auto *tablo = *std::ranges::find_if(tablolar, &QWidget::isVisible); // the others have made way for it
        bool listelendi = false;
        QObject::connect(tablo, &TabloGorunumu::listelendi, ekran.get(), [&] { listelendi = true; });
        QElapsedTimer elUzanir; // nobody types in the moment in which the rows appear
        elUzanir.start();
        olunca([&] { return elUzanir.elapsed() > 300; });
        for (const char *harfler : {"b", "ba"}) {
            // Cleared before each text, so that a listing from the step before cannot end the wait
            // too early.
            listelendi = false;
            ekran->findChild<AramaKutusu *>()->setText(harfler);
            yazAdli(QString("arama_%1").arg(harfler), olunca([&] { return listelendi; }), 100);
        }

        // The search is emptied so that the exports do not start with "ba" still in it.
        ekran->findChild<AramaKutusu *>()->clear();
        yazAdli("excel", aktar(*ekran, "Excel"), 30'000);
        yazAdli("pdf", aktar(*ekran, "PDF"), 60'000);

        // Nobody waits for this change of period, because the save below has to happen while the
        // report is being read.
        dilimSec(*ekran, 3);
        // The save needs an existing cash register, so the first one that is not deleted is taken;
        // the data must hold at least one.
        const auto kasa = veritabaniSaglayici(d.kap).oku("SELECT id FROM kasalar WHERE silindi = 0 LIMIT 1");
        olunca([&] { return kasa.isFinished(); });
        const auto g = kasaServisiSaglayici(d.kap).gelirGider({.kasaId = kasa.result().first()[0].toString(),
                                                               .tarih = QDate::currentDate(),
                                                               .tutar = 1,
                                                               .evrakNo = "1"});
        yazAdli("okunurken_kayit", olunca([&] { return g.bitti(); }), 200);
    }

    // From here on one variable holds the screens in turn. Each new one is opened while the last
    // still exists, and the assignment then destroys the last.
    auto ekran = ac("karsilastirma", "karsilastirma", 2000);
    sec(*ekran, "Bu ay ↔ geçen yılın aynı ayı");
    yazAdli("karsilastirma_ay", okununca(*ekran), 2000);
    sec(*ekran, "Bu yıl ↔ geçen yıl (aynı güne kadar)");
    yazAdli("karsilastirma_yil", okununca(*ekran), 5000);

    ekran = ac("finans", "finans", 3000);
    dilimSec(*ekran, 2);
    yazAdli("finans_24_ay", okununca(*ekran), 3000);

    ekran = ac("hareketsiz", "satmayan", 3000);
    sec(*ekran, "Son 1 yıl");
    yazAdli("satmayan_yil", okununca(*ekran), 3000);
    sec(*ekran, "Kaybedilen müşteriler");
    yazAdli("kaybedilen", okununca(*ekran), 3000);

    ekran = ac("yaslandirma", "yaslandirma", 2000);
    dilimSec(*ekran, 1);
    yazAdli("yaslandirma_borc", okununca(*ekran), 2000);
}
