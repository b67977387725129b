// Lists and reports leave the program as Excel files and as PDF.
#pragma once

#include "ortak/disa_aktar/rapor_verisi.h"

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

class YuklenenIcerik;

Gorev<> excelIndir(QWidget *baglam, RaporVerisi veri);      // asks where to, and tells how it went
Gorev<> pdfAc(QWidget *baglam, Kap &kap, RaporVerisi veri); // in the preview

// The buttons "Excel" and "PDF" of a screen. `olustur` gives what makes the report of what is shown, from copies of its
// own and in the background, or nothing. While `icerik` is still being read they wait for it, and what could not be read
// is not exported.
using RaporIsi = std::function<RaporVerisi()>;
QLayout *disaAktarDugmeleri(QWidget *ekran, Kap &kap, std::function<RaporIsi()> olustur,
                            YuklenenIcerik *icerik = nullptr);
