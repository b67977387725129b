/*
 * Works out the waste and the cost shares of an operation from its lines, and compares two drafts
 * by what is saved of them.
 */
#include "islem_taslagi.h"

#include "kesim_hesap.h"
#include "temel/bicim.h"

QString kesimTurAdi(const QString &tur)
{
    return tur == "kesim" ? "Kesim" : tur == "soguma" ? "Soğuma" : tur == "parcalama" ? "Parçalama" : QString();
}

QList<CiktiTaslagi> IslemTaslagi::sayilanlar() const
{
    QList<CiktiTaslagi> sonuc = ciktilar;
    sonuc.removeIf([](const CiktiTaslagi &c) { return !c.kg.pozitif(); });
    return sonuc;
}

Ondalik IslemTaslagi::fireKg() const
{
    Ondalik fire = girdiKg;
    for (const CiktiTaslagi &c : sayilanlar())
        fire -= c.kg;
    return fire;
}

QList<Ondalik> IslemTaslagi::maliyetler() const
{
    // One line for each output, even without weight, and then the waste, so that the shares come
    // back in the same places as ciktilar.
    QList<MaliyetSatiri> satirlar;
    for (const CiktiTaslagi &c : ciktilar)
        satirlar << MaliyetSatiri{.katsayi = c.katsayi, .kg = std::max(c.kg, Ondalik())};
    satirlar << MaliyetSatiri{.fire = true, .kg = fireKg()};
    return maliyetDagit(girdiMaliyet, satirlar);
}

QString IslemTaslagi::an() const { return Bicim::sunucuTarih(tarih.date()) + tarih.time().toString(" HH:mm:00"); }

// Seconds don't count, as an() drops them, nor do the id and number of the operation.
bool IslemTaslagi::ayniIcerik(const IslemTaslagi &o) const
{
    const auto alanlar = [](const IslemTaslagi &t) {
        return std::tie(t.tur, t.partiId, t.depoId, t.girdiStokId, t.girdiKg, t.girdiMaliyet, t.sablonId, t.aciklama,
                        t.ciktilar);
    };
    return an() == o.an() && alanlar(*this) == alanlar(o);
}
