// What a save costs everybody who follows it: every screen of the menu is open in a tab, and a list is in view.
#include "buyuk_defter.h"

#include "moduller/fatura/fatura_servisi.h"
#include "moduller/kasa/kasa_servisi.h"
#include "moduller/stok/sayim/sayim_servisi.h"

#include <ctime>

using namespace olcum;

OLCUM(acik_listeler)
{
    BuyukDefter defter;
    // Taking [0] relies on the company having at least one such row, here and in the next two
    // queries.
    const Satir cari = defter.oku("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 ORDER BY kod DESC LIMIT 1")[0];
    const Satir kasa = defter.oku("SELECT * FROM kasalar WHERE silindi = 0 AND aktif = 1 LIMIT 1")[0];
    const Satir depo = defter.oku("SELECT * FROM depolar WHERE silindi = 0 AND aktif = 1 LIMIT 1")[0];
    const Satirlar stoklar = defter.oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 LIMIT 500");

    // Owns the screens to the end of the measurement. Hidden ones still exist and go on following
    // the data, which is the load that is wanted here.
    std::vector<std::unique_ptr<Ekran>> sekmeler;
    for (const QString &rota : menuEkranlari(defter.kap)) {
        sekmeler.push_back(defter.ekranAc(rota));
        // Gives each screen time to start its reading before it is hidden.
        bekle(100);
        sekmeler.back()->hide();
    }

    const auto olc = [&](const char *ad, const char *rota, double kayitSiniri, const auto &kaydet) {
        const auto ekran = defter.ekranAc(rota);
        bekle(10000); // all that was opened has been read
        // std::clock() counts the processor time of the process, so work done after the save shows
        // up even where nobody waits for it.
        const std::clock_t once = std::clock();
        auto kayit = kaydet();
        const Sure sure = olunca([&] { return kayit.bitti(); });
        // Passes on the exception if the save has failed, so a failed save is not taken for a fast
        // one.
        kayit.await_resume();
        // What the save itself used, taken before the pause so that it can be subtracted. If the
        // clock stands at 120 ms here and at 300 ms after the pause, the followers have cost 180
        // ms.
        const double kaydeden = double(std::clock() - once) * 1000 / CLOCKS_PER_SEC;
        bekle(3000);
        const QByteArray bas = QByteArray("acik_listeler_") + ad;
        yaz((bas + "_kayit_ms").constData(), sure.toplam, kayitSiniri);
        yaz((bas + "_tutma_ms").constData(), sure.enUzunTutma, 50);
        yaz((bas + "_sonrasi_ms").constData(), double(std::clock() - once) * 1000 / CLOCKS_PER_SEC - kaydeden, 300);
    };
    olc("5_satir", "/fatura/satis", 200,
        [&] { return faturaServisiSaglayici(defter.kap).kaydet(faturaYap(cari, stoklar, 5)); });
    olc("100_satir", "/stok/hareket", 200,
        [&] { return faturaServisiSaglayici(defter.kap).kaydet(faturaYap(cari, stoklar, 100)); });
    // The count has a line for each card read above, up to 500, all counted as 7. Its limit is
    // 1000 ms where the other saves have 200.
    olc("sayim", "/stok/hareket", 1000, [&] {
        QList<SayimSatiri> satirlar;
        for (const Satir &stok : stoklar)
            satirlar << SayimSatiri{.stokId = stok.metin("id"), .ad = stok.metin("ad"), .sayilan = "7"};
        return sayimServisiSaglayici(defter.kap).kaydetVeIsle("Yıl sonu", depo.metin("id"), satirlar);
    });
    olc("kasa", "/kasa/hareket", 200, [&] {
        return kasaServisiSaglayici(defter.kap)
            .gelirGider({.kasaId = kasa.metin("id"), .tarih = QDate::currentDate(), .tutar = 5, .aciklama = "Bahşiş"});
    });
}
