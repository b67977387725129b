/*
 * Collects the measurements that the OLCUM macro registers before main starts, and runs them one
 * after another in a single process. Their figures go through one printing function to standard
 * output. The helpers here also read the memory in use and make the sample database, which is
 * written once by the service program and then found again by its file name. Because the process
 * is shared, whatever a measurement leaves changed in static state is met by those that run after
 * it.
 */
#include "olcum.h"

#include "cekirdek/veritabani/vt_dosyasi.h"

#include <QApplication>
#include <QDir>
#include <QFile>
#include <QProcess>
#include <QStandardPaths>

#include <cstdio>
#include <vector>

struct Olcumu {
    const char *ad;
    void (*calistir)();
};
static std::vector<Olcumu> &hepsi()
{
    // Local to the function so that it exists at the first registration, whichever source file's
    // static objects are set up first.
    static std::vector<Olcumu> olcumler;
    return olcumler;
}

olcum::Kayit::Kayit(const char *ad, void (*calistir)()) { hepsi().push_back({ad, calistir}); }

void olcum::yaz(const char *ad, double deger, double sinir)
{
    // A value of 45 with a limit of 50 gives 0.900, and anything above 1 is over the limit.
    // Flushing keeps the line even if a later measurement crashes.
    std::printf("%s %.2f %.2f %.3f\n", ad, deger, sinir, deger / sinir);
    std::fflush(stdout);
}

double olcum::bellekMb()
{
    QFile durum("/proc/self/statm"); // in pages of 4 KB, the second figure is what is in use
    // 51,200 pages divided by 256 are 200 MB. Where the file cannot be opened the result is 0.
    return durum.open(QIODevice::ReadOnly) ? durum.readAll().split(' ').value(1).toDouble() / 256 : 0;
}

QString olcum::ornekDosya(int olcek)
{
    const QString klasor = qEnvironmentVariable("ZELMORA_OLCUM_VERI", QDir::tempPath() + "/zelmora-olcum");
    QDir().mkpath(klasor);
    const QString dosya = QString("%1/ornek-%2.sqlite").arg(klasor).arg(olcek);
    if (!QFile::exists(dosya)) {
        // Written under another name and renamed last, so that an interrupted run leaves no half
        // file that the check above would take for a finished one.
        const QString yarim = dosya + ".yarim";
        QFile::remove(yarim);
        if (QProcess::execute(ZELMORA_SERVIS, {"--uret", yarim, "--olcek", QString::number(olcek)}) != 0)
            qFatal("the sample company could not be written to %s", qPrintable(dosya));
        VtDosyasi(yarim, false).komut(sema::hizDizinleri().join(';') + ';' + sema::bakiyeler()); // else in every copy
        QFile::rename(yarim, dosya);
    }
    return dosya;
}

QString olcum::buyukSirket() { return ornekDosya(100); }

// Runs all measurements, or those whose names begin with one of the arguments.
int main(int sayi, char **degerler)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QStandardPaths::setTestModeEnabled(true);
    // Static, so that the lambda needs no capture and can still be turned into the plain function
    // pointer that Qt expects.
    static const QtMessageHandler yaz = qInstallMessageHandler([](QtMsgType t, const auto &yer, const QString &metin) {
        if (!metin.startsWith("This plugin does not support")) // which the offscreen platform says of every window
            yaz(t, yer, metin);
    });
    QApplication uygulama(sayi, degerler);
    // Has to follow the QApplication, which on Unix takes the locale from the environment.
    // Otherwise printf could write a decimal comma.
    setlocale(LC_NUMERIC, "C");

    const QStringList istenen = uygulama.arguments().mid(1);
    for (const Olcumu &o : hepsi())
        if (istenen.isEmpty() ||
            std::any_of(istenen.begin(), istenen.end(), [&](auto &i) { return QString(o.ad).startsWith(i); }))
            o.calistir();
}
