/*
 * Declares the call that adds this module's screens to a registry.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void yazarKasaEkranlariniKaydet(EkranKaydi &kayit);
