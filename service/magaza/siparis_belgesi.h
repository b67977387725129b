// Received orders that the service opens in the books, for what is sold in the web shop and on the marketplaces. The
// devices get them with their next pull, like every other document; their goods count as reserved from then on.
//
// Prices hold VAT, and the document's total is what the customer was told, to the kuruş. Call these inside a write.
#pragma once

#include "defter.h"

namespace servis {

// Who buys as a private person has this number on the invoice.
inline const QString nihaiTuketici = QStringLiteral("11111111111");

// Without a known account it is the one with the same tax number, telephone or e-mail, or a new one.
struct SiparisMusterisi {
    QString cariId = {};
    QString ad;         // of a person, in whole
    QString unvan = {}; // of a company
    QString vergiDairesi = {};
    QString vergiNo = {}; // or that of a person
    QString telefon = {};
    QString eposta = {};
    QString adres = {};
    QString il = {};
    QString ilce = {};
};

struct SiparisKalemi {
    QString stokId; // none for a line of free text
    Ondalik miktar = 1;
    Ondalik fiyat = {};          // of one
    QString ad = {};             // else the card's
    std::optional<int> kdv = {}; // else the card's, or 20
    QString aciklama = {};
};

struct AlinanSiparis {
    SiparisMusterisi musteri;
    QList<SiparisKalemi> kalemler = {};
    Ondalik indirim = {};            // spread over the lines
    QList<SiparisKalemi> ekler = {}; // charges such as shipping, without a discount; those of nothing are left out
    QString aciklama = {};
    QString depoId = {}; // the goods are taken from there; none for each card's own
};

struct SiparisBelgesi {
    QString id;
    QString no;
    QString cariId;
    Ondalik toplam;
};

SiparisBelgesi siparisAc(Defter &defter, const AlinanSiparis &siparis);

// What was not invoiced yet is given up, and its goods are free again. The order can't be converted any more.
void siparisiIptalEt(Defter &defter, const QString &belgeId);

// What can still be sold of each card, in all warehouses or in one: what lies there less what open orders reserve.
QHash<QString, Ondalik> satilabilirler(VtDosyasi &vt, const QString &depoId = {});

// As part of a query: the id of the invoice that was made from an order and has reached the service, or null. Its row
// in `belgeler` has `ebelge_durum` and `ebelge_no`.
QByteArray siparisFaturasiSql(const QByteArray &belgeId);

} // namespace servis
