// Stores on marketplaces, the products that they offer, and their orders.
#include "magaza.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

void magaza::pazaryeriTablolari(VtDosyasi &) {}

QList<Uc> magaza::pazaryeriUclari() { return {}; }
