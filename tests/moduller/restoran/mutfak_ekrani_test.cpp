/*
 * Drives the kitchen wall and the order list behind it against a test service. Orders,
 * cancellations and deliveries come from another device through servis, while the tests tap
 * buttons in the window, then ask the window what it shows and the service what it has stored.
 * What the wall must show before any answer is checked straight away, and what depends on an
 * answer is waited for with olunca. Some tests leave the window out and use MutfakSiparisleri
 * directly, to control exactly which state it has loaded before something else changes.
 */
#include "moduller/restoran/ekran/mutfak_ekrani.h"

#include "moduller/isyeri.h"
#include "moduller/restoran/ekran/mutfak_kartlari.h"
#include "ortak/bilesenler/dokunmatik.h"

#include <QSignalSpy>

namespace {
// The caller picks the id, because the same id later names the dish in iptalEt, durumu and
// degistir. Quantity and price are passed as strings, the rate as a number.
QJsonObject kalem(const char *id, const char *ad, const char *miktar = "1", const char *not_ = "")
{
    return {{"id", id}, {"ad", ad}, {"miktar", miktar}, {"fiyat", "100"}, {"kdv_orani", 10}, {"not", not_}};
}

// A kitchen whose orders come from the waiters' devices.
class MutfakDuvari : public Isyeri {
protected:
    explicit MutfakDuvari(const QString &kullanici = DenemeServisi::ana) : Isyeri(kullanici) {}

    void siparisVer(const QString &masa, const QJsonArray &kalemler)
    {
        // The table has to be a key of masalar: the hash is const, so an unknown name gives an
        // empty string and thus a path without a table.
        servis.baskaCihaz("POST", "restoran/masalar/" + masalar[masa] + "/kalemler", {{"kalemler", kalemler}});
    }
    void iptalEt(const QString &kalem, const QString &sebep)
    {
        servis.baskaCihaz("POST", "restoran/kalemler/" + kalem + "/iptal", {{"sebep", sebep}});
    }
    void duvariAc()
    {
        rotaAc(kabukta(), "/restoran/mutfak");
        // The refresh button is the sign that the wall is open, so callers may look for cards
        // right after this.
        EXPECT_TRUE(olunca([&] { return pencere->dugme("Yenile"); }));
    }
    bool duvarda(const QString &ad) // sooner or later, a button or a text
    {
        return olunca([&] { return pencere->dugme(ad) || pencere->yaziyor(ad); });
    }
    void dokun(const QString &ad) // as soon as a finger can mean it
    {
        // The button is looked up anew at each attempt and once more for the tap, so no pointer is
        // kept while the wall may be changing. A failed ASSERT leaves only this function, and the
        // calling test goes on.
        ASSERT_TRUE(olunca([&] {
            const QAbstractButton *d = pencere->dugme(ad);
            return d && d->isEnabled() && !CiftDokunus::korur(d);
        })) << ad.toStdString();
        pencere->bas(ad);
    }
    // Gives an empty string when the bill has no such dish, which equals none of the states the
    // tests compare with.
    QString durumu(const QString &masa, const char *kalem) // as the service has it
    {
        const QJsonObject yanit = servis.baskaCihaz("GET", "restoran/masalar/" + masalar[masa] + "/adisyon");
        for (const QJsonValue &k : yanit["adisyon"]["kalemler"].toArray())
            if (k["id"] == kalem)
                return k["mutfak_durum"].toString();
        return {};
    }

    // Members are set up in this order, after the base class: first the tables, then the default
    // station that gets dishes no other station claims.
    const QHash<QString, QString> masalar = servis.restoranKur();
    const QString ocak = servis.istasyonKur({{"ad", "Ocak"}, {"varsayilan", true}});
};

class Asci : public MutfakDuvari {
protected:
    // Tables and station are the same as above; only the user who signs in differs.
    Asci() : MutfakDuvari(DenemeServisi::asci) {}
};
} // namespace

