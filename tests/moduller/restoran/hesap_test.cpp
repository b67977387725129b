/*
 * Checks how the dishes of a ticket become the lines of a sale, and how the time since an order is
 * written. Dishes merge where product, price and rate agree, but the total must remain the sum of
 * the dishes each rounded alone, because that is what the guest has read. Lines are compared as
 * short texts made by oku().
 */
#include "moduller/restoran/hesap.h"

#include "deneme.h"
#include "moduller/restoran/adisyon.h"

static QJsonObject kalem(const char *id, const char *stok, const char *ad, const char *miktar, const char *fiyat,
                         int kdv = 10)
{
    return {{"id", id}, {"stok_id", stok}, {"ad", ad}, {"miktar", miktar}, {"fiyat", fiyat}, {"kdv_orani", kdv}};
}

// The first arg() fills four places at once and the second the rate; the percent sign before %5
// stays in the text. A line without a product shows two spaces after its kind.
static QStringList oku(const QList<FaturaSatiri> &satirlar)
{
    QStringList sonuc;
    for (const FaturaSatiri &s : satirlar)
        sonuc << QString("%1 %2 %3 x %4 %%5").arg(s.tip, s.stokId, s.miktar.m(4), s.fiyat.m(2)).arg(s.kdv);
    return sonuc;
}

TEST(HesapSatirlari, equalDishesShareALineAndTheTotalStaysThatOfTheTicket)
{
    const QList<QJsonObject> kalemler{kalem("1", "pide", "Pide", "1", "320"),
                                      kalem("2", "pide", "Pide", "2", "320"),
                                      kalem("3", "pide", "Pide", "1", "300"),        // another price
                                      kalem("4", "pide", "Pide", "1", "320", 20),    // another rate
                                      kalem("5", "güveç", "Güveç", "0.3333", "100"), // 33,33 each, 66,66 with 66,67
                                      kalem("6", "güveç", "Güveç", "0.3334", "99.99"),
                                      kalem("7", "güveç", "Güveç", "0.3335", "100"), // 33,35: together 66,68
                                      kalem("8", "silinmiş", "Eski ürün", "1", "50"),
                                      kalem("9", "but", "But", "1", "400")};
    EtAyari et;
    et.tek = true;
    // With this link a dish of "but" is sold as "dana".
    et.baglar = {{"but", "dana"}};
    // "silinmiş" is missing here, so that dish becomes a manual line with its name and price but
    // no product.
    const QSet<QString> stoklar{"pide", "güveç", "but", "dana"};
    const QList<FaturaSatiri> hepsi = hesap::satirlar(kalemler, {}, stoklar, et);
    EXPECT_EQ(oku(hepsi), (QStringList{"stok pide 3.0000 x 320.00 %10", "stok pide 1.0000 x 300.00 %10",
                                       "stok pide 1.0000 x 320.00 %20", "stok güveç 0.6668 x 100.00 %10",
                                       "stok güveç 0.3334 x 99.99 %10", "manuel  1.0000 x 50.00 %10",
                                       "stok dana 1.0000 x 400.00 %10"}));

    // A choice takes its own quantity from each line, here one of two and half of one, and leaves
    // out the lines it does not name.
    const HesapSecimi secim{{"2", 1}, {"8", Ondalik::coz(u"0.5").value()}};
    EXPECT_EQ(oku(hesap::satirlar(kalemler, secim, stoklar, et)),
              (QStringList{"stok pide 1.0000 x 320.00 %10", "manuel  0.5000 x 50.00 %10"}));

    // Whatever the parts of the dishes are, the sale comes to what the guest has read.
    QList<QJsonObject> parcalar;
    Ondalik yazilan;
    for (int i = 1; i <= 60; ++i) {
        // Gives sixty different quantities that seldom fit the price: the first is 38 / 300,
        // brought to four decimals.
        const Ondalik miktar = Ondalik(i * 37 % 100 + 1).bol(300).y(4);
        parcalar << kalem(qPrintable(QString::number(i)), "güveç", "Güveç", qPrintable(miktar.m(4)), "187.35");
        // Each dish is rounded before it is added, as on the ticket.
        yazilan += (miktar * ond(QString("187.35"))).y(2);
    }
    for (const char *tur : {"satis_fisi", "satis_faturasi"}) {
        FaturaTaslagi taslak(tur);
        taslak.satirlar = hesap::satirlar(parcalar, {}, stoklar, et);
        // Fitting the lines to the kind of document may not move the total either, so both kinds
        // are tried.
        taslak.turuneUydur();
        // Without this the total could agree simply because nothing was merged.
        EXPECT_LT(taslak.satirlar.size(), parcalar.size());
        EXPECT_EQ(taslak.toplam().odenecek, yazilan) << tur;
    }
}

TEST(HesapSatirlari, timesAreReadAsTheServiceWritesThem)
{
    const QDateTime simdi = adisyon::an("2027-01-02 21:05:30");
    // Started minutes do not count: 59 minutes and 59 seconds are "59 dk". A time in the future
    // gives 0, a very old one stops at 99,999 minutes, which is 1666 hours and 39 minutes, and an
    // unreadable one gives an empty text.
    const struct {
        const char *andan;
        QString beklenen;
    } durumlar[] = {{"2027-01-02 21:05:00", "0 dk"},
                    {"2027-01-02T20:05:31", "59 dk"},
                    {"2027-01-02 20:05:30", "1 sa 0 dk"},
                    {"2027-01-02 22:00:00", "0 dk"},
                    {"2020-01-01 00:00:00", "1666 sa 39 dk"},
                    {"dün", ""},
                    {"", ""}};
    for (const auto &[andan, beklenen] : durumlar)
        EXPECT_EQ(adisyon::gecenSure(andan, simdi), beklenen) << andan;
}
