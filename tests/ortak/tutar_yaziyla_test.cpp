/*
 * Checks the Turkish wording of amounts, where the hundredths are named only when there are some.
 */
#include "deneme.h"

#include "ortak/tutar_yaziyla.h"

TEST(TutarYaziyla, isWhatTheBankReads)
{
    // Rounding to two places comes before the wording, so 999.995 carries over to a full thousand.
    // One thousand is Bin without Bir, and the sign is dropped: -21000 reads like 21000.
    for (const auto &[tutar, yazi] : std::initializer_list<std::pair<const char *, const char *>>{
             {"0", "SıfırTürkLirası"},
             {"0.5", "SıfırTürkLirasıElliKuruş"},
             {"1", "BirTürkLirası"},
             {"110.01", "YüzOnTürkLirasıBirKuruş"},
             {"1000", "BinTürkLirası"},
             {"1234.567", "BinİkiYüzOtuzDörtTürkLirasıElliYediKuruş"},
             {"-21000", "YirmiBirBinTürkLirası"},
             {"101000", "YüzBirBinTürkLirası"},
             {"1001001", "BirMilyonBinBirTürkLirası"},
             {"999.995", "BinTürkLirası"},
             {"2000000000000", "İkiTrilyonTürkLirası"},
         })
        EXPECT_EQ(tutarYaziyla(ond(QString(tutar))), QString("Yalnız #%1#").arg(yazi)) << tutar;
    EXPECT_EQ(tutarYaziyla(Ondalik::basamakli(1250, 2), "USD"), "Yalnız #OnİkiABDDolarıElliSent#");
    EXPECT_EQ(tutarYaziyla(100, "CHF"), "Yalnız #YüzCHF#"); // never another currency's name
}
