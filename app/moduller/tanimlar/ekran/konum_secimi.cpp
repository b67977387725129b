/*
 * Keeps the fields for province and district in step with two watched lists. The districts are
 * watched for one province at a time, and choosing another one empties the district and starts a
 * new watch.
 */
#include "konum_secimi.h"

#include "moduller/tanimlar/tanimlar.h"
#include "temel/metin.h"

static QString listedekiAd(const QStringList &adlar, const QString &aranan) // itself where the list lacks it
{
    // Both sides are compared in capitals: with "Ankara" in the list, "ANKARA" gives "Ankara".
    for (const QString &ad : adlar)
        if (buyukHarf(ad) == buyukHarf(aranan))
            return ad;
    return aranan;
}

static QStringList ilAdlari(Kap &kap)
{
    QStringList adlar;
    if (const auto &iller = illerSaglayici(kap); iller.yuklendi())
        for (const Satir &s : iller.deger())
            adlar << s.metin("ad");
    return adlar;
}

KonumSecimi::KonumSecimi(Kap &kap, const Satir &kayit)
    : il(new SecimAlani<>("İl", {secimsiz}, {.deger = kayit.metin("il")}))
    , ilce(new SecimAlani<>("İlçe", {secimsiz}, {.deger = kayit.metin("ilce")}))
    , kap(kap)
{
    connect(il, &AlanCercevesi::degisti, this, [this] {
        ilce->setDeger({});
        bekleyenIlce.clear();
        ilSecildi();
    });
    illerSaglayici(kap).izle(this, [this](const Satirlar &) { illeriGoster(); });
    illeriGoster();
    ilSecildi();
}

void KonumSecimi::ver(const QString &yeniIl, const QString &yeniIlce)
{
    // While the provinces are not loaded, ilAdlari is empty and the name stays as it was given.
    il->setDeger(listedekiAd(ilAdlari(kap), yeniIl));
    illeriGoster();
    ilce->setDeger(yeniIlce);
    // Has to be set before ilSecildi, which starts the watch that uses it up.
    bekleyenIlce = yeniIlce;
    ilSecildi();
}

void KonumSecimi::illeriGoster()
{
    il->setSecenekler(Secenekler<QString>{secimsiz} + adSecenekleri(ilAdlari(kap), il->deger()));
}

void KonumSecimi::ilSecildi()
{
    ilceBaglami = std::make_unique<QObject>(); // ends the watch over the districts of the province before
    ilceleriGoster({});
    if (!il->deger().isEmpty())
        ilcelerSaglayici(kap, il->deger()).izle(ilceBaglami.get(), [this](const QStringList &ilceler) {
            ilceleriGoster(ilceler);
        });
}

void KonumSecimi::ilceleriGoster(const QStringList &ilceler)
{
    // An empty list decides nothing, as ilSecildi passes one just to clear the choices. The name
    // is used once, so a later update of the districts can't undo what the user has chosen since.
    if (!bekleyenIlce.isEmpty() && !ilceler.isEmpty())
        ilce->setDeger(listedekiAd(ilceler, std::exchange(bekleyenIlce, {})));
    ilce->setSecenekler(Secenekler<QString>{secimsiz} + adSecenekleri(ilceler, ilce->deger()));
}
