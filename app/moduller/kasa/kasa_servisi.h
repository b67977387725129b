// The rules of the cash boxes and of what is entered into them by hand. Other modules write their own movements.
#pragma once

#include "cekirdek/servis.h"
#include "temel/ondalik.h"

#include <QDate>

struct KasaHareketi { // money in or out, entered by hand
    QString kasaId = {};
    bool gelir = true;
    QDate tarih = {};
    Ondalik tutar = {};
    QString evrakNo = {}; // empty: the next number
    QString aciklama = {};
    QString kategori = {};
};
KasaHareketi kasaHareketiOku(const Satir &hareket); // as it was entered

class KasaServisi : public Servis {
public:
    using Servis::Servis;

    // A new box, or the changes of an existing one: of that only the fields that the user changed since it was opened,
    // so that what another device has changed meanwhile stays. Gives the id.
    Gorev<QString> kartKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> sil(Satir kasa); // only one that was never used

    // Of an existing movement only what differs from `acilan`, the row that the form was opened with. Gives the id.
    Gorev<QString> gelirGider(KasaHareketi hareket, Satir acilan = {});
    // The same amount leaves one box and enters the other, and a box may go below zero: people enter things late. Gives
    // the `bag_id` of both rows.
    Gorev<QString> transfer(QString kaynakId, QString hedefId, QDate tarih, Ondalik tutar, QString aciklama);
    Gorev<> hareketSil(Satir hareket);
};

inline KasaServisi &kasaServisiSaglayici(Kap &kap) { return servis<KasaServisi>(kap); }

// For other services, inside their writes: the box as it is now, refused when it has gone.
QFuture<Satir> canliKasa(IslemKurucu &k, const QString &id);
