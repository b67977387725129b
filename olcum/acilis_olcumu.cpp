// From the start of the program to a shell that can be used, and moving about in it with many tabs. Each start is a
// process of its own.
#include "olcum.h"

#include "kabuk/komut_paleti.h"
#include "kabuk/masaustu_kabuk.h"
#include "kabuk/pencere/pencere.h"
#include "ortak/tema/tema.h"
#include "uygulama.h"

#include <QProcess>
#include <QTemporaryDir>

#include <sys/resource.h>

using namespace Qt::StringLiterals;

static constexpr const char *defterDegiskeni = "ZELMORA_OLCUM_DEFTER"; // tells the started process what to do

namespace {
// Hands out a token without asking any store of the system, so that the program starts as signed
// in.
class BellekDeposu : public TokenDeposu {
    Gorev<QString> oku() override { co_return u"token"_s; }
    Gorev<> yaz(QString) override { co_return; }
    Gorev<> sil() override { co_return; }
};

// The program on books whose user is signed in, with its shell painted.
struct AcikProgram {
    explicit AcikProgram(const QString &defter)
    {
        zelmoraTema(*qApp);
        // The database, the token store and the address have to be in place before the window is
        // made, because its constructor already starts to open the books.
        veritabaniBagla(kap, std::make_unique<YerelVeritabani>(defter));
        tokenDeposuBagla(kap, std::make_unique<BellekDeposu>());
        // An address on this machine, so that the measurement does not depend on a remote server.
        apiSaglayici(kap).adres = u"http://127.0.0.1:1"_s;
        pencere.emplace(kap);
        pencere->resize(1440, 900);
        pencereHazirla(&*pencere);
        // Sleeps until there are events instead of spinning, which would add to the processor time
        // being measured. It ends only when a shell exists, so the books must have a signed-in
        // user.
        while (!pencere->findChild<Kabuk *>())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        pencere->grab();
    }

    // Declared before the window, so it is destroyed after it: the window holds a reference to it.
    Kap kap;
    std::optional<ZelmoraUygulamasi> pencere;
};

// Both in milliseconds: processor time and elapsed time.
struct Harcanan {
    double islemci;
    double sure;
};
} // namespace

// Starts this same program five times on the given books and keeps the smallest value of each
// kind, since other load on the machine can only add to them. The two minima may come from
// different runs.
static Harcanan baslat(const QString &defter)
{
    const auto islemci = [] {
        // Covers children that have ended and been waited for, which QProcess::execute() does, so
        // the difference around one call is the cost of one process. 1 s and 250000 µs give 1250.
        rusage r;
        getrusage(RUSAGE_CHILDREN, &r);
        return double(r.ru_utime.tv_sec + r.ru_stime.tv_sec) * 1000 +
               double(r.ru_utime.tv_usec + r.ru_stime.tv_usec) / 1000;
    };
    Harcanan enAz{1e9, 1e9};
    for (int i = 0; i < 5; ++i) {
        const double once = islemci();
        // The child inherits the variable. It is removed again afterwards, so that acilis_islemi
        // returns at once when it is run in this process.
        qputenv(defterDegiskeni, defter.toUtf8());
        const double sure = olcum::sureMs([] { QProcess::execute(qApp->applicationFilePath(), {u"acilis_islemi"_s}); });
        qunsetenv(defterDegiskeni);
        enAz = {std::min(enAz.islemci, islemci() - once), std::min(enAz.sure, sure)};
    }
    return enAz;
}

// A copy of the company with a user who is signed in.
static QString defterHazirla(const QTemporaryDir &klasor, const QString &kaynak)
{
    const QString dosya = klasor.filePath(QFileInfo(kaynak).fileName());
    QFile::copy(kaynak, dosya);
    VtDosyasi d(dosya, false);
    const QString sirketId = d.tek("SELECT id FROM sirketler")->metin("id");
    // The stored session names the id of the copied company itself, so that the user it describes
    // belongs to these books.
    const QString oturum =
        uR"({"kullanici":{"id":"k","ad_soyad":"Su Ak","eposta":"su@ak.test","ana_kullanici":true},)"
        R"("musteri":{"musteri_no":"1","unvan":"Ak"},"sirketler":[{"id":"%1","ad":"Ak"}]})"_s.arg(sirketId);
    const std::pair<QString, QString> ayarlar[] = {
        {u"oturum"_s, oturum}, {u"sirket_id"_s, sirketId}, {u"imlec"_s, u"1"_s}};
    for (const auto &[anahtar, deger] : ayarlar)
        d.ayarYaz(anahtar, deger);
    return dosya;
}

OLCUM(acilis)
{
    const QTemporaryDir klasor;
    // No file has this name, so the child shows just an empty window. Its processor time is
    // subtracted below: 450 ms for the small company and 200 ms for the empty window count as 250.
    const Harcanan bos = baslat(u"yok"_s);
    const Harcanan kucuk = baslat(defterHazirla(klasor, olcum::ornekDosya(1)));
    const Harcanan buyuk = baslat(defterHazirla(klasor, olcum::buyukSirket()));
    olcum::yaz("acilis_islemci_ms", kucuk.islemci - bos.islemci, 300);
    // The limit is relative: if the small company takes 400 ms, the large one may take 600.
    olcum::yaz("acilis_buyuk_sirket_ms", buyuk.sure, 1.5 * kucuk.sure);
}

// What the started processes do: an empty window, or the program until its shell has been painted.
OLCUM(acilis_islemi)
{
    const QString defter = qEnvironmentVariable(defterDegiskeni);
    if (defter.isEmpty())
        return;
    if (!QFile::exists(defter)) {
        QWidget pencere;
        pencere.resize(1440, 900);
        pencere.show();
        pencere.grab();
        return;
    }
    // The constructor does all the work and returns once the shell is painted; then the process
    // can end.
    const AcikProgram program(defter);
}

OLCUM(altmis_sekme)
{
    const QTemporaryDir klasor;
    AcikProgram program(defterHazirla(klasor, olcum::ornekDosya(1)));
    SekmeYoneticisi &sekmeler = sekmeSaglayici(program.kap);
    // Returns the slowest of the steps, not their average. Each one includes the events it has set
    // off.
    auto enUzun = [](int kac, const std::function<void(int)> &is) {
        double sonuc = 0;
        for (int i = 0; i < kac; ++i)
            sonuc = std::max(sonuc, olcum::sureMs([&] {
                                 is(i);
                                 QCoreApplication::processEvents();
                             }));
        return sonuc;
    };
    for (int i = 0; i < 60; ++i) {
        // Each id is different, which makes sixty different routes.
        sekmeler.ac(u"/cari/ekstre?id=%1"_s.arg(i), u"Ekstre %1"_s.arg(i));
        QCoreApplication::processEvents();
    }
    // The cast is right only for the desktop shell, so it relies on the window being wide enough
    // for that page.
    auto *kabuk = static_cast<MasaustuKabuk *>(program.pencere->findChild<Kabuk *>());
    olcum::yaz("altmis_sekme_gecis_ms", enUzun(60, [&](int i) { sekmeler.sec(i); }), 16);
    olcum::yaz("altmis_sekme_palet_ms", enUzun(5, [&](int) { komutPaletiAc(kabuk); }), 50);
}
