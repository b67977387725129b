// Brings a sale of the till into the books. Nothing here belongs to the screen: what has begun ends without it.
#pragma once

#include "cekirdek/servis.h"
#include "moduller/fatura/fatura_taslagi.h"

class HizliSatisServisi : public Servis {
public:
    explicit HizliSatisServisi(Kap &kap) : Servis(kap), kap(kap) {}

    using Birlikte = std::function<Gorev<>(QString belgeId)>; // part of the same write

    // Never waits for the server: without a number on the device the document gets a draft number.
    Gorev<QString> kaydet(FaturaTaslagi taslak, Birlikte birlikte = {});
    // Fails with whatever saving would fail with. A printed receipt can't be taken back.
    Gorev<> denetle(FaturaTaslagi taslak);
    void numaralariHazirla(); // for the next sales, in the background

private:
    Kap &kap;
};

inline HizliSatisServisi &hizliSatisServisiSaglayici(Kap &kap) { return servis<HizliSatisServisi>(kap); }
