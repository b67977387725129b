// A sale at the fiscal cash register as JSON: what the service is asked for, and the document that comes of it. The
// service keeps the document's draft with the sale, so that any device can save it later.
#pragma once

#include "moduller/fatura/fatura_taslagi.h"

#include <QJsonObject>

// As agreed with the customer; the register says what was really paid. Together they are what the basket comes to after
// `turuneUydur`.
struct YazarKasaOdemesi {
    Ondalik nakit = {};
    Ondalik kart = {};
    QString kasaId = {};
    QString posId = {}; // empty: that of the register
};

// With new ids for the sale and for its document. A basket that could not be saved afterwards is refused here, since a
// printed receipt can't be taken back.
QJsonObject yazarKasaIstegi(const QJsonObject &cihaz, FaturaTaslagi taslak, const YazarKasaOdemesi &odeme);

FaturaTaslagi yazarKasaTaslagi(const QJsonObject &satis, const Satir &cari);
