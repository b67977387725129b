/*
 * Declares the call that enters the stock screens into an EkranKaydi.
 */
#pragma once

#include "ekranlar/ekran_kaydi.h"

void stokEkranlariniKaydet(EkranKaydi &kayit);
