// What the screens of tasks share in their looks, and in who may change one.
#pragma once

#include "moduller/gorev/gorev_servisi.h"
#include "ortak/tema/cizim.h"
#include "ortak/yetki.h"

inline const QColor gorevModulRengi = R::c(0xF43F5E);

inline std::pair<QString, RozetTuru> gorevOnceligi(const Satir &gorev)
{
    const QString oncelik = gorev.metin("oncelik");
    const RozetTuru tur = oncelik == "yuksek"  ? RozetTuru::hata
                          : oncelik == "dusuk" ? RozetTuru::notr
                                               : RozetTuru::bilgi;
    return {gorevAdi(gorevOncelikleri, oncelik), tur};
}

// Who may add tasks may also change and finish them.
inline bool gorevDegistirebilir(Kap &kap) { return yetkiVar(kap, "gorev.duzenle") || yetkiVar(kap, "gorev.olustur"); }
