/*
 * Pays the ticket of a table at the till, against a test service that can be stopped or given a
 * fault on one path. A payment touches three places, which the tests compare: the sales in the
 * device's database, the ticket at the service, and the closes still waiting for an answer, kept
 * in a setting. The sale is written first and the ticket is closed with it, at once or by a later
 * pass. While a close waits, no further bill may be taken for that ticket, or the guests would pay
 * twice.
 */
#include "moduller/restoran/ekran/hesap_al.h"

#include "moduller/isyeri.h"
#include "moduller/restoran/adisyon.h"
#include "moduller/restoran/adisyon_kapatma.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/ust_sayfa.h"

namespace {
// The till of a restaurant, with one table that wants to pay.
class Hesap : public Isyeri {
protected:
    // The ticket comes to 3 x 100 + 2 x 25 = 350, which the amounts in the tests rest on. The
    // tables are set up by a member's initialiser, so they are known before this body orders for
    // B1.
    Hesap()
    {
        rotaAc(kabukta(), "/hizli-satis"); // as the cashier has it
        pide = siparisVer("B1", {kalem("k1", "Pide", "3", "100"), kalem("k2", "Ayran", "2", "25")});
        sayfa = new Ekran({cihaz.kap(), KabukTuru::Masaustu, "/restoran/adisyon"});
        ustSayfaAc(kabukta(), sayfa);
    }
    static QJsonObject kalem(const char *id, const char *ad, const char *miktar, const char *fiyat)
    {
        return {{"id", id}, {"ad", ad}, {"miktar", miktar}, {"fiyat", fiyat}, {"kdv_orani", 10}};
    }
    // Gives the ticket's id. An order for a table that already has a ticket joins it, so a test
    // may drop the id of a second one.
    QString siparisVer(const QString &masa, const QJsonArray &kalemler)
    {
        return bekle(cihaz.api().post("restoran/masalar/" + masalar[masa] + "/kalemler",
                                      QJsonObject{{"kalemler", kalemler}}))["id"]
            .toString();
    }
    // An empty object means that the table has no open ticket.
    QJsonObject masada(const QString &masa)
    {
        return bekle(cihaz.api().get("restoran/masalar/" + masalar[masa] + "/adisyon"))["adisyon"].toObject();
    }
    // Pays in cash, and gives whether the sale stands.
    bool ode(const std::optional<HesapSecimi> &secim = {}, const std::function<void()> &kasada = {})
    {
        Gorev<bool> hesap = hesapAl(sayfa, {.adisyonId = pide, .secim = secim});
        // Either the till is ready for cash, or the bill was refused before it came to that and
        // the task is over.
        EXPECT_TRUE(
            olunca([&] { return hesap.bitti() || (pencere->dugme("NAKİT") && pencere->dugme("NAKİT")->isEnabled()); }));
        if (!hesap.bitti()) {
            if (kasada)
                kasada();
            nakit();
        }
        // A message can hold the task until it is acknowledged, so "Anladım" is pressed as often
        // as it shows up.
        EXPECT_TRUE(olunca([&] {
            if (auto *anladim = pencere->dugme("Anladım"); anladim && anladim->isVisible())
                anladim->click();
            return hesap.bitti();
        }));
        // A task that is still running counts as a failed payment; waiting on it here could hang
        // the test.
        return hesap.bitti() && bekle(std::move(hesap));
    }
    void nakit()
    {
        tusla(Qt::Key_F8);
        const auto form = [&] { return pencere->dugme("Satışı Tamamla (Enter)"); };
        ASSERT_TRUE(olunca(form));
        EXPECT_TRUE(olunca([&] { // more than once when it says only then that no cash register can be reached
            if (form() && form()->isEnabled())
                tusla(Qt::Key_Return);
            // The form closing is the sign that the payment was accepted.
            return !form();
        }));
    }
    qint64 satislar()
    {
        return bekle(
                   cihaz.vt().oku("SELECT COUNT(*) FROM belgeler WHERE aciklama = 'Hızlı Satış' AND silindi = 0"))[0][0]
            .toLongLong();
    }
    bool gonderilir() // what waits; a pass that is joined may have begun while the service was at fault
    {
        return olunca([&] {
            bekle(adisyonKapatmaSaglayici(cihaz.kap()).gonder());
            return kuyruk().isEmpty();
        });
    }
    // A setting that is absent and one that is empty both equal QString(), so either means that
    // nothing waits.
    QString kuyruk() { return bekle(cihaz.vt().ayarOku("rst_bekleyen_kapat")); }

    const QHash<QString, QString> masalar = servis.restoranKur();
    QString pide;
    Ekran *sayfa;
};
} // namespace

