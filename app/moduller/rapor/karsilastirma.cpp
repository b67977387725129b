/*
 * Works out two periods to compare and sets the sales of both side by side, one row per card,
 * account or group. The sales of both come in one `SatisVerisi`, which is split by month, so the
 * periods must not share a month.
 */
#include "karsilastirma.h"

KarsilastirmaDonemleri karsilastirmaAraligi(Karsilastirma tur, QDate bugun)
{
    const QDate ayBasi(bugun.year(), bugun.month(), 1);
    switch (tur) {
    case Karsilastirma::ayOncekiAy:
        // Qt cuts a day the month lacks: on 31 March 2025 this is 1 to 28 February against 1 to 31
        // March.
        return {{ayBasi.addMonths(-1), bugun.addMonths(-1)}, {ayBasi, bugun}};
    case Karsilastirma::ayGecenYil:
        return {{ayBasi.addYears(-1), bugun.addYears(-1)}, {ayBasi, bugun}};
    default:
        return {{QDate(bugun.year() - 1, 1, 1), bugun.addYears(-1)}, {QDate(bugun.year(), 1, 1), bugun}};
    }
}

QList<KarsilastirmaSatiri> karsilastir(const SatisVerisi &veri, const KarsilastirmaDonemleri &donemler,
                                       AnalizGrubu grup)
{
    const int simdi = aySirasi(donemler.simdi.ilk); // the earlier period ends in a month before it
    QList<KarsilastirmaSatiri> satirlar;
    QHash<QString, int> yerler;
    for (const AnalizSatiri &s : analizTopla(veri, grup, 0, simdi)) {
        yerler.insert(s.id, int(satirlar.size()));
        satirlar << KarsilastirmaSatiri{
            .id = s.id, .ad = s.ad, .kod = s.kod, .onceSatis = s.satis, .onceKar = s.kar()};
    }
    for (const AnalizSatiri &s : analizTopla(veri, grup, simdi)) {
        const int yer = yerler.value(s.id, -1);
        // Sold only in the present period, so the earlier figures stay zero.
        if (yer < 0)
            satirlar << KarsilastirmaSatiri{.id = s.id, .ad = s.ad, .kod = s.kod};
        KarsilastirmaSatiri &k = yer < 0 ? satirlar.last() : satirlar[yer];
        k.simdiSatis = s.satis;
        k.simdiKar = s.kar();
    }
    // By size without sign: a fall of 500 stands before a rise of 300.
    std::ranges::stable_sort(satirlar, std::greater(), [](const auto &s) { return s.fark().mutlak(); });
    return satirlar;
}
