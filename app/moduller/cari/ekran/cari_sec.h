// Finds an account, or creates it on the way.
#pragma once

#include "ortak/bilesenler/alanlar.h"

#include "cekirdek/kap.h"

enum class Cariler { aktifler, hepsi };
Gorev<std::optional<Satir>> cariSec(QWidget *kimden, Kap &kap, Cariler hangileri = Cariler::aktifler);

// Field of a form that holds an account, with its present balance below.
class CariAlani : public SeciciAlan {
public:
    CariAlani(const QString &etiket, Kap &kap, const Satir &cari = {}, Cariler hangileri = Cariler::aktifler,
              bool degisir = true);
};

// For that field: the account of a row of another table, as far as `cariMetni` reads it there. Empty where that is.
Satir cariKarti(const Satir &kayit);
