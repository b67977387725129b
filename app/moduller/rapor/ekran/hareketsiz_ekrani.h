// Goods that lie unsold, and customers who have stopped buying.
#pragma once

#include "moduller/rapor/hareketsiz.h"
#include "ortak/bilesenler/rapor_sayfasi.h"
#include "ortak/bilesenler/veri_tablosu.h"

class HareketsizEkrani : public Ekran {
public:
    explicit HareketsizEkrani(const EkranBaglami &baglam);

private:
    // Both lists are of one day limit; only the one that is asked for is read.
    struct Sonuc {
        int gun;
        QDate bugun;
        std::optional<QList<HareketsizUrun>> urunler;
        QList<KayipMusteri> musteriler;
    };

    void goster(const Sonuc &yeni);
    void urunTablosu();
    void musteriTablosu();
    void ozetle();
    void kartlariVer(const QList<Ozet> &yeni);
    RaporIsi disaAktar() const;

    FiltreSecimi<bool> *musteriler;
    FiltreSecimi<int> *gun;
    AramaKutusu *ara;
    QList<OzetKarti *> kartlar;
    QBoxLayout *tabloYeri;
    RaporIcerigi *icerik;
    QTimer tazeleme;
    int gelenGun = 0;
    int gosterilenGun = 0; // the same, as soon as a long list is in its place
    QDate bugun;           // when it was read
    VeriTablosu<HareketsizUrun> *urunTablo = nullptr; // one of these two
    VeriTablosu<KayipMusteri> *musteriTablo = nullptr;
};
