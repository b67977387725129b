// Reads a saved document back. For jobs on the database threads.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "fatura_taslagi.h"

// Everything that a document owns, as it stands now: live rows alone.
struct BelgeDefteri {
    Satir belge; // also a deleted one; empty when there never was any
    Satirlar satirlar;
    Satirlar stok;
    Satirlar cari;
    Satirlar kasa;
    Satirlar banka;
};
BelgeDefteri belgeDefteri(VtDosyasi &d, const QString &id);

std::optional<FaturaTaslagi> taslakOku(VtDosyasi &d, const QString &id);

// An order, a quotation or a service slip that has served its purpose: it can't be converted, changed or deleted.
bool belgeKapali(VtDosyasi &d, const Satir &belge);
// Why an order counts as closed of which only a part was cancelled, and what to do about the rest; null for all others.
QString kismenIptalNedeni(VtDosyasi &d, const QString &id);
// What was made from it: an invoice before all others, also that of its dispatch note.
std::optional<Satir> belgeninDevami(VtDosyasi &d, const QString &id);
// Refuses a draft that was made from a document which somebody has changed since. False when only its quantities were,
// to those of the draft: what was delivered is often corrected while its invoice is being entered.
bool kaynakAyni(VtDosyasi &d, const FaturaTaslagi &t);
// The numbers of dispatch notes of the same account that are still to be invoiced, most of whose goods were entered
// here by hand, in the same quantity: of one, or of several that come to it together. None when the saved document had
// them already.
QStringList ayniMalinIrsaliyeleri(VtDosyasi &d, const FaturaTaslagi &t);
// Of a supplier's invoice that is entered without its number: one of the same day, amount and quantity. Papers come
// twice in a pile. What the company itself writes out has no paper, and load after load goes to one building site.
Satir numarasizIkizi(VtDosyasi &d, const FaturaTaslagi &t);

// What was collected or paid for it later, and stands in this account. It stays there when the document goes.
Ondalik sonradanOdenen(VtDosyasi &d, const QString &belgeId, const QString &cariId);

bool belgeninKendiHareketi(const Satir &cariHareketi); // else it is a payment taken with it
// Of the movements of a dispatch note that was invoiced after its period was locked: the one against its own.
bool borcuGeriAlan(const QString &irsaliyeTuru, const Satir &cariHareketi);
