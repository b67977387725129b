// A talk with support: what was written so far, and the next message.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/tek_gonderim.h"

class DestekFormu : public FormPenceresi<> {
public:
    DestekFormu(Kap &kap, int no, int sonNo); // 0 for a new talk; and the newest one that is known

protected:
    Gorev<Sonuc> kaydet() override;

private:
    Gorev<> oku();

    Kap &kap;
    const int no;
    const int sonNo;
    MetinAlani *konu = nullptr; // of a new one
    CokSatirAlani *mesaj;
    QBoxLayout *mesajlar;
    std::optional<qsizetype> okunan; // messages that were there before anything was sent
    TekGonderim gonderim{"İnternet bağlantısı gerekli."};
};
