// The screens of the trade documents and the routes that open them.
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void faturaEkranlariniKaydet(EkranKaydi &kayit);
