// The company's web shop and its marketplaces, as their endpoints share them. Their records lie in tables of their own
// beside the books.
#pragma once

#include "kayitlar.h"
#include "temel/ondalik.h"

namespace servis::magaza {

// A request of the shop that was let in.
struct Is {
    Servis &servis;
    const Cagri &c;
    VtDosyasi &vt; // of its company
};

// The right that a change needs; everybody of the company may look.
enum class Gerek { urun, icerik, siparis, ayarlar, pazarUrun, pazarSiparis, pazarAyarlar };

using Islev = Cevap (*)(const Is &);
Cevap yurut(Servis &servis, const Cagri &c, Gerek gerek, Islev islev); // a change is one write, whole or not at all

template <Gerek gerek, Islev islev> Cevap uc(Servis &servis, const Cagri &c) { return yurut(servis, c, gerek, islev); }

// Pictures travel as base64 text. `onizleme` is a small one of those that a device sent; refuses what is no picture.
QString onizleme(const QString &veri, QSize kutu);

// Puts the records into the order of `idler`, whatever else stands in the table.
void sirala(const Is &is, const char *tablo);

// Each area makes its tables, and brings its endpoints.
void ayarTablolari(VtDosyasi &vt);      // settings of the shop
void vitrinTablolari(VtDosyasi &vt);    // pictures of the home page, and the fixed pages
void uyeTablolari(VtDosyasi &vt);       // customer groups, members, payment notices
void urunTablolari(VtDosyasi &vt);      // products and their pictures
void yaziTablolari(VtDosyasi &vt);      // blog, coupons, reviews
void siparisTablolari(VtDosyasi &vt);   // web orders
void pazaryeriTablolari(VtDosyasi &vt); // stores, their products and orders
QList<Uc> ayarUclari();
QList<Uc> vitrinUclari();
QList<Uc> uyeUclari();
QList<Uc> urunUclari();
QList<Uc> yaziUclari();
QList<Uc> siparisUclari();
QList<Uc> pazaryeriUclari();

void tablolariKur(VtDosyasi &vt);

} // namespace servis::magaza
