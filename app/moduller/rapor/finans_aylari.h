// Trade and money by month. Trade is without VAT; money is what went through cash boxes and bank accounts, without
// transfers between them and opening balances.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "temel/ondalik.h"

#include <QDate>

struct FinansAyi {
    QString id;     // 2025-03
    QString etiket; // Mar 25
    Ondalik satis = {};
    Ondalik alis = {};
    Ondalik masraf = {};
    Ondalik giris = {};
    Ondalik cikis = {};

    Ondalik fark() const { return satis - alis - masraf; }
    Ondalik netNakit() const { return giris - cikis; }
};

// So many months up to the present one, the oldest first.
QList<FinansAyi> finansAylari(VtDosyasi &d, const QString &sirketId, QDate bugun, int sayi);
