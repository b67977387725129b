#include "kurlar.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/veritabani/izlenen.h"

Deger<QMap<QString, DovizKuru>> &sonKurSaglayici(Kap &kap)
{
    using Kurlar = QMap<QString, DovizKuru>;
    return kap.tek<sonKurSaglayici>([&] {
        return std::make_unique<Izlenen<Kurlar>>(veritabaniSaglayici(kap), QSet<QString>{"doviz_kurlari"}, [] {
            return [](VtDosyasi &d) {
                Kurlar kurlar;
                // With MAX, SQLite takes the other columns from the row that holds it.
                for (const Satir &s :
                     d.oku("SELECT kod, alis, satis, MAX(tarih) AS tarih FROM doviz_kurlari GROUP BY kod"))
                    kurlar[s.metin("kod")] = {ond(s["alis"]), ond(s["satis"]), s.metin("tarih")};
                return kurlar;
            };
        });
    });
}
