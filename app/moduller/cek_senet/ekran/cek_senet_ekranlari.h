/*
 * Declares the call that registers the cheque and note screens.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void cekSenetEkranlariniKaydet(EkranKaydi &kayit);
