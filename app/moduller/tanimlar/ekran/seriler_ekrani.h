// The series that documents are numbered in.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class SerilerEkrani : public Ekran {
public:
    explicit SerilerEkrani(const EkranBaglami &baglam);
};
