// The accounts with their balances, one list for the whole program.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/kayit_listesi.h"
#include "temel/ondalik.h"

// Every live account, passive ones too, ordered by name: the columns of its card, `borc_k` and `alacak_k`, the sums of
// its movements in kuruş, and `arama`, the text that searches look in.
KayitListesi &carilerSaglayici(Kap &kap);

QByteArray cariAdiSql(const QByteArray &cari); // the same as cariAdi, by the short name of the table in a query

Ondalik cariBakiye(const Satir &cari); // positive when the account owes the company

// The account of all whom nobody knows: two equal payments there are two people.
bool perakendeCari(VtDosyasi &d, const QString &id);

// The account as it stands now, or an empty row when the list doesn't hold it.
Satir cariBul(Kap &kap, const QString &id);
