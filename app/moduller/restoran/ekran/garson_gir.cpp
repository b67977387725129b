#include "garson_gir.h"

Gorev<bool> pinSor(QWidget *, Kap &) { co_return false; }
Gorev<bool> garsonGerekli(QWidget *, Kap &, bool garsonModu) { co_return !garsonModu; }
Gorev<bool> garsonHatasiMi(QWidget *, Kap &, std::exception_ptr) { co_return false; }
