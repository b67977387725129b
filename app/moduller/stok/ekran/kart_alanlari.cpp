/*
 * Choice fields for unit and VAT rate that keep a card's current value among the options. Both
 * rebuild their options whenever a value is set, and the unit field also when the list of units
 * changes.
 */
#include "kart_alanlari.h"

#include "moduller/tanimlar/tanimlar.h"
#include "temel/bicim.h"

BirimAlani::BirimAlani(Kap &kap, const QString &etiket, const SecimBicimi<QString> &bicim,
                       const Secenekler<QString> &onceki)
    : SecimAlani(etiket, {}, bicim)
    , birimler(birimAdlariSaglayici(kap))
    , onceki(onceki)
{
    secenekleriVer();
    birimler.izle(this, [this](const QStringList &) { secenekleriVer(); });
}

void BirimAlani::setDeger(const QString &birim)
{
    // The value must be set first, since secenekleriVer reads it through deger().
    SecimAlani::setDeger(birim);
    secenekleriVer();
}

void BirimAlani::secenekleriVer()
{
    // Until the units are loaded, the list passed on is empty.
    setSecenekler(onceki + adSecenekleri(birimler.yuklendi() ? birimler.deger() : QStringList(), deger()));
}

// A stored rate of 18 gives 0, 1, 10, 20 and 18; a rate of 10 adds nothing.
static Secenekler<int> oranSecenekleri(int simdiki)
{
    QList<int> oranlar{0, 1, 10, 20};
    if (!oranlar.contains(simdiki))
        oranlar << simdiki;
    Secenekler<int> secenekler;
    for (int oran : std::as_const(oranlar))
        secenekler.append({oran, '%' + QString::number(oran)});
    return secenekler;
}

KdvAlani::KdvAlani(const QString &etiket, int oran) : SecimAlani(etiket, oranSecenekleri(oran), {.deger = oran}) {}

void KdvAlani::setDeger(int oran)
{
    SecimAlani::setDeger(oran);
    setSecenekler(oranSecenekleri(oran));
}

int KdvAlani::oku(const QVariant &kdvOrani)
{
    // What cannot be read as a number becomes 20.
    const auto oran = Bicim::ondalikCoz(kdvOrani);
    return oran ? int(oran->tamSayi()) : varsayilan;
}
