#pragma once

#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sunucu_kaydi.h"

class KuponFormu : public FormPenceresi<QJsonObject> { // closes with the server's new list
public:
    KuponFormu(Kap &kap, const QJsonObject &kupon,
               const QList<QJsonObject> &bilinenler); // an empty one for a new coupon

protected:
    bool dogrula() override;
    Gorev<Sonuc> kaydet() override;

private:
    void turGoster();

    SunucuKaydi kayit;
    MetinAlani *kod;
    MetinAlani *aciklama;
    SecimAlani<> *tur;
    TutarAlani *deger;
    TutarAlani *enAz;
    MetinAlani *sinir;
    TarihAlani *baslangic;
    TarihAlani *bitis;
    OnayKutusu *kisiBasi;
    OnayKutusu *ucretsizKargo;
    OnayKutusu *aktif;
};
