/*
 * Checks SekmeYoneticisi without a window, with its tabs written as one short string.
 */
#include "deneme.h"
#include "kabuk/sekme_yoneticisi.h"

// Joins the titles and puts the active one in capitals: eBcd is e, b, c, d with b active.
static QString dizi(const SekmeYoneticisi &y)
{
    QString s;
    for (const Sekme &x : y.deger().sekmeler)
        s += x.no == y.deger().aktifSekme().no ? x.ad.toUpper() : x.ad;
    return s;
}

TEST(SekmeYoneticisi, closingKeepsTheRightTabActive)
{
    // Closing the active tab hands over to the right neighbour, as in eaCd, or at the end to the
    // left one, as in eabC. Tab 0 can't be closed, and 9, beyond the end, changes nothing.
    struct {
        int aktif;
        int kapanan;
        QString sonra;
    } durumlar[] = {{2, 1, "eBcd"}, {2, 2, "eaCd"}, {4, 4, "eabC"}, {1, 3, "eAbd"}, {2, 0, "eaBcd"}, {2, 9, "eaBcd"}};
    for (const auto &d : durumlar) {
        SekmeYoneticisi y;
        for (const char *ad : {"a", "b", "c", "d"})
            y.ac(ad, ad);
        y.degistir(0, "/", "e");
        y.sec(d.aktif);
        y.kapat(d.kapanan);
        EXPECT_EQ(dizi(y), d.sonra) << d.aktif << ' ' << d.kapanan;
    }
}

TEST(SekmeYoneticisi, aRouteHasOneTabAndKeepsItsTitle)
{
    SekmeYoneticisi y;
    y.ac("/x?id=1", "a");
    y.ac("/x?id=2", "b");
    y.ac("/x?id=1", "c");
    y.degistir(0, "/", "e");
    EXPECT_EQ(dizi(y), "eAb");
}
