/*
 * Ties the route "/taksit/abonelik" to the screen that lists the subscriptions.
 */
#include "abonelik_ekranlari.h"

#include "abonelikler_ekrani.h"

void abonelikEkranlariniKaydet(EkranKaydi &kayit) { kayit.ekran<AboneliklerEkrani>("/taksit/abonelik"); }
