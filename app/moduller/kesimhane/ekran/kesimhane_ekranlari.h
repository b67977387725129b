/*
 * Declares the call that registers the butchery's screens.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void kesimhaneEkranlariniKaydet(EkranKaydi &kayit);
