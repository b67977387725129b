/*
 * Declares the call that enters the subscription screens into a registry.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void abonelikEkranlariniKaydet(EkranKaydi &kayit);
