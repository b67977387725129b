/*
 * Offers the services in a search dialog and gives the chosen row, reading the same shared list as
 * the services screen.
 */
#include "hizmet_sec.h"

#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/kayit_sec.h"

Gorev<std::optional<Satir>> hizmetSec(QWidget *kimden, Kap &kap, QString tur)
{
    // Passive services are left out. An empty tur lets both sales and other kinds through; it is
    // captured by copy because the filter outlives this call.
    return kayitSec(
        kimden,
        {.baslik = "Hizmet Bul",
         .ikon = "belge",
         .aramaMetni = [](const Satir &h) { return h.metin("kod") + ' ' + h.metin("ad"); },
         .satirlar = hizmetlerSaglayici(kap),
         .guncel = [&kap] { return hizmetlerSaglayici(kap).guncel(); },
         .sutunlar = {metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
                      metinSutunu("Hizmet", "ad", {.esneklik = 3}), metinSutunu("Birim", "birim", {.genislik = 80}),
                      tutarSutunu("Fiyat", "fiyat", {.genislik = 110})},
         .suzgec = [tur](const Satir &h) { return h.bayrak("aktif") && (tur.isEmpty() || h.metin("tur") == tur); }});
}
