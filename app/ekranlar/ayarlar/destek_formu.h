// A talk with support: what was written so far, and the next message.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/tek_gonderim.h"

class DestekFormu : public FormPenceresi<> {
public:
    DestekFormu(Kap &kap, int no); // 0 for a new talk

protected:
    Gorev<Sonuc> kaydet() override;

private:
    Gorev<> oku();

    Kap &kap;
    const int no;
    MetinAlani *konu = nullptr; // of a new one
    CokSatirAlani *mesaj;
    QBoxLayout *mesajlar;
    qsizetype okunan = 0; // messages that were there when the window opened
    TekGonderim gonderim;
};
