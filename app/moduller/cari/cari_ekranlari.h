/*
 * Declares one function, which takes the registry of screens by reference.
 */
#pragma once

#include "ekranlar/ekran_kaydi.h"

void cariEkranlariniKaydet(EkranKaydi &kayit);
