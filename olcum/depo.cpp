// Opening the lists of the large company that are summed from all its stock movements: warehouses and transfers.
#include "buyuk_defter.h"
#include "olcum.h"

#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

OLCUM(depo)
{
    BuyukDefter d;
    for (const auto &[ad, rota] :
         {std::pair("depolar_acilis_ms", "/depo"), {"depo_transferleri_acilis_ms", "/depo/transfer"}})
        yaz(ad, enIyi([&] {
                const auto ekran = d.ekranAc(rota);
                const auto *tablo = ekran->findChild<TabloGorunumu *>();
                olunca([&] { return tablo->satirSayisi() > 0; });
                ekran->grab();
            }),
            300);
}
