// The card of a bank account.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new account, or the given one. Gives the id of what was saved, and refuses with a notice what the user may not do.
Gorev<std::optional<QString>> bankaHesabiFormuAc(QWidget *kimden, Kap &kap, Satir hesap);
inline Gorev<std::optional<QString>> yeniBankaHesabiFormuAc(QWidget *kimden, Kap &kap)
{
    return bankaHesabiFormuAc(kimden, kap, {});
}
