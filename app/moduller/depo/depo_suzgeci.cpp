/*
 * Builds the filter over the live list of warehouses: a fixed first choice with an empty id, then
 * the warehouses, set anew whenever the list changes.
 */
#include "depo_suzgeci.h"

#include "moduller/ortak/veri.h"

FiltreSecimi<> *depoSuzgeci(Kap &kap, int genislik)
{
    const Secenekler<QString> hepsi{{"", "Tüm depolar"}};
    auto *suzgec = new FiltreSecimi<>(hepsi, genislik);
    depolarSaglayici(kap).izle(suzgec, [=](const Satirlar &depolar) {
        suzgec->setSecenekler(hepsi + secenekHaritasi(depolar, [](const Satir &d) { return d.metin("ad"); }));
    });
    return suzgec;
}
