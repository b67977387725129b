// Rows that only make sense together, such as those of an invoice and its movements, or of a collection.
//
// Two devices may change the same operation before they hear of each other. If each sent only what it changed, the
// service would mix the two: the account would say one amount and the bank another. So as soon as one row differs, all
// of them are sent whole, and the service refuses the second package as a whole.
#pragma once

#include "yerel_yazici.h"

struct TabloHali {
    QString tablo;
    Satirlar eskiler = {};                                    // the live rows that the operation has there now
    QList<std::pair<QString, Alanlar>> olmasiGerekenler = {}; // by id; what `eskiler` has besides is deleted
    // What a row is set to before it is deleted, so that a later change of it on another device is refused too.
    std::pair<QString, QVariant> ayrilis = {};
};

bool farkli(const QList<TabloHali> &tablolar);
Gorev<bool> birlikteYaz(IslemKurucu &k, QList<TabloHali> tablolar); // false when nothing differed, and nothing is sent