TEST_F(MutfakDuvari, aDishIsStartedFinishedAndTakenBack)
{
    siparisVer("B1", {kalem("k1", "Pide", "2", "Az pişmiş"), kalem("k2", "Çorba")});
    duvariAc();
    EXPECT_TRUE(duvarda("1 sipariş"));
    dokun("2 × Pide, bekliyor");
    // Not waited for, so the new state has to be on the button before the service has answered.
    EXPECT_TRUE(pencere->dugme("2 × Pide, hazırlanıyor")); // at once
    EXPECT_TRUE(olunca([&] { return durumu("B1", "k1") == "hazirlaniyor"; }));
    dokun("Başla");
    EXPECT_TRUE(olunca([&] { return durumu("B1", "k2") == "hazirlaniyor"; }));
    // With both dishes in preparation nothing is left to start, so the button for starting is
    // gone.
    EXPECT_FALSE(pencere->dugme("Başla"));
    // A tap moves one dish a step on, and from the last step back to the first: the soup goes from
    // hazırlanıyor to hazır, then to bekliyor, which is why Başla returns.
    dokun("1 × Çorba, hazırlanıyor");
    dokun("1 × Çorba, hazır");
    EXPECT_TRUE(pencere->dugme("Başla"));

    dokun("Hazır"); // while the service has yet to hear of the soup
    EXPECT_TRUE(duvarda("Bekleyen sipariş yok"));
    EXPECT_TRUE(duvarda("2 × Pide\n1 × Çorba"));
    EXPECT_TRUE(olunca([&] { return durumu("B1", "k1") == "hazir" && durumu("B1", "k2") == "hazir"; }));
    // Takes back the order as a whole: both dishes return to hazırlanıyor, not to the different
    // states they had before Hazır.
    dokun("Geri al (hazırlanıyor)");
    EXPECT_TRUE(duvarda("1 × Çorba, hazırlanıyor"));
    EXPECT_TRUE(olunca([&] { return durumu("B1", "k1") == "hazirlaniyor"; }));
}

TEST_F(MutfakDuvari, aFingerThatTapsTwiceMeansItOnce)
{
    // Raised so that the second tap still falls within the guarded time, even after the answers
    // have been taken in between.
    CiftDokunus::sure = 2000;
    siparisVer("B1", {kalem("k1", "Pide"), kalem("k2", "Çorba")});
    duvariAc();
    EXPECT_TRUE(duvarda("1 sipariş"));
    const auto ikiKez = [&](const QString &ad) { // the second time on whatever is there by then
        const QAbstractButton *ilk = pencere->dugme(ad);
        ASSERT_TRUE(ilk) << ad.toStdString();
        // Kept in window coordinates from before the first tap, since the button itself may have
        // moved or gone by the second.
        const QPoint yer = ilk->mapTo(pencere.get(), ilk->rect().center());
        dokun(ad);
        cihaz.yanitlariAl(servis);
        QWidget *alttaki = pencere->childAt(yer);
        ASSERT_TRUE(alttaki);
        // Clicks directly instead of through dokun, which would wait for the guard to end and so
        // never test it.
        QTest::mouseClick(alttaki, Qt::LeftButton, {}, alttaki->mapFrom(pencere.get(), yer));
    };
    ikiKez("1 × Pide, bekliyor");
    ikiKez("Başla"); // its place goes to the button for what is ready
    cihaz.yanitlariAl(servis);
    // Had a second tap counted, the first pair would have taken k1 on to hazir, or the second pair
    // would have finished the order through the button that took the place of Başla.
    EXPECT_EQ(durumu("B1", "k1"), "hazirlaniyor");
    EXPECT_EQ(durumu("B1", "k2"), "hazirlaniyor");
}

