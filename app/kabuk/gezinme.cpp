/*
 * Lets a widget open a screen, close its own or change that one's route without knowing which
 * shell it sits in. Each call climbs the parents to the nearest Gezinme and passes the request on;
 * where there is none, nothing happens. A route registered as an action is run instead of being
 * opened as a screen.
 */
#include "gezinme.h"

#include "cekirdek/saglayicilar.h"
#include "ekranlar/ekran_kaydi.h"

template <class T> static T *icindeBul(QWidget *w)
{
    // Begins with the widget itself and accepts null, so a failed search can be handed to the next
    // one.
    for (; w; w = w->parentWidget())
        if (auto *bulunan = dynamic_cast<T *>(w))
            return bulunan;
    return nullptr;
}

static QString menudekiAd(Kap &kap, const QString &rota)
{
    if (const auto &bilgi = oturumSaglayici(kap).deger().bilgi)
        for (const MenuGrubu &g : bilgi->menu())
            for (const MenuOgesi &o : g.ogeler())
                if (o.rota() == rota)
                    return o.ad();
    // A route that is not in the menu, or is asked for before there is a session, serves as its
    // own name.
    return rota;
}

void rotaAc(QWidget *kimden, const QString &rota, const QString &ad)
{
    auto *gezinme = icindeBul<Gezinme>(kimden);
    if (!gezinme)
        return;
    const EkranBaglami baglam = gezinme->baglam(rota);
    if (const auto *eylem = ekranKaydiSaglayici(baglam.kap).eylem(rota))
        (*eylem)(kimden, baglam);
    else
        gezinme->ekranAc(rota, ad.isEmpty() ? menudekiAd(baglam.kap, rota) : ad);
}

void ekranKapat(QWidget *ekrandan)
{
    auto *ekran = icindeBul<Ekran>(ekrandan);
    if (auto *gezinme = icindeBul<Gezinme>(ekran))
        gezinme->ekranKapat(ekran);
}

void ekranRotasiDegistir(QWidget *ekrandan, const QString &yeniRota, const QString &ad)
{
    auto *ekran = icindeBul<Ekran>(ekrandan);
    if (auto *gezinme = icindeBul<Gezinme>(ekran))
        gezinme->ekranRotasiDegistir(ekran, yeniRota, ad);
}
