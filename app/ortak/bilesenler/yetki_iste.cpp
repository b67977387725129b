#include "yetki_iste.h"

#include "bildirim.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/yetki.h"

bool yetkiIste(const QWidget *kimden, Kap &kap, const QString &yetki, const QString &yoksaMesaj)
{
    if (yetkiVar(kap, yetki))
        return true;
    bildir(kimden, yoksaMesaj, RozetTuru::uyari);
    (void)oturumSaglayici(kap).benYenile(); // it may have been given a moment ago, and the next try has it
    return false;
}
