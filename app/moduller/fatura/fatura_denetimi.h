// The rules that a document keeps by itself, whatever is stored.
#pragma once

#include "fatura_taslagi.h"

// What a document can be paid with on saving.
bool belgedeOlur(const OdemeTuru &odeme, bool satis);

inline constexpr int enCokBelgeSatiri = 100;
void faturaDenetle(const FaturaTaslagi &taslak); // fails with the first rule that is broken
