// Trade documents with their lines and everything that they post.
#pragma once

#include "hareketler.h"

namespace servis {

struct OrnekSatir {
    OrnekStok *stok = nullptr; // or a service:
    const OrnekHizmet *hizmet = nullptr;
    qint64 miktar = 1000; // thousandths
    qint64 fiyat = 0;     // kuruş without VAT
    int kdv = 20;
    int iskonto = 0;     // per cent
    QString kaynak = {}; // the line of the source document
};

struct OrnekBelge {
    QString tur;
    OrnekCari *cari;
    QList<OrnekSatir> satirlar; // after it was written each holds its own id in `kaynak`, for the next document
    QString id = {};
    QString aciklama = {};
    QString kaynak = {}; // the document that it was made from
    QString kaynakTur = {};
    bool donustu = false;  // an order, quote or slip from which another document is made
    QString faturaId = {}; // the invoice that will be made from a dispatch note or a service slip
    Alanlar ek = {};

    qint64 odenecek = 0; // filled when it was written
    QString no = {};
};

void belgeYaz(Ornek &o, OrnekBelge &belge);

// Pays the document at once, in whole.
void pesinOde(Ornek &o, const OrnekBelge &belge, const QString &sekil, const QString &kasa);

// The same lines as another kind of document.
OrnekBelge donustur(const OrnekBelge &kaynak, const QString &tur);

} // namespace servis
