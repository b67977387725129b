// The open tabs of the desktop shell. The first one is the home page and never closes.
//
// The list knows nothing of screens: whoever closes a tab has asked about unsaved work before.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"

struct Sekme {
    int no; // stays the same when the route changes, so the screen stays too
    QString rota;
    QString ad;

    bool operator==(const Sekme &) const = default;
};

struct SekmeDurumu {
    QList<Sekme> sekmeler;
    int aktif = 0;

    const Sekme &aktifSekme() const { return sekmeler[aktif]; }
    bool operator==(const SekmeDurumu &) const = default;
};

class SekmeYoneticisi : public Deger<SekmeDurumu> {
public:
    SekmeYoneticisi();

    void ac(const QString &rota, const QString &ad); // an open tab of the same route keeps its title
    void kapat(int sira);
    void degistir(int no, const QString &yeniRota, const QString &ad);
    void sec(int sira);
    void hepsiniKapat();

private:
    int sonNo = 0;
};

SekmeYoneticisi &sekmeSaglayici(Kap &kap);
