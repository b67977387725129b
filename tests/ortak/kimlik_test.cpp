/*
 * Checks Turkish identity and tax numbers against valid samples and against broken ones.
 */
#include "ortak/kimlik.h"

#include "deneme.h"

TEST(Kimlik, computesTheCheckDigits)
{
    for (const char *no : {"10000000146", "19090909018"}) { // the second one has a negative difference
        const QString gecerli = no;
        EXPECT_TRUE(Kimlik::tcknGecerli(gecerli)) << no;
        // Moves one digit at a time by one, 9 down to 8, and the number must fail wherever the
        // change is, check digits included.
        for (int i = 0; i < 11; ++i) {
            QString bozuk = gecerli;
            bozuk[i] = bozuk[i] == u'9' ? u'8' : QChar(bozuk[i].unicode() + 1);
            EXPECT_FALSE(Kimlik::tcknGecerli(bozuk)) << bozuk.toStdString();
        }
    }
    for (const char *no : {"1234567890", "0000000001"})
        EXPECT_TRUE(Kimlik::vknGecerli(QString(no))) << no;
    for (const char *no : {"0000000000", "1234567891", " 1234567890", "123456789", ""})
        EXPECT_FALSE(Kimlik::vknGecerli(QString(no))) << no;
    EXPECT_FALSE(Kimlik::tcknGecerli(QString("1000000014６"))); // only plain digits
}
