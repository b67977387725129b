/*
 * Declares what adds the screens of the definitions to a registry.
 */
#pragma once
#include "ortak/bilesenler/ekran_kaydi.h"

void tanimlarEkranlariniKaydet(EkranKaydi &kayit);
