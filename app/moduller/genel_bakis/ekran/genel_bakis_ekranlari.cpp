/*
 * Registers the dashboard as the screen of the route "/".
 */
#include "genel_bakis_ekranlari.h"

#include "genel_bakis_ekrani.h"

void genelBakisEkranlariniKaydet(EkranKaydi &kayit) { kayit.ekran<GenelBakisEkrani>("/"); }
