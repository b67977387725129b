#include "basilamayanlar.h"

Gorev<> basilamayanlariGoster(QWidget *, Kap &, QJsonArray) { co_return; }
