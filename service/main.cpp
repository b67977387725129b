// The trial service as a program of its own. It serves until it is stopped.
#include "deneme_servisi.h"
#include "kullanicilar.h"
#include "ornek/ornek_sirket.h"

#include <QCommandLineParser>
#include <QCoreApplication>

#include <cstdio>

using namespace Qt::StringLiterals;

// Used twice, in the help text and after the start. The width of -22 pads the addresses on the
// right, so the descriptions line up.
static QString kullaniciListesi()
{
    QString metin = u"Sign in with one of these; the password is “%1”:\n"_s.arg(servis::parola);
    for (const auto &k : servis::denemeKullanicilari())
        metin += u"  %1  %2\n"_s.arg(k.kullanici.eposta, -22).arg(k.tanim);
    return metin;
}

int main(int sayi, char **degerler)
{
    const QCoreApplication uygulama(sayi, degerler);
    DenemeServisi::Ayar ayar;
    ayar.olcek = 1;

    QCommandLineParser p;
    p.setApplicationDescription(u"The trial service of Zelmora, on this machine alone.\n\n"_s + kullaniciListesi());
    p.addHelpOption();
    p.addOptions({
        {u"klasor"_s, u"Where its data lie; made when it is empty."_s, u"folder"_s, u".trial/servis"_s},
        {u"port"_s, u"The port to listen on; a free one when none is given."_s, u"port"_s},
        {u"olcek"_s,
         u"Size of the sample company: 1 for a first look, 100 for 20,000 accounts and a million movements."_s, u"n"_s,
         u"1"_s},
        {u"tohum"_s, u"Another seed gives another company."_s, u"n"_s, u"1"_s},
        {u"veri"_s, u"Serve a copy of this database file instead."_s, u"file"_s},
        {u"uret"_s, u"Only write the sample company to this file."_s, u"file"_s},
    });
    // Ends the program itself for --help or an unknown option, so what follows sees only options
    // it knows.
    p.process(uygulama);
    ayar.olcek = p.value(u"olcek"_s).toInt();
    ayar.tohum = p.value(u"tohum"_s).toUInt();
    // Without the option the text is empty and reads as 0.
    ayar.port = quint16(p.value(u"port"_s).toUInt());
    ayar.veri = p.value(u"veri"_s);

    try {
        // Writes the file and leaves before any service is made, so no port is opened.
        if (p.isSet(u"uret"_s)) {
            servis::ornekSirketYaz(p.value(u"uret"_s), {ayar.olcek, ayar.tohum, ayar.gun});
            return 0;
        }
        DenemeServisi servis(p.value(u"klasor"_s), ayar);
        // The sample restaurant, marketplace and day belong to the generated company; a database
        // given with --veri is served without them.
        if (ayar.veri.isEmpty()) {
            servis::ornekRestoranKur(servis);
            servis::ornekPazaryeriKur(servis);
            servis::ornekGunuYaz(servis, p.value(u"klasor"_s));
        }
        std::printf("Listening on %s\n%s", qUtf8Printable(servis.adres()), qUtf8Printable(kullaniciListesi()));
        // Output to a pipe or file is buffered, and exec does not return while the service runs.
        // Without the flush, a program waiting for the address would not see it.
        std::fflush(stdout);
        // Runs inside the block so that servis lives as long as the event loop.
        return QCoreApplication::exec();
    } catch (const std::exception &h) {
        // Errors thrown while writing the sample or starting the service end here, as one line and
        // exit code 1.
        std::fprintf(stderr, "%s\n", h.what());
        return 1;
    }
}