TEST_F(Hesap, theTableClosesWithItsSale)
{
    // A dish without a price brings a warning but does not stop the sale, and it leaves the total
    // at 350.
    siparisVer("B1", {kalem("k3", "Humus", "1", "0")});
    EXPECT_TRUE(ode({}, [&] {
        EXPECT_TRUE(pencere->yaziyor("Bahçe · B1"));
        EXPECT_TRUE(pencere->yaziyor("Humus fiyatsız. Satırı düzenleyip fiyatını girin."));
        EXPECT_FALSE(pencere->dugme("Gün Sonu")); // it would open below the page
        EXPECT_TRUE(json::bayrak(masada("B1")["kilitli"]));
    }));
    EXPECT_EQ(satislar(), 1);
    EXPECT_TRUE(masada("B1").isEmpty());
    EXPECT_EQ(kuyruk(), QString());
    EXPECT_TRUE(sayfa->isVisible()); // the till has gone
    EXPECT_EQ(ond(bekle(cihaz.vt().oku("SELECT odenecek FROM belgeler WHERE aciklama = 'Hızlı Satış'"))[0][0]), 350);
}

TEST_F(Hesap, aGuestPaysAPartAndWhoeverLeavesFreesTheTable)
{
    // An item that is no longer on the ticket is passed over when something else was chosen with
    // it: one Pide at 100 is paid, and 250 remain.
    EXPECT_TRUE(ode(HesapSecimi{{"k1", 1}, {"gitti", 1}}));
    EXPECT_EQ(masada("B1")["odenen"], "100.00");
    EXPECT_EQ(masada("B1")["toplam"], "250.00");
    // Five are cut to the two that are there, so 2 x 25 raises what is paid from 100 to 150.
    EXPECT_TRUE(ode(HesapSecimi{{"k2", 5}})); // chosen before somebody else took three of them off
    EXPECT_EQ(masada("B1")["odenen"], "150.00");

    const auto birakilan = hesapAl(sayfa, {.adisyonId = pide});
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Geri") && pencere->dugme("NAKİT")->isEnabled(); }));
    // Leaving by the button must both end the task and free the table.
    pencere->bas("Geri");
    EXPECT_TRUE(olunca([&] { return birakilan.bitti(); }));
    EXPECT_TRUE(olunca([&] { return !json::bayrak(masada("B1")["kilitli"]); }));
    (void)hesapAl(sayfa, {.adisyonId = pide});
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Geri") && pencere->dugme("NAKİT")->isEnabled(); }));
    delete UstSayfa::iceren(pencere->dugme("NAKİT")); // the page is taken away
    EXPECT_TRUE(olunca([&] { return !json::bayrak(masada("B1")["kilitli"]); }));
    // When nothing that was chosen is left there is nothing to sell, so this is refused and the
    // count stays at two.
    EXPECT_FALSE(ode(HesapSecimi{{"gitti", 1}}));
    EXPECT_TRUE(pencere->yaziyor("Seçilen ürünler masada değişmiş; yeniden seçin."));
    EXPECT_EQ(satislar(), 2);
}

TEST_F(Hesap, aLockThatComesAfterItsReleaseIsReleasedAgain)
{
    servis.kusurVer("restoran/adisyonlar/" + pide + "/kilit", Kusur::gecUygular);
    EXPECT_FALSE(ode());
    // The lock has to be seen first. Without this wait the next one could pass before the late
    // lock had arrived, and prove nothing.
    EXPECT_TRUE(olunca([&] { return json::bayrak(masada("B1")["kilitli"]); }));
    EXPECT_TRUE(olunca([&] { return !json::bayrak(masada("B1")["kilitli"]); }));
}

// Whatever becomes of the network, the money is taken once.
TEST_F(Hesap, aNetworkThatGoesBeforeTheSaleWritesNothing)
{
    // The lambda gives true when there is not exactly one sale. It also bounds the life of the
    // task, which is gone before the table is looked at.
    EXPECT_FALSE([&] {
        const auto hesap = hesapAl(sayfa, {.adisyonId = pide});
        EXPECT_TRUE(olunca([&] { return pencere->dugme("NAKİT") && pencere->dugme("NAKİT")->isEnabled(); }));
        // The till is open by now, so it is the payment itself that meets the dead network.
        servis.dur();
        nakit();
        EXPECT_TRUE(olunca([&] {
            return pencere->yaziyor("Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin. Satış kaydedilmedi; "
                                    "yeniden deneyin.");
        }));
        EXPECT_EQ(satislar(), 0);
        EXPECT_EQ(kuyruk(), QString());
        // Three Pide and two Ayran.
        EXPECT_TRUE(pencere->yaziyor("5 ürün")); // the basket stays
        servis.basla();
        EXPECT_TRUE(olunca([&] { return pencere->dugme("NAKİT")->isEnabled(); }));
        nakit();
        EXPECT_TRUE(olunca([&] { return hesap.bitti(); }));
        return satislar() != 1;
    }());
    EXPECT_TRUE(masada("B1").isEmpty());
}

