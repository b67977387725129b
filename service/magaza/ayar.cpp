// Settings of the web shop.
#include "magaza.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

void magaza::ayarTablolari(VtDosyasi &) {}

QList<Uc> magaza::ayarUclari() { return {}; }
