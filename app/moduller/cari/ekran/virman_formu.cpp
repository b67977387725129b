/*
 * Shows the form of a transfer and saves it through the account service. The callback given to
 * `formAc` asks `transferOnaylandi` first and then hands the fields, gathered into one `Virman`,
 * to `yaz`, whose optional id becomes the result of the form.
 */
#include "virman_formu.h"

#include "cari_sec.h"
#include "moduller/banka/ekran/ikinci_hareket.h"
#include "moduller/cari/cari_servisi.h"
#include "ortak/bilesenler/form.h"

Gorev<std::optional<QString>> virmanFormuAc(QWidget *kimden, Kap &kap)
{
    auto *borclu = new CariAlani("Borçlandırılacak Cari", kap, {}, Cariler::hepsi);
    auto *alacakli = new CariAlani("Alacaklandırılacak Cari", kap, {}, Cariler::hepsi);
    auto *tutar = new TutarAlani("Tutar (TL)", {.zorunlu = true});
    auto *tarih = new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true});
    auto *aciklama = new MetinAlani("Açıklama", {.uzunluk = 100});
    auto *govde = new AlanIzgarasi(2, {genisAlan(borclu), genisAlan(alacakli), tutar, tarih, genisAlan(aciklama)});

    // The fields are captured as pointers and `kap` by reference, so both have to outlive the
    // callback.
    return formAc(kimden, {.baslik = "Yeni Virman", .ikon = "cari", .genislik = 560}, govde,
                  [=, &kap]() -> Gorev<std::optional<QString>> {
                      if (!co_await transferOnaylandi(tutar, kap, {"", borclu->id()}, {"", alacakli->id()},
                                                      tarih->deger(), *tutar->deger()))
                          co_return std::nullopt;
                      // The `Virman` is built in the capture, so the write works on values read
                      // once here and not on the fields. The amount is dereferenced without a
                      // test: it has to be filled in by now.
                      co_return co_await yaz(
                          tutar,
                          [&servis = cariServisiSaglayici(kap),
                           virman = Virman{.borcluId = borclu->id(),
                                           .alacakliId = alacakli->id(),
                                           .tarih = tarih->deger(),
                                           .tutar = *tutar->deger(),
                                           .aciklama = aciklama->deger().trimmed()}] { return servis.virman(virman); },
                          "Virman kaydedildi.");
                  });
}
