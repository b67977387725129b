// What printed sheets have in common: the letterhead, the pages of a table with their footer, and lines to sign on.
#pragma once

#include "ortak/baski_tablosu.h"

namespace Sayfa {
inline constexpr QColor vurgu(0x1E, 0x3A, 0x8A);
inline constexpr QColor gri(0x61, 0x61, 0x61);
inline constexpr QColor kenar(0xBD, 0xBD, 0xBD);

struct Metin {
    QString metin;
    BaskiTipi tip;
    QColor renk = Qt::black;
};

// Logo and company on the left, on the right what document it is. Gives where it ends.
struct Antet {
    QImage logo = {};
    QSizeF logoKutusu = {};
    QList<Metin> firma = {};
    QList<Metin> belge = {}; // a line each
};
double antetCiz(Baski &baski, const Antet &antet);

// At the foot of every page: a note of any length, and the page's number.
class Altlik {
public:
    Altlik(Baski &baski, const BaskiTipi &tip, const QString &metin = {});
    void ciz(int sayfa, int sayfaSayisi) const;

    double ust;

private:
    Baski &baski;
    const BaskiTipi tip;
    QStringList satirlar;
};

// A table from `ust` on, over as many pages as it needs. What follows it stays in one piece and takes the last row
// along to a new page; `sonrasi` draws it from where it is told to, and gives where it ends.
void tabloyuBas(Baski &baski, BaskiTablosu &tablo, double ust, const Altlik &altlik,
                const std::function<double(double)> &sonrasi);

double imzalariCiz(Baski &baski, const QStringList &adlar, double cizgiEni, const BaskiTipi &tip, double ust);
} // namespace Sayfa
