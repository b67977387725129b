// One box to tick for each of a list of codes. Chosen codes that have no box stay chosen, in the order of their choice.
#pragma once

#include "ortak/bilesenler/alanlar.h"

struct KodSecenegi {
    QString kod;
    QString ad;
    QString aciklama;
    bool acik = true; // can be ticked and unticked
};

class KodSecimi : public QWidget {
public:
    KodSecimi(const QList<KodSecenegi> &secenekler, const QStringList &ilk) : secili(ilk)
    {
        auto *l = sutun({}, 8);
        for (const KodSecenegi &s : secenekler) {
            auto *kutu = new OnayKutusu(s.ad, secili.contains(s.kod), s.aciklama);
            kutu->setEnabled(s.acik);
            l->addWidget(kutu);
            connect(kutu, &AlanCercevesi::degisti, this,
                    [this, kutu, kod = s.kod] { kutu->deger() ? void(secili << kod) : void(secili.removeOne(kod)); });
        }
        setLayout(l);
    }
    const QStringList &secilenler() const { return secili; }

private:
    QStringList secili;
};
