// The movements of the large company: a million rows behind the first screenful.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/stok/ekran/stok_hareketleri_ekrani.h"
#include "moduller/stok/stok_hareket_servisi.h"

using namespace olcum;

OLCUM(hareketler)
{
    BuyukDefter d;
    std::unique_ptr<Ekran> ekran;
    UzunTablo *tablo = nullptr;
    // Opens the screen, waits for any rows at all and draws once. It sets both variables outside,
    // so everything below works on the screen opened last.
    const auto ac = [&] {
        ekran = d.ekranAc("/stok/hareket");
        // The cast is unchecked: the first table found in this screen has to be a UzunTablo.
        tablo = static_cast<UzunTablo *>(ekran->findChild<TabloGorunumu *>());
        olunca([&] { return tablo->satirSayisi() > 0; });
        ekran->grab();
    };
    yaz("hareketler_ilk_acilis_ms", sureMs(ac), 1500);
    // Closed before the second opening is timed; otherwise the assignment inside the opening would
    // destroy the old screen on the clock.
    ekran.reset();
    yaz("hareketler_acilis_ms", sureMs(ac), 300);
    // Over a million rows means the unfiltered list. olc also uses the opposite as the sign that a
    // filter has taken effect, so each filter must leave a million rows or fewer.
    const auto tamam = [&] { return tablo->satirSayisi() > 1'000'000; };
    const Sure tamami = olunca(tamam);
    yaz("hareketler_tamami_ms", tamami.toplam, 5000);
    yaz("hareketler_tutma_ms", tamami.enUzunTutma, 50);

    // Each filter from the whole list, until its first rows are there.
    const auto kutular = ekran->findChildren<SecimTemeli *>();
    QLineEdit *ara = ekran->findChildren<QLineEdit *>().last();
    const auto olc = [&](const char *ad, double sinir, auto kutu, const QString &deger, const QString &hepsi) {
        const auto sec = [&](const QString &secilen) {
            // Chosen at compile time by the type of the box: a text field reports a new text by
            // itself, while a choice set from code needs its activated sent by hand.
            if constexpr (std::is_same_v<decltype(kutu), QLineEdit *>) {
                kutu->setText(secilen);
            } else {
                kutu->setCurrentText(secilen);
                emit kutu->activated(kutu->currentIndex());
            }
        };
        sec(deger);
        yaz(ad, olunca([&] { return !tamam(); }).toplam, sinir);
        // The whole list is brought back and waited for, so that the next filter does not start
        // from a short one.
        sec(hepsi);
        olunca(tamam);
    };
    olc("hareketler_depo_ms", 300, kutular[0], "Şarküteri Reyonu", "Tüm depolar");
    olc("hareketler_fatura_ms", 300, kutular[1], "Fatura", "Tümü");
    olc("hareketler_sayim_ms", 300, kutular[1], "Sayım", "Tümü");
    olc("hareketler_arama_ms", 600, ara, "peynir", ""); // begins 250 ms after the last key
    olc("hareketler_seyrek_arama_ms", 5000, ara, "bulunmayan", "");

    // The first row lends its product and depot to the new movement, so both are known to exist.
    tablo->satirSec(0);
    const Satir ornek = *tablo->secili();
    // Taken before the save, because the new row is recognised by the count being exactly one
    // higher.
    const int once = tablo->satirSayisi();
    const auto g = stokHareketServisiSaglayici(d.kap).kaydet({.stokId = ornek.metin("stok_id"),
                                                              .depoId = ornek.metin("depo_id"),
                                                              .tarih = QDate::currentDate().addDays(1), // after whatever is there
                                                              .miktar = 1,
                                                              .evrakNo = "1"});
    const Sure kayit = olunca([&] { return g.bitti(); });
    const Sure liste = olunca([&] { return tablo->satirSayisi() == once + 1; });
    yaz("hareket_kayit_ms", kayit.toplam, 200);
    // Counted from the end of the save, so it is only the time the list needs to catch up.
    yaz("hareket_listede_ms", liste.toplam, 300);
    yaz("hareket_kayit_tutma_ms", std::max(kayit.enUzunTutma, liste.enUzunTutma), 50);
}
