/*
 * Lets the user pick a stock card in a dialog and gives its row, or nothing if none was chosen.
 * Code, name and barcodes are searched, and passive cards are left out.
 */
#include "stok_sec.h"

#include "ortak/bilesenler/kayit_sec.h"
#include "stoklar.h"

Gorev<std::optional<Satir>> stokSec(QWidget *kimden, Kap &kap)
{
    return kayitSec(
        kimden,
        {.baslik = "Stok Bul",
         .ikon = "stok",
         .aramaMetni = [](const Satir &s) { return s.metin("kod") + ' ' + s.metin("ad") + ' ' + s.metin("barkodlar"); },
         .satirlar = stoklarSaglayici(kap),
         .sutunlar = {metinSutunu("Kod", "kod", {.genislik = 110}), metinSutunu("Ürün Adı", "ad", {.esneklik = 3}),
                      tutarSutunu("Satış Fiyatı", "satis1")},
         .suzgec = [](const Satir &s) { return s.bayrak("aktif"); }});
}
