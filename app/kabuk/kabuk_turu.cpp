/*
 * Sorts windows by width alone; one of exactly 720 or 1100 pixels already counts as wide.
 */
#include "kabuk_turu.h"

bool telefonDuzeni(QSizeF pencere)
{
    return pencere.width() < 720;
}

bool kompaktMi(const QWidget *icinde)
{
    return icinde->window()->width() < 1100;
}
