// The fields for the province and the district of an address, the second offering what lies in the first:
//
//     govdeVer(new AlanIzgarasi(2, {alanlar.bagla("il", konum.il), alanlar.bagla("ilce", konum.ilce)}));
#pragma once

#include "ortak/bilesenler/alanlar.h"

#include "cekirdek/kap.h"

class KonumSecimi : public QObject {
public:
    KonumSecimi(Kap &kap, const Satir &kayit); // of which `il` and `ilce` are shown at first

    // From elsewhere than the user. Names are taken as the lists write them, whatever their letters.
    void ver(const QString &yeniIl, const QString &yeniIlce);

    SecimAlani<> *const il;
    SecimAlani<> *const ilce;

private:
    void illeriGoster();
    void ilSecildi();
    void ilceleriGoster(const QStringList &ilceler);

    Kap &kap;
    QString bekleyenIlce; // to be found among the districts once they are there
    std::unique_ptr<QObject> ilceBaglami;
};
