// What a till needs of the company's settings.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"

struct PosAyari {
    Satir perakende = {}; // the account of those who buy without a name; empty when there is none
    QString kasaId = {};  // where cash goes; empty when there is no cash box in lira
    Satirlar poslar = {}; // the terminals that pay into an account in lira
};
PosAyari posAyariOku(VtDosyasi &d, const QString &sirketId);
