// Movements that are entered by hand: the write of a new one, and of the correction of one that is there already.
#pragma once

#include "cekirdek/senkron/yerel_yazici.h"
#include "degisen_alanlar.h"

template <class T> struct ElleHareket {
    T simdiki; // as it is stored, which other devices may have changed since it was opened
    T yeni;
    Satir kayitli; // empty for a new one
};

// `acilan` is the row that the form was opened with, empty for a new movement, and `oku` reads one as it was entered.
// The last ones are the fields, as for `duzeltilen`. Refuses with `baskasinin` what another module owns.
template <class T, class... Alan>
Gorev<ElleHareket<T>> elleHareket(IslemKurucu &k, QString tablo, Satir acilan, T girilen, T (*oku)(const Satir &),
                                  QString baskasinin, Alan... alanlar)
{
    if (acilan.bos())
        co_return ElleHareket<T>{.simdiki = {}, .yeni = girilen, .kayitli = {}};
    const Satir kayitli =
        co_await k.canli(tablo, acilan.metin("id"), "Hareket bulunamadı; bu arada silinmiş olabilir.");
    if (kayitli.metin("kaynak_tur") != "manuel")
        throw KuralHatasi(baskasinin);
    const T simdiki = oku(kayitli);
    co_return ElleHareket<T>{simdiki, duzeltilen(oku(acilan), girilen, simdiki, alanlar...), kayitli};
}

// Both rows are made of what `elleHareket` gave: so what follows from unchanged fields stays too, such as the kind of
// an opening balance. The row is sent whole, since its amounts only fit each other. Gives the id.
inline Gorev<QString> elleHareketYaz(IslemKurucu &k, QString tablo, QString id, Alanlar simdiki, Alanlar yeni)
{
    if (const Alanlar degisen = degisenAlanlar(simdiki, yeni); !degisen.isEmpty())
        co_await k.guncelle(tablo, id, degisen, Gonderilen::ButunSatir);
    co_return id;
}
