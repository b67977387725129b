// The backups that the service keeps of the account's data.
#pragma once

#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

// Size as text: MB with a decimal comma from 1 MB up, otherwise whole KB, rounded up.
QString yedekBoyu(qint64 bayt);

class BulutYedekEkrani : public Ekran {
public:
    explicit BulutYedekEkrani(const EkranBaglami &baglam);

private:
    void goster(const QJsonObject &yanit);
    Gorev<> yedekle();
    Gorev<> geriYuklemeTalebi(QJsonObject yedek);

    OzetKarti *sonKarti;
    OzetKarti *sonrakiKarti;
    OzetKarti *sayiKarti;
    QBoxLayout *uyariYeri;
    VeriTablosu<QJsonObject> *tablo;
    SunucuIcerigi *icerik;
    // True from the start of yedekle until its reload has ended.
    bool yedekleniyor = false;
};
