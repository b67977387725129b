/*
 * Sets up kitchen stations in their window and lets this device print the orders of others on a
 * fake printer. The bridge asks the service for waiting slips, but only once it has been switched
 * on for this device; the setting is kept in the database and outlives a change of company. The
 * window saves stations at the service and can switch the bridge on by itself when a printer of
 * this computer is chosen.
 */
#include "moduller/isyeri.h"
#include "moduller/restoran/ekran/istasyonlar.h"
#include "moduller/restoran/mutfak_koprusu.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/json_listesi.h"
#include "sahte_yazici.h"

using namespace std::chrono_literals;

namespace {
class Istasyonlar : public Isyeri {
protected:
    Istasyonlar() { MutfakKoprusu::ara = 50ms; }
    // The interval and disDunya belong to the whole program, so they are put back or the tests
    // that follow would run with the values of this one.
    ~Istasyonlar() override
    {
        disDunya = oncekiler;
        MutfakKoprusu::ara = 4s;
    }

    MutfakKoprusu &kopru() { return mutfakKoprusuSaglayici(cihaz.kap()); }
    QList<QJsonObject> istasyonlar() { return nesneler(bekle(cihaz.api().get("restoran/istasyonlar"))["istasyonlar"]); }
    // The order comes from another device, so a slip for it is printed on somebody else's behalf.
    void baskasiSiparisVerir(const QString &id)
    {
        const QJsonObject kalem{{"id", id}, {"ad", "Pide"}, {"miktar", "1"}, {"fiyat", "10"}};
        servis.baskaCihaz("POST", "restoran/masalar/" + masalar["B7"] + "/kalemler", {{"kalemler", QJsonArray{kalem}}});
    }

    // Copied while the fixture is built, before a test can replace a function in it.
    const DisDunya oncekiler = disDunya;
    const QHash<QString, QString> masalar = servis.restoranKur();
    SahteYazici yazici;
};
} // namespace

TEST_F(Istasyonlar, aDevicePrintsForOthersOnlyWhereItWasToldTo)
{
    const QString cihazId = bekle(cihaz.api().get("restoran/istasyonlar"))["cihaz_id"].toString();
    servis.istasyonKur({{"ad", "Mutfak"}, {"yazici_tur", "ag"}, {"port", yazici.port()}, {"kopru_cihaz_id", cihazId}});
    servis.restoranAyarla(100ms, 2min);
    // The first company's id is captured when the lambda is made; read later, it might be that of
    // the company just switched to.
    const auto baskaSirkettenDon = [&, birinci = cihaz.durum().sirketId] {
        bekle(cihaz.oturum().sirketSec(servis.sirketId(1)));
        bekle(cihaz.oturum().sirketSec(birinci));
    };
    baskasiSiparisVerir("1");
    baskaSirkettenDon();
    // Twice the interval of 50 ms.
    QTest::qWait(100); // it would have asked
    cihaz.yanitlariAl(servis);
    EXPECT_EQ(servis.istekSayisi("restoran/mutfak/kuyruk"), 0);

    kopru().degistir(true);
    // The order that was waiting before the switch is printed too.
    EXPECT_TRUE(olunca([&] { return yazici.kagitlar.size() == 1; }));

    // It goes on after another company was worked on, and the next start would know it too.
    baskaSirkettenDon();
    // The setting is read again after the change of company, so it may take a moment to show.
    EXPECT_TRUE(olunca([&] { return kopru().deger(); }));
    baskasiSiparisVerir("2");
    EXPECT_TRUE(olunca([&] { return yazici.kagitlar.size() == 2; }));
    kopru().degistir(false);
    // Switched off, the setting is removed rather than kept as a "no".
    EXPECT_TRUE(olunca([&] { return bekle(cihaz.vt().ayarOku("rst_kopru")).isNull(); }));
}

TEST_F(Istasyonlar, aStationIsSetUpAndPrintsATrial)
{
    auto acik = istasyonlariYonet(kabukta(), cihaz.kap());
    ASSERT_TRUE(olunca([&] {
        return pencere->yaziyor("Henüz istasyon yok. İstasyon eklemezseniz siparişler mutfağa "
                                "fiş çıkarmaz.");
    }));
    pencere->bas("Yeni İstasyon");
    doldur("Ad", "Mutfak");
    // Anything after the address makes it invalid, and the form stays open.
    doldur("IP adresi", "127.0.0.1; rm");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Geçerli bir IP adresi yazın."); }));
    doldur("IP adresi", "127.0.0.1");
    servis.kusurVer("restoran/istasyonlar", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9); // it is made, but nobody hears of it
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet") && pencere->dugme("Kaydet")->isEnabled(); }));
    // The first save did arrive. The second must therefore change that station, with the new name
    // and port, and not add another.
    ASSERT_EQ(istasyonlar().size(), 1);
    doldur("Ad", "Sıcak"); // and corrected meanwhile
    doldur("Port", QString::number(yazici.port()));
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Deneme yazdır"); }));
    ASSERT_EQ(istasyonlar().size(), 1);
    EXPECT_EQ(istasyonlar()[0]["port"].toInt(), yazici.port());
    EXPECT_EQ(istasyonlar()[0]["ad"], "Sıcak");

    pencere->bas("Deneme yazdır");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Deneme fişi basıldı."); }));
    EXPECT_EQ(yazici.kagitlar.size(), 1);

    pencere->bas("Sil");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("İstasyonu sil"); }));
    // The first press only asks; this one answers the question.
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return istasyonlar().isEmpty(); }));
    pencere->bas("Kapat");
    // The task lasts as long as the window, so it is waited on after "Kapat".
    bekle(std::move(acik));
}

TEST_F(Istasyonlar, aPrinterOfThisComputerIsChosenFromItsList)
{
    // Stands in for the printers of the computer; each has the name it is saved by and the one
    // people see.
    disDunya.yazicilar = []() -> Gorev<QList<std::pair<QString, QString>>> {
        co_return QList<std::pair<QString, QString>>{{"fis1", "Fiş Yazıcısı"}, {"a4", "Büro"}};
    };
    // The saved printer is not in that list, and its name must still be shown for editing.
    servis.istasyonKur({{"ad", "Bar"}, {"yazici_tur", "sistem"}, {"yazici_adi", "eski"}});
    auto acik = istasyonlariYonet(kabukta(), cihaz.kap());
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Bilgisayardaki yazıcı: eski"); }));
    pencere->bas("Düzenle");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Bu cihaz yazdırsın"); }));
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Yazıcı adı"))->text(), "eski");
    pencere->bas("Bu cihaz yazdırsın");
    // Chosen by the name people see, but saved as "fis1".
    sec("Yazıcı (bu bilgisayarda)", "Fiş");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Bilgisayardaki yazıcı: fis1"); }));
    // Saving the station has switched the bridge on as well.
    EXPECT_TRUE(kopru().deger());
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Yazdırmayı kapat"); }));
    pencere->bas("Yazdırmayı kapat");
    EXPECT_FALSE(kopru().deger());
    pencere->bas("Kapat");
    bekle(std::move(acik));
}
