// What sold, to whom, and what it brought.
#pragma once

#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "satis_icerigi.h"

class SatisAnaliziEkrani : public Ekran {
public:
    explicit SatisAnaliziEkrani(const EkranBaglami &baglam);

private:
    struct Analiz {
        Donem donem;
        AnalizGrubu grup;
        QList<AnalizSatiri> satirlar;
    };

    void goster(const Analiz &yeni);
    void tabloKur();
    void ozetle();
    RaporIsi disaAktar() const;

    DonemSecici *donem;
    FiltreSecimi<AnalizGrubu> *grup;
    AramaKutusu *ara;
    OzetKarti *satisKarti;
    OzetKarti *karKarti;
    OzetKarti *enCokKarti;
    OzetKarti *sayiKarti;
    QBoxLayout *tabloYeri;
    SatisIcerigi *icerik;
    std::optional<Analiz> gelen;      // without its rows, which the table has
    std::optional<Analiz> gosterilen; // the same, as soon as a long list is in its place
    VeriTablosu<AnalizSatiri> *tablo = nullptr;
    Ondalik toplamSatis; // of the rows that the table shows
    double enCokSatis = 0;
};
