// The rules of services that are sold or bought beside goods. Nothing else writes them.
#pragma once

#include "cekirdek/servis.h"

class HizmetServisi : public Servis {
public:
    using Servis::Servis;

    // A new one, or the changes of an existing one: of that only the fields that the user changed since it was opened,
    // so that what another device has changed meanwhile stays. Gives the id.
    Gorev<QString> kaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> sil(Satir hizmet); // only one that no document holds
};

inline HizmetServisi &hizmetServisiSaglayici(Kap &kap) { return servis<HizmetServisi>(kap); }
