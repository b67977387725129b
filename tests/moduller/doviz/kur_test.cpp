/*
 * Plays one exchange rate through two devices that share one test server. The first device saves a
 * rate by hand and then takes the bank's rates. The same checks run on both devices, the second
 * after its own sync, and the typed rate must still be the latest. Last come the pairs of rates
 * that are refused, and a save with the server stopped.
 */
#include "cihaz.h"
#include "deneme.h"

#include "moduller/doviz/kur_servisi.h"
#include "moduller/doviz/kurlar.h"
#include "ortak/bugun.h"

using namespace Qt::StringLiterals;

namespace {
class Kur : public testing::Test {
protected:
    Kur() : servis(klasor.path()), a(servis.adres()), b(servis.adres())
    {
        a.girisYap();
        b.girisYap();
    }
    // Waits for the task and turns its user-facing error into text, so success reads as an empty
    // string and can be compared like any message. Other exceptions pass through.
    static QString hata(Gorev<> g)
    {
        try {
            bekle(std::move(g));
        } catch (const MesajliHata &h) {
            return h.mesaj;
        }
        return {};
    }

    // The order matters: the service needs the folder's path, the devices need the service's
    // address, and destruction runs the other way round.
    QTemporaryDir klasor;
    DenemeServisi servis;
    Cihaz a;
    Cihaz b;
};
} // namespace

TEST_F(Kur, enteredOnOneDeviceIsTheLatestOnTheNextAndOutlivesTheBanks)
{
    KurServisi &kurlar = kurServisiSaglayici(a.kap());
    const QDate gun(2030, 3, 8); // a Friday after every rate of the sample
    const GunlukKur yarinki{gun, u"USD"_s, 50, 50};
    EXPECT_EQ(hata(kurlar.kaydet(yarinki)), "Kur tarihi bugünden sonra olamaz.");
    for (Cihaz *c : {&a, &b})
        bugunSaglayici(c->kap()).koy(gun);
    bekle(kurlar.kaydet({gun, u"USD"_s, *Ondalik::coz(u"35"), *Ondalik::coz(u"35.1234")}));
    servis.tcmbAyarla(false, gun.addDays(1));
    const TcmbKurlari alinan = bekle(kurlar.tcmbdenAl());
    EXPECT_EQ(alinan.tarih, "2030-03-08");
    EXPECT_EQ(alinan.adet, 2);
    EXPECT_FALSE(alinan.eski);

    for (Cihaz *c : {&a, &b}) { // whose own sync follows by itself only where they were entered
        if (c == &b)
            EXPECT_TRUE(b.esitle());
        auto &sonlar = sonKurSaglayici(c->kap());
        EXPECT_TRUE(olunca([&] { return sonlar.yuklendi() && sonlar.deger()["EUR"].tarih == "2030-03-08"; }));
        EXPECT_EQ(sonlar.deger()["USD"].satis.m(6), "35.123400");
        EXPECT_TRUE(sonlar.deger()["USD"].elle);
        EXPECT_FALSE(sonlar.deger()["EUR"].elle);
        EXPECT_EQ(kurKodlari(sonlar.deger()), (QStringList{"EUR", "GBP", "USD"}));
        EXPECT_EQ(bekle(dovizKurGecmisiSaglayici(c->kap()).ilk()).first().metin("kod"), "EUR");
        bugunSaglayici(c->kap()).koy(gun.addDays(-1)); // what was entered for the day after doesn't count yet
        // ISO dates sort as text, so a plain string comparison finds the earlier day.
        EXPECT_TRUE(olunca([&] { return sonlar.deger()["USD"].tarih < "2030-03-08"; }));
        // Back again, as the saves below are for this day and would be refused as lying in the
        // future.
        bugunSaglayici(c->kap()).koy(gun);
    }

    const auto kur = [&](const char *alis, const char *satis) {
        return hata(kurlar.kaydet({gun, u"USD"_s, ond(QString(alis)), ond(QString(satis))}));
    };
    // Only this pair is in the wrong order. In the next three buying is below selling, so what
    // refuses them is the rule about zero.
    EXPECT_EQ(kur("34.5", "34.4"), "Alış kuru satış kurundan büyük olamaz.");
    EXPECT_EQ(kur("0", "34.4"), "Kurlar sıfırdan büyük olmalıdır.");
    EXPECT_EQ(kur("-2", "-1"), "Kurlar sıfırdan büyük olmalıdır.");
    EXPECT_EQ(kur("0.0000001", "1"), "Kurlar sıfırdan büyük olmalıdır."); // nothing is left of it in six places
    EXPECT_EQ(kur("34.4", "34.4"), "");
    // Has to come last. The pair below was accepted a moment ago, so the server is the only
    // difference.
    servis.dur();
    EXPECT_EQ(kur("34.4", "34.4"), "Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin.");
}
