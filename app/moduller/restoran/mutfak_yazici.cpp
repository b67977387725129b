#include "mutfak_yazici.h"

Gorev<bool> MutfakYazici::fisBas(QString) { co_return false; }
void mutfakFisleriniBas(Kap &, const QJsonValue &) {}
