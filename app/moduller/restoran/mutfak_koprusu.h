// A device can print for others: what only its own printers reach, and what didn't come out elsewhere. Its value says
// whether this one does. It belongs to the program, not to a screen, and is kept on the device.
#pragma once

#include "cekirdek/saglayicilar.h"

class MutfakKoprusu : public Deger<bool> {
public:
    explicit MutfakKoprusu(Kap &kap);

    void degistir(bool acik);

    inline static std::chrono::milliseconds ara{4000}; // between two questions; a test has less

private:
    Gorev<> baslat();
    void ac();
    Gorev<> tur();

    Kap &kap;
    QString kimin; // of which user and company; null while nobody works here
    QTimer saat;
    bool soruyor = false;
};
MutfakKoprusu &mutfakKoprusuSaglayici(Kap &kap);
