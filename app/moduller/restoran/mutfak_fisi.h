// What the kitchen reads on one ticket, out of the answer with which the service hands it over.
#pragma once

#include "ortak/baski.h"

#include <QJsonObject>

struct MutfakFisi {
    explicit MutfakFisi(const QJsonObject &alinan);

    struct Kalem {
        QString urun; // "2 x Ayran"
        QString notu;
    };
    bool iptal;  // takes an order back
    bool dar;    // for paper of 58 mm in place of 80
    bool turkce; // whether a network printer knows Turkish letters
    QString istasyon;
    QString masa;
    QString salon;
    QString kimNeZaman;
    QString sebep;
    QList<Kalem> kalemler;
};

// The bytes for a network printer, which draws its letters itself.
QByteArray escposFisi(const MutfakFisi &fis);

// The page for a printer of the computer. It is measured while it is made, so this is a call for the background.
BaskiBelgesi mutfakFisiPdf(const MutfakFisi &fis);
