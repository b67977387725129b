// What a ticket comes to as a sale.
#pragma once

#include "moduller/fatura/fatura_taslagi.h"
#include "moduller/stok/et_ayari.h"

#include <QJsonArray>
#include <QSet>

using HesapSecimi = QList<std::pair<QString, Ondalik>>; // line and quantity, as the guest chose them

namespace hesap {
constexpr int enCokSatir = 100; // that fit on one document

// Nobody pays for what has left the ticket since it was chosen. False when nothing remains.
bool masadakineUydur(HesapSecimi &secim, const QList<QJsonObject> &kalemler);

// Equal dishes share a line as long as that doesn't change the total, which the guest has read on the ticket. Without a
// selection everything is sold. `stoklar` are the cards that exist; the dishes of others are sold as free text.
QList<FaturaSatiri> satirlar(const QList<QJsonObject> &kalemler, const std::optional<HesapSecimi> &secim,
                             const QSet<QString> &stoklar, const EtAyari &et);
QJsonArray odenenler(const HesapSecimi &secim); // as the service reads it

// What the cashier does when the ticket hasn't heard of the money. The rest of a split bill is still to be paid.
QString elleKapatma(bool bolunmus);
constexpr auto kalanSonra = "Kalan ürünlerin hesabını bağlantı gelince alın.";
} // namespace hesap
