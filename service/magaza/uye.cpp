// Customer groups of the web shop, its members, and the transfers that they report.
#include "magaza.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

void magaza::uyeTablolari(VtDosyasi &) {}

QList<Uc> magaza::uyeUclari() { return {}; }
