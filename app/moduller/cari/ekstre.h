// The statement of one account over a period: what it carried over, its movements with the balance after each, totals.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"

#include <QDate>

struct EkstreSorusu {
    QString cariId;
    QDate ilk;
    QDate son;                   // both days belong to the period
    QString islemTuru = {};      // empty for all; otherwise the carried-over balance counts this type alone, too
    bool belgeSatirlari = false; // with the lines of documents below their movements
};

struct EkstreSatiri {
    QString id;
    Satir hareket = {};       // with `borc_k` and `alacak_k` in kuruş, and the `belge_tur` of its document
    qint64 bakiye = 0;        // after it, in kuruş
    QString belgeSatiri = {}; // a line of the document above; it has no movement of its own

    bool operator==(const EkstreSatiri &) const = default;
};

struct Ekstre {
    QList<EkstreSatiri> satirlar;
    int hareketSayisi = 0;
    qint64 devir = 0; // in kuruş, like the rest
    qint64 borc = 0;
    qint64 alacak = 0;

    qint64 sonBakiye() const { return devir + borc - alacak; }
    bool operator==(const Ekstre &) const = default;
};

QString islemAdi(const EkstreSatiri &satir); // the document's kind, else that of the movement

Ekstre ekstreOku(VtDosyasi &d, const EkstreSorusu &soru);
