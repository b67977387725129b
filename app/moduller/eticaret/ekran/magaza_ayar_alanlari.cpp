/*
 * Ties form fields to the keys of a settings object, so that a whole form is filled by ver and
 * read by al. Each of metin, tutar and onay makes a field and registers a pair of functions for it
 * with bagla. These keep bare pointers, so the fields must live as long as ver or al may be
 * called.
 */
#include "magaza_ayar_alanlari.h"

#include "cekirdek/json.h"

MetinAlani *MagazaAyarAlanlari::metin(const char *anahtar, const QString &etiket, MetinBicimi bicim)
{
    // Zero stands for no length given.
    if (!bicim.uzunluk)
        bicim.uzunluk = 120;
    auto *alan = new MetinAlani(etiket, bicim);
    // A missing key gives an empty text, and a number is shown as text.
    bagla(
        anahtar, [alan](const QJsonValue &d) { alan->setDeger(d.toVariant().toString()); },
        [alan] { return alan->deger().trimmed(); });
    return alan;
}

TutarAlani *MagazaAyarAlanlari::tutar(const char *anahtar, const QString &etiket)
{
    auto *alan = new TutarAlani(etiket);
    bagla(
        anahtar,
        [alan](const QJsonValue &d) {
            // Zero is shown as an empty field, and an empty field is read back as zero, so the two
            // mean the same here.
            const auto tutar = Ondalik::coz(d.toVariant().toString().trimmed());
            alan->setDeger(tutar && !tutar->sifir() ? tutar : std::nullopt);
        },
        [alan] { return alan->deger().value_or(Ondalik()).metin(); });
    return alan;
}

OnayKutusu *MagazaAyarAlanlari::onay(const char *anahtar, const QString &etiket, bool yoksa)
{
    auto *alan = new OnayKutusu(etiket, yoksa);
    // yoksa replaces only a missing or null value; a stored false stays false.
    bagla(
        anahtar,
        [alan, yoksa](const QJsonValue &d) { alan->setDeger(d.isNull() || d.isUndefined() ? yoksa : json::bayrak(d)); },
        [alan] { return alan->deger(); });
    return alan;
}

void MagazaAyarAlanlari::ver(const QJsonObject &ayar) const
{
    for (const Bag &b : hepsi)
        b.ver(ayar[b.anahtar]);
}

QJsonObject MagazaAyarAlanlari::al() const
{
    // Holds just the keys that were bound; others given to ver do not come back.
    QJsonObject ayar;
    for (const Bag &b : hepsi)
        ayar[b.anahtar] = b.al();
    return ayar;
}
