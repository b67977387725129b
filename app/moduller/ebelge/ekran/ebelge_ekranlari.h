// The screens of the e-documents and the routes that open them.
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void ebelgeEkranlariniKaydet(EkranKaydi &kayit);
