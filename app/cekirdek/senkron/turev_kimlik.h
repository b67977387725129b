// Ids of records that follow from another one, the same on every device. See IslemKurucu::turevId.
#pragma once

#include "../veritabani/vt_dosyasi.h"

QString turevKimlik(const Satir &kaynak, const QString &tablo, const QString &ayrim, int deneme);

// The company as the record that something follows from which it has once, such as a barcode.
Satir sirketKaydi(const QString &sirketId);

// The first one that no deleted record has: that of a live record, or one for a new record.
QString turevIdBul(VtDosyasi &d, const QString &tablo, const Satir &kaynak, const QString &ayrim);
