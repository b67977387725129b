// The restaurant of a company, as its endpoints share it. Its records lie in tables of their own beside the books.
#pragma once

#include "kayitlar.h"
#include "temel/ondalik.h"

namespace servis::restoran {

// Who does something: the waiter who has taken the device over by a PIN, or else its user.
struct Calisan {
    QString ad;
    QString garsonId = {}; // null for a user
    bool sef = false;      // a head waiter
};

// A request of the restaurant that was let in.
struct Is {
    Servis &servis;
    const Cagri &c;
    VtDosyasi &vt; // of its company
    Calisan kim;
};

enum class Gerek {
    gormek,  // restoran.goruntule
    siparis, // restoran.siparis, and a waiter where the device belongs to waiters
    hesap,   // restoran.hesap
    ayarlar, // restoran.ayarlar
    mutfak,  // who sees the restaurant or its kitchen
    rapor,   // restoran.rapor
};
using Islev = Cevap (*)(const Is &);
Cevap yurut(Servis &servis, const Cagri &c, Gerek gerek, Islev islev); // a change is one write, whole or not at all

template <Gerek gerek, Islev islev> Cevap uc(Servis &servis, const Cagri &c) { return yurut(servis, c, gerek, islev); }

void tablolariKur(VtDosyasi &vt);

// ---------------------------------------------------------------- tickets
QJsonObject adisyon(VtDosyasi &vt, const QString &id);            // as the devices know it
void iptalIste(const Is &is);                                     // who may give away, cancel and clear
void topla(const Is &is, const QString &id, bool degisti = true); // the kitchen's states are no change of its content
// Package orders that somebody still has to do something for.
inline constexpr char panodaki[] =
    " tur <> 'masa' AND (durum = 'acik' OR durum = 'kapandi' AND paket_durum <> 'teslim')";

// ---------------------------------------------------------------- the kitchen
QString istasyonBul(VtDosyasi &vt, const QString &stokId); // where a product is made; null without stations
// Makes the paper for these lines, one ticket for each station.
void mutfagaYaz(const Is &is, const QString &adisyonId, const QStringList &kalemler);
// Takes cancelled lines off the paper that nobody has taken yet, and makes more for what the kitchen may have read.
QJsonArray iptaliYaz(const Is &is, const QString &adisyonId, const QStringList &kalemler, const QString &sebep);
QJsonArray basilacaklar(const Is &is, const QString &kalemler); // of these lines, what the asking device prints itself
QJsonArray basilamayanlar(const Is &is);

// ---------------------------------------------------------------- waiters
std::optional<Calisan> garsonBul(const Cagri &c); // by the request's key
bool garsonVar(VtDosyasi &vt);                    // then who has no till works by a PIN

// ---------------------------------------------------------------- the endpoints, by area
QList<Uc> adisyonUclari();
QList<Uc> tanimUclari();
QList<Uc> garsonUclari();
QList<Uc> mutfakUclari();
QList<Uc> mutfakEkraniUclari();
QList<Uc> paketUclari();
QList<Uc> kuryeUclari();
QList<Uc> qrMenuUclari();
QList<Uc> satisRaporuUclari();

} // namespace servis::restoran
