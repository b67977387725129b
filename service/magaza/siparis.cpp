// Orders of the web shop.
#include "magaza.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

void magaza::siparisTablolari(VtDosyasi &) {}

QList<Uc> magaza::siparisUclari() { return {}; }
