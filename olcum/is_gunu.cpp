// A day at the till and in the office of the large company: thousands of saves, and screens opened and closed between
// them. The evening takes what the morning took.
#include "buyuk_defter.h"

#include "moduller/fatura/fatura_servisi.h"

#include <ctime>

#ifdef __GLIBC__
#include <malloc.h>
#endif

using namespace olcum;

OLCUM(is_gunu)
{
    BuyukDefter defter;
    const Satirlar cariler =
        defter.oku("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 ORDER BY kod DESC LIMIT 100");
    const Satirlar stoklar = defter.oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 LIMIT 500");
    const QStringList rotalar{"/fatura/satis", "/stok",         "/cari",      "/stok/hareket", "/hizli-satis",
                              "/genel-bakis",  "/kasa/hareket", "/cari/vade", "/depo"};

    int sira = 0;
    const auto calis = [&](int kac) { // gives the processor time of each
        const std::clock_t once = std::clock();
        std::unique_ptr<Ekran> ekran;
        for (int i = 0; i < kac; ++i, ++sira) {
            if (i % 10 == 0)
                ekran = defter.ekranAc(rotalar[i / 10 % rotalar.size()]);
            auto kayit = faturaServisiSaglayici(defter.kap)
                             .kaydet(faturaYap(cariler[sira % cariler.size()], stoklar, 5, sira * 5));
            olunca([&] { return kayit.bitti(); });
            kayit.await_resume();
            bekle(20);
        }
        ekran.reset();
        bekle(3000);
#ifdef __GLIBC__
        malloc_trim(0);
#endif
        return double(std::clock() - once) * 1000 / CLOCKS_PER_SEC / kac;
    };
    calis(300);
    const double sabah = calis(300);
    const double sabahBellek = bellekMb();
    calis(3000);
    yaz("is_gunu_islemci_ms", calis(300), sabah * 1.2);
    yaz("is_gunu_bellek_mb", bellekMb(), sabahBellek * 1.1);
}
