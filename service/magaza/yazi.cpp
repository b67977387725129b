// The shop's blog, coupons and reviews.
#include "magaza.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

void magaza::yaziTablolari(VtDosyasi &) {}

QList<Uc> magaza::yaziUclari() { return {}; }
