/*
 * Finds the subscription an invoice came from by deriving the document id again from its last
 * billed period.
 */
#include "abonelik_faturasi.h"

#include "cekirdek/senkron/turev_kimlik.h"

Satir faturalananAbonelik(VtDosyasi &d, const Satir &belge)
{
    for (const Satir &a :
         d.oku("SELECT id, olusturma, son_donem FROM abonelikler WHERE silindi = 0 AND son_donem > ''"))
        if (turevIdBul(d, "belgeler", a, a.metin("son_donem")) == belge.metin("id"))
            return a;
    return {};
}
