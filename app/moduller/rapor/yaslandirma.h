// What is open between the company and its accounts in lira, by how long it is overdue. Payments close the oldest dues
// first, whenever they were made.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "temel/ondalik.h"

#include <QDate>

struct YaslandirmaSatiri {
    static constexpr int dilimSayisi = 5;
    static const QString dilimAdlari[dilimSayisi]; // not due yet, up to 30, 60 and 90 days, longer

    QString id;
    QString kod;
    QString ad;
    std::array<Ondalik, dilimSayisi> dilimler = {};

    Ondalik geciken() const { return dilimler[1] + dilimler[2] + dilimler[3] + dilimler[4]; }
    Ondalik acik() const { return dilimler[0] + geciken(); }
};

// As it stood at the end of that day: what the accounts owe, or what they are owed. The most overdue comes first.
QList<YaslandirmaSatiri> yaslandir(VtDosyasi &d, const QString &sirketId, QDate gun, bool alacaklar);
