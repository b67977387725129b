/*
 * Declares the call that registers the warehouse screens.
 */
#pragma once

#include "ekranlar/ekran_kaydi.h"

void depoEkranlariniKaydet(EkranKaydi &kayit);
