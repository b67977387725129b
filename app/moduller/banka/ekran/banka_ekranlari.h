/*
 * Declares the one function that registers the bank module's routes.
 */
#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

void bankaEkranlariniKaydet(EkranKaydi &kayit);
