/*
 * Lets a user enter or correct one day's rates for a currency. `kurFormuAc` checks the permission,
 * fills the fields from the given row and hands the entries to `kaydet`. That runs the rule check,
 * the plausibility questions and the write in this order, and a refusal at either check ends it
 * before the write.
 */
#include "kur_formu.h"

#include "doviz_alanlari.h"
#include "doviz_kurlari_ekrani.h"
#include "moduller/doviz/kur_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"

static Gorev<bool> kaydet(QWidget *form, Kap &kap, GunlukKur kur)
{
    if (const QString neden = kur.kusur(bugunSaglayici(kap).deger()); !neden.isNull()) {
        bildir(form, neden, RozetTuru::uyari);
        co_return false;
    }
    // Measured against the day before: the day itself may hold the very mistake being corrected,
    // and 41.25 would then look wrong beside a stored 4125.
    const QDate onceki = kur.tarih.addDays(-1);
    // Both rates are held against the known selling rate, and a no to the first question skips the
    // second.
    if (!co_await kurOnaylandi(form, kap, kur.kod, onceki, kur.satis) ||
        !co_await kurOnaylandi(form, kap, kur.kod, onceki, kur.alis))
        co_return false;
    co_return co_await yaz(
        form, [=, &servis = kurServisiSaglayici(kap)] { return servis.kaydet(kur); }, "Kur kaydedildi.");
}

Gorev<> kurFormuAc(QWidget *kimden, Kap &kap, Satir kur)
{
    if (!yetkiIste(kimden, kap, kurYetkisi))
        co_return;

    // Invalid for a new entry, which then begins with today.
    const QDate gun = Bicim::tarihCoz(kur["tarih"]).date();
    auto *tarih = new TarihAlani("Tarih", {.deger = gun.isValid() ? gun : QDate::currentDate(), .zorunlu = true});
    auto *kod = new SecimAlani<>("Döviz", paraBirimleri.mid(1), // without the lira
                                 {.deger = kur.bos() ? "USD" : kur.metin("kod"), .zorunlu = true});
    const auto kurAlani = [&](const char *etiket, const char *sutun) {
        return new TutarAlani(etiket, {.deger = Bicim::ondalikCoz(kur[sutun]), .ondalik = 4, .zorunlu = true});
    };
    auto *alis = kurAlani("Alış kuru", "alis");
    auto *satis = kurAlani("Satış kuru", "satis");
    auto *bilgi = new Yazi("İnternet bağlantısı gerekir. Elle girilen kur, aynı gün için TCMB kurunun yerine geçer.",
                           yaziTipi(11.5), R::ikincil);

    co_await formAc(kimden, {.baslik = "Kur Gir / Düzelt", .ikon = "kur", .renk = dovizRengi, .genislik = 480},
                    new AlanIzgarasi(2, {tarih, kod, alis, satis, genisAlan(bilgi->sarili())}),
                    [=, &kap] {
                        return kaydet(tarih, kap, {tarih->deger(), kod->deger(), *alis->deger(), *satis->deger()});
                    });
}
