#include "adisyon_ekrani.h"

AdisyonEkrani::AdisyonEkrani(const EkranBaglami &baglam, const AdisyonYeri &) : Ekran(baglam) {}
