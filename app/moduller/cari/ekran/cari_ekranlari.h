/*
 * Declares the call that registers the account screens and actions.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void cariEkranlariniKaydet(EkranKaydi &kayit);
