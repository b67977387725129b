// The rules of warehouses and of transfers between them. Nothing else writes them.
//
// A transfer is a set of stock movements that share a `bag_id`: each card goes out of one warehouse and into the other.
#pragma once

#include "cekirdek/servis.h"
#include "temel/ondalik.h"

struct TransferSatiri {
    Satir stok = {};                    // its id and name count
    std::optional<Ondalik> miktar = {}; // a line without one is left out
};

class DepoServisi : public Servis {
public:
    static constexpr int enCokKalem = 200; // in one transfer

    using Servis::Servis;

    // A new warehouse, or the changes of an existing one: of that only the fields that the user changed since it was
    // opened, so that what another device has changed meanwhile stays. Gives the id.
    Gorev<QString> kaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> sil(Satir depo);           // only one that was never used
    Gorev<> varsayilanYap(Satir depo); // instead of the present one

    // Gives the `bag_id` of its movements. What lies in the source is not checked: goods often move before they are
    // entered.
    Gorev<QString> transfer(QString aciklama, QString hedefId, QString kaynakId, QList<TransferSatiri> satirlar,
                            QDate tarih);
    Gorev<> transferSil(Satir transfer); // all of it
};

inline DepoServisi &depoServisiSaglayici(Kap &kap) { return servis<DepoServisi>(kap); }

// For other services, inside their writes: the warehouse as it is now, refused when it has gone.
QFuture<Satir> canliDepo(IslemKurucu &k, const QString &id);