TEST_F(MutfakDuvari, aCancelledDishIsSeenAndNeverCooked)
{
    siparisVer("B1", {kalem("k1", "Pide"), kalem("k2", "Çorba")});
    siparisVer("B2", {kalem("k3", "Köfte")});
    siparisVer("B3", {kalem("k4", "Salata"), kalem("k5", "Ayran")});
    // B1 keeps a dish to cook next to the cancelled one, while B2 is left with nothing but its
    // cancelled dish.
    iptalEt("k1", "Vazgeçti");
    iptalEt("k3", "Yanlış masa");
    duvariAc();
    dokun("İptali gördüm"); // of the last one: it has nothing else
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("1 × Köfte, iptal"); }));

    dokun("1 × Salata, bekliyor");
    dokun("1 × Salata, hazırlanıyor");
    dokun("1 × Ayran, bekliyor");
    iptalEt("k5", "Geç kaldı"); // while somebody is at it
    EXPECT_TRUE(duvarda("1 × Ayran, iptal"));
    dokun("İptali gördüm");
    // The salad was ready and the cancelled drink has been acknowledged, so B3 has nothing left to
    // cook and is listed as ready without a tap on Hazır.
    EXPECT_TRUE(duvarda("1 × Salata"));

    dokun("Hazır");
    EXPECT_TRUE(pencere->yaziyor("Bekleyen sipariş yok"));
    EXPECT_TRUE(duvarda("1 × Çorba"));
    for (const QString &ad : {QString("1 × Çorba"), QString("1 × Salata")}) // a cancelled one doesn't come back
        EXPECT_TRUE(pencere->yaziyor(ad)) << ad.toStdString();
    dokun("Yenile");
    // Brings back one order with its live dishes only; the cancelled one was settled when the
    // order was finished.
    dokun("Geri al (hazırlanıyor)");
    EXPECT_TRUE(duvarda("1 sipariş"));
    EXPECT_FALSE(pencere->dugme("1 × Pide, iptal"));
}

TEST_F(MutfakDuvari, whatTheServiceDoesNotDoIsAsItWas)
{
    siparisVer("B1", {kalem("k1", "Pide")});
    servis.kusurVer("restoran/mutfak/ekran", Kusur::sunucuHatasi);
    duvariAc();
    EXPECT_TRUE(duvarda("Sunucuda bir hata oluştu."));
    servis.kusurVer("restoran/mutfak/durum", Kusur::reddeder);
    dokun("Hazır");
    // The order leaves the wall at once, before the refusal arrives; the next line waits for it to
    // come back as it was.
    EXPECT_TRUE(pencere->yaziyor("Bekleyen sipariş yok"));
    EXPECT_TRUE(duvarda("1 × Pide, bekliyor"));
    servis.dur();
    dokun("Hazır");
    EXPECT_TRUE(duvarda("Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin."));
    EXPECT_TRUE(duvarda("Bağlantı yok"));
    // An unreachable service undoes the tap in the same way as a refusal: the dish is still to be
    // cooked.
    EXPECT_TRUE(pencere->dugme("1 × Pide, bekliyor"));
    servis.basla();
    siparisVer("B2", {kalem("k2", "Çorba")});
    EXPECT_TRUE(duvarda("1 × Çorba, bekliyor")); // by itself
    EXPECT_FALSE(pencere->yaziyor("Bağlantı yok"));
}

TEST_F(MutfakDuvari, eachStationHasItsOwnWall)
{
    duvariAc();
    EXPECT_TRUE(duvarda("Bekleyen sipariş yok"));
    // With a single station there is nothing to choose between, so no filter is offered.
    EXPECT_FALSE(pencere->dugme("Tümü"));
    const QString bar = servis.istasyonKur({{"ad", "Bar"}});
    siparisVer("B1", {kalem("k1", "Pide")});
    dokun("Yenile");
    dokun("Bar");
    // The dish belongs to no group of the bar and went to the default station, so the bar's wall
    // counts none.
    EXPECT_TRUE(duvarda("0 sipariş"));
    dokun("Bar");
    // A second tap on the chosen station keeps it chosen and doesn't switch the filter off.
    EXPECT_TRUE(pencere->dugme("Bar")->isChecked());
    // Deleting the station that is being shown must not leave the wall filtered by something that
    // no longer exists.
    servis.baskaCihaz("DELETE", "restoran/istasyonlar/" + bar);
    EXPECT_TRUE(duvarda("1 × Pide, bekliyor")); // all of them again
    servis.baskaCihaz("DELETE", "restoran/istasyonlar/" + ocak);
    EXPECT_TRUE(duvarda("Mutfak Ekranı'nda gösterilen istasyon yok. Restoran › Salon ve Masa Tanımları › Mutfak ve"
                        " Yazıcılar'dan ekleyin."));
}

