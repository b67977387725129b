// What money is paid with, and where it then comes in or goes out: one table for whatever is posted to an account.
// Another way to pay is a row of it, one among the names below it, and one in `banka/ekran/yer_listeleri.cpp`, where forms
// learn what to offer; a test names the index that has to know it.
#pragma once

#include "cekirdek/veritabani/satir.h"

struct ParaYeri {
    QString tur = {}; // a key of odemeTurleri
    QString id = {};  // of the cash box, bank account, POS or card; empty when only an account of a customer is touched

    QVariant sutunda(QStringView ad) const; // what a table with a column for each sort of places stores there
    bool operator==(const ParaYeri &) const = default;
};
ParaYeri paraYeriOku(const Satir &cariHareketi);

struct OdemeTuru {
    QString tur;              // of the movements
    QString ad;               // in long words
    QString belgedeAd;        // among the payments of a document
    bool tahsilat = true;     // money can come in this way
    bool tediye = true;       // and go out
    QString tablo = {};       // of the places; none: only the account is touched
    QString sutun = {};       // that names the place in the account's ledger, and says which other ledger it has
    QString yerAdi = {};      // in messages
    QString yersizIslem = {}; // what a collection or payment without a place is refused with
    QString yersizOdeme = {}; // and the payment of a document

    bool olur(bool tahsilatta) const { return tahsilatta ? tahsilat : tediye; }
};
extern const QList<OdemeTuru> odemeTurleri;
const OdemeTuru &odemeTuru(const QString &tur); // with an empty `tur` for what isn't in the table

QByteArray paraTurleri(); // of movements by which money or a cheque changes hands, for queries

extern const QList<std::pair<QString, QString>> hareketTuruAdlari; // what a movement can be, in short words
QString hareketTuruAdi(const QString &islemTuru);
