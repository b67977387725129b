// Who did what, on which device: what the service keeps of every change that reached it.
#pragma once

#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/rapor_sayfasi.h"
#include "ortak/bilesenler/sunucu_icerigi.h"

struct GecmisKaydi {
    QString id;
    QString zaman; // as the service writes it
    QString kullanici;
    QString cihaz;
    QString islem; // what was done, or which kinds of records were touched
    QString arama;
    qint64 sayi = 0; // of the records
};

class IslemGecmisiEkrani : public Ekran {
public:
    explicit IslemGecmisiEkrani(const EkranBaglami &baglam);

private:
    struct Soru {
        Donem donem;
        QString kullaniciId;
        QString kullanici;
        int sayfa = 1; // the last one
    };

    Soru soru() const; // as the filters stand
    void sayfaIste(int sayfa);
    void goster(const Soru &sorulan, const QJsonObject &yanit);
    void altBilgiVer();
    RaporIsi disaAktar() const;

    DonemSecici *donem;
    FiltreSecimi<> *kullanici;
    VeriTablosu<GecmisKaydi> *tablo;
    AracDugmesi *devami;
    SunucuIcerigi *icerik;
    Soru sorulan;
    Soru gosterilen;
    QList<GecmisKaydi> kayitlar;
    bool devamiVar = false;
};
