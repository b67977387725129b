// What is left of the meat at the end of a period: weighed card by card, and posted as a count.
#pragma once

#include "moduller/stok/sayim/sayim_satirlari.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/satir_girdileri.h"
#include "ortak/bilesenler/veri_tablosu.h"

class TutarKutusu;

class KesimTartimEkrani : public Ekran {
public:
    explicit KesimTartimEkrani(const EkranBaglami &baglam);
    bool kaydedilmemis() const override { return mesgul || !tartilanlar().isEmpty(); }

private:
    using Kilolar = SatirGirdileri<std::optional<Ondalik>>;

    QList<Sutun<Satir>> sutunlari() const;
    void depolariVer(const Satirlar &depolar);
    Gorev<> etleriBul();
    void stoklariOku();
    void listele();
    void satiraGec();
    void yazildi();
    void ozetle();
    QList<SayimSatiri> tartilanlar() const; // in the order of the list
    Gorev<> isle();

    const std::shared_ptr<Kilolar> kilolar = std::make_shared<Kilolar>();
    std::optional<QStringList> etler; // what counts as meat; none while it is being read
    std::unique_ptr<KayitListesi> stoklar;
    QString yazilan; // the card whose weight stands in the box
    bool mesgul = false;

    AracDugmesi *isleDugmesi;
    FiltreSecimi<> *depo;
    TutarKutusu *kutu;
    VeriTablosu<Satir> *tablo;
};
