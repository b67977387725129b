/*
 * Declares the function that registers the screens about foreign currency.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void dovizEkranlariniKaydet(EkranKaydi &kayit);
