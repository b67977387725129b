// What the lines of a document come to, and the cards that only some kinds of documents have.
#pragma once

#include "moduller/fatura/fatura_taslagi.h"
#include "ortak/bilesenler/temel.h"

QWidget *toplamKarti(const FaturaTaslagi &t, const BelgeToplami &toplam, const std::optional<Ondalik> &kalan);
QWidget *kdvKarti(const BelgeToplami &toplam);

// These two write into the draft and then call `degisti`.
QWidget *kesintiKarti(FaturaTaslagi &t, const std::function<void()> &degisti); // of a producer receipt
QWidget *servisKarti(FaturaTaslagi &t, Rozet *ozet, const std::function<void()> &degisti);

QString servisOzeti(const FaturaTaslagi &t); // parts and labour, for the badge of the service card
