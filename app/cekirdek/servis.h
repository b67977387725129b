// What the rules of every module are made of: one subject each, and nothing else writes its tables. A service has all
// that a write takes, and no state of its own:
//
//     class HizmetServisi : public Servis {
//     public:
//         using Servis::Servis;
//         Gorev<> sil(Satir hizmet);
//     };
//     inline HizmetServisi &hizmetServisiSaglayici(Kap &kap) { return servis<HizmetServisi>(kap); }
#pragma once

#include "saglayicilar.h"

class Servis : public QObject {
public:
    explicit Servis(Kap &kap)
        : veritabani(veritabaniSaglayici(kap))
        , yazici(yaziciSaglayici(kap))
        , numara(numaraSaglayici(kap))
    {
    }

protected:
    YerelVeritabani &veritabani;
    YerelYazici &yazici;
    NumaraServisi &numara;
};

template <class S> S &servis(Kap &kap)
{
    return kap.tek<servis<S>>([&] { return std::make_unique<S>(kap); });
}