TEST_F(MutfakDuvari, ordersOfAnotherStationAreNeverShownAsItsOwn)
{
    servis.istasyonKur({{"ad", "Bar"}});
    siparisVer("B1", {kalem("k1", "Pide")});
    duvariAc();
    EXPECT_TRUE(duvarda("1 × Pide, bekliyor"));
    servis.dur();
    // What was loaded for all stations is enough to show this one while the service is down. For
    // the bar it yields no dish, and an empty wall would be a claim, so the error stands there
    // until the service answers.
    dokun("Ocak");
    EXPECT_TRUE(pencere->dugme("1 × Pide, bekliyor")); // seen among all of them
    dokun("Bar");
    EXPECT_FALSE(pencere->dugme("1 × Pide, bekliyor"));
    EXPECT_TRUE(duvarda("Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin."));
    EXPECT_FALSE(pencere->yaziyor("Bekleyen sipariş yok")); // nobody knows
    servis.basla();
    EXPECT_TRUE(duvarda("Bekleyen sipariş yok"));
}

TEST_F(MutfakDuvari, aTapThatWasMeantForTheOrderBeforeDoesNothing)
{
    siparisVer("B1", {kalem("k1", "Pide")});
    duvariAc();
    EXPECT_TRUE(duvarda("1 × Pide, bekliyor"));
    QTest::qWait(450); // it has stood there for long
    servis.baskaCihaz("POST", "restoran/kalemler/teslim", {{"kalemler", QJsonArray{"k1"}}});
    siparisVer("B2", {kalem("k2", "Çorba")});
    // Pressed without the wait in dokun, as is Hazır below: the tap has to land while the new
    // order has only just taken the old one's place. The age of the button doesn't count, only how
    // long it has meant this order.
    pencere->bas("Yenile");
    ASSERT_TRUE(duvarda("1 × Çorba, bekliyor")); // in its place
    pencere->bas("Hazır");
    EXPECT_TRUE(pencere->dugme("1 × Çorba, bekliyor"));
    // The same button works once the guard has passed, so the earlier tap was held back for its
    // timing alone.
    dokun("Hazır");
    EXPECT_TRUE(duvarda("Bekleyen sipariş yok"));
}

TEST_F(MutfakDuvari, aCardStaysWhereTheFingerIs)
{
    // Eight orders of three dishes each are more than a window of 1000 by 700 can show, so there
    // is something to scroll.
    for (int i = 1; i <= 8; ++i)
        siparisVer("B" + QString::number(i), {kalem(qPrintable("k" + QString::number(i)), "Pide"),
                                              kalem(qPrintable("ç" + QString::number(i)), "Çorba"),
                                              kalem(qPrintable("s" + QString::number(i)), "Salata")});
    duvariAc();
    pencere->resize(1000, 700);
    EXPECT_TRUE(duvarda("8 sipariş"));
    // A QPointer turns null when its widget is deleted, so the check at the end proves that this
    // very button survived, not that an equal one was built.
    const QPointer<QAbstractButton> pide = pencere->dugme("1 × Pide, bekliyor");
    const QWidget *alan = pide;
    while (!qobject_cast<const QScrollArea *>(alan))
        alan = alan->parentWidget();
    QScrollBar *cubuk = static_cast<const QScrollArea *>(alan)->verticalScrollBar();
    // The range is known only after the layout has run; before that, setValue(100) would be cut
    // down to a smaller maximum.
    ASSERT_TRUE(olunca([&] { return cubuk->maximum() > 100; }));
    cubuk->setValue(100);
    pide->setFocus();
    siparisVer("Masa 1", {kalem("y1", "Köfte")});
    EXPECT_TRUE(duvarda("9 sipariş"));
    EXPECT_EQ(cubuk->value(), 100);
    EXPECT_TRUE(pide && pide->hasFocus());
    tusla(Qt::Key_F11);
    EXPECT_TRUE(duvarda("Tam ekrandan çık (F11)"));
}

