// One price of a stock card. A sales price carries a switch that says whether it includes VAT.
#pragma once

#include "moduller/stok/stok_servisi.h"
#include "ortak/bilesenler/alanlar.h"

class FiyatAlani : public TutarAlani {
public:
    FiyatAlani(const QString &etiket, const StokFiyati &yer);

    QString dovizKod() const { return kayitli.dovizKod; }
    // The prices that the card has. What the user has entered before they were there stays.
    void kayitliVer(const Satirlar &fiyatlar);
    std::optional<StokFiyati> degisen() const; // none while the price is as it is stored

private:
    StokFiyati kayitli;
    QAbstractButton *kdvDahil = nullptr;
};
