/*
 * Turns the rows of warehouses into choices: for forms through aktifSecenekler(), for filters with
 * all rows behind an entry whose id is empty, kept up to date while the filter exists.
 */
#include "depo_secimi.h"

#include "moduller/depo/depolar.h"

Secenekler<QString> depoSecenekleri(const Satirlar &depolar, const QString &secili)
{
    return aktifSecenekler(depolar, secili, [](const Satir &d) { return d.metin("ad"); });
}

FiltreSecimi<> *depoSuzgeci(Kap &kap, int genislik)
{
    const Secenekler<QString> hepsi{{"", "Tüm depolar"}};
    auto *suzgec = new FiltreSecimi<>(hepsi, genislik);
    depolarSaglayici(kap).izle(suzgec, [=](const Satirlar &depolar) {
        suzgec->setSecenekler(hepsi + secenekHaritasi(depolar, [](const Satir &d) { return d.metin("ad"); }));
    });
    return suzgec;
}
