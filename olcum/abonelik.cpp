// Billing many subscriptions with one press, on the screen of the large company.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/taksit/abonelik_servisi.h"
#include "moduller/taksit/abonelikler.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "ortak/sirket.h"

using namespace olcum;

OLCUM(abonelik)
{
    BuyukDefter d;
    const auto hazirlik = veritabaniSaglayici(d.kap).isle([sirket = sirketSaglayici(d.kap).deger()](VtDosyasi &v) {
        // The company's own subscriptions are switched off, so that the run bills the ones
        // inserted below and not a number that depends on the books.
        v.yaz("UPDATE abonelikler SET aktif = 0", {}, "abonelikler");
        // One subscription for each of up to 500 active customers. The prefix before the
        // customer's id keeps the new ids apart from each other.
        v.yaz("INSERT INTO abonelikler (id, sirket_id, cari_id, ad, tutar, baslangic, gun) SELECT 'olcum-' || id, ?1,"
              " id, 'Bakım', '100.00', '2020-01-01', 1 FROM cariler WHERE silindi = 0 AND aktif = 1 LIMIT 500",
              {sirket}, "abonelikler");
    });
    olunca([&] { return hazirlik.isFinished(); });

    std::unique_ptr<Ekran> ekran;
    const auto ac = [&] {
        ekran = d.ekranAc("/taksit/abonelik");
        const auto *tablo = ekran->findChild<TabloGorunumu *>();
        olunca([&] { return tablo->satirSayisi() > 0; });
        // Forces the painting, so that it is part of the measured time.
        ekran->grab();
    };
    yaz("abonelik_ilk_acilis_ms", sureMs(ac), 300);

    const auto kesim =
        abonelikServisiSaglayici(d.kap).faturalariKes(aboneliklerSaglayici(d.kap).deger(), QDate::currentDate());
    const Sure sure = olunca([&] { return kesim.bitti(); });
    yaz("abonelik_500_fatura_ms", sure.toplam, 15000);
    // The whole run may take 15000 ms, but the longest single hold within it has a limit of its
    // own, 50 ms.
    yaz("abonelik_500_fatura_tutma_ms", sure.enUzunTutma, 50);
}
