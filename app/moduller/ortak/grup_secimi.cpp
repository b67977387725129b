/*
 * Fills three linked choice fields from one flat list of groups, where a row carries its level and
 * its parent's id. A choice in an upper field empties those below it and refills all three, as
 * does a change of the list. The choices go out under the same column names that the record was
 * read with.
 */
#include "grup_secimi.h"

#include "veri.h"

static SecimAlani<> *alan(const char *etiket, const QString &deger)
{
    return new SecimAlani<>(etiket, {secimsiz}, {.deger = deger});
}

GrupSecimi::GrupSecimi(Kap &kap, const QString &modul, const Satir &kayit)
    : ust(alan("Grup", kayit.metin("grup_id")))
    , ara(alan("Ara Grup", kayit.metin("ara_grup_id")))
    , alt(alan("Alt Grup", kayit.metin("alt_grup_id")))
    , gruplar(gruplarSaglayici(kap, modul))
{
    // Clearing comes before goster(), which picks the choices of each level by the value one level
    // up.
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
    if (!gruplar.yuklendi())
        return;
    const auto doldur = [&](SecimAlani<> *alan, int seviye, const QString &ustId) {
        Secenekler<QString> secenekler{secimsiz};
        // Level 1 has no parent to match. Levels 2 and 3 take only the rows whose ust_id is the id
        // chosen above.
        for (const Satir &g : gruplar.deger())
            if (g.sayi("seviye") == seviye && (seviye == 1 || g.metin("ust_id") == ustId))
                secenekler.append({g.metin("id"), g.metin("ad")});
        alan->setSecenekler(secenekler);
    };
    doldur(ust, 1, {});
    doldur(ara, 2, ust->deger());
    doldur(alt, 3, ara->deger());
}

Alanlar GrupSecimi::degerler() const
{
    return {{"grup_id", secilen(ust)}, {"ara_grup_id", secilen(ara)}, {"alt_grup_id", secilen(alt)}};
}
