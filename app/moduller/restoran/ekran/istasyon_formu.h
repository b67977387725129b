// One station: its printer, who prints for it, and what is made there.
#pragma once

#include "adli_kayitlar.h"

class KopruAlani;

class IstasyonFormu : public FormPenceresi<> {
public:
    // `liste` is the service's answer, which also names this device; `istasyon` is empty for a new one.
    IstasyonFormu(Kap &kap, const QJsonObject &liste, const QJsonObject &istasyon);

    bool kaydedilmemis() const override { return veri() != ilk; }

private:
    void gruplariGoster(const Satirlar &gruplar);
    Gorev<> yazicilariOku();
    void goster();
    QJsonObject veri() const;
    bool buCihaz() const { return !kopru.isEmpty() && kopru == cihazId; }
    Gorev<Sonuc> kaydet() override;

    Kap &kap;
    AdliKayit kayit;
    const QString cihazId;
    QString kopru;          // the device that prints for it
    QStringList gruplar;
    bool yazicilarVar = false;

    MetinAlani *ad;
    SecimAlani<> *tur;
    MetinAlani *ip;
    MetinAlani *port;
    SecimAlani<> *yazici;  // of this computer,
    MetinAlani *yaziciAdi; // or of another one
    KopruAlani *agKoprusu;
    KopruAlani *sistemKoprusu;
    SecimAlani<int> *kagit;
    OnayKutusu *turkce;
    OnayKutusu *ekran;
    OnayKutusu *varsayilan;
    Akis *grupYeri;
    Yazi *grupYok;
    QJsonObject ilk;
};
