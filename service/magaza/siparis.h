// An order that a customer places in the web shop.
#pragma once

#include "defter.h"

namespace servis {

// {musteri, telefon, eposta, adres, ilce, il, unvan, vergi_dairesi, vergi_no, not, uye, odeme, odendi, kupon_kod,
// indirim, bayi_indirim, kargo, ek_ucret, satirlar: [{kod, secenek, miktar, fiyat}]}; prices hold VAT, and a card has
// its own when none is given. `indirim` is the whole discount. Opens the received order in the books, and gives the
// order's id. Call it inside a write.
QString webSiparisiAl(Defter &defter, const QJsonObject &siparis, const QDateTime &an = QDateTime::currentDateTime());

// Some that are there from the start, where the company trades.
void webSiparisiOrnekleri(Defter &defter);

} // namespace servis
