/*
 * Declares the one call that registers the instalment and subscription screens.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void taksitEkranlariniKaydet(EkranKaydi &kayit);
