#include "stok_kar.h"

QList<StokKarSatiri> stokKarHesapla(const SatisVerisi &veri)
{
    QList<std::pair<qint64, qint64>> toplamlar(veri.stoklar.size()); // quantity and amount of each card
    for (const SatisKaydi &k : veri.kayitlar) {
        toplamlar[k.stok].first += k.miktar;
        toplamlar[k.stok].second += k.tutar;
    }
    QList<StokKarSatiri> satirlar;
    for (int i = 0; i < veri.stoklar.size(); ++i) {
        const SatilanStok &s = veri.stoklar.at(i);
        const auto [miktar, tutar] = toplamlar.at(i);
        if (!s.silinmis)
            satirlar << StokKarSatiri{s.id,
                                      s.kod,
                                      s.ad,
                                      s.birim,
                                      Ondalik::basamakli(miktar, 4),
                                      Ondalik::basamakli(tutar, 2),
                                      s.birimMaliyet(),
                                      Ondalik::basamakli(s.tutari(miktar), 2)};
    }
    std::ranges::stable_sort(satirlar, std::greater(), &StokKarSatiri::kar);
    return satirlar;
}
