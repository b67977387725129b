#include "tl_yeri_alanlari.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "moduller/kasa/kasalar.h"

static SecimAlani<> *tlYeriAlani(const char *etiket, Deger<Satirlar> &yerler, QString (*ad)(const Satir &))
{
    auto *alan = new SecimAlani<>(etiket, {}, {.zorunlu = true});
    yerler.izle(alan, [=](Satirlar hepsi) {
        hepsi.removeIf([](const Satir &y) { return !y.bayrak("aktif") || y.metin("doviz_kod") != "TRY"; });
        alan->setSecenekler(secenekHaritasi(hepsi, ad));
    });
    return alan;
}

SecimAlani<> *tlKasaAlani(Kap &kap)
{
    return tlYeriAlani("Kasa", kasalarSaglayici(kap), [](const Satir &k) { return k.metin("ad"); });
}

SecimAlani<> *tlHesapAlani(Kap &kap) { return tlYeriAlani("Banka hesabı", bankaHesaplariSaglayici(kap), hesapAdi); }
