// Takes the e-documents of a former provider into the service's archive.
#pragma once

#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

struct EskiBelgeYuklemesi {
    QString id; // its number in the service's queue
    QString zaman;
    QString durum;
    QString aciklama;
};

class EskiBelgeEkrani : public Ekran {
public:
    explicit EskiBelgeEkrani(const EkranBaglami &baglam);

private:
    QString tur() const { return turler->secilen() ? "earsiv" : "efatura"; }
    void kuyruguAl(const QJsonObject &yanit);
    Gorev<> yukle();

    DilimliSecim *turler;
    AracDugmesi *yukleDugmesi;
    SunucuIcerigi *kuyruk;
    VeriTablosu<EskiBelgeYuklemesi> *tablo;
};
