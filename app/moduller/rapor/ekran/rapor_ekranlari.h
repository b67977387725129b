/*
 * Declares the one call that registers the report screens.
 */
#pragma once
#include "ortak/bilesenler/ekran_kaydi.h"

void raporEkranlariniKaydet(EkranKaydi &kayit);
