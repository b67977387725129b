// What the company defines once and every card refers to: groups, places and units.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

Deger<Satirlar> &gruplarSaglayici(Kap &kap, const QString &modul);
Deger<Satirlar> &illerSaglayici(Kap &kap);
Deger<QStringList> &ilcelerSaglayici(Kap &kap, const QString &il);
Deger<QStringList> &birimAdlariSaglayici(Kap &kap);
Deger<Satirlar> &birimlerSaglayici(Kap &kap);
Deger<Satirlar> &serilerSaglayici(Kap &kap);
std::unique_ptr<Deger<Satirlar>> konumlariIzle(Kap &kap, const QString &ustId); // countries below none
