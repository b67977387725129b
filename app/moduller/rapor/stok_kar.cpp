/*
 * Works out the profit of each card from sales already read, without the database. It adds up the
 * records by card, sorts light pairs of profit and place, and makes the full rows last.
 */
#include "stok_kar.h"

QList<StokKarSatiri> stokKarHesapla(const SatisVerisi &veri)
{
    // Indexed as `veri.stoklar` is, which is what `k.stok` points into.
    QList<std::pair<qint64, qint64>> toplamlar(veri.stoklar.size()); // quantity and amount of each card
    for (const SatisKaydi &k : veri.kayitlar) {
        toplamlar[k.stok].first += k.miktar;
        toplamlar[k.stok].second += k.tutar;
    }
    // Cost is taken from a card's whole quantity and so rounded once. The second number leads back
    // to the card.
    std::vector<std::pair<qint64, int>> kar; // sorted before the rows are made, which are large
    for (int i = 0; i < veri.stoklar.size(); ++i)
        if (const SatilanStok &s = veri.stoklar.at(i); !s.silinmis)
            kar.emplace_back(toplamlar.at(i).second - s.tutari(toplamlar.at(i).first), i);
    // Only profit is compared, so equal cards keep their order in `veri.stoklar`.
    std::ranges::stable_sort(kar, std::greater(), &std::pair<qint64, int>::first);

    QList<StokKarSatiri> satirlar;
    satirlar.reserve(qsizetype(kar.size()));
    for (const auto &[_, i] : kar) {
        const SatilanStok &s = veri.stoklar.at(i);
        const auto [miktar, tutar] = toplamlar.at(i);
        satirlar << StokKarSatiri{s.id,
                                  s.kod,
                                  s.ad,
                                  s.birim,
                                  Ondalik::basamakli(miktar, 4),
                                  Ondalik::basamakli(tutar, 2),
                                  s.birimMaliyet(),
                                  Ondalik::basamakli(s.tutari(miktar), 2)};
    }
    return satirlar;
}
