/*
 * Makes the two choice boxes for lists of accounts and tests a row against the keys picked in
 * them.
 */
#include "cari_suzgeci.h"

#include "ortak/silinenler.h"

FiltreSecimi<> *durumSuzgeci()
{
    return new FiltreSecimi<>({{"aktif", "Aktif"}, {"pasif", "Pasif"}, {"tumu", "Tümü"}}, 110, "aktif");
}

FiltreSecimi<> *bakiyeSuzgeci()
{
    return new FiltreSecimi<>(
        {{"tumu", "Tüm bakiyeler"}, {"borclu", "Borçlu (B)"}, {"alacakli", "Alacaklı (A)"}, {"sifir", "Sıfır bakiye"}},
        150, "tumu");
}

bool suzgectenGecer(const Satir &cari, const QString &durum, const QString &bakiye)
{
    if (durum != "tumu" && pasifMi(cari) != (durum == "pasif"))
        return false;
    // Above zero the account owes: `borc_k` 500 and `alacak_k` 200 give 300, which passes "borclu"
    // and "tumu" but neither "alacakli" nor "sifir".
    const qint64 b = cari.sayi("borc_k") - cari.sayi("alacak_k");
    return bakiye == "tumu" || (bakiye == "borclu" && b > 0) || (bakiye == "alacakli" && b < 0) ||
           (bakiye == "sifir" && b == 0);
}
