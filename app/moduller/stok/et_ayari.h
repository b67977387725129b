// How a company that sells meat keeps its stock: every part card for itself, or chosen parts on one main card, from
// whose stock each sale of them is taken. It is set on the server and arrives by sync.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QMap>

struct EtAyari {
    bool tek = false;              // one stock for the linked parts
    QMap<QString, QString> baglar; // from a part card to its main card; sales go there while `tek`

    static EtAyari coz(const QVariant &deger); // anything unreadable means separate stocks

    QString kart(const QString &stokId) const; // the card whose stock a sale of this one is taken from
    bool bagliParca(const QString &stokId) const { return tek && baglar.contains(stokId); }

    // Whether a picked card raises the quantity of an existing sale line, which has this product code and stock card.
    // Two parts of one main card stay apart.
    bool ayniSatir(const QString &urunKodu, const QString &stokId, const Satir &secilen) const;

    bool operator==(const EtAyari &) const = default;
};

class VtDosyasi;
EtAyari etAyariOku(VtDosyasi &d, const QString &sirketId);
Deger<EtAyari> &etAyariSaglayici(Kap &kap);
