// The stock cards of the large company in the list, the inventory and the picker, and a save while these are open.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/depo/depolar.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

// The longest time for which an action holds the window, from the action itself until all that it sets off is done.
static double tutma(const std::function<void()> &eylem)
{
    // The action is timed by itself, then the following 1500 ms are watched for later holds, and
    // the larger figure counts: 12 ms at once and 35 ms afterwards give 35. Each call therefore
    // takes at least a second and a half.
    const double ilk = sureMs(eylem);
    QElapsedTimer t;
    t.start();
    return std::max(ilk, olunca([&] { return t.elapsed() > 1500; }).enUzunTutma);
}

// What people do with a list, each with every kind of row order, filter and search.
static void kullan(const QWidget &liste, const QString &ad)
{
    const auto olc = [&](const char *ne, const std::function<void()> &eylem) {
        yaz(qPrintable(ad + '_' + ne + "_tutma_ms"), tutma(eylem), 50);
    };
    // Only fields with "…" in their placeholder are taken for searches. The texts grow, shrink
    // again and end empty, so that the whole list is back for the filters.
    for (auto *ara : liste.findChildren<QLineEdit *>())
        if (ara->placeholderText().contains("…"))
            for (const char *aranan : {"k", "ka", "kah", "ka", ""})
                olc("arama", [&] { ara->setText(aranan); });
    // The last entry is chosen first and entry 0 after it, which leaves each filter where the next
    // step expects it. Only the signal is timed, since setting the index from code does not send
    // it.
    for (auto *suzgec : liste.findChildren<SecimTemeli *>())
        for (int i : {suzgec->count() - 1, 0}) {
            suzgec->setCurrentIndex(i);
            olc("suzgec", [&] { emit suzgec->activated(i); });
        }
    auto *tablo = liste.findChild<TabloGorunumu *>();
    // Two places are counted from the left edge and two from the right, so different columns are
    // hit whatever the width.
    for (const int x : {50, 300, tablo->width() - 300, tablo->width() - 120})
        olc("siralama", [&] {
            QMouseEvent e(QEvent::MouseButtonPress, QPointF(x, 10), tablo->mapToGlobal(QPointF(x, 10)), Qt::LeftButton,
                          Qt::LeftButton, Qt::NoModifier);
            // sendEvent delivers the press before it returns, so the work of the handler falls
            // inside the timed action.
            QCoreApplication::sendEvent(tablo, &e);
        });
}

OLCUM(stok)
{
    BuyukDefter d;
    // A reference to the provider rather than a copy of the list, read again further down once the
    // screens have filled it.
    const auto &stoklar = stoklarSaglayici(d.kap);
    const double bosBellek = bellekMb();

    std::vector<std::unique_ptr<Ekran>> ekranlar;
    for (const auto &[ad, rota] : {std::pair(QString("stok_listesi"), "/stok"),
                                   {"stok_envanteri", "/stok/rapor"},
                                   {"stok_etiketleri", "/stok/etiket"}}) {
        // Opens a screen and returns it when more than 1000 rows are there and it has been drawn
        // once. The route is that of the current round.
        const auto ac = [&] {
            auto ekran = d.ekranAc(rota);
            const auto *tablo = ekran->findChild<TabloGorunumu *>();
            olunca([&] { return tablo->satirSayisi() > 1000; });
            ekran->grab();
            return ekran;
        };
        std::unique_ptr<Ekran> ekran = ac(); // reads the list
        tutma([] {});                        // nobody types in the very moment in which the list appears
        kullan(*ekran, ad);
        yaz(qPrintable(ad + "_kapanis_tutma_ms"), tutma([&] { ekran.reset(); }), 50);
        // The second opening is the one timed, when the list has been read before. The first
        // screen is already gone, so its teardown is left out.
        yaz(qPrintable(ad + "_acilis_ms"), sureMs([&] { ekran = ac(); }), 300);
        // The screens are kept open, so that the save at the end has to renew all three lists.
        ekranlar.push_back(std::move(ekran));
    }

    // The picker opens over the first screen and its answer is not needed. It is found below as
    // the Katman inside that screen.
    yaz("stok_secici_acilis_tutma_ms", tutma([&] { (void)stokSec(ekranlar[0].get(), d.kap); }), 50);
    kullan(*ekranlar[0]->findChild<Katman *>(), "stok_secici");
    yaz("stok_bellek_mb", bellekMb() - bosBellek, 600);

    // Searched from the end, so the card is the last one with a barcode; there must be one, as the
    // result is dereferenced unchecked.
    const Satir stok = *std::find_if(stoklar.deger().rbegin(), stoklar.deger().rend(),
                                     [](const Satir &s) { return !s["barkodlar"].isNull(); });
    yaz("stok_barkod_ms", enIyi([&] {
            // A card may carry several barcodes separated by blanks; "111 222" gives "111".
            const auto bulunan = stokBul(d.kap, stok.metin("barkodlar").section(' ', 0, 0));
            olunca([&] { return bulunan.bitti(); });
        }),
        20);

    const StokHareketi hareket{.stokId = stok.metin("id"),
                               .depoId = depolarSaglayici(d.kap).deger()[0].metin("id"),
                               .tarih = QDate::currentDate(),
                               .miktar = 5,
                               .birimFiyat = 10,
                               .evrakNo = "1"};
    const auto g = stokHareketServisiSaglayici(d.kap).kaydet(hareket);
    const Sure kayit = olunca([&] { return g.bitti(); });
    yaz("stok_kayit_ms", kayit.toplam, 200);
    // The empty action only watches the time after the save, in which the open lists take in the
    // new movement.
    yaz("stok_kayit_tutma_ms", std::max(kayit.enUzunTutma, tutma([] {})), 50);
}
