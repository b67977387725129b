// A damaged file of the local database. The server has the books too: once it can be reached, the file is emptied and
// filled anew; at once when nothing in it can be read. What only this device knows is carried over, as far as that can.
#pragma once

#include "vt_dosyasi.h"

namespace onarim {
void bozuk(const QString &dosya); // from any thread, as soon as a statement meets the damage
bool gerekli(VtDosyasi &d);
void bosalt(VtDosyasi &d); // outside any write; leaves the empty schema, the outbox and the settings
} // namespace onarim
