// The two shells, and what a screen and the parts on it know of the one around them.
#pragma once

#include "cekirdek/kap.h"

#include <QSizeF>
#include <QWidget>

// Each shell builds its own screens and tells them what it is; a built screen never changes its kind.
enum class KabukTuru { Masaustu, Mobil };

bool telefonDuzeni(QSizeF pencere);    // windows under 720 pixels get the phone shell
bool kompaktMi(const QWidget *icinde); // its window is under 1100 pixels wide

// Marks the outermost widget of a shell, a page or a dialog; everything inside can then ask for the kind.
void kabukTuruVer(QWidget *kok, KabukTuru tur);
KabukTuru kabukTuru(const QWidget *icinde); // the desktop where nothing is marked

struct EkranBaglami {
    Kap &kap;
    KabukTuru kabuk;
    QString rota; // that opened the screen, with its query
};

// Every screen is one. Its constructor reads from top to bottom as the screen does.
class Ekran : public QWidget {
public:
    explicit Ekran(const EkranBaglami &baglam) : kap(baglam.kap), kabuk(baglam.kabuk), rota(baglam.rota)
    {
        kabukTuruVer(this, kabuk);
    }

    // Closing it now would lose the user's work. Whoever closes a screen asks, and asks the user once.
    virtual bool kaydedilmemis() const { return false; }

    Kap &kap;
    const KabukTuru kabuk;
    const QString rota;
};
