// A collection from an account or a payment to it, and the rows that it has in the ledgers. Documents take payments
// with the same rows.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "moduller/kasa/para_yeri.h"
#include "temel/ondalik.h"

#include <QDate>

// A collection from an account, or a payment to it.
struct CariIslem {
    bool tahsilat = true;
    QString cariId = {};
    ParaYeri yer = {};
    QDate tarih = {};
    QDate vade = {};      // null: the date itself
    QString evrakNo = {}; // empty: the next number
    QString aciklama = {};
    QString taksitId = {}; // the instalment that a collection pays
    // The invoice that a new operation was entered for, and what was open of it then.
    QString faturaId = {};
    Ondalik faturaKalani = {};
    QString dovizKod = {}; // null or "TRY" for lira
    Ondalik tutar = {};    // in that currency
    Ondalik kur = {};      // to lira

    bool dovizli() const { return !dovizKod.isEmpty() && dovizKod != QLatin1String("TRY"); }
    Ondalik tl() const { return dovizli() ? (tutar * kur).y(2) : tutar; }
};

CariIslem islemOku(const Satir &hareket);  // as it was entered
void islemDenetle(const CariIslem &islem); // fails with the first rule that it breaks

struct HareketKaynagi {
    QString bagId = {}; // what its rows share
    QString tur = QStringLiteral("tahsilat");
    QString id = {};         // of the document that owns them
    QString kasaIslemi = {}; // what the cash box calls it, where that is neither a collection nor a payment
    Satir oncekiBanka = {};  // its bank row so far, when it is corrected
};

struct IslemSatirlari { // one for each ledger; empty where the type of the operation doesn't touch it
    Alanlar cari;
    Alanlar kasa;
    Alanlar banka;
};
// Refuses a bank account in another currency.
IslemSatirlari islemSatirlari(VtDosyasi &d, const CariIslem &islem, const HareketKaynagi &kaynak);
