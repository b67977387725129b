// The rules of instalment sales. A plan is a schedule: it writes no account movement, since the debt comes from the
// invoice. Each instalment is collected as an ordinary collection of the account, which CariServisi also corrects and
// deletes, and moves `odenen` with it.
#pragma once

#include "cekirdek/servis.h"
#include "moduller/kasa/para_yeri.h"
#include "temel/ondalik.h"

#include <QDate>

class CariServisi;

struct TaksitPlani {
    QString cariId = {};
    QString belgeId = {}; // the invoice that it pays; empty for none
    QDate tarih = {};
    Ondalik toplam = {};
    Ondalik pesinat = {}; // collected elsewhere
    int taksitSayisi = 3;
    int ayAraligi = 1;
    QDate ilkVade = {};
    QString aciklama = {};
};

struct TaksitTahsilati {
    ParaYeri yer = {}; // a cash box or a bank account
    QDate tarih = {};
    Ondalik tutar = {};
};

class TaksitServisi : public Servis {
public:
    explicit TaksitServisi(Kap &kap);

    static QList<Ondalik> bol(const Ondalik &tutar, int n); // equal parts, but for the last one

    Gorev<QString> planOlustur(TaksitPlani plan); // gives its id
    Gorev<> planSil(Satir plan);                  // while nothing has been collected

    // `taksit` is the instalment as the user saw it. Refused when something has been collected of it meanwhile, so that
    // nobody collects the same money twice.
    Gorev<> tahsilEt(Satir taksit, TaksitTahsilati tahsilat);

private:
    CariServisi &cariler;
};

inline TaksitServisi &taksitServisiSaglayici(Kap &kap) { return servis<TaksitServisi>(kap); }
