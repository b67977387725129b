/*
 * Declares the function that enters the restaurant screens into an EkranKaydi.
 */
#pragma once

class EkranKaydi;
void restoranEkranlariniKaydet(EkranKaydi &kayit);
