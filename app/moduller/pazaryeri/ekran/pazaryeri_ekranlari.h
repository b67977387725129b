/*
 * Declares the one call that registers the marketplace screens.
 */
#pragma once

class EkranKaydi;
void pazaryeriEkranlariniKaydet(EkranKaydi &kayit);
