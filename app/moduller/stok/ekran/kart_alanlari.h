// What the forms of the stock module have in common.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/alanlar.h"

// One of the company's units, behind `onceki`. The card's own stays on offer when it has been deleted since.
class BirimAlani : public SecimAlani<> {
public:
    BirimAlani(Kap &kap, const QString &etiket, const SecimBicimi<QString> &bicim,
               const Secenekler<QString> &onceki = {});
    void setDeger(const QString &birim);

private:
    void secenekleriVer();

    Deger<QStringList> &birimler;
    const Secenekler<QString> onceki;
};

// The VAT rate in whole percent. The card's own stays on offer when the law has changed since.
class KdvAlani : public SecimAlani<int> {
public:
    explicit KdvAlani(const QString &etiket, int oran = varsayilan);
    void setDeger(int oran);

    static constexpr int varsayilan = 20;
    static int oku(const QVariant &kdvOrani);                             // as a card stores it,
    QString saklanan() const { return QString::number(deger()) + ".00"; } // and back
};
