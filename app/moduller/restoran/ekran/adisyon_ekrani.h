// What a table has ordered, and what it orders now. Opened over the shell by `ustSayfaAc`.
#pragma once

#include "hesap_al.h"
#include "moduller/restoran/adisyon_defteri.h"

#include <QTimer>

struct AdisyonYeri {
    QString masaId = {};     // null for a package order
    QString masaAdi = {};    // stands there as long as the table has no ticket
    QString adisyonId = {};  // of a package order
    bool hesap = false;      // the bill is taken as soon as the ticket is there
    bool garsonModu = false; // waiters take this device over by their PIN
};

class AdisyonSeridi;
class AracDugmesi;
class MasaToplami;
class QBoxLayout;
class SiparisListesi;
class UrunIzgarasi;
class YuklenenIcerik;

class AdisyonEkrani : public Ekran {
public:
    AdisyonEkrani(const EkranBaglami &baglam, const AdisyonYeri &yer);
    bool kaydedilmemis() const override { return !defter->yeniler().isEmpty(); }

    inline static std::chrono::milliseconds yoklamaArasi{5000};

protected:
    void resizeEvent(QResizeEvent *) override { duzenle(); }
    void keyPressEvent(QKeyEvent *e) override;

private:
    QWidget *urunSutunuKur();
    QWidget *panelKur();
    QWidget *altCubukKur();
    void duzenle(); // by the width
    void goster();
    bool mesgul() const { return defter->mesgul() || hesapta; }
    bool yetkili(const char *yetki) const;
    bool iptalYetkisi() const;
    QString altBaslik() const;

    Gorev<std::function<void()>> yukle(bool yoklama);
    void urunSecildi(const Satir &stok);
    Gorev<> yeniKalemiDuzenle(QString id);
    Gorev<bool> gonder();
    Gorev<bool> hepsiniGonder(); // also what is ordered while it goes out
    Gorev<bool> islem(AdisyonIslemi islem);
    Gorev<> cik();
    void kapat(); // without asking

    Gorev<> kalemIslemi(QString id);
    Gorev<> kalemiTasi(QJsonObject kalem);
    Gorev<> teslimEt();

    void islemlerMenusu();
    Gorev<> yazdir();
    Gorev<> musteriDuzenle();
    Gorev<> hesapIstendi();
    Gorev<> masaTasi();
    Gorev<> bosalt();
    Gorev<> hesabiBol();
    Gorev<> hesabiAl(std::optional<HesapSecimi> secim);

    const AdisyonYeri yer;
    const std::shared_ptr<AdisyonDefteri> defter;
    bool hesapBasladi = false;
    bool hesapta = false;        // the till has the bill
    bool tasiniyor = false;      // the page closes when the table has moved
    bool siparisGorunur = false; // in the place of the products, where there is no room for both
    QTimer yoklama;

    AdisyonSeridi *serit;
    YuklenenIcerik *icerik;
    QWidget *govde;
    QWidget *kapaliBilgisi;
    UrunIzgarasi *urunler;
    QWidget *urunSutunu;
    QWidget *panel;
    MasaToplami *toplam;
    SiparisListesi *liste;
    QWidget *panelDugmeleri;
    AracDugmesi *gonderDugmesi;
    AracDugmesi *hesapDugmesi;
    QWidget *altCubuk;
    AracDugmesi *gecis;
    AracDugmesi *altGonder;
};
