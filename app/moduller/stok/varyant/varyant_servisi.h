// The rules of products in several kinds: the only writer of `stok_modelleri`, and the maker of their stock cards. From
// then on such a card is like any other.
#pragma once

#include "cekirdek/servis.h"
#include "ortak/sirket.h"
#include "temel/ondalik.h"
#include "varyant.h"

struct YeniVaryant { // a card to make
    QStringList degerler = {};
    bool secili = true;
    QString barkod = {};
    std::optional<Ondalik> fiyat = {}; // in place of the common sales price
};

// What the form holds. Apart from the first four, all of it is for the new cards alone.
struct VaryantModeli {
    QString kod = {};
    QString ad = {};
    QString aciklama = {};
    QList<Ozellik> ozellikler = {};

    QList<YeniVaryant> yeniler = {};
    QString birim = QStringLiteral("Adet");
    int kdvOrani = 20;
    std::optional<Ondalik> satisFiyati = {};
    bool satisKdvDahil = true;
    std::optional<Ondalik> alisFiyati = {}; // without VAT
};

class VaryantServisi : public Servis {
public:
    explicit VaryantServisi(Kap &kap) : Servis(kap), sirketId(sirketSaglayici(kap)) {}

    // Gives the model's id. Of an existing one, `acilan` is the row that the user saw: what he left alone stays as it
    // is now. Whatever has a card already gets no second one.
    Gorev<QString> kaydet(VaryantModeli model, Satir acilan = {});
    Gorev<> sil(Satir model); // only one without cards

    // Past this, neither a list nor a save is of use to anybody: three attributes of ten values make half of it.
    static constexpr int enCokVaryant = 2000;
    static QString cokVaryantMesaji(qint64 sayi);

private:
    Deger<QString> &sirketId;
};

inline VaryantServisi &varyantServisiSaglayici(Kap &kap) { return servis<VaryantServisi>(kap); }
