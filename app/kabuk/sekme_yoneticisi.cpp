/*
 * Keeps the open tabs and the active index, changing a copy of the state and storing it whole with
 * koy.
 */
#include "sekme_yoneticisi.h"

SekmeYoneticisi::SekmeYoneticisi() : Deger(SekmeDurumu{{{0, "/", "Genel Bakış"}}}) {}

void SekmeYoneticisi::ac(const QString &rota, const QString &ad)
{
    SekmeDurumu d = deger();
    d.aktif = 0;
    while (d.aktif < d.sekmeler.size() && d.aktifSekme().rota != rota)
        ++d.aktif;
    // aktif has run to the end of the list, which is the index the new tab gets.
    if (d.aktif == d.sekmeler.size())
        d.sekmeler << Sekme{++sonNo, rota, ad};
    koy(d);
}

void SekmeYoneticisi::kapat(int sira)
{
    SekmeDurumu d = deger();
    if (sira <= 0 || sira >= d.sekmeler.size())
        return;
    d.sekmeler.removeAt(sira);
    // With 2 active, closing 1 makes the index 1 and keeps the same tab active. Closing the active
    // tab selects the next one, or the one before it at the end.
    if (sira < d.aktif || d.aktif == d.sekmeler.size())
        --d.aktif;
    koy(d);
}

void SekmeYoneticisi::degistir(int no, const QString &yeniRota, const QString &ad)
{
    SekmeDurumu d = deger();
    for (Sekme &s : d.sekmeler)
        if (s.no == no)
            s = {no, yeniRota, ad};
    koy(d);
}

void SekmeYoneticisi::sec(int sira)
{
    SekmeDurumu d = deger();
    d.aktif = sira;
    koy(d);
}

void SekmeYoneticisi::hepsiniKapat() { koy({{deger().sekmeler.first()}}); }

SekmeYoneticisi &sekmeSaglayici(Kap &kap)
{
    return kap.tek<sekmeSaglayici>([] { return std::make_unique<SekmeYoneticisi>(); });
}
