/*
 * Declares the call that registers the cash box screens and actions.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void kasaEkranlariniKaydet(EkranKaydi &kayit);
