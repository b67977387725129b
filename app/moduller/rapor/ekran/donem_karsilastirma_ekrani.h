// The sales of now beside those of an earlier period, and two years month by month.
#pragma once

#include "moduller/rapor/karsilastirma.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "satis_icerigi.h"

class DonemKarsilastirmaEkrani : public Ekran {
public:
    explicit DonemKarsilastirmaEkrani(const EkranBaglami &baglam);

private:
    struct Sonuc {
        KarsilastirmaDonemleri donemler;
        AnalizGrubu grup;
        QList<KarsilastirmaSatiri> satirlar;
    };

    QWidget *aylikGrafik();
    void goster(const Sonuc &yeni);
    void tabloKur();
    void ozetle();
    RaporIsi disaAktar() const;

    FiltreSecimi<Karsilastirma> *tur;
    FiltreSecimi<AnalizGrubu> *grup;
    AramaKutusu *ara;
    OzetKarti *onceKarti;
    OzetKarti *simdiKarti;
    OzetKarti *satisKarti;
    OzetKarti *karKarti;
    QBoxLayout *tabloYeri;
    SatisIcerigi *icerik;
    RaporIcerigi *grafik;
    std::optional<Sonuc> gelen;      // without its rows, which the table has
    std::optional<Sonuc> gosterilen; // the same, as soon as a long list is in its place
    VeriTablosu<KarsilastirmaSatiri> *tablo = nullptr;
};
