// The key of a month, "2025-03". What is done once a month remembers by it what was done.
#pragma once

#include "temel/bicim.h"

inline QString donem(QDate gun) { return Bicim::sunucuTarih(gun).left(7); }
