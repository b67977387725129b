/*
 * Declares the call that adds the printing screens to a registry.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void yazdirmaEkranlariniKaydet(EkranKaydi &kayit);
