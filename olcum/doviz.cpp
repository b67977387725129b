// The balances in foreign money, summed from a million account movements.
#include "buyuk_defter.h"
#include "olcum.h"

#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

OLCUM(doviz)
{
    BuyukDefter d;
    // Both screens share one company, with a limit of their own for opening.
    for (const auto &[ad, rota, sinir] :
         {std::tuple("doviz_kurlari", "/doviz", 300), std::tuple("doviz_bakiyeleri", "/doviz/bakiye", 1000)}) {
        std::unique_ptr<Ekran> ekran;
        double tutma = 0;
        const double acilis = sureMs([&] {
            ekran = d.ekranAc(rota);
            const auto *tablo = ekran->findChild<TabloGorunumu *>();
            // The hold is taken from the wait for the first row alone. Building and painting the
            // screen count towards the opening time, which encloses all three steps.
            tutma = olunca([&] { return tablo->satirSayisi() > 0; }).enUzunTutma;
            ekran->grab();
        });
        yaz(qPrintable(ad + QString("_acilis_ms")), acilis, sinir);
        yaz(qPrintable(ad + QString("_tutma_ms")), tutma, 50);
    }
}
