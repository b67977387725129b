// Brings a sale of the till into the books. Nothing here belongs to the screen: what has begun ends without it.
#pragma once

#include "cekirdek/servis.h"
#include "moduller/fatura/fatura_taslagi.h"
#include "moduller/yazar_kasa/yazar_kasa_takibi.h"
#include "pos_ayari.h"

struct OdemeSonucu {
    Ondalik nakit = {};
    Ondalik kart = {};
    Ondalik alinan = {}; // what was handed over; the rest of it is the change
    QString posId = {};
    bool yazdir = false;
    QJsonObject yazarKasa = {}; // that prints the receipt; empty for none
};

struct SatisSonucu {
    enum Son {
        satildi, // it is in the books
        olmadi,  // the register has printed nothing: the basket can be sold anew
        acik,    // nobody knows yet whether there is a receipt
        fisli,   // there is one, and the books don't have the sale yet
    };
    Son son = acik;
    QString belgeId = {};
};

class HizliSatisServisi : public Servis {
public:
    explicit HizliSatisServisi(Kap &kap) : Servis(kap), kap(kap) {}

    using Birlikte = std::function<Gorev<>(QString belgeId)>; // part of the same write

    // Sells the goods of `taslak`, by way of the cash register where one takes part: `kasadaBekle` hands it the sale
    // and gives its end. When this fails, nothing has happened.
    using KasadaBekle = std::function<Gorev<YazarKasaSonucu>(QJsonObject istek)>;
    Gorev<SatisSonucu> sat(FaturaTaslagi taslak, OdemeSonucu odeme, PosAyari ayar, KasadaBekle kasadaBekle,
                           Birlikte birlikte);

    // Never waits for the server: without a number on the device the document gets a draft number.
    Gorev<QString> kaydet(FaturaTaslagi taslak, Birlikte birlikte = {});
    // Fails with whatever saving would fail with. A printed receipt can't be taken back.
    Gorev<> denetle(FaturaTaslagi taslak);
    void numaralariHazirla(); // for the next sales, in the background

private:
    Kap &kap;
};

inline HizliSatisServisi &hizliSatisServisiSaglayici(Kap &kap) { return servis<HizliSatisServisi>(kap); }
