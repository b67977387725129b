// The menu of the large company from top to bottom, and once more: every screen is opened and closed again. What the
// first round has loaded for all of them is shared; the second one adds nothing to it.
#include "buyuk_defter.h"

#include "menu.h"
#include "ortak/bilesenler/ekran_kaydi.h"

#include <QJsonObject>

#ifdef __GLIBC__
#include <malloc.h>
#endif

using namespace olcum;

static void bekle(int ms)
{
    QElapsedTimer sure;
    sure.start();
    olunca([&] { return sure.elapsed() >= ms; });
}

OLCUM(butun_menu)
{
    BuyukDefter defter;
    const EkranKaydi &kayit = ekranKaydiSaglayici(defter.kap);
    const auto dolas = [&] {
        for (const QJsonValue &grup : servis::menu({}))
            for (const QJsonValue &oge : grup["ogeler"].toArray())
                if (const QString rota = oge["rota"].toString(); !kayit.eylem(rota)) {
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
