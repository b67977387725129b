// A store: the company's seller account on a marketplace.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sunucu_kaydi.h"

class MagazaFormu : public FormPenceresi<> {
public:
    // An empty store is a new one. `hesaplar` is what the service has said of all of them.
    MagazaFormu(Kap &kap, const QJsonObject &magaza, const QJsonObject &hesaplar);

protected:
    bool dogrula() override;
    Gorev<Sonuc> kaydet() override;

private:
    QLayout *baglantiAlanlari(const QJsonObject &magaza);
    QLayout *fiyatVeStok(const QJsonObject &magaza);
    QLayout *faturaAlanlari(const QJsonObject &magaza);
    void depolariGoster(const Satirlar &depolar);
    void yenile(); // for the chosen marketplace and price rule

    const QString kayitliDepo;
    SunucuKaydi kayit;

    SecimAlani<> *saglayici;
    MetinAlani *ad;
    MetinAlani *satici;
    MetinAlani *anahtar;
    MetinAlani *sifre;
    Yazi *yardim;
    QWidget *baglanti;
    Yazi *denemeNotu;
    SecimAlani<> *fiyatTipi;
    TutarAlani *fiyatDeger;
    TutarAlani *guvenlik;
    SecimAlani<> *depo;
    MetinAlani *kargoVkn;
    MetinAlani *kargoUnvan;
    OnayKutusu *aktif;
};
