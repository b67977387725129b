#include "yetki_iste.h"

#include "bildirim.h"
#include "ortak/yetki.h"

bool yetkiIste(const QWidget *kimden, Kap &kap, const QString &yetki, const QString &yoksaMesaj)
{
    if (yetkiVar(kap, yetki))
        return true;
    bildir(kimden, yoksaMesaj, RozetTuru::uyari);
    return false;
}
