// A walk through the program's heart without a window: sign in, download a company, work while the service is gone, and
// find both sides equal afterwards. Ends with 1 when they are not.
#include "cihaz.h"
#include "deneme.h"
#include "moduller/cari/cari_servisi.h"

#include <QGuiApplication>

using namespace Qt::StringLiterals;

static void soyle(const QString &satir) { std::printf("%s\n", qUtf8Printable(satir)); }

static qint64 kayitSayisi(YerelVeritabani &vt)
{
    // One statement adds up a COUNT subquery for each synced table, so two tables of 3 and 4 rows
    // give n = 7. No filter on silindi is applied, so rows marked as deleted count too.
    QByteArrayList sayilar;
    for (const TabloTanimi *t : YerelVeritabani::senkronTablolari())
        sayilar << "(SELECT COUNT(*) FROM " + t->ad.toUtf8() + ")";
    return bekle(vt.oku("SELECT " + sayilar.join(" + ") + " AS n")).first().sayi("n");
}

static int tur()
{
    // Declared before the service, so the folder is removed only after the service using it has
    // been destroyed.
    const QTemporaryDir klasor;
    DenemeServisi::Ayar ayar;
    ayar.olcek = 1;
    DenemeServisi servis(klasor.path(), ayar);
    Cihaz cihaz(servis.adres());

    cihaz.girisYap();
    soyle(u"Signed in as %1. The books of %2 are on the device: %3 records."_s.arg(
        cihaz.durum().bilgi->adSoyad(), cihaz.durum().sirket()->ad(), QString::number(kayitSayisi(cihaz.vt()))));
    cihaz.esitle();

    servis.dur();
    CariServisi &cariler = cariServisiSaglayici(cihaz.kap());
    // The id is usable at once without the service, and the collection below refers to it.
    const QString cariId = bekle(cariler.kartKaydet({{u"unvan"_s, u"Deniz Manav"_s}, {u"il"_s, u"İzmir"_s}}));
    // first() needs at least one cash box that is not deleted in the downloaded books.
    const QString kasaId = bekle(cihaz.vt().oku("SELECT id FROM kasalar WHERE silindi = 0")).first().metin("id");
    bekle(cariler.islemKaydet(
        {.cariId = cariId, .yer = {"nakit", kasaId}, .tarih = QDate::currentDate(), .tutar = ond(u"1250.00"_s)}));
    // The result is ignored because the service is stopped; the later call, after the restart,
    // must succeed.
    cihaz.esitle();
    // Reads the row anew at each call, so taslak keeps the number from before the service
    // returned.
    const auto kod = [&] { return bekle(cihaz.vt().satirOku(u"cariler"_s, cariId))->metin("kod"); };
    const QString taslak = kod();
    soyle(u"Without the service: a new customer (%1) and a collection of 1.250,00 TL were saved; %2 packages wait."_s
              .arg(taslak)
              .arg(cihaz.motor().durum.deger().bekleyen));

    // Written on the service's side while it is stopped, so the device can learn of the note only
    // by the next sync.
    servis.guncelle(u"cariler"_s, servis.oku("SELECT id FROM cariler ORDER BY kod").first().metin("id"),
                    {{"notlar", u"başka cihazdan"_s}});
    servis.basla();
    if (!cihaz.esitle())
        throw std::runtime_error(cihaz.motor().durum.deger().sonHata.toStdString());
    soyle(u"The service is back: the customer's number is now %1, and a note from another device has arrived."_s.arg(
        kod()));

    const QStringList fark = farklar(cihaz.vt(), servis);
    for (const QString &f : fark)
        soyle(u"DIFFERENT: "_s + f);
    // Waiting and refused packages both count as unfinished: with equal tables, 0 waiting and 1
    // refused still end the tour with 1.
    const int bekleyen = cihaz.motor().durum.deger().bekleyen + cihaz.motor().durum.deger().hatali;
    soyle(fark.isEmpty() && !bekleyen
              ? u"Both sides are equal in all %1 tables, and nothing waits."_s.arg(
                    YerelVeritabani::senkronTablolari().size())
              : u"%1 tables differ, %2 packages were not accepted."_s.arg(fark.size()).arg(bekleyen));
    return fark.isEmpty() && !bekleyen ? 0 : 1;
}

int main(int sayi, char **degerler)
{
    // Must precede the application object, which chooses its platform while being constructed.
    qputenv("QT_QPA_PLATFORM", "offscreen"); // the sample company draws product pictures
    const QGuiApplication uygulama(sayi, degerler);
    // On Unix the application's constructor adopts the user's locale, so the decimal point is
    // restored after it.
    setlocale(LC_NUMERIC, "C");
    try {
        return tur();
    } catch (const std::exception &hata) {
        std::printf("The tour ended early: %s\n", hata.what());
        return 1;
    }
}
