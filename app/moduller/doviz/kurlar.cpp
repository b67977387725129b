/*
 * Keeps two live views of the table doviz_kurlari: each currency's newest rate up to today, and
 * the whole history. Both are made once per container and shared from there. gununKuru answers
 * from these two alone, without a query of its own, so it finds nothing until one of them has
 * loaded. Both queries leave TRY out, so asking for the rate of TRY gives an empty result.
 */
#include "kurlar.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bugun.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

static DovizKuru kurOku(const Satir &s)
{
    return {ond(s["alis"]), ond(s["satis"]), s.metin("tarih"), s.metin("kaynak") == "elle"};
}

Deger<SonKurlar> &sonKurSaglayici(Kap &kap)
{
    return kap.tek<sonKurSaglayici>([&] {
        auto &bugun = bugunSaglayici(kap);
        const auto oku = [&bugun] {
            return [gun = Bicim::sunucuTarih(bugun.deger())](VtDosyasi &d) {
                SonKurlar kurlar;
                // With MAX, SQLite takes the other columns from the row that holds it.
                for (const Satir &s : d.oku("SELECT kod, alis, satis, kaynak, MAX(tarih) AS tarih FROM doviz_kurlari"
                                            " WHERE kod <> 'TRY' AND tarih <= ? GROUP BY kod",
                                            {gun}))
                    kurlar[s.metin("kod")] = kurOku(s);
                return kurlar;
            };
        };
        auto sonlar =
            std::make_unique<Izlenen<SonKurlar>>(veritabaniSaglayici(kap), QSet<QString>{"doviz_kurlari"}, oku);
        // The query binds today's date, so it has to run again when the day changes. Otherwise a
        // rate dated tomorrow would stay hidden after midnight.
        sonlar->bagliOl(bugun);
        return sonlar;
    });
}

QStringList kurKodlari(const SonKurlar &kurlar)
{
    QStringList kodlar = kurlar.keys();
    // QMap hands out its keys in alphabetical order, and the stable sort keeps that order among
    // currencies of the same date: EUR comes before USD when both are of today.
    std::ranges::stable_sort(kodlar, std::ranges::greater(), [&](const QString &kod) { return kurlar[kod].tarih; });
    return kodlar;
}

Deger<Satirlar> &dovizKurGecmisiSaglayici(Kap &kap)
{
    return kap.tek<dovizKurGecmisiSaglayici>([&] {
        return sorguSaglayici(kap).izle("SELECT * FROM doviz_kurlari WHERE kod <> 'TRY' ORDER BY tarih DESC, kod",
                                        {"doviz_kurlari"});
    });
}

std::optional<DovizKuru> gununKuru(Kap &kap, const QString &kod, QDate gun)
{
    const QString tarih = Bicim::sunucuTarih(gun);
    const auto &sonlar = sonKurSaglayici(kap);
    // The newest rate will do unless it is later than the day asked for. If it is of the 10th, it
    // answers for the 12th, but for the 8th the history has to be searched.
    if (sonlar.yuklendi() && sonlar.deger().contains(kod) && sonlar.deger()[kod].tarih <= tarih)
        return sonlar.deger()[kod];
    // The history runs from the newest day down, so the first match is the latest rate on or
    // before that day.
    if (const auto &gecmis = dovizKurGecmisiSaglayici(kap); gecmis.yuklendi())
        for (const Satir &s : gecmis.deger())
            if (s.metin("kod") == kod && s.metin("tarih") <= tarih)
                return kurOku(s);
    return {};
}
