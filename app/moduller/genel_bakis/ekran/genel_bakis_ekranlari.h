/*
 * Declares the function that adds the dashboard to the screen registry.
 */
#pragma once
#include "ortak/bilesenler/ekran_kaydi.h"

void genelBakisEkranlariniKaydet(EkranKaydi &kayit);
