// All live cards of a kind in memory, with the figures that are summed from their movements. They are read once; after
// a change only the cards that it has touched are read again and put in their places.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/veritabani/baglanti.h"

#include <QTimer>

class KayitListesi : public Deger<Satirlar> {
public:
    struct Tanim {
        // Both take the company as ?1 and give `id` first, in one total order; the second takes a JSON list of ids as
        // ?2.
        QByteArray hepsi;
        QByteArray secilenler;
        std::function<bool(const Satir &, const Satir &)> once; // the same order
        QSet<QString> Degisenler::*dokunulan;                   // which ids of a change concern it
    };
    KayitListesi(Baglanti &baglanti, Deger<QString> &sirketId, Tanim tanim);

private:
    static constexpr int aralik = 200; // ms between the starts of two reads
    static Satirlar yerlestir(VtDosyasi &d, const Tanim &tanim, const QString &sirketId, Satirlar liste,
                              const QSet<QString> &idler);

    void bastan();
    void yurut();
    Gorev<> oku();

    Baglanti &baglanti;
    Deger<QString> &sirketId;
    const Tanim tanim;
    QTimer bekleme;
    QSet<QString> bekleyenler;
    bool hepsiBekliyor = true;
    bool calisiyor = false;
    int surum = 0; // rises with the company
};
