// The restaurant: halls and tables, what they have ordered, and what the kitchen prints.
#include "servis.h"

using namespace servis;

QList<Uc> servis::restoranUclari() { return {}; }
