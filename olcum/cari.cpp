// The account list, its search, and a save while it is open, on the large company.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

OLCUM(cari_listesi)
{
    BuyukDefter d;
    const auto &cariler = carilerSaglayici(d.kap);

    std::unique_ptr<Ekran> ekran;
    TabloGorunumu *tablo = nullptr;
    // Each call replaces the screen, so the table is looked up again; the pointer from an earlier
    // call is dangling by then. More than a thousand rows are awaited because the first rows come
    // before the rest.
    const auto ac = [&] {
        ekran = d.ekranAc("/cari");
        tablo = ekran->findChild<TabloGorunumu *>();
        olunca([&] { return tablo->satirSayisi() > 1000; });
        ekran->grab();
    };
    ac(); // reads the list
    yaz("cari_listesi_acilis_ms", enIyi(ac), 300);

    bool listelendi = false;
    // Connected to the table of the last opening, after the repeated ones are over.
    QObject::connect(tablo, &TabloGorunumu::listelendi, [&] { listelendi = true; });
    auto *ara = ekran->findChild<AramaKutusu *>();
    for (const char *aranan : {"g", "gü", "gül", "gül k", ""})
        yaz("cari_arama_tusu_ms", sureMs([&] {
                // Cleared before the text is set: a flag left from the previous key would end the
                // wait at once. The time of a key runs until the filtered table is painted; the
                // empty text at the end brings the whole list back.
                listelendi = false;
                ara->setText(aranan);
                olunca([&] { return listelendi; });
                ekran->grab();
            }),
            50);

    // A copy of the list as it was, to compare with after the save. Row 777 is looked up by its
    // place in both.
    const auto once = cariler.deger();
    const CariIslem islem{.cariId = once[777].metin("id"),
                          .yer = {"tahakkuk"},
                          .tarih = QDate::currentDate(),
                          .evrakNo = "1",
                          .tutar = 100};
    const auto g = cariServisiSaglayici(d.kap).islemKaydet(islem);
    const Sure kayit = olunca([&] { return g.bitti(); });
    // Starts when the save is through, so the two times don't overlap. The new credit of the
    // account shows that the list has been read again.
    const Sure liste = olunca([&] { return cariler.deger()[777].sayi("alacak_k") != once[777].sayi("alacak_k"); });
    yaz("cari_kayit_ms", kayit.toplam, 200);
    yaz("cari_liste_yenileme_ms", liste.toplam, 300);
    yaz("cari_arayuz_tutma_ms", std::max(kayit.enUzunTutma, liste.enUzunTutma), 50);

    for (const auto &[ad, rota] : {std::pair("cari_ekstre_ms", "/cari/ekstre?id=" + islem.cariId),
                                   std::pair("cari_hareketler_ms", QString("/cari/hareket"))}) {
        // The time reported below starts after the screen has been built and painted; it is the
        // wait for the first row.
        ekran = d.ekranAc(rota);
        const auto *tablo = ekran->findChild<TabloGorunumu *>();
        yaz(ad, olunca([&] { return tablo->satirSayisi() > 0; }).toplam, 300);
    }
}
