// The program without its window, on a device of its own.
//
//     DenemeServisi servis(klasor.path());
//     Cihaz cihaz(servis.adres());
//     cihaz.girisYap();
//     bekle(cihaz.yazici().islem(...));
#pragma once

#include "cekirdek/saglayicilar.h"
#include "deneme_servisi.h"

#include <QTemporaryDir>

class Cihaz {
public:
    explicit Cihaz(const QString &sunucuAdresi) : Cihaz(sunucuAdresi, QString()) {}
    Cihaz(const QString &sunucuAdresi, const QString &klasor); // what lies in the folder already is taken up

    // And waits for the company's books.
    void girisYap(const QString &eposta = DenemeServisi::ana, const QString &parola = DenemeServisi::parola);
    bool asamada(OturumAsamasi asama); // waits for it
    bool esitle();                     // a whole pass; false when it failed
    // Lets go what the service holds back. When it returns, the program has these answers, and the service has whatever
    // the program has sent.
    void yanitlariAl(DenemeServisi &servis);
    QStringList okunanlar(); // what the user has been told and not read; now he has
    void kapat() { icerik.reset(); }
    void yenidenBaslat();

    Kap &kap() { return *icerik; }
    YerelVeritabani &vt() { return veritabaniSaglayici(kap()); }
    ApiIstemci &api() { return apiSaglayici(kap()); }
    SenkronMotoru &motor() { return senkronSaglayici(kap()); }
    OturumYoneticisi &oturum() { return oturumSaglayici(kap()); }
    YerelYazici &yazici() { return yaziciSaglayici(kap()); }
    const OturumDurumu &durum() { return oturum().deger(); }
    QString klasor() const { return yol; }

private:
    void baslat();

    const QString sunucuAdresi;
    const QTemporaryDir gecici;
    const QString yol;
    const std::shared_ptr<QString> token; // the system's credential store
    std::unique_ptr<Kap> icerik;
};

// The tables whose rows differ between the device and the service, each with one example.
QStringList farklar(YerelVeritabani &vt, const DenemeServisi &servis, int sirket = 0);
