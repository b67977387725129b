#pragma once

#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sunucu_kaydi.h"

class FormGorseli;

class BlogFormu : public FormPenceresi<QJsonObject> { // closes with the server's new list
public:
    BlogFormu(Kap &kap, const QJsonObject &yazi, const QList<QJsonObject> &bilinenler); // an empty one for a new post
    bool kaydedilmemis() const override;

protected:
    bool dogrula() override;
    Gorev<Sonuc> kaydet() override;

private:
    SunucuKaydi kayit;
    FormGorseli *kapak;
    MetinAlani *baslik;
    MetinAlani *ozet;
    TarihAlani *yayin;
    CokSatirAlani *icerik;
    OnayKutusu *yayinda;
};
