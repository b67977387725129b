/*
 * Picks the shell by window width and keeps its kind as a property, which kabukTuru() looks for
 * from the widget upwards, so the nearest mark wins over those further out.
 */
#include "kabuk_turu.h"

#include <QVariant>

static constexpr const char *turOzelligi = "kabukTuru";

bool telefonDuzeni(QSizeF pencere) { return pencere.width() < 720; }

bool kompaktMi(const QWidget *icinde) { return icinde->window()->width() < 1100; }

void kabukTuruVer(QWidget *kok, KabukTuru tur) { kok->setProperty(turOzelligi, int(tur)); }

KabukTuru kabukTuru(const QWidget *icinde)
{
    for (const QWidget *w = icinde; w; w = w->parentWidget())
        if (const QVariant tur = w->property(turOzelligi); tur.isValid())
            return KabukTuru(tur.toInt());
    return KabukTuru::Masaustu;
}
