/*
 * Declares the function that registers the staff screens and actions.
 */
#pragma once

class EkranKaydi;
void personelEkranlariniKaydet(EkranKaydi &kayit);
