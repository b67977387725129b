// Documents of a hundred lines on the large company, for the walk-in customer with the longest account: opening one,
// scanning into it, and saving while lists are open.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/fatura/ekran/satir_karti.h"
#include "moduller/fatura/fatura_servisi.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

// Runs events until the task has ended and gives its result with the time taken. await_resume()
// may be called only after that, and it passes on the exception of a failed task.
template <class T> static std::pair<T, Sure> bekle(Gorev<T> g)
{
    const Sure sure = olunca([&] { return g.bitti(); });
    return {g.await_resume(), sure};
}

OLCUM(belge)
{
    BuyukDefter d;
    FaturaServisi &servis = faturaServisiSaglayici(d.kap);
    const Satir cari = d.oku("SELECT * FROM cariler WHERE id = (SELECT cari_id FROM cari_hareketleri GROUP BY cari_id"
                             " ORDER BY COUNT(*) DESC LIMIT 1)")[0];
    // Cards 100 to 109 are kept for the scanning below, which is why 120 are read, and why a card
    // without a code is left out.
    const Satirlar stoklar = d.oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 AND kod <> '' LIMIT 120");

    // ---- opening
    const QString id = bekle(servis.kaydet(faturaYap(cari, stoklar, 100))).first;
    std::unique_ptr<Ekran> ekran;
    // Opens the document anew each time and replaces the previous screen. It returns the longest
    // hold, while sureMs() and enIyi() around it measure the whole time.
    const auto ac = [&] {
        ekran = d.ekranAc("/fatura/belge?tur=satis_faturasi&id=" + id);
        const Sure sure = olunca([&] { return ekran->findChild<SatirKarti *>(); });
        ekran->grab();
        return sure.enUzunTutma;
    };
    // The first opening is measured apart from the later ones and has a wider limit, 500 ms
    // against 300.
    yaz("belge_ilk_acilis_ms", sureMs(ac), 500);
    const auto dugme = [&](const char *ad) {
        const auto hepsi = ekran->findChildren<QAbstractButton *>();
        return std::ranges::any_of(hepsi, [&](auto *b) { return b->isVisible() && b->text() == ad; });
    };
    // This button stands for the rest of the document: the lines can be there and painted before
    // it is.
    yaz("belge_kalan_ms", olunca([&] { return dugme("Tahsilat Ekle"); }).toplam, 1000);
    yaz("belge_acilis_ms", enIyi(ac), 300);
    yaz("belge_acilis_tutma_ms", ac(), 50);

    // Follows the reopening by the ac() call just above, so it measures the same wait on a
    // document that was opened before.
    yaz("belge_kalan_yeniden_ms", olunca([&] { return dugme("Tahsilat Ekle"); }).toplam, 1000);

    // ---- scanning
    auto *satirlar = ekran->findChild<SatirKarti *>();
    double okutma = 0;
    double tutma = 0;
    for (int i = 100; i < 110; ++i) {
        // A scan counts until everything read has been worked off, not just until okut() returns.
        // The slowest of the ten is reported.
        okutma = std::max(okutma, sureMs([&] {
                              satirlar->okut(stoklar[i].metin("kod"));
                              const auto okundu = satirlar->okunanlarBitti();
                              tutma = std::max(tutma, olunca([&] { return okundu.bitti(); }).enUzunTutma);
                          }));
    }
    yaz("belge_okutma_ms", okutma, 50);
    yaz("belge_okutma_tutma_ms", tutma, 50);

    // ---- saving, with the lists open that follow it
    std::vector<std::unique_ptr<Ekran>> listeler;
    // These screens stay open during the saves, so that each save also sets off their refreshing.
    for (const char *rota : {"/fatura/satis", "/cari", "/stok", "/cari/hareket"}) {
        listeler.push_back(d.ekranAc(rota));
        const auto *tablo = listeler.back()->findChild<TabloGorunumu *>();
        olunca([&] { return tablo->satirSayisi() > 0; });
    }
    for (int i = 0; i < 3; ++i) {
        const auto [fatura, kayit] = bekle(servis.kaydet(faturaYap(cari, stoklar, 20)));
        yaz("belge_kayit_ms", kayit.toplam, 200);
        QElapsedTimer sonrasi;
        sonrasi.start();
        // Runs events for another 1.5 s, as the lists refresh after the save has finished. The
        // larger of the two holds is reported.
        const Sure liste = olunca([&] { return sonrasi.elapsed() > 1500; });
        yaz("belge_kayit_tutma_ms", std::max(kayit.enUzunTutma, liste.enUzunTutma), 50);
    }
}
