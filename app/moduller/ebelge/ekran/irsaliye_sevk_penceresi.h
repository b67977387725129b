// Who carries the goods of a dispatch note, which the tax authority wants to know; sends it with that.
#pragma once

#include "cekirdek/kap.h"
#include "moduller/ebelge/ebelge_servisi.h"
#include "ortak/bilesenler/form.h"

class IrsaliyeSevkPenceresi : public FormPenceresi<> {
public:
    IrsaliyeSevkPenceresi(Kap &kap, const GorulenBelge &irsaliye);

private:
    using Alanlar = QList<std::pair<QString, MetinAlani *>>; // by their names in the request

    void tasiyanGoster(int secilen);
    Gorev<bool> kaydet() override;

    Kap &kap;
    const GorulenBelge irsaliye;
    const Alanlar tasiyanlar[2]; // the company's own vehicle, a carrier
    int tasiyan = 0;
};
