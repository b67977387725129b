// The lists of cheques and notes, from nothing to their first rows and to all of them, and a cheque that is collected
// while they are open.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/cek_senet/cek_servisi.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

OLCUM(cek_senet)
{
    const std::pair<QString, const char *> listeler[] = {{"cek_listesi", "/cek-senet"},
                                                         {"cek_bordrolari", "/cek-senet/bordro"}};
    // A new company for each list, so that the second one can't profit from what the first has
    // loaded.
    for (const auto &[ad, rota] : listeler) {
        BuyukDefter d;
        std::unique_ptr<Ekran> ekran;
        const TabloGorunumu *tablo = nullptr;
        const double ilk = sureMs([&] {
            ekran = d.ekranAc(rota);
            tablo = ekran->findChild<TabloGorunumu *>();
            olunca([&] { return tablo->satirSayisi() > 0; });
            ekran->grab();
        });
        yaz(qPrintable(ad + "_ilk_acilis_ms"), ilk, 300);
        // The second figure includes the first: 180 ms to the first rows and 400 more to the rest
        // give 580. The wait needs a company with more than ten thousand rows in either list.
        yaz(qPrintable(ad + "_ilk_tamami_ms"), ilk + olunca([&] { return tablo->satirSayisi() > 10'000; }).toplam,
            1000);
    }

    // Another company, with four screens kept open together, so that the save is measured while
    // their lists are there to be refreshed.
    BuyukDefter d;
    std::vector<std::unique_ptr<Ekran>> ekranlar;
    for (const char *rota : {"/cek-senet", "/cek-senet/bordro", "/kasa", "/cari"}) {
        ekranlar.push_back(d.ekranAc(rota));
        const auto *tablo = ekranlar.back()->findChild<TabloGorunumu *>();
        olunca([&] { return tablo->satirSayisi() > 0; });
    }
    // The timer is made once, when the lambda is, and not at each check; otherwise it would never
    // expire.
    olunca([t = QDeadlineTimer(3000)] { return t.hasExpired(); }); // until all is read
    // Both are read in one job: a cheque still in the portfolio, as a whole row for the service,
    // and the id of a cash desk in lira. Each query must find a row, since its result is
    // dereferenced unchecked.
    const auto oku = veritabaniSaglayici(d.kap).okumaIsi([](VtDosyasi &v) {
        return std::pair(*v.tek("SELECT * FROM cek_senetler WHERE durum = 'portfoy' AND silindi = 0 LIMIT 1"),
                         (*v.tek("SELECT id FROM kasalar WHERE doviz_kod = 'TRY' AND silindi = 0"))[0].toString());
    });
    olunca([&] { return oku.isFinished(); });
    const auto [evrak, kasa] = oku.result();
    const auto g = cekServisiSaglayici(d.kap).durumDegistir(
        evrak, {.durum = "tahsil_edildi", .tarih = QDate::currentDate(), .yer = {"nakit", kasa}});
    const Sure kayit = olunca([&] { return g.bitti(); });
    yaz("cek_tahsil_ms", kayit.toplam, 200);
    // The lists are refreshed after the save has finished, so the loop is watched for two more
    // seconds. The length of this wait is fixed and says nothing; its longest hold is what counts.
    const Sure sonrasi = olunca([t = QDeadlineTimer(2000)] { return t.hasExpired(); });
    yaz("cek_tahsil_tutma_ms", std::max(kayit.enUzunTutma, sonrasi.enUzunTutma), 50);
}