TEST_F(MutfakDuvari, whatHasLeftTheKitchenTakesNoRoom)
{
    siparisVer("B1", {kalem("k0", "Pide")});
    duvariAc();
    EXPECT_TRUE(duvarda("1 sipariş"));
    const auto birSiparis = [&](int no) { // comes, is cooked and carried out; gives what the program holds then
        const QString id = "k" + QString::number(no);
        siparisVer("B2", {kalem(qPrintable(id), "Çorba")});
        dokun("Yenile");
        EXPECT_TRUE(duvarda("2 sipariş"));
        servis.baskaCihaz("POST", "restoran/kalemler/teslim", {{"kalemler", QJsonArray{id}}});
        dokun("Yenile");
        EXPECT_TRUE(duvarda("1 sipariş"));
        // Lets the event loop run, so that widgets marked for deletion are really gone before the
        // count.
        QTest::qWait(20);
        return pencere->findChildren<QObject *>().size();
    };
    // The first round is the measure, as it may create things that are kept for good. If each
    // order left one object behind, the third round would count two more.
    const auto ilk = birSiparis(1);
    birSiparis(2);
    EXPECT_EQ(birSiparis(3), ilk);
}

TEST_F(MutfakDuvari, whatAnotherCookHasFinishedIsNotBegunOnceMore)
{
    siparisVer("B1", {kalem("k1", "Pide"), kalem("k2", "Çorba")});
    siparisVer("B2", {kalem("k3", "Köfte")});
    // Knows only what yukle has brought, so the changes made by baskaAsci below happen behind its
    // back.
    MutfakSiparisleri siparisler(cihaz.api());
    bekle(siparisler.yukle());
    const auto baskaAsci = [&](const char *id, const char *durum) {
        servis.baskaCihaz("POST", "restoran/mutfak/durum", {{"kalemler", QJsonArray{id}}, {"durum", durum}});
    };
    baskaAsci("k1", "hazir");
    baskaAsci("k3", "hazirlaniyor");
    // This list still has k1 as waiting, so starting it is outdated news and must not undo hazir;
    // k2 in the same call goes through.
    bekle(siparisler.degistir({"k1", "k2"}, "hazirlaniyor"));
    EXPECT_EQ(durumu("B1", "k1"), "hazir");
    EXPECT_EQ(durumu("B1", "k2"), "hazirlaniyor");
    bekle(siparisler.degistir({"k3"}, "hazir")); // further on
    EXPECT_EQ(durumu("B2", "k3"), "hazir");
    bekle(siparisler.yukle());
    // The same request as before, but now the list has loaded k1 as ready, which makes it a
    // deliberate step back.
    bekle(siparisler.degistir({"k1"}, "hazirlaniyor")); // taken back by somebody who has seen it ready
    EXPECT_EQ(durumu("B1", "k1"), "hazirlaniyor");
    baskaAsci("k3", "teslim");
    bekle(siparisler.degistir({"k3"}, "hazirlaniyor")); // it is on the table by now
    EXPECT_EQ(durumu("B2", "k3"), "teslim");

    siparisVer("B3", {kalem("k4", "Salata")});
    bekle(siparisler.yukle());
    iptalEt("k4", "Vazgeçti");
    // The dish was still waiting when it was loaded, yet no change of state may be sent for it
    // once it is cancelled; the equal count shows that.
    const int gidenler = servis.istekSayisi("restoran/mutfak/durum");
    bekle(siparisler.degistir({"k4"}, "hazirlaniyor"));
    EXPECT_EQ(servis.istekSayisi("restoran/mutfak/durum"), gidenler);
}

