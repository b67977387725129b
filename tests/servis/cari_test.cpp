/*
 * Posts debts and one payment to an account, then checks what the reminder endpoints report as
 * open and as overdue.
 */
#include "istemci.h"

using namespace Qt::StringLiterals;

TEST(ServisHatirlatma, paymentsCountForTheOldestDebtsFirst)
{
    QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    Istemci istemci(servis);
    const QString cari = servis.ekle(u"cariler"_s, {{"kod", "X1"}, {"unvan", "Örnek"}, {"eposta", "ornek@ornek.test"}});
    // Days count from today, so the ages stay right whenever the test runs; a negative number lies
    // in the past.
    const auto hareket = [&](int gun, const QString &borc, const QString &alacak) {
        const QString vade = QDate::currentDate().addDays(gun).toString(Qt::ISODate);
        servis.ekle(u"cari_hareketleri"_s, {{"cari_id", cari},
                                            {"tarih", vade},
                                            {"vade", vade},
                                            {"islem_turu", "evrak"},
                                            {"borc", borc},
                                            {"alacak", alacak}});
    };
    hareket(-40, u"100.00"_s, u"0.00"_s);
    hareket(-10, u"80.50"_s, u"0.00"_s);
    hareket(5, u"50.00"_s, u"0.00"_s);
    hareket(-3, u"0.00"_s, u"120.00"_s);

    const QJsonArray gecikenler = istemci.iste("hatirlatma")["gecikenler"].toArray();
    ASSERT_EQ(gecikenler.size(), 1);
    // Open is 230.50 less 120, due or not. The payment clears the 100 of day -40 and 20 of the
    // 80.50, which leaves 60.50 overdue for 10 days.
    EXPECT_EQ(gecikenler[0]["acik"], "110.50");
    EXPECT_EQ(gecikenler[0]["geciken"], "60.50");
    EXPECT_EQ(gecikenler[0]["en_eski_gun"], 10);

    const QJsonObject istek{{"cari_idler", QJsonArray{cari}}, {"kanal", "sms"}};
    EXPECT_EQ(istemci.iste("hatirlatma/gonder", istek)["sonuclar"][0]["durum"], "hata"); // it has no mobile number
}
