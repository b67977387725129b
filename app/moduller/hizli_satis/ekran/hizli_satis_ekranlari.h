/*
 * Declares the one call that registers the till's screens.
 */
#pragma once
#include "ortak/bilesenler/ekran_kaydi.h"

void hizliSatisEkranlariniKaydet(EkranKaydi &kayit);
