// The card of a credit card that the company pays with.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new one, or the given one. Gives the id of what was saved.
Gorev<std::optional<QString>> krediKartiFormuAc(QWidget *kimden, Kap &kap, Satir kart);
inline Gorev<std::optional<QString>> yeniKrediKartiFormuAc(QWidget *kimden, Kap &kap)
{
    return krediKartiFormuAc(kimden, kap, {});
}
