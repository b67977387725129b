// What a document writes: its own record, its lines, and the movements that it posts to stock and account. Those of its
// payments are the rows that every collection writes, see cari_islem.h.
#pragma once

#include "fatura_taslagi.h"

namespace belgeKayitlari {

Alanlar baslik(const FaturaTaslagi &taslak, const BelgeToplami &toplam);
Alanlar satir(const FaturaTaslagi &taslak, const FaturaSatiri &satir, int sira, const QString &belgeId);

// `saat` is the time of day at which the goods moved.
Alanlar stokHareketi(const FaturaTaslagi &taslak, const FaturaSatiri &satir, const QString &satirId,
                     const QString &belgeId, const QString &saat);

// Of a stored document, so that one that gets its debt back gets the same.
Alanlar cariHareketi(const Satir &belge, const std::optional<Ondalik> &dovizOdenecek);

} // namespace belgeKayitlari
