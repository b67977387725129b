// A stock card as one store on a marketplace offers it, or as it could.
#pragma once

#include "temel/ondalik.h"

#include <QJsonObject>

struct PazaryeriEslemesi {
    QString barkod;                        // by which the marketplace knows the product
    std::optional<Ondalik> ozelFiyat = {}; // in the place of the store's rule
    bool aktif = true;
    QVariant sonGonderim = {}; // null while the first one waits
    Ondalik sonStok = {};
    QString sonHata = {};
};

struct EslenenUrun {
    QString stokId;
    QString kod;
    QString ad;
    QString barkod; // the card's own
    Ondalik satilabilir;
    std::optional<Ondalik> fiyat; // with VAT
    std::optional<PazaryeriEslemesi> esleme;

    explicit EslenenUrun(const QJsonObject &urun = {});
};
