// How the company's e-documents look and whom they are mailed to. The service keeps these settings.
#pragma once

#include "cekirdek/api/api_istemci.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"

class EDonusumAyarlariEkrani : public Ekran {
public:
    explicit EDonusumAyarlariEkrani(const EkranBaglami &baglam);

private:
    QWidget *kartlar();
    void goster(const QJsonObject &yanit);
    void ayariGoster();
    Gorev<> epostaKaydet();
    Gorev<> logoYukle();
    Gorev<> logoKaydet(std::optional<QByteArray> logo, QString ad); // without one, the stored logo goes
    Gorev<> onizle();
    void mesgulYap(bool m);

    ApiIstemci &api;
    QJsonArray saglayicilar;
    QJsonObject ayar;
    QPointer<QWidget> odagiVeren; // while a change is made
    QPointer<QWidget> odagiAlan;

    SunucuIcerigi *icerik;
    Yazi *baglanti;
    Rozet *logoDurumu;
    Rozet *epostaDurumu;
    AracDugmesi *yukleDugmesi;
    AracDugmesi *kaldirDugmesi;
    OnayKutusu *eposta;
};
