// Goods that lie on the shelf unsold, and customers who have stopped buying.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "temel/ondalik.h"

#include <QDate>

struct HareketsizUrun {
    QString id;
    QString kod;
    QString ad;
    QString birim;
    Ondalik miktar; // what lies there
    Ondalik deger;  // at average cost
    QDate sonSatis; // invalid: never, or at a date that can't be read
};
// The cards in use with stock that have not been sold for so many days, the most money first.
QList<HareketsizUrun> hareketsizUrunler(VtDosyasi &d, const QString &sirketId, QDate bugun, int gun);

struct KayipMusteri {
    QString id;
    QString kod;
    QString ad;
    QString telefon;
    QDate sonAlis;
    Ondalik yilAlisi; // with VAT, in the last 365 days
    Ondalik bakiye;   // positive when the account owes the company
};
// Who has bought before, but not for so many days; whoever has bought most comes first.
QList<KayipMusteri> kayipMusteriler(VtDosyasi &d, const QString &sirketId, QDate bugun, int gun);
