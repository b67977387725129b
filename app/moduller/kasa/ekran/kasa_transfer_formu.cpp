/*
 * Opens a form that moves money from one cash box to another. Both selectors follow the list of
 * boxes and show the balances. On saving, transferOnaylandi has to agree first; without that the
 * result is nullopt and the service isn't called. Then a single service call takes both boxes, so
 * neither side is written from here alone.
 */
#include "kasa_transfer_formu.h"

#include "kasa_formu.h"
#include "moduller/banka/ekran/ikinci_hareket.h"
#include "moduller/kasa/kasa_servisi.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/bilesenler/form.h"
#include "ortak/sorgu.h"

static QString bakiyeliAd(const Satir &kasa)
{
    // Both values go into one arg call, which replaces them in a single pass: a box name that
    // contains "%2" stays as it is.
    return QString("%1 (bakiye %2)").arg(kasa.metin("ad"), Bicim::tutar(Sorgu::tl(kasa["bakiye_k"])));
}

Gorev<std::optional<QString>> kasaTransferFormuAc(QWidget *kimden, Kap &kap)
{
    auto *kaynak = new SecimAlani<>("Kaynak Kasa (çıkış)", {}, {.zorunlu = true});
    auto *hedef = new SecimAlani<>("Hedef Kasa (giriş)", {}, {.zorunlu = true});
    auto *tutar = new TutarAlani("Tutar (TL)", {.zorunlu = true});
    auto *tarih = new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true});
    auto *aciklama = new MetinAlani("Açıklama", {.uzunluk = 100});
    for (auto *yer : {kaynak, hedef})
        kasalarSaglayici(kap).izle(
            yer, [yer](const Satirlar &kasalar) { yer->setSecenekler(aktifSecenekler(kasalar, {}, bakiyeliAd)); });

    // The captures live in the closure and not in the coroutine's frame, so the closure has to
    // stay alive until the save has finished.
    return formAc(kimden, {.baslik = "Kasa Transferi", .ikon = "kasa", .renk = kasaRengi},
                  new AlanIzgarasi(2, {kaynak, hedef, tutar, tarih, genisAlan(aciklama)}),
                  [=, &kap]() -> Gorev<std::optional<QString>> {
                      // Each end is a pair of kind and id, and here both are cash.
                      if (!co_await transferOnaylandi(tutar, kap, {"nakit", kaynak->deger()}, {"nakit", hedef->deger()},
                                                      tarih->deger(), *tutar->deger()))
                          co_return std::nullopt;
                      co_return co_await yaz(
                          tutar,
                          [=, &servis = kasaServisiSaglayici(kap)] {
                              return servis.transfer(kaynak->deger(), hedef->deger(), tarih->deger(), *tutar->deger(),
                                                     aciklama->deger().trimmed());
                          },
                          "Transfer kaydedildi.");
                  });
}
