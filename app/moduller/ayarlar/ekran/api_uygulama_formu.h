// What a program may do with the company's data. A new one gets its keys here.
#pragma once

#include "cekirdek/kap.h"
#include "kod_secimi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/json_listesi.h"

class ApiUygulamaFormu : public FormPenceresi<QJsonObject> { // closes with the service's answer
public:
    // `hesap` is what the service says of all applications; `uygulama` is empty for a new one.
    ApiUygulamaFormu(Kap &kap, const QJsonObject &hesap, const QJsonObject &uygulama);

protected:
    bool dogrula() override;
    Gorev<Sonuc> kaydet() override;

private:
    QJsonObject veri() const;

    Kap &kap;
    const QJsonObject hesap;
    const QJsonObject uygulama;
    MetinAlani *ad;
    OnayKutusu *test = nullptr; // these two of a new one
    SecimAlani<> *sirket = nullptr;
    KodSecimi *kapsamlar;
    TekGonderim gonderim;
};
