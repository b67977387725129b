// What every account owes or is owed in foreign money, what was booked for it, and what it is worth today.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "moduller/doviz/kurlar.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

struct DovizBakiyesi {
    QString id; // of account and currency
    QString cariKod;
    QString cariAdi;
    QString doviz;
    Ondalik bakiye; // what the account owes, in the currency
    Ondalik tl;     // booked for it, at the rates of those days
    std::optional<Ondalik> kur = {};
    std::optional<Ondalik> guncelTl = {};
    std::optional<Ondalik> fark = {}; // of the exchange
};

class DovizBakiyeleriEkrani : public Ekran {
public:
    explicit DovizBakiyeleriEkrani(const EkranBaglami &baglam);

private:
    void hesapla();

    VeriTablosu<DovizBakiyesi> *tablo;
    Rozet *toplam;
    const std::unique_ptr<IzlenenSorgu> bakiyeler;
};
