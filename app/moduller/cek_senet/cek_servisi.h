// The rules of cheques and notes. Entering one credits the customer who gave it, or debits the supplier who got it;
// each change of state takes back what the state before had posted and posts its own, so that the books always say
// where the money is now. All amounts are in lira.
//
// Two devices may change the same paper before they hear of each other. The slips and postings of a change have ids
// that follow from the paper, so that the service takes only the first one.
#pragma once

#include "cek_turleri.h"
#include "cekirdek/servis.h"
#include "moduller/kasa/para_yeri.h"
#include "temel/ondalik.h"

#include <QDate>

struct CekGirisi {
    QString tur;
    QString cariId;
    QString evrakNo; // its own number, one of a kind among those of its type
    QDate tarih;
    QDate vade;
    Ondalik tutar;
    QString banka = {}; // these four of cheques
    QString sube = {};
    QString hesapNo = {};
    QString kesideci = {};
    QString borclu = {}; // these two of notes
    QString odemeYeri = {};
    QString aciklama = {};
};

struct CekDegisimi { // of a paper's state
    QString durum;
    QDate tarih = {};
    QString aciklama = {};
    QString hedefCariId = {}; // to whom it is endorsed
    ParaYeri yer = {};        // where the money comes in or goes out: a cash box or a bank account
};

class CekServisi : public Servis {
public:
    using Servis::Servis;

    Gorev<QString> giris(CekGirisi evrak); // gives the id
    // Refuses when the paper's state is no longer the one that it was listed with.
    Gorev<> durumDegistir(Satir evrak, CekDegisimi degisim);
    Gorev<> sil(Satir evrak); // only one whose state has never changed
};

inline CekServisi &cekServisiSaglayici(Kap &kap) { return servis<CekServisi>(kap); }
