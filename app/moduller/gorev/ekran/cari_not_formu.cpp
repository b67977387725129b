/*
 * Takes down a talk with an account and hands it to the task service. The coroutine asks for the
 * right first, builds the fields only once that is granted, then waits for the form and passes its
 * result on. A refused right ends it with an empty result before any widget exists.
 */
#include "cari_not_formu.h"

#include "gorev_gorunumu.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"

Gorev<std::optional<QString>> cariNotFormuAc(QWidget *kimden, Kap &kap)
{
    if (!yetkiIste(kimden, kap, "gorev.not"))
        co_return std::nullopt;
    auto *cari = new CariAlani("Cari", kap);
    auto *tur = new SecimAlani<>("Görüşme türü", gorusmeTurleri, {.deger = "telefon"});
    auto *tarih = new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true});
    auto *metin = new CokSatirAlani("Not", {.zorunlu = true, .uzunluk = 1000, .satir = 3, .enCokSatir = 10});
    co_return co_await formAc(kimden,
                              {.baslik = "Görüşme Notu", .ikon = "gorev", .renk = gorevModulRengi, .genislik = 560},
                              new AlanIzgarasi(2, {genisAlan(cari), tur, tarih, genisAlan(metin)}),
                              [=, &servis = gorevServisiSaglayici(kap)] {
                                  // The form asks for a day only, so the clock at the moment of
                                  // saving completes it: a note dated yesterday and saved at 15:10
                                  // is stored as yesterday, 15:10.
                                  const QDateTime an(tarih->deger(), QTime::currentTime());
                                  // The fields are read here and their values captured by copy, so
                                  // the write works on what stood in the form when it was sent.
                                  // The service is held by reference and must outlive the form.
                                  return yaz(
                                      cari,
                                      [=, &servis, cariId = cari->id(), yazilan = metin->deger(), turu = tur->deger()] {
                                          return servis.notKaydet(cariId, yazilan, an, turu);
                                      },
                                      "Not kaydedildi.");
                              });
}
