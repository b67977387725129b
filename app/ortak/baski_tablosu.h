// A table that flows over as many pages as it needs and repeats its header on each. Rows are asked for while they are
// laid out and drawn, so long tables take no memory; one that is higher than a page goes on on the next.
#pragma once

#include "baski.h"

class BaskiTablosu {
public:
    struct Sutun {
        QString baslik;
        double pay; // of the width
        bool saga = false;
    };
    struct Satir {
        QStringList hucreler;
        QColor zemin = {};
        bool kalin = false;
    };

    BaskiTablosu(Baski &baski, const QList<Sutun> &sutunlar, qsizetype satirSayisi,
                 std::function<Satir(qsizetype)> satir);

    int sayfala(double boy); // breaks the table into pages of this height and gives their number
    void ciz(int sayfa, double ust);

private:
    struct Konum {
        qsizetype satir = 0;
        qsizetype metinSatiri = 0; // within a row that began on an earlier page
    };
    using Hucreler = QList<QStringList>; // the lines of each cell

    QList<double> enUzunKelimeler() const;
    void genislikleriBul();
    Hucreler bol(const QStringList &hucreler, const BaskiTipi &tip) const;
    void satirCiz(const Hucreler &hucreler, qsizetype ilk, qsizetype sayi, const BaskiTipi &tip, const QColor &yazi,
                  const QColor &zemin, double ust) const;
    Konum sayfa(Konum bas, double ust, bool cizerek) const; // where the next page begins

    Baski &baski;
    const QList<Sutun> sutunlar;
    const qsizetype satirSayisi;
    const std::function<Satir(qsizetype)> satir;
    BaskiTipi duz;
    BaskiTipi kalin;
    QList<double> genislikler;
    Hucreler basliklar;
    qsizetype baslikSatiri = 1; // lines of the header
    double boy = 0;
    QList<Konum> sayfalar;
};
