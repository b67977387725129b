// Products of the web shop with their pictures.
#include "magaza.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

void magaza::urunTablolari(VtDosyasi &) {}

QList<Uc> magaza::urunUclari() { return {}; }
