// All live cards of a kind in memory, in the order of their names, with the figures that are summed from their
// movements. They are read once; after a change only the cards that it has touched are read again.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/veritabani/baglanti.h"

#include <QTimer>

class KayitListesi : public Deger<Satirlar> {
public:
    using Idler = std::optional<QStringList>; // none: all of the company
    struct Tanim {
        std::function<Satirlar(VtDosyasi &, const QString &sirketId, const Idler &)> oku; // rows begin with their id
        QString (*ad)(const Satir &);         // the name that the cards are listed by
        QByteArray tablo;                     // theirs, and below in SQL the order of these names
        QByteArray sira;
        QSet<QString> Degisenler::*dokunulan; // which ids of a change concern it
    };
    KayitListesi(Baglanti &baglanti, Deger<QString> &sirketId, Tanim tanim);
    ~KayitListesi() override;

    // Enough rows to fill a screen, read beside the whole list, which takes several times as long. Until that is there,
    // `degisti` also tells of changes to its cards.
    QFuture<Satirlar> ilkSatirlar() const;

    bool guncel() const { return !calisiyor && !hepsiBekliyor && bekleyenler.isEmpty(); } // no change is on its way

private:
    static constexpr int aralik = 200; // ms between the starts of two reads

    static Satirlar tumunuOku(VtDosyasi &d, const QString &sirketId, const Tanim &tanim);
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
    // Set when nobody waits for the present read any more.
    std::shared_ptr<std::atomic_bool> vazgecildi = std::make_shared<std::atomic_bool>(false);
};
