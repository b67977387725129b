// Labels for shelves and goods: how many of each card, how large, and what stands on them.
#pragma once

#include "moduller/yazdirma/yazdirma_sablonu.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/satir_girdileri.h"
#include "ortak/bilesenler/veri_tablosu.h"

using EtiketAdetleri = SatirGirdileri<int>; // how many labels are wanted, by card

class EtiketEkrani : public Ekran {
public:
    explicit EtiketEkrani(const EkranBaglami &baglam);

protected:
    void keyPressEvent(QKeyEvent *e) override;

private:
    QList<Sutun<Satir>> sutunlari();
    Gorev<> sablonuAl();
    void adetVer(const Satir &stok, int adet);
    void toplamiGoster();
    Gorev<> bas();

    const std::shared_ptr<EtiketAdetleri> adetler = std::make_shared<EtiketAdetleri>();
    std::optional<YazdirmaSablonu> sablon; // what is chosen here is for these labels alone, and not stored

    AracDugmesi *basDugmesi;
    AracDugmesi *temizle;
    FiltreSecimi<> *boyut;
    QList<std::pair<QString, FiltreDugmesi *>> basilanlar; // what stands on a label, by the template's key
    VeriTablosu<Satir> *tablo;
};
