/*
 * Hands out the full-screen state that is kept in the Kap.
 */
#include "tam_ekran.h"

TamEkran &tamEkranSaglayici(Kap &kap)
{
    return kap.tek<tamEkranSaglayici>([] { return std::make_unique<TamEkran>(); });
}
