/*
 * Builds two person choosers on the shared staff list, one for forms and one for filtering lists;
 * both watch that list and set their options from it.
 */
#include "personel_secimi.h"

#include "moduller/personel/personeller.h"

static QString adi(const Satir &personel) { return personel.metin("ad_soyad"); }

SecimAlani<> *personelAlani(Kap &kap, const QString &ilk)
{
    auto *alan = new SecimAlani<>("Personel", {}, {.deger = ilk, .zorunlu = true});
    personellerSaglayici(kap).izle(
        alan, [=](const Satirlar &personeller) { alan->setSecenekler(aktifSecenekler(personeller, ilk, adi)); });
    return alan;
}

FiltreSecimi<> *personelSuzgeci(Kap &kap)
{
    // The entry with the empty id goes in front again at each refill.
    const Secenekler<QString> hepsi{{"", "Tüm personel"}};
    auto *suzgec = new FiltreSecimi<>(hepsi, 220);
    suzgec->setAccessibleName("Personel");
    personellerSaglayici(kap).izle(
        suzgec, [=](const Satirlar &personeller) { suzgec->setSecenekler(hepsi + secenekHaritasi(personeller, adi)); });
    return suzgec;
}
