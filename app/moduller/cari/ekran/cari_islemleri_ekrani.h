// The newest collections and payments of all accounts, or the transfers between them.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class CariIslemleriEkrani : public Ekran {
public:
    enum Tur { tahsilatTediye, virmanlar };
    CariIslemleriEkrani(const EkranBaglami &baglam, Tur gosterilen);

protected:
    void showEvent(QShowEvent *) override { islemler->duraklat(false); }
    void hideEvent(QHideEvent *) override { islemler->duraklat(true); }

private:
    const std::unique_ptr<IzlenenSorgu> islemler;
};
