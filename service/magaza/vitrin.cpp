// The pictures of the shop's home page, and its fixed pages.
#include "magaza.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

void magaza::vitrinTablolari(VtDosyasi &) {}

QList<Uc> magaza::vitrinUclari() { return {}; }
