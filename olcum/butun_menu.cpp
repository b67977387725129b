// The menu of the large company from top to bottom, and once more: every screen is opened and closed again. What the
// first round has loaded for all of them is shared; the second one adds nothing to it.
#include "buyuk_defter.h"

#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

using namespace olcum;

OLCUM(butun_menu)
{
    BuyukDefter defter;
    const auto dolas = [&] {
        for (const QString &rota : menuEkranlari(defter.kap)) {
            const auto ekran = defter.ekranAc(rota);
            bekle(100);
        }
        bekle(10000); // what the last ones had asked for is through
#ifdef __GLIBC__
        malloc_trim(0); // free memory lies in each thread's own heap, and more of it with each round
#endif
        return bellekMb();
    };
    const double ilk = dolas();
    yaz("butun_menu_ilk_bellek_mb", ilk, 1500);
    yaz("butun_menu_ikinci_bellek_mb", dolas(), ilk * 1.05);
}

// Each entry in a program that has loaded nothing yet: until the first rows of its list are there. Those without a
// list, or with one from the server, aren't named.
OLCUM(menu_ilk_acilis)
{
    const QTemporaryDir klasor;
    const QString defter = klasor.filePath("defter.sqlite");
    QFile::copy(buyukSirket(), defter);
    QStringList rotalar;
    {
        Kap kap;
        rotalar = menuEkranlari(kap);
    }
    for (const QString &rota : rotalar) {
        BuyukDefter d(defter, false);
        std::unique_ptr<Ekran> ekran;
        const auto satirVar = [&] {
            return std::ranges::any_of(ekran->findChildren<TabloGorunumu *>(),
                                       [](auto *t) { return t->isVisible() && t->satirSayisi() > 0; });
        };
        QElapsedTimer sure;
        sure.start();
        ekran = d.ekranAc(rota);
        olunca([&] { return satirVar() || sure.elapsed() > 2000; });
        const double ms = double(sure.nsecsElapsed()) / 1e6;
        if (satirVar())
            yaz(qPrintable("menu_ilk_acilis" + QString(rota).replace('/', '_') + "_ms"), ms, 300);
    }
}
