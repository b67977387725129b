/*
 * Fills three fields that depend on each other from one watched list of groups, and the filter of
 * a list from the first level of such a list. A change of a field empties those below it and
 * rebuilds the choices of all three; a change of the watched list rebuilds the choices alone.
 */
#include "grup_secimi.h"

#include "moduller/tanimlar/tanimlar.h"

static SecimAlani<> *alan(const char *etiket, const QString &deger)
{
    return new SecimAlani<>(etiket, {secimsiz}, {.deger = deger});
}

// The parent counts only below the first level: a group of level 1 is offered whatever its ust_id
// holds.
static Secenekler<QString> altGruplar(const Satirlar &gruplar, int seviye, const QString &ustId)
{
    Secenekler<QString> sonuc;
    for (const Satir &g : gruplar)
        if (g.sayi("seviye") == seviye && (seviye == 1 || g.metin("ust_id") == ustId))
            sonuc.append({g.metin("id"), g.metin("ad")});
    return sonuc;
}

GrupSecimi::GrupSecimi(Kap &kap, const QString &modul, const Satir &kayit)
    : ust(alan("Grup", kayit.metin("grup_id")))
    , ara(alan("Ara Grup", kayit.metin("ara_grup_id")))
    , alt(alan("Alt Grup", kayit.metin("alt_grup_id")))
    , gruplar(gruplarSaglayici(kap, modul))
{
    connect(ust, &AlanCercevesi::degisti, this, [this] {
        ara->setDeger({});
        alt->setDeger({});
        goster();
    });
    connect(ara, &AlanCercevesi::degisti, this, [this] {
        alt->setDeger({});
        goster();
    });
    gruplar.izle(this, [this](const Satirlar &) { goster(); });
}

void GrupSecimi::goster()
{
    // Until the rows have come, the fields keep the one choice they were built with, secimsiz.
    if (!gruplar.yuklendi())
        return;
    const auto doldur = [&](SecimAlani<> *alan, int seviye, const QString &ustId) {
        alan->setSecenekler(Secenekler<QString>{secimsiz} + altGruplar(gruplar.deger(), seviye, ustId));
    };
    doldur(ust, 1, {});
    doldur(ara, 2, ust->deger());
    doldur(alt, 3, ara->deger());
}

void gruplariSun(FiltreSecimi<> *suzgec, Kap &kap, const QString &modul)
{
    suzgec->hide();
    gruplarSaglayici(kap, modul).izle(suzgec, [=](const Satirlar &gruplar) {
        const Secenekler<QString> secenekler = Secenekler<QString>{{"", "Tüm gruplar"}} + altGruplar(gruplar, 1, {});
        suzgec->setSecenekler(secenekler);
        // The entry for all groups is always there, so a size of 1 means that there is nothing to
        // filter by.
        suzgec->setVisible(secenekler.size() > 1);
    });
}
