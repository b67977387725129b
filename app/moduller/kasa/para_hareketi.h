// What cash boxes and bank accounts have in common. Their balances are sums of movements in lira, whatever the currency
// of the account. A movement belongs to whoever wrote it (`kaynak_tur`); the rows of one operation share a `bag_id`.
#pragma once

#include "cekirdek/senkron/birlikte_yaz.h"
#include "para_yeri.h"
#include "temel/ondalik.h"

void paraTutariDenetle(const Ondalik &tutar);

// Inside a write that moves lira: refuses a cash box or a bank account that has gone or is in another currency. No
// place is in order.
Gorev<> tlYeriDenetle(IslemKurucu &k, ParaYeri yer);

// What lira that come into a cash box or a bank account, or leave it, have in its ledger. Whoever moves them adds why.
struct DefterSatiri {
    QString tablo;
    Alanlar alanlar;
};
DefterSatiri defterSatiri(const ParaYeri &yer, bool giren, const Ondalik &tutar, const QString &gun, Alanlar neden);

// What an operation has in the ledgers now: account, cash, bank. `id` is its `bag_id`, or that of the record, of the
// kind `kaynakTur`, which it belongs to.
QFuture<QList<TabloHali>> islemHali(IslemKurucu &k, const QString &id, const QByteArray &kaynakTur = {});

// With all that shares its `bag_id`. Refuses with `baskasinin` what another module owns.
Gorev<> paraHareketiSil(IslemKurucu &k, QString tablo, QString id, QString baskasinin);
