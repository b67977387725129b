/*
 * Looks permissions up in the session, once it is loaded and holds user information.
 */
#include "yetki.h"

#include "cekirdek/saglayicilar.h"

bool yetkiVar(Kap &kap, const QString &yetki)
{
    const auto &oturum = oturumSaglayici(kap);
    return oturum.yuklendi() && oturum.deger().bilgi && oturum.deger().bilgi->yetkiVar(yetki);
}

bool modulVar(const QString &) { return true; }
