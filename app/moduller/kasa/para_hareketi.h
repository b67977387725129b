// What cash boxes and bank accounts have in common. Their balances are sums of movements in lira, whatever the currency
// of the account. A movement belongs to whoever wrote it (`kaynak_tur`); the rows of one operation share a `bag_id`.
#pragma once

#include "cekirdek/senkron/birlikte_yaz.h"
#include "temel/ondalik.h"

void paraTutariDenetle(const Ondalik &tutar);

// Inside a write that moves lira: refuses a cash box or a bank account that has gone or is in another currency. Either
// id can be empty.
Gorev<> tlYeriDenetle(IslemKurucu &k, QString kasaId, QString hesapId);

// What an operation has in the ledgers now: account, cash, bank. `id` is its `bag_id`, or that of the record, of the
// kind `kaynakTur`, which it belongs to.
QFuture<QList<TabloHali>> islemHali(IslemKurucu &k, const QString &id, const QByteArray &kaynakTur = {});

// With all that shares its `bag_id`. Refuses with `baskasinin` what another module owns.
Gorev<> paraHareketiSil(IslemKurucu &k, QString tablo, QString id, QString baskasinin);
