/*
 * Registers the screens for series and definitions under their paths.
 */
#include "tanimlar_ekranlari.h"

#include "seriler_ekrani.h"
#include "tanimlar_ekrani.h"

void tanimlarEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<SerilerEkrani>("/ayarlar/seriler");
    kayit.ekran<TanimlarEkrani>("/ayarlar/tanimlar");
}
