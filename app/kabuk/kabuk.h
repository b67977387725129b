// What the two shells have in common.
#pragma once

#include "ortak/bilesenler/gezinme.h"

class Kabuk : public QWidget, public Gezinme {
    Q_OBJECT
public:
    Kabuk(Kap &kap, KabukTuru tur) : kap(kap), tur(tur) { kabukTuruVer(this, tur); }

    EkranBaglami baglam(const QString &rota) override { return {kap, tur, rota}; }

    // Keys that nothing in the shell has taken, also those that reached only the window.
    virtual bool tusla(const QKeyEvent *e) = 0;

    virtual QString gosterilenRota() const = 0; // of the screen in front

    Kap &kap;
    const KabukTuru tur;

signals:
    void gosterilenDegisti();

protected:
    void keyPressEvent(QKeyEvent *e) override { e->setAccepted(tusla(e)); }
};

// Gives the keyboard to the part of the page that had it last.
inline void odagiVer(QWidget *sayfa) { (sayfa->focusWidget() ? sayfa->focusWidget() : sayfa)->setFocus(); }
