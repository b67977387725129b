#include "depo_secimi.h"

#include "moduller/depo/depolar.h"

Secenekler<QString> depoSecenekleri(Satirlar depolar, const QString &secili)
{
    depolar.removeIf([&](const Satir &d) { return !d.bayrak("aktif") && d.metin("id") != secili; });
    return secenekHaritasi(depolar, [](const Satir &d) { return d.metin("ad"); });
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
