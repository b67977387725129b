// The orders that came in from the marketplaces. Each is a received order in the books, too.
#pragma once

#include "moduller/pazaryeri/pazaryeri_siparisi.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "pazaryeri_icerigi.h"

QString pzDurumAdi(const QString &durum);

class PazaryeriSiparisleriEkrani : public Ekran {
public:
    explicit PazaryeriSiparisleriEkrani(const EkranBaglami &baglam);

private:
    QList<Oge> eylemler();
    Gorev<YuklenenIcerik::Goster> oku();
    Gorev<> denemeMagazasiAra();
    Gorev<> siparisiAc(PazaryeriSiparisi siparis);
    void hazirlaniyor(const PazaryeriSiparisi &siparis);
    void faturala(const PazaryeriSiparisi &siparis);
    void linkGonder(const PazaryeriSiparisi &siparis);
    void denemeSiparisi(const QString &iptal = {}); // cancels the one of that number

    PazaryeriHesaplari &hesaplar;
    VeriTablosu<PazaryeriSiparisi> *tablo;
    PazaryeriIcerigi *icerik;
    bool denemeMagazasiVar = false;
    bool aciliyor = false;
};
