// Brings a sale whose receipt was printed into the books.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QJsonObject>

// Saves the document of the sale, unless it is there already, and reports that to the service. Gives the document's id.
// At the counter nobody waits for the report. Whoever settles a sale later does: another device may have saved it
// meanwhile, so the books are brought up to date first.
//
// `birlikte` becomes part of the write that saves it.
Gorev<QString> yazarKasaSatisiKaydet(Kap &kap, QJsonObject satis, bool bildirimiBekle = true,
                                     std::function<Gorev<>(QString belgeId)> birlikte = {});
