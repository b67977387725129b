// The rules of expenses: their types, vouchers, and templates of those that come every month. Nothing else writes them.
//
// A voucher owns one movement in the ledger that it is paid from: a cash box, a bank account, a credit card of the
// company, or the account of a supplier, who is then owed. Both are written together and only through the voucher. When
// it is corrected, the movement keeps its row, unless it moves to another ledger.
#pragma once

#include "cekirdek/servis.h"
#include "temel/ondalik.h"

#include <QDate>

extern const QList<std::pair<QString, QString>> odemeYeriEtiketleri; // what an expense can be paid from

struct OdemeYeri {
    QString odemeTuru = QStringLiteral("kasa"); // a key of odemeYeriEtiketleri
    QString id = {};                            // of the box, the account or the card

    Alanlar alanlar() const; // the columns of vouchers and templates; what the other kinds hold is emptied
    bool operator==(const OdemeYeri &) const = default;
};
OdemeYeri odemeYeriOku(const Satir &kayit);

struct MasrafTutari { // to the kuruş, and the first two always make the third
    Ondalik matrah;
    Ondalik kdv;
    Ondalik toplam;
};
MasrafTutari masrafHesap(const Ondalik &tutar, int kdvOrani, bool kdvDahil);

struct MasrafFisi { // as it is entered
    QString turId = {};
    QDate tarih = {};
    Ondalik tutar = {};
    bool kdvDahil = true;
    int kdvOrani = 20;
    OdemeYeri odeme = {};
    QString belgeNo = {}; // of the supplier
    QString aciklama = {};
};
MasrafFisi masrafFisiOku(const Satir &fis);

// The month that a template is to be issued for on that day, "2025-03"; null when there is none. It is due from its day
// on, and still in the month after that.
QString bekleyenDonem(const Satir &sablon, QDate gun);
// Those of the templates that are to be issued on that day, in their order.
Satirlar bekleyenSablonlar(const Satirlar &sablonlar, QDate gun);

class MasrafServisi : public Servis {
public:
    using Servis::Servis;

    // Of an existing voucher only what differs from `acilan`, the row that the form was opened with. Gives the id.
    Gorev<QString> fisKaydet(MasrafFisi fis, Satir acilan = {});
    Gorev<> fisSil(Satir fis); // with its movement
    // What was entered for the same paper, of that day and with its number: a voucher of the same amount, or an invoice
    // that a supplier has sent. With `fis_no` and `tutar`; empty when there is none.
    Gorev<Satir> ayniKagit(MasrafFisi fis);

    // Issues a voucher of that day for each template, all of them or none, and gives their number. However often and on
    // however many devices this is tried, each month is paid once: what is no longer due is left out, and the id of a
    // voucher follows from template and month.
    Gorev<int> sablonlardanKes(Satirlar sablonlar, QDate gun);

    // New ones, or the changes of existing ones: of these only the fields that the user changed since they were opened,
    // so that what another device has changed meanwhile stays. They give the id.
    Gorev<QString> turKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<QString> sablonKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> turSil(Satir tur);       // only one without vouchers
    Gorev<> sablonSil(Satir sablon); // its vouchers stay
};

inline MasrafServisi &masrafServisiSaglayici(Kap &kap) { return servis<MasrafServisi>(kap); }
