/*
 * Declares the one function that registers the settings screens.
 */
#pragma once
#include "ortak/bilesenler/ekran_kaydi.h"

void ayarlarEkranlariniKaydet(EkranKaydi &kayit);
