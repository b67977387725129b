// What has to be read, although nobody may be looking when it happens. It stands in the database until somebody has
// read it, also over a restart.
#pragma once

#include "veritabani/vt_dosyasi.h"

namespace okunacaklar {

void ekle(VtDosyasi &d, const QString &metin); // in the write that it tells of
QStringList oku(VtDosyasi &d);
void okundu(VtDosyasi &d, const QStringList &metinler);

} // namespace okunacaklar