// ---------------------------------------------------------------- which answer counts
TEST_F(MutfakDuvari, anAnswerFromBeforeAChangeDoesNotTakeItBack)
{
    siparisVer("B1", {kalem("k1", "Pide")});
    MutfakSiparisleri siparisler(cihaz.api());
    bekle(siparisler.yukle());
    // Each change is noted as open/ready: "1/0" is one order to cook, "0/1" the same one finished.
    // The first load came before the connection and isn't in the list.
    QStringList gorulen;
    QObject::connect(&siparisler, &MutfakSiparisleri::degisti,
                     [&] { gorulen << QString("%1/%2").arg(siparisler.acik().size()).arg(siparisler.hazir().size()); });
    servis.kusurVer("restoran/mutfak/ekran", Kusur::bekletir); // as it stands before the change
    const auto eski = siparisler.yukle();
    // Only when the service holds the answer is it certain that it was made before the change
    // below.
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    siparisVer("B2", {kalem("k2", "Çorba")});
    bekle(siparisler.degistir({"k1"}, "hazir"));
    servis.birak();
    // The late answer knows neither the finished dish nor the second order, so "1/1" can only come
    // from newer data.
    EXPECT_TRUE(olunca([&] { return eski.bitti() && gorulen.last() == "1/1"; }));
    EXPECT_FALSE(gorulen.contains("1/0")); // the dish is not cooked once more
    EXPECT_LT(gorulen.lastIndexOf("0/1"), gorulen.indexOf("1/1"));
}

TEST_F(MutfakDuvari, itSoundsForNewOrdersAlone)
{
    const QString bar = servis.istasyonKur({{"ad", "Bar"}});
    siparisVer("B1", {kalem("k1", "Pide")});
    MutfakSiparisleri siparisler(cihaz.api());
    const QSignalSpy ses(&siparisler, &MutfakSiparisleri::yeniSiparis);
    const QSignalSpy degisti(&siparisler, &MutfakSiparisleri::degisti);
    bekle(siparisler.yukle());
    siparisler.istasyonSec(bar);
    // One signal from the load and two from choosing a station; going back to the other one adds
    // two more, which makes five.
    EXPECT_TRUE(olunca([&] { return degisti.size() == 3; }));
    siparisler.istasyonSec(ocak);
    EXPECT_TRUE(olunca([&] { return degisti.size() == 5; }));
    EXPECT_EQ(siparisler.acik().size(), 1);
    bekle(siparisler.yukle());
    // An order that comes back into view through the filter, or is merely loaded again, is not
    // new.
    EXPECT_EQ(ses.size(), 0);
    siparisVer("B2", {kalem("k2", "Çorba")});
    bekle(siparisler.yukle());
    EXPECT_EQ(ses.size(), 1);
}

TEST_F(MutfakDuvari, timeGoesOnWithoutTheService)
{
    MutfakSiparisleri siparisler(cihaz.api());
    bekle(siparisler.yukle());
    servis.dur();
    const QDateTime once = siparisler.simdi();
    QTest::qWait(50);
    bekle(siparisler.yukle());
    EXPECT_FALSE(siparisler.hata().isEmpty());
    // The load has failed, so the clock must run on from what it already has.
    EXPECT_GT(siparisler.simdi(), once);

    const QDateTime an(QDate(2026, 5, 1), QTime(20, 0));
    // Measured against 20:00:00. 59 seconds are still "şimdi" and 60 are "1 dk"; 65 minutes become
    // "1 sa 5 dk". A time in the future, as from a clock that runs ahead, counts as now, and no
    // time gives no text. Both a space and a T may part date and time.
    const std::pair<const char *, const char *> sureler[] = {{"2026-05-01 19:59:01", "şimdi"},
                                                             {"2026-05-01T19:59:00", "1 dk"},
                                                             {"2026-05-01 18:55:00", "1 sa 5 dk"},
                                                             {"2026-05-01 20:03:00", "şimdi"},
                                                             {"", ""}};
    for (const auto &[andan, sure] : sureler)
        EXPECT_EQ(MutfakSiparisleri::gecen(andan, an), sure);
}

// ---------------------------------------------------------------- the cook's own device
TEST_F(Asci, opensTheWallAsTheHomePage)
{
    // Nothing has opened the wall here: for this user it is the page the program starts with.
    EXPECT_TRUE(duvarda("Bekleyen sipariş yok"));
    siparisVer("B1", {kalem("k1", "Pide")});
    dokun("Yenile");
    // Finishes an order that was never started: Hazır works from bekliyor too.
    dokun("Hazır");
    EXPECT_TRUE(olunca([&] { return durumu("B1", "k1") == "hazir"; }));
    pencere->resize(420, 860);
    EXPECT_TRUE(duvarda("Mutfak")); // the phone's home
    EXPECT_TRUE(duvarda("Bekleyen sipariş yok"));
}
