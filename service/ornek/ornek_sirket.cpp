/*
 * Makes the database files of two companies, either both invented or the first copied from a given
 * file. yaz takes an Ornek through its cards, the registration of the areas, the run of the year
 * and the closing rows; each step builds on the rows and draws before it. ornekDosyalar does all
 * this only while the first file is not there.
 */
#include "ornek.h"

#include <QDir>

using namespace Qt::StringLiterals;
using namespace servis;

static void yaz(const QString &dosya, const OrnekKimligi &kimlik, const OrnekAyari &ayar, int yuzde)
{
    QFile::remove(dosya);
    Ornek o(dosya, kimlik, ayar, yuzde);
    tanimlariYaz(o);
    carileriYaz(o);
    stoklariYaz(o);
    // At 0 per cent no event is registered and no year runs; the definitions and cards are still
    // written.
    if (yuzde) {
        for (const auto alan : {ticaretiBaslat, cekleriBaslat, taksitleriBaslat, masraflariBaslat, personeliBaslat,
                                depolariBaslat, kesimhaneyiBaslat})
            alan(o);
        o.yiliYaz();
        guncelGorevleriYaz(o);
    }
    aracBakimlariYaz(o);
    o.bitir();
}

void servis::ornekSirketYaz(const QString &dosya, const OrnekAyari &ayar)
{
    yaz(dosya, {u"01"_s, u"Akar Gıda"_s, u"Akar Gıda ve Şarküteri Ticaret Limited Şirketi"_s, u"İzmir"_s, u"Urla"_s},
        ayar, ayar.olcek * 100);
}

void servis::ikinciSirketYaz(const QString &dosya, const OrnekAyari &ayar)
{
    yaz(dosya, {u"02"_s, u"Akar Kasap"_s, u"Akar Kasap ve Şarküteri"_s, u"İzmir"_s, u"Konak"_s}, ayar,
        ayar.olcek ? 10 : 0);
}

// A copy through the database itself, so that an open file is copied soundly.
static void kopyala(const QString &kaynak, const QString &hedef)
{
    VtDosyasi vt(kaynak, true);
    if (!vt.tek("SELECT 1 FROM sirketler WHERE silindi = 0"))
        throw VeritabaniHatasi("the file holds no company");
    // VACUUM INTO needs a target that does not exist yet or is empty, which is why ornekDosyalar
    // removes a left-over first.
    vt.yaz("VACUUM INTO ?", {hedef});
    VtDosyasi kopya(hedef, false);
    for (const TabloTanimi &t : sema::tablolar())
        if (t.yerel)
            kopya.yaz("DELETE FROM " + t.ad.toUtf8());
}

QStringList servis::ornekDosyalar(const QString &klasor, const QString &veri, const OrnekAyari &ayar)
{
    const QStringList dosyalar{klasor + "/sirket1.sqlite"_L1, klasor + "/sirket2.sqlite"_L1};
    if (QFile::exists(dosyalar[0]))
        return dosyalar;
    QDir().mkpath(klasor);
    // The second company is written first, because the first file is the sign that both are done:
    // a run that breaks off is repeated next time.
    ikinciSirketYaz(dosyalar[1], ayar);
    const QString yeni = dosyalar[0] + ".yeni"_L1; // takes its name when it is whole
    QFile::remove(yeni);
    if (veri.isEmpty())
        ornekSirketYaz(yeni, ayar);
    else
        kopyala(veri, yeni);
    QFile::rename(yeni, dosyalar[0]);
    return dosyalar;
}
