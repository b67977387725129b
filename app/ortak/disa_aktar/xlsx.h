// Writes a table as an Excel workbook with one sheet.
#pragma once

#include "rapor_verisi.h"

QByteArray xlsxOlustur(const RaporVerisi &veri);

void xlsxSiniri(qsizetype satirSayisi); // throws when a sheet can't hold so many rows
