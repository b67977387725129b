// Recipes of the large company, one product in ten being made from others: the first rows at first use, a search, a
// save, and how long each holds the window.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/stok/recete_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

// Replaces all recipes with generated ones. The cards are numbered by code, and each tenth card is
// made of the four before it: card 20 gets 19, 18, 17 and 16, with sira 1 to 4.
static void receteleriYaz(Kap &kap)
{
    auto yazim = veritabaniSaglayici(kap).isle([](VtDosyasi &d) {
        d.yaz("CREATE TEMP TABLE kartlar AS SELECT id, sirket_id, ROW_NUMBER() OVER (ORDER BY kod) AS no FROM stoklar"
              " WHERE silindi = 0");
        // Lets the join below find a card by its number instead of reading through all cards for
        // each ingredient.
        d.yaz("CREATE UNIQUE INDEX temp.kart_nolari ON kartlar (no)");
        d.yaz("DELETE FROM stok_receteleri");
        // The smallest product number is 10, so the lowest ingredient number is 6 and every
        // product finds all four. The id of a row is the product's id followed by 1 to 4, which
        // keeps the rows apart.
        d.yaz("WITH RECURSIVE sira(no) AS (SELECT 1 UNION ALL SELECT no + 1 FROM sira WHERE no < 4)"
              " INSERT INTO stok_receteleri (id, sirket_id, stok_id, hammadde_id, miktar, sira)"
              " SELECT u.id || s.no, u.sirket_id, u.id, h.id, '0.1250', s.no FROM kartlar u, sira s"
              " JOIN kartlar h ON h.no = u.no - s.no WHERE u.no % 10 = 0");
        // A temporary table lasts as long as its connection, so it is dropped here rather than
        // left to later work.
        d.yaz("DROP TABLE temp.kartlar");
    });
    olunca([&] { return yazim.isFinished(); });
    yazim.waitForFinished(); // throws what went wrong
}

OLCUM(receteler)
{
    BuyukDefter d;
    receteleriYaz(d.kap);
    std::unique_ptr<Ekran> ekran;
    const TabloGorunumu *tablo = nullptr;
    // The clock covers building the screen, the wait for any row at all and the first drawing.
    const double ilk = sureMs([&] {
        ekran = d.ekranAc("/restoran/receteler");
        tablo = ekran->findChild<TabloGorunumu *>();
        olunca([&] { return tablo->satirSayisi() > 0; });
        ekran->grab();
    });
    yaz("receteler_ilk_acilis_ms", ilk, 300);
    // More than 1000 rows stand for the rest of the list. Its time is added to that of the first
    // rows, as both are counted from the opening.
    const Sure tumu = olunca([&] { return tablo->satirSayisi() > 1000; });
    yaz("receteler_ilk_tamami_ms", ilk + tumu.toplam, 1500);
    yaz("receteler_ilk_tutma_ms", tumu.enUzunTutma, 50);

    QElapsedTimer saat; // until the texts are ready that are searched
    saat.start();
    olunca([&] { return saat.elapsed() > 1500; });
    auto *ara = ekran->findChild<AramaKutusu *>();
    double arama = 0;
    // The slowest of the five searches is the figure. The empty text comes last and brings back
    // the whole list for the save.
    for (const char *aranan : {"k", "ka", "kah", "x", ""})
        arama = std::max(arama, sureMs([&] {
                             bool listelendi = false;
                             // Made anew for each search, since the flag it sets lives only inside
                             // the timed action.
                             const auto bag =
                                 QObject::connect(tablo, &TabloGorunumu::listelendi, tablo, [&] { listelendi = true; });
                             ara->setText(aranan);
                             olunca([&] { return listelendi; });
                             QObject::disconnect(bag);
                         }));
    yaz("receteler_arama_ms", arama, 50);

    const Satirlar stoklar = stoklarSaglayici(d.kap).deger();
    const Deger<Satirlar> &receteler = recetelerSaglayici(d.kap);
    // The product is taken from the first recipe row, so the save changes a recipe that exists.
    // That product must be among the stock cards, as the search below is dereferenced unchecked.
    const QString urunId = receteler.deger().first().metin("stok_id");
    const Satir urun = *std::ranges::find_if(stoklar, [&](const Satir &s) { return s.metin("id") == urunId; });
    const auto kayit =
        receteServisiSaglayici(d.kap).kaydet(urun, {{receteler.deger().first().metin("hammadde_id"), Ondalik(2)}});
    bool listelendi = false;
    QObject::connect(tablo, &TabloGorunumu::listelendi, tablo, [&] { listelendi = true; });
    const Sure sure = olunca([&] { return kayit.bitti(); });
    yaz("receteler_kayit_ms", sure.toplam, 200);
    // The longest hold is taken over both the save and the renewal of the list that follows it.
    yaz("receteler_kayit_tutma_ms", std::max(sure.enUzunTutma, olunca([&] { return listelendi; }).enUzunTutma), 50);
}
