// The thin bar along the foot of the desktop shell: sync, company, period, user, exchange rates.
#pragma once

#include "cekirdek/senkron/senkron_motoru.h"
#include "kabuk_parcalari.h"
#include "ortak/bilesenler/kabuk_turu.h"

class DurumCubugu : public Serit {
public:
    explicit DurumCubugu(Kap &kap);

    struct Senkron {
        QColor nokta;
        QString metin;
    };
    static Senkron senkronMetni(const SenkronDurumu &durum);

protected:
    void resizeEvent(QResizeEvent *) override;

private:
    Senkron senkron;
    BoyaliDugme *senkronDugmesi;
    QWidget *ortadakiler; // company, period and user, where there is room
    QWidget *tuslar;
};
