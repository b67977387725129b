/*
 * Declares the one call that registers the stock screens.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void stokEkranlariniKaydet(EkranKaydi &kayit);
