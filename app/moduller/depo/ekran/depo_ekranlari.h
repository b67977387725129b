/*
 * Declares the call that registers the warehouse screens and their action.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void depoEkranlariniKaydet(EkranKaydi &kayit);
