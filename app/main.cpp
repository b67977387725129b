#include "main.h"

#include "cekirdek/surum.h"
#include "ekranlar/sunucu_adresi.h"
#include "kabuk/pencere/pencere.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/tema/tema.h"
#include "uygulama.h"

static void diliKur(QApplication &uygulama)
{
    setlocale(LC_NUMERIC, "C"); // Qt has taken the user's; decimal commas belong into no statement and no file
    QLocale::setDefault({QLocale::Turkish, QLocale::Turkey});
    auto *ceviri = new QTranslator(&uygulama);
    if (ceviri->load(":/ceviri/qtbase_tr.qm"))
        uygulama.installTranslator(ceviri);
}

#ifdef Q_OS_MACOS
// Without this menu its keys do nothing in the dialogs of the system. Qt knows the entries by their Turkish names and
// gives them to such a dialog itself.
static void duzenMenusu(QMenuBar &cubuk)
{
    QMenu *duzen = cubuk.addMenu("Düzen");
    const std::pair<QString, QKeySequence::StandardKey> eylemler[] = {
        {"Kes", QKeySequence::Cut},
        {"Kopyala", QKeySequence::Copy},
        {"Yapıştır", QKeySequence::Paste},
        {"Tümünü Seç", QKeySequence::SelectAll},
    };
    for (const auto &[ad, tus] : eylemler) {
        QAction *eylem = duzen->addAction(ad);
        eylem->setShortcut(tus);
        QObject::connect(eylem, &QAction::triggered, [tus = QKeySequence(tus)[0]] {
            QKeyEvent basis(QEvent::KeyPress, tus.key(), tus.keyboardModifiers());
            if (QWidget *odakta = QApplication::focusWidget())
                QApplication::sendEvent(odakta, &basis);
        });
    }
}
#endif

// For trials the environment names a data folder in place of the user's own, and the service that goes with it.
static std::unique_ptr<YerelVeritabani> veritabaniAc()
{
    const QString klasor = qEnvironmentVariable("ZELMORA_VERI");
    if (klasor.isEmpty())
        return yerelVeritabaniAc();
    QDir().mkpath(klasor);
    auto veritabani = std::make_unique<YerelVeritabani>(klasor + "/zelmora.sqlite");
    if (const QString sunucu = qEnvironmentVariable("ZELMORA_SUNUCU"); sunucuAdresiGecerli(sunucu))
        (void)veritabani->isle([sunucu](VtDosyasi &d) { d.ayarYaz("sunucu_adresi", sunucu); });
    return veritabani;
}

// A failure that nobody waited for is told all the same; a request that has outlived its session, or whoever has asked,
// is none.
static void sahipsizHata(const QWidget *pencere, const std::exception_ptr &hata)
{
    try {
        std::rethrow_exception(hata);
    } catch (const ApiHatasi &h) {
        if (h.oturumDegisti() || h.kod == "VAZGECILDI")
            return;
    } catch (...) {
    }
    hataGoster(pencere, hata);
}

// What is being written is written to its end. The system's own events have to wait: now that the event loop is over,
// "Quit" in the Dock of macOS would end the program at once.
static void bitir(Kap &kap)
{
    senkronSaglayici(kap).durdur();
    const QFuture<void> bos = veritabaniSaglayici(kap).bosalt();
    while (!bos.isFinished()) {
        QCoreApplication::sendPostedEvents();
        QThread::msleep(1);
    }
}

int zelmoraCalistir(int sayi, char **degerler)
{
    QApplication uygulama(sayi, degerler);
    uygulama.setApplicationName("Zelmora");
    uygulama.setApplicationVersion(::uygulama::surum);
    uygulama.setWindowIcon(QIcon(":/logo/zelmora_simge.png"));
    diliKur(uygulama);
    zelmoraTema(uygulama);
#ifdef Q_OS_MACOS
    QMenuBar cubuk;
    duzenMenusu(cubuk);
#endif

    Kap kap;
    veritabaniBagla(kap, veritabaniAc());

    ZelmoraUygulamasi pencere(kap);
    gorev::sahipsizHata = [&pencere](const std::exception_ptr &hata) { sahipsizHata(&pencere, hata); };
    const QSize cerceve(2, 44); // the system puts it around the window later
    pencere.resize(QSize(1440, 900).boundedTo(pencere.screen()->availableSize() - cerceve));
    pencereHazirla(&pencere);
    uygulama.exec();
    if (pencere.defterAcik())
        bitir(kap);
    gorev::sahipsizHata = [](const std::exception_ptr &) {};
    return pencere.defterAcik() ? 0 : 1;
}
