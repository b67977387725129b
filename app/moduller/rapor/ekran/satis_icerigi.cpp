/*
 * Collects changes to cards and accounts from the database and, half a second after the first of
 * them, has the report worked out again.
 */
#include "satis_icerigi.h"

void SatisIcerigi::izle()
{
    bekleme.setSingleShot(true);
    bekleme.setInterval(500);
    connect(&bekleme, &QTimer::timeout, this, &SatisIcerigi::kartlarDegisti);
    connect(&veritabaniSaglayici(kap), &Baglanti::degisti, this, [this](const Degisenler &d) {
        degisenler.hepsi |= d.toplu || d.tablolar.contains("gruplar");
        degisenler.idler += d.stoklar;
        degisenler.idler += d.cariler;
        // A running timer is not started again, so a steady flow of changes can't put the refresh
        // off endlessly.
        if (degisenler.var() && !bekleme.isActive())
            bekleme.start();
    });
}

void SatisIcerigi::kartlarDegisti()
{
    if (!isVisible())
        return; // it is read anew when it is shown
    // The present reading took its list of changes when it began, so later ones wait for another
    // round.
    if (okunuyor())
        bekleme.start();
    else
        tazele();
}