TEST_F(Hesap, aCloseThatIsNotHeardOfWaitsAndForbidsASecondBill)
{
    int satilan = 0;
    // Whether the request never arrived or only its answer was lost, the device cannot tell, so
    // each fault must end the same way: the sale stands, the close waits and a second bill is
    // refused.
    for (const Kusur kusur : {Kusur::ulasmaz, Kusur::sunucuHatasi, Kusur::yanitsizKapat, Kusur::gecitHatasi}) {
        servis.kusurVer("restoran/adisyonlar/" + pide + "/kapat", kusur, 1000);
        EXPECT_TRUE(ode());
        EXPECT_EQ(satislar(), ++satilan);
        EXPECT_TRUE(adisyonKapatmaSaglayici(cihaz.kap()).deger().contains(pide)) << int(kusur);
        EXPECT_FALSE(ode()) << int(kusur);
        EXPECT_EQ(satislar(), satilan);
        servis.kusurlariSil();
        // Sending again must also work where the service may have closed the ticket the first
        // time.
        EXPECT_TRUE(gonderilir());
        EXPECT_TRUE(masada("B1").isEmpty());
        // Each round needs a new ticket, and the number of sales so far gives its line an id not
        // used before.
        pide = siparisVer("B1", {kalem(qPrintable(QString("y%1").arg(satilan)), "Pide", "1", "100")});
    }
}

TEST_F(Hesap, theOthersStillOweTheirsWhileThePartOfOneWaits)
{
    servis.kusurVer("restoran/adisyonlar/" + pide + "/kapat", Kusur::ulasmaz, 1000);
    const QString kalan = "Kalan ürünlerin hesabını bağlantı gelince alın.";
    bool soylendi = false;
    const auto hesap = hesapAl(sayfa, {.adisyonId = pide, .secim = HesapSecimi{{"k1", 1}}});
    ASSERT_TRUE(olunca([&] { return pencere->dugme("NAKİT") && pencere->dugme("NAKİT")->isEnabled(); }));
    nakit();
    ASSERT_TRUE(olunca([&] {
        // The text is looked for before the button is pressed, since the press takes the message
        // away; |= keeps what an earlier turn of the loop has seen.
        soylendi |= pencere->yaziyor("Satış kaydedildi ama internet olmadığı için masa henüz güncellenemedi. Bağlantı "
                                     "gelince kendiliğinden düzelir. " +
                                     kalan);
        if (auto *anladim = pencere->dugme("Anladım"))
            anladim->click();
        return hesap.bitti();
    }));
    EXPECT_TRUE(soylendi);
    // The part that waits is not yet taken off the ticket, so a bill for the rest would charge it
    // again.
    EXPECT_FALSE(ode());
    EXPECT_TRUE(pencere->yaziyor("Bölünmüş hesap masaya henüz işlenemedi (internet). " + kalan));
    ustSayfaKapat(sayfa);
    rotaAc(kabukta(), "/restoran");
    // Paying a part does not empty the table, so it must not be shown as being cleared.
    EXPECT_TRUE(olunca([&] { return pencere->dugme("B1, Hesap alınıyor"); })); // not "Boşaltılıyor"
    EXPECT_TRUE(std::ranges::any_of(pencere->findChildren<QWidget *>(), [&](const QWidget *w) {
        return w->isVisible() &&
               w->accessibleName() == "1 masanın bölünmüş hesabı henüz işlenemedi (internet). " + kalan;
    }));
}

// Nobody has to look at the tables for it, or another device takes the bill once more.
TEST_F(Hesap, aCloseThatWaitsGoesOutWithTheNextPass)
{
    servis.kusurVer("restoran/adisyonlar/" + pide + "/kapat", Kusur::ulasmaz, 1000);
    EXPECT_TRUE(ode());
    // The window goes before the device it works on is restarted. What waits must then be read
    // back from the database, not from memory.
    pencere.reset();
    cihaz.yenidenBaslat();
    EXPECT_NE(kuyruk(), QString());
    servis.kusurlariSil();
    pencere = std::make_unique<Pencere>(pay(satir({new ZelmoraUygulamasi(cihaz.kap())}), 0));
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_TRUE(olunca([&] { return kuyruk().isEmpty(); }));
    EXPECT_TRUE(masada("B1").isEmpty());
}

