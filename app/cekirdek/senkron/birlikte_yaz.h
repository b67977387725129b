// What two devices may write before they hear of each other. Of every column that the service is sent it is also told
// what the device knew. When that has changed meanwhile, and not to the same value, the whole package is refused, and
// whoever comes second decides. So what is sent says what is never mixed:
//
//     what you write                                        what you call
//     fields that mean something alone, as on a card        k.guncelle
//     a row whose fields only fit each other                k.guncelle(…, Gonderilen::ButunSatir)
//     the deletion of such a row                            butunSil
//     rows that only fit each other, or their deletion      birlikteYaz
//     lines of a record, some of which are new              TabloHali::ekle, then birlikteYaz
//     what would count twice when two do the same           ilkOlmali, then one of the above
//     a new row that stands once though two post it         k.ekle with an id from k.turevId
//     what builds on a row that may still be refused        k.guncelle(…, {}, Gonderilen::ButunSatir) of that row
//     what is entered again after it was deleted            silinmisOlmali
#pragma once

#include "yerel_yazici.h"

struct TabloHali {
    QString tablo;
    Satirlar eskiler = {};                                    // the live rows that the operation has there now
    QList<std::pair<QString, Alanlar>> olmasiGerekenler = {}; // by id; what `eskiler` has besides is deleted
    QStringList yeniIdler = {}; // of lines, from IslemKurucu::turevIdler: every device gives them the same

    Satir eski(const QString &sutun, const QString &deger) const; // the one that has it there; empty when none has
    QString ekle(const Satir &eskisi, const Alanlar &alanlar);    // goes on with its id, or takes the next new one
};

bool farkli(const QList<TabloHali> &tablolar);
// All rows whole as soon as one of them differs: else the account could say one amount and the bank another. False when
// nothing differed, and nothing is sent.
Gorev<bool> birlikteYaz(IslemKurucu &k, QList<TabloHali> tablolar);

// A deletion by itself tells the service no values, so it would take another device's correction along, or one would be
// written into a deleted row, and nobody would be told. This one leaves what can be compared. Two deletions are one.
Gorev<> butunSil(IslemKurucu &k, QString tablo, QString id);

// Before a change of the row: of two devices the service then takes only the first, also when both do the same. `iz` is
// a value that no device leaves there, in a column that the change itself sets to another one than before. A deletion
// needs none, and neither does a change that gives the row another `bag_id`.
Gorev<> ilkOlmali(IslemKurucu &k, QString tablo, QString id, Alanlar iz = {});

// Where a row takes an id from IslemKurucu::turevId: the former one of that name has gone here, but the service may
// still refuse its deletion. Then it refuses this write as well, or both would stand.
Gorev<> silinmisOlmali(IslemKurucu &k, QString tablo, Satir kaynak, QString ayrim);
