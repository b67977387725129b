/*
 * Declares the function that registers the expense screens and their action.
 */
#pragma once

class EkranKaydi;
void masrafEkranlariniKaydet(EkranKaydi &kayit);
