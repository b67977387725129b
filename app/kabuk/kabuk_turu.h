// The two shells, and what a screen knows of the one around it.
#pragma once

#include "cekirdek/kap.h"

#include <QSizeF>
#include <QWidget>

// Each shell builds its own screens and tells them what it is; a built screen never changes its kind.
enum class KabukTuru { Masaustu, Mobil };

bool telefonDuzeni(QSizeF pencere);   // windows under 720 pixels get the phone shell
bool kompaktMi(const QWidget *icinde); // its window is under 1100 pixels wide

struct EkranBaglami {
    Kap &kap;
    KabukTuru kabuk;
    QString rota; // that opened the screen, with its query
};

// Every screen is one. Its constructor reads from top to bottom as the screen does.
class Ekran : public QWidget {
public:
    explicit Ekran(const EkranBaglami &baglam) : kap(baglam.kap), kabuk(baglam.kabuk), rota(baglam.rota) {}

    // Closing it now would lose the user's work. Whoever closes a screen asks, and asks the user once.
    virtual bool kaydedilmemis() const { return false; }

    Kap &kap;
    const KabukTuru kabuk;
    const QString rota;
};
