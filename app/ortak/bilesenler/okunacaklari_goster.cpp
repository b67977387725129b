/*
 * Reads the waiting texts, shows them joined in one dialog and, once accepted, hands exactly that
 * list to okundu.
 */
#include "okunacaklari_goster.h"

#include "bildirim.h"
#include "cekirdek/okunacaklar.h"
#include "cekirdek/saglayicilar.h"

Gorev<> okunacaklariGoster(Kap &kap, QWidget *pencere)
{
    // The window can be destroyed during either wait, so it is checked after both.
    const QPointer<QWidget> yer = pencere;
    YerelVeritabani &veritabani = veritabaniSaglayici(kap);
    const QStringList metinler = co_await veritabani.kisaOkuma(&okunacaklar::oku);
    if (!metinler.isEmpty() && yer &&
        co_await onayIste(yer, "Okunmayan uyarılar", "Anladım", metinler.join("\n\n"), false, "Sonra") &&
        yer) // the program may have ended with the answer
        co_await veritabani.isle([metinler](VtDosyasi &d) { okunacaklar::okundu(d, metinler); });
}
