// The menu that guests open with their telephones: what it shows, and the codes that lead there.
#pragma once

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/sunucu_icerigi.h"

class RenkPaleti;

class QrMenuEkrani : public Ekran {
public:
    explicit QrMenuEkrani(const EkranBaglami &baglam);
    bool kaydedilmemis() const override { return icerik->yuklendi() && ayarlar() != alinan; }

protected:
    void resizeEvent(QResizeEvent *) override;

private:
    QWidget *ayarKarti();
    QWidget *baglantiKarti();
    void gruplariGoster();

    QJsonObject ayarlar() const; // as they stand on the screen
    void goster(const QJsonObject &yeni);
    void baglantiyiGoster(const QJsonObject &yeni);
    void mesgulYap(bool m);
    Gorev<> kaydet();
    Gorev<> adresYenile();
    Gorev<bool> adresBilinir();
    Gorev<> afisYazdir();
    Gorev<> masalariYazdir();
    Gorev<> kopyala();
    Gorev<> menuyuAc();

    Deger<Satirlar> &stokGruplari;
    OnayKutusu *yayinda;
    MetinAlani *baslik;
    CokSatirAlani *aciklama;
    RenkPaleti *renk;
    OnayKutusu *gorselli;
    OnayKutusu *tumGruplar;
    QWidget *grupYeri;
    Akis *gruplar;
    QStringList secilenGruplar;
    AracDugmesi *kaydetDugmesi;

    QWidget *kod;
    Rozet *kapali;
    Yazi *adresYazisi;
    AracDugmesi *adresDugmesi;
    QBoxLayout *kartlar;
    QWidget *baglanti;
    SunucuIcerigi *icerik;

    QJsonObject alinan;     // the settings as they were last filled
    QJsonObject sunucudaki; // from which they were
    QString adres;
    bool adresBelirsiz = false; // it may have been renewed: no answer came
    bool mesgul = false;
};
