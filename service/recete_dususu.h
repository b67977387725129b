// What is sold by a recipe takes its raw materials out of the stock.
#pragma once

#include "defter.h"

namespace servis {

// Sees to the movements that a package has written, changed or deleted.
void recetedenDus(Defter &defter, const QJsonArray &islemler);

} // namespace servis
