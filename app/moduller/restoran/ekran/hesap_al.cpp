#include "hesap_al.h"

Gorev<bool> hesapAl(Ekran *, HesapIstegi) { co_return false; }