TEST_F(Hesap, aTableThatAnotherSaleHasClosedIsNotClosedByHand)
{
    const QString yol = "restoran/adisyonlar/" + pide + "/kapat";
    servis.kusurVer(yol, Kusur::ulasmaz, 1000);
    EXPECT_TRUE(ode());
    servis.kusurlariSil();
    // The ticket is now closed with another sale's id. The close that waits can no longer succeed,
    // and dropping it silently would hide that the bill may have been taken twice.
    servis.baskaCihaz("POST", yol, {{"belge_id", "baska"}});
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(
            "Satış kaydedildi ama masası kapatılamadı: B1 hesabı bu arada kapandı. Başka "
            "bir satışla da alınmış olabilir; satışlara bakın, iki kez alındıysa birini iptal edin.");
    }));
}

// Only the answer to this close lets it go, not that to the guest's who paid before.
TEST_F(Hesap, aFormerAnswerClosesNothing)
{
    // A first part has to be paid, or there would be no earlier answer for the service to repeat.
    EXPECT_TRUE(ode(HesapSecimi{{"k1", 1}}));
    servis.kusurVer("restoran/adisyonlar/" + pide + "/kapat", Kusur::eskiYanit, 1000);
    EXPECT_TRUE(ode());
    // The repeated answer reports success, but for the other sale, so the close must go on
    // waiting.
    EXPECT_TRUE(adisyonKapatmaSaglayici(cihaz.kap()).deger().contains(pide));
    servis.kusurlariSil();
    EXPECT_TRUE(gonderilir());
    EXPECT_TRUE(masada("B1").isEmpty());
    EXPECT_EQ(satislar(), 2);
}

TEST_F(Hesap, whatTheServiceRefusesIsTold)
{
    servis.kusurVer("restoran/adisyonlar/" + pide + "/kapat", Kusur::reddeder, 1000);
    const auto hesap = hesapAl(sayfa, {.adisyonId = pide});
    ASSERT_TRUE(olunca([&] { return pencere->dugme("NAKİT") && pencere->dugme("NAKİT")->isEnabled(); }));
    nakit();
    ASSERT_TRUE(olunca([&] { return hesap.bitti(); }));
    EXPECT_EQ(cihaz.okunanlar().size(), 1);
    // A refusal is an answer: the close is not tried again, yet the sale stays and the ticket
    // remains open.
    EXPECT_EQ(kuyruk(), QString());
    EXPECT_EQ(satislar(), 1);
    EXPECT_FALSE(masada("B1").isEmpty());
    EXPECT_TRUE(olunca([&] { return !json::bayrak(masada("B1")["kilitli"]); })); // it can be cleared by hand
}

// The till's page goes while the message stands, and leaves the keys with it.
TEST_F(Hesap, theMessageOfARefusedCloseKeepsTheKeys)
{
    cihaz.motor().durdur(); // when a pass is told first, the message only waits above the page
    servis.kusurVer("restoran/adisyonlar/" + pide + "/kapat", Kusur::reddeder, 1000);
    const auto hesap = hesapAl(sayfa, {.adisyonId = pide, .secim = HesapSecimi{{"k1", 1}}});
    ASSERT_TRUE(olunca([&] { return pencere->dugme("NAKİT") && pencere->dugme("NAKİT")->isEnabled(); }));
    nakit();
    ASSERT_TRUE(olunca([&] { return hesap.bitti(); }));
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Okunmayan uyarılar"); }));
    // Return must reach the message although the page that had the focus is gone.
    tusla(Qt::Key_Return);
    EXPECT_FALSE(pencere->yaziyor("Okunmayan uyarılar"));
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("Oku"); }));
}

// A second company's tables are its own.
TEST_F(Hesap, aCloseWaitsForItsCompany)
{
    cihaz.motor().durdur(); // a pass would send it
    AdisyonKapatma &kapatma = adisyonKapatmaSaglayici(cihaz.kap());
    // Notes the close and then fails inside the same write. The note must be undone with the rest,
    // or a ticket would be closed for a sale that does not exist.
    const auto bozulan = [&]() -> Gorev<> {
        co_await kapatma.kayda({pide}, "satilmayan");
        throw KuralHatasi("Kaydedilemedi.");
    };
    EXPECT_THROW(bekle(cihaz.vt().yazimda(bozulan)), KuralHatasi);
    EXPECT_EQ(kuyruk(), QString());
    bekle(cihaz.vt().yazimda([&] { return kapatma.kayda({pide}, "belge"); }));
    // While the other company is chosen the close is neither listed nor sent, but its entry must
    // stay in the database.
    const QString sirket = std::exchange(cihaz.api().sirketId, "baska");
    bekle(kapatma.gonder());
    EXPECT_TRUE(kapatma.deger().isEmpty());
    EXPECT_NE(kuyruk(), QString());
    cihaz.api().sirketId = sirket;
    // The engine is stopped and nobody calls gonder() here, so asking whether the ticket waits is
    // itself what sends the close.
    EXPECT_FALSE(bekle(kapatma.bekliyor(pide)));
    EXPECT_EQ(kuyruk(), QString());
    EXPECT_TRUE(masada("B1").isEmpty());
}
