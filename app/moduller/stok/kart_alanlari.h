// The fields that the cards of goods and of services have in common.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/alanlar.h"

// One of the company's units. The card's own stays on offer when it has been deleted since.
class BirimAlani : public SecimAlani<> {
public:
    BirimAlani(Kap &kap, const QString &birim);
    void setDeger(const QString &birim);

private:
    void secenekleriVer();

    Deger<QStringList> &birimler;
};

// The VAT rate in whole percent. The card's own stays on offer when the law has changed since.
class KdvAlani : public SecimAlani<int> {
public:
    explicit KdvAlani(const QString &etiket, int oran = varsayilan);
    void setDeger(int oran);

    static constexpr int varsayilan = 20;
    static int oku(const QVariant &kdvOrani); // as a card stores it
};
