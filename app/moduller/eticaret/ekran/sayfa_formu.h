// One fixed page of the web shop.
#pragma once

#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sunucu_kaydi.h"

class UzunMetinAlani;

class SayfaFormu : public FormPenceresi<QJsonObject> { // closes with the server's list
public:
    SayfaFormu(Kap &kap, const QJsonObject &sayfa, const QList<QJsonObject> &bilinenler); // empty for a new one

protected:
    bool dogrula() override;
    Gorev<Sonuc> kaydet() override;

private:
    SunucuKaydi kayit;
    MetinAlani *baslik;
    UzunMetinAlani *icerik;
    OnayKutusu *altMenude;
    OnayKutusu *yayinda;
};
