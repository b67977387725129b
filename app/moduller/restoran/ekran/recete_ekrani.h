// The products that are made from others: what goes into them, what that costs, and what is left of their price.
#pragma once

#include "moduller/restoran/receteler.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/veri_tablosu.h"

class ReceteEkrani : public Ekran {
public:
    explicit ReceteEkrani(const EkranBaglami &baglam);

protected:
    void showEvent(QShowEvent *) override
    {
        if (eskidi)
            (void)listele();
    }

private:
    Gorev<> receteEkle();
    Gorev<std::optional<QString>> yeniRecete(Satir urun);
    Gorev<> ilkleriGoster();
    void degisti(); // the cards or the recipes
    Gorev<> listele();
    void bosGoster();

    QFuture<QList<ReceteliStok>> ilkler; // asked for before the long lists, which it would wait for
    KayitListesi &stoklar;
    Deger<Satirlar> &receteler;
    FiltreSecimi<> *suzgec;
    VeriTablosu<ReceteliStok> *tablo;
    int istek = 0;       // rises with every change
    bool eskidi = false; // since it was last worked out
    bool hazir = false;  // all rows are there
    qsizetype receteSayisi = 0;
};
