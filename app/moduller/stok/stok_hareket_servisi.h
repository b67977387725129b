// The rules of stock movements that are entered by hand. Those that follow from a document, a count or a transfer are
// written with it.
#pragma once

#include "cekirdek/servis.h"
#include "temel/ondalik.h"

struct StokHareketi { // goods in or out, entered by hand
    QString stokId = {};
    QString depoId = {};
    QDate tarih = {};
    bool giris = true;
    Ondalik miktar = {};
    Ondalik birimFiyat = {}; // in the currency
    QString dovizKod = QStringLiteral("TRY");
    std::optional<Ondalik> kur = {};
    QString evrakNo = {}; // empty: the next number
    QString aciklama = {};
    QString ozelKod = {};
};
StokHareketi hareketOku(const Satir &hareket); // as it was entered

class StokHareketServisi : public Servis {
public:
    using Servis::Servis;

    // Of an existing movement only what differs from `acilan`, the row that the form was opened with. Gives the id.
    Gorev<QString> kaydet(StokHareketi hareket, Satir acilan = {});
    Gorev<> sil(Satir hareket);
};

inline StokHareketServisi &stokHareketServisiSaglayici(Kap &kap) { return servis<StokHareketServisi>(kap); }
