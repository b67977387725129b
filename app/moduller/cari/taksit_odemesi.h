// What has been paid of an instalment. A collection names the instalment that it pays in its `kaynak_id`, and whatever
// posts, corrects or deletes it moves the instalment's `odenen` in the same write.
#pragma once

#include "cekirdek/senkron/yerel_yazici.h"
#include "temel/ondalik.h"

#include <QDate>

Ondalik kalan(const Satir &taksit);

// Those of the accounts (`cari_id`) or invoices (`belge_id`) of whose plans something is left to be paid.
QStringList acikTaksitliler(VtDosyasi &d, const QByteArray &sutun, const QStringList &idler);
inline bool acikTaksitiVar(VtDosyasi &d, const QByteArray &sutun, const QString &id)
{
    return !acikTaksitliler(d, sutun, {id}).isEmpty();
}

// What the instalments of an invoice still ask for.
Ondalik acikTaksitler(VtDosyasi &d, const QString &belgeId);

// The instalment as it is inside the write; empty when the id names no live one.
Gorev<Satir> odenenTaksit(IslemKurucu &k, QString taksitId);

// Before a collection is corrected or deleted. The service takes what two devices do alike for one change, and would
// still move the instalment for each of them, once others have paid as much again: so of a collection that pays an
// instalment it takes only the first change.
Gorev<> tahsilatDegisecek(IslemKurucu &k, Satir hareket);

// After the account's rows have been written: so much more is paid, or less. A new collection gives its date; otherwise
// that of the latest one left stands. Refuses more than the instalment's rest.
Gorev<> taksitOdendi(IslemKurucu &k, QString taksitId, Ondalik fark, QDate tarih = {});
