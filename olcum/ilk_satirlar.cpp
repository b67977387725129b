// Lists of the large company that nobody has opened yet: their first rows, and then all of them.
#include "buyuk_defter.h"
#include "olcum.h"

#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

// Each list gets a company of its own, so that none finds data loaded by the one before it.
OLCUM(ilk_satirlar)
{
    // One list to open: the name that both its figures begin with, its route, and how long the
    // whole of it may take. The limit for the first rows is the same for each.
    struct Liste {
        QString ad;
        const char *rota;
        double tamami; // limit
    };
    for (const Liste &l : {Liste{"cari_listesi", "/cari", 1000}, Liste{"cari_bakiyeleri", "/cari/rapor", 1000},
                           Liste{"stok_listesi", "/stok", 1500}, Liste{"stok_envanteri", "/stok/rapor", 1500}}) {
        BuyukDefter d;
        std::unique_ptr<Ekran> ekran;
        const TabloGorunumu *tablo = nullptr;
        const double ilk = sureMs([&] {
            ekran = d.ekranAc(l.rota);
            tablo = ekran->findChild<TabloGorunumu *>();
            olunca([&] { return tablo->satirSayisi() > 0; });
            ekran->grab();
        });
        yaz(qPrintable(l.ad + "_ilk_acilis_ms"), ilk, 300);
        // More than a thousand rows count as the whole list. The wait starts where the first
        // figure ends, so the two are added: 220 and 510 ms give 730.
        const double kalan = olunca([&] { return tablo->satirSayisi() > 1000; }).toplam;
        yaz(qPrintable(l.ad + "_ilk_tamami_ms"), ilk + kalan, l.tamami);
    }
}
