/*
 * Makes the required fields that choose a cash box or a bank account in lira. Both go through
 * tlYeriAlani, which watches the given list and offers its TRY rows.
 */
#include "tl_yeri_alanlari.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "moduller/kasa/kasalar.h"

static SecimAlani<> *tlYeriAlani(const char *etiket, Deger<Satirlar> &yerler, QString (*ad)(const Satir &),
                                 const QString &ilk)
{
    auto *alan = new SecimAlani<>(etiket, {}, {.deger = ilk, .zorunlu = true});
    // The rows are taken by value because removeIf changes them; the watched list has to keep its
    // other currencies.
    yerler.izle(alan, [=](Satirlar hepsi) {
        hepsi.removeIf([](const Satir &y) { return y.metin("doviz_kod") != "TRY"; });
        alan->setSecenekler(aktifSecenekler(hepsi, ilk, ad));
    });
    return alan;
}

SecimAlani<> *tlKasaAlani(Kap &kap, const QString &ilk)
{
    return tlYeriAlani("Kasa", kasalarSaglayici(kap), [](const Satir &k) { return k.metin("ad"); }, ilk);
}

SecimAlani<> *tlHesapAlani(Kap &kap, const QString &ilk)
{
    // A record that names an account reads the full list, so that an account no longer in use can
    // still be shown.
    Deger<Satirlar> &hesaplar = ilk.isEmpty() ? bankaHesaplariSaglayici(kap) : bankaHesaplariTumSaglayici(kap);
    return tlYeriAlani("Banka hesabı", hesaplar, hesapAdi, ilk);
}
