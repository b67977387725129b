// The screen of the route "/": the dashboard, or for whoever may not see it the screen that they work with all day.
// When the rights lead elsewhere, it asks before unsaved work goes.
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

class AnaSayfa : public Ekran {
public:
    AnaSayfa(const EkranBaglami &baglam, const EkranKaydi &kayit);
    bool kaydedilmemis() const override { return ekran && ekran->kaydedilmemis(); }

private:
    Gorev<> goster(QString yol);

    const EkranKaydi &kayit;
    QString yol;
    Ekran *ekran = nullptr;
};
