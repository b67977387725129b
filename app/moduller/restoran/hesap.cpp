/*
 * Turns the lines of a ticket into the lines of a sale, for the whole ticket or for the part a
 * guest has chosen. A selection is first cut down to what is still on the ticket by
 * masadakineUydur, then satirlar prices it and joins equal dishes, and odenenler lists the same
 * selection for the service.
 */
#include "hesap.h"

#include "adisyon.h"

using adisyon::metin;
using adisyon::sayi;

static std::optional<Ondalik> secilen(const std::optional<HesapSecimi> &secim, const QString &kalemId)
{
    // Nothing comes back both without a selection and for a line that isn't in it; satirlar tells
    // the two apart.
    if (secim)
        for (const auto &[id, miktar] : *secim)
            if (id == kalemId)
                return miktar;
    return std::nullopt;
}

bool hesap::masadakineUydur(HesapSecimi &secim, const QList<QJsonObject> &kalemler)
{
    for (auto &[id, miktar] : secim) {
        const auto k = std::ranges::find_if(kalemler, [&](const QJsonObject &k) { return metin(k, "id") == id; });
        // Three chosen of a line that has two left become two; a line that is gone becomes zero
        // and is dropped below.
        miktar = k == kalemler.end() ? Ondalik() : std::min(miktar, sayi(*k, "miktar"));
    }
    secim.removeIf([](const auto &s) { return !s.second.pozitif(); });
    return !secim.isEmpty();
}

static Ondalik tutar(const FaturaSatiri &s, const Ondalik &miktar) { return (miktar * s.fiyat).y(2); }

QList<FaturaSatiri> hesap::satirlar(const QList<QJsonObject> &kalemler, const std::optional<HesapSecimi> &secim,
                                    const QSet<QString> &stoklar, const EtAyari &et)
{
    QList<FaturaSatiri> sonuc;
    // urunler[i] belongs to sonuc[i], so the two lists must grow together.
    QStringList urunler; // what each of them is of; a part of an animal shares the card of others
    for (const QJsonObject &k : kalemler) {
        const QString urun = metin(k, "stok_id");
        const QString kart = et.kart(urun);
        // Both the dish and the card it is sold from must exist; otherwise the line is sold as
        // free text and carries no stock id.
        const bool stokVar = stoklar.contains(urun) && stoklar.contains(kart);
        FaturaSatiri yeni(stokVar ? "stok" : "manuel", metin(k, "ad"));
        yeni.stokId = stokVar ? kart : QString();
        yeni.kod = metin(k, "kod");
        yeni.birim = metin(k, "birim");
        yeni.kdv = int(sayi(k, "kdv_orani").tamSayi());
        yeni.kdvDahil = true;
        yeni.fiyat = sayi(k, "fiyat");
        // Without a selection the full quantity counts, while a line missing from a given
        // selection counts as zero and is skipped.
        yeni.miktar = secilen(secim, metin(k, "id")).value_or(secim ? Ondalik() : sayi(k, "miktar"));
        if (!yeni.miktar.pozitif())
            continue;
        // Looks for the first line that can take this dish in. Two at 45 and one at 45 join, as
        // 135 is 90 + 45; where the joined amount would differ from the sum of the two, the dish
        // gets its own line.
        qsizetype i = 0;
        while (i < sonuc.size() &&
               !(urunler[i] == urun && sonuc[i].fiyat == yeni.fiyat && sonuc[i].ad == yeni.ad &&
                 sonuc[i].kdv == yeni.kdv &&
                 tutar(yeni, sonuc[i].miktar + yeni.miktar) == tutar(yeni, sonuc[i].miktar) + tutar(yeni, yeni.miktar)))
            ++i;
        if (i < sonuc.size()) {
            sonuc[i].miktar += yeni.miktar;
        } else {
            sonuc << yeni;
            urunler << urun;
        }
    }
    return sonuc;
}

QJsonArray hesap::odenenler(const HesapSecimi &secim)
{
    QJsonArray sonuc;
    for (const auto &[id, miktar] : secim)
        sonuc << QJsonObject{{"id", id}, {"miktar", miktar.m(4)}};
    return sonuc;
}

QString hesap::elleKapatma(bool bolunmus)
{
    return bolunmus ? "ödenen ürünleri masadaki siparişlerden \"İptal et\" ile çıkarın."
                    : "masayı \"İşlemler › Masayı boşalt\" ile \"Hesap alındı\" diyerek kapatın.";
}
