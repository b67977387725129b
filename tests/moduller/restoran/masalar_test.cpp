/*
 * Works the map of tables, the setting up of halls, tables and waiters, and the PIN pad, while a
 * test service plays the other devices. The map asks the service again at a short interval, so
 * most tests change something elsewhere and wait for a button such as "B1, Dolu" to appear. A new
 * answer must not disturb what the user is doing, and a lost connection must not empty the map. On
 * a waiter's device a PIN comes before a ticket, and the session ends when it is left idle.
 */
#include "moduller/isyeri.h"
#include "moduller/restoran/adisyon_kapatma.h"
#include "moduller/restoran/ekran/adisyon_ekrani.h"
#include "moduller/restoran/ekran/masalar_ekrani.h"
#include "moduller/restoran/garson.h"

using namespace std::chrono_literals;

namespace {
class Masalar : public Isyeri {
protected:
    // The interval has to be set before the base class is built, as that may already open the map.
    // Passing the user through aceleyle() does this, and it is static because there is no object
    // yet.
    explicit Masalar(const QString &kullanici = DenemeServisi::ana) : Isyeri(aceleyle(kullanici)) {}
    static QString aceleyle(const QString &kullanici) // the map may open with the program
    {
        MasalarEkrani::yoklamaArasi = 300ms;
        return kullanici;
    }

    void haritayiAc()
    {
        rotaAc(kabukta(), "/restoran");
        EXPECT_TRUE(olunca([&] { return pencere->dugme("Yenile"); }));
    }
    bool gelir(const QString &dugme) const // also a table: "B1, Boş"
    {
        return olunca([&] { return pencere->dugme(dugme); });
    }
    // The whole text must match the accessible name of a visible widget.
    bool uyariyor(const QString &metin) const // in a strip above the tables
    {
        return std::ranges::any_of(pencere->findChildren<QWidget *>(),
                                   [&](auto *w) { return w->isVisible() && w->accessibleName() == metin; });
    }
    // Only visible ones count, so a ticket's page that is hidden does not.
    int acikAdisyon() const
    {
        const auto hepsi = pencere->findChildren<QWidget *>();
        return int(
            std::ranges::count_if(hepsi, [](auto *w) { return dynamic_cast<AdisyonEkrani *>(w) && w->isVisible(); }));
    }
    // Takes one product from the device's own stock and orders it kalem times, at 120.50 a line.
    // Each line gets an id of its own, and the service's reply is kept in sonKalemler until the
    // next order.
    QString siparis(const QString &masaId, int kalem = 1) // at another device; gives the ticket's id
    {
        const Satir urun = bekle(cihaz.vt().oku("SELECT id, kod, ad FROM stoklar WHERE silindi = 0 LIMIT 1"))[0];
        QJsonArray kalemler;
        for (int i = 0; i < kalem; ++i)
            kalemler << QJsonObject{{"id", YerelYazici::yeniId()},
                                    {"stok_id", urun.metin("id")},
                                    {"kod", urun.metin("kod")},
                                    {"ad", urun.metin("ad")},
                                    {"birim", "Adet"},
                                    {"kdv_orani", 10},
                                    {"fiyat", "120.5"},
                                    {"miktar", "1"}};
        sonKalemler = servis.baskaCihaz("POST", "restoran/masalar/" + masaId + "/kalemler", {{"kalemler", kalemler}});
        return sonKalemler["id"].toString();
    }
    QJsonObject sonKalemler; // the ticket with them
};

// Somebody who takes orders on a device that belongs to waiters.
class GarsonCihazi : public Masalar {
protected:
    // The restaurant and the waiter are added after the base class has signed in, so the button is
    // waited for before a test goes on.
    GarsonCihazi() : Masalar(DenemeServisi::garson)
    {
        servis.restoranKur();
        servis.garsonKur("Elif", "1234");
        EXPECT_TRUE(gelir("Garson Girişi")); // the map is where they begin
    }
    GarsonDurumu &garson() { return garsonSaglayici(cihaz.kap()); }
    QString kim() { return garson().deger() ? garson().deger()->ad : "kimse"; }
    // Leaves the PIN typed but not confirmed, so that a test can decide what happens to the
    // request.
    void tamPin() // the pad over the map, with a PIN that is right
    {
        pencere->bas("B1, Boş");
        EXPECT_TRUE(pencere->yaziyor("PIN kodunuzu girin"));
        yazdir("1234");
    }
};
} // namespace

// The service would keep it locked as long as it hears from this device.
TEST_F(Masalar, aBillThatWasBeingTakenWhenTheProgramWasKilledFreesItsTable)
{
    const QHash<QString, QString> masalar = servis.restoranKur();
    const QString burada = siparis(masalar["B1"]);
    const QString baskasinda = siparis(masalar["B2"]);
    // A lock without an open till is what a killed program leaves behind.
    bekle(cihaz.api().post("restoran/adisyonlar/" + burada + "/kilit"));
    servis.baskaCihaz("POST", "restoran/adisyonlar/" + baskasinda + "/kilit");
    haritayiAc();
    EXPECT_TRUE(olunca([&] {
        return servis.oku("SELECT id FROM rst_adisyonlar WHERE kilit_cihaz IS NOT NULL").size() == 1;
    }));
    // Answers still on their way are taken in first, so that a release of the other device's
    // ticket would be noticed.
    cihaz.yanitlariAl(servis);
    EXPECT_EQ(servis.oku("SELECT id FROM rst_adisyonlar WHERE kilit_cihaz IS NOT NULL")[0].metin("id"), baskasinda);
}

TEST_F(Masalar, aRestaurantIsSetUpByHand)
{
    haritayiAc();
    ASSERT_TRUE(gelir("Salon ve Masa Tanımla"));
    EXPECT_TRUE(pencere->yaziyor("Henüz masa yok"));
    pencere->bas("Salon ve Masa Tanımla");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Salon yok"); }));
    EXPECT_FALSE(pencere->dugme("Masa Ekle")->isEnabled());

    pencere->bas("Yeni Salon");
    // Spaces alone are no name, and those around a name are dropped: "Bahçe " is listed as
    // "Bahçe".
    yazdir("  ");
    tusla(Qt::Key_Return);
    EXPECT_TRUE(pencere->yaziyor("Salon adı boş olamaz."));
    yazdir("Bahçe ");
    tusla(Qt::Key_Return);
    ASSERT_TRUE(gelir("Bahçe, 0 masa"));
    EXPECT_TRUE(pencere->yaziyor("Bu salonda masa yok. \"Masa Ekle\" ile ekleyin."));

    // Tries one range of numbers and waits for the answer. A refused range leaves the form open,
    // and since something was typed, Escape asks before it closes; the form has to be gone before
    // the next try.
    const auto aralik = [&](const QString &ilk, const QString &son, const QString &cevap) {
        pencere->bas("Masa Ekle");
        doldur("Ad öneki", "B");
        doldur("İlk numara", ilk);
        doldur("Son numara", son);
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor(cevap); })) << ilk.toStdString() << '-' << son.toStdString();
        if (Katman::acikMi(kabukta())) {
            tusla(Qt::Key_Escape);
            pencere->bas("Kaydetmeden kapat");
            EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
        }
    };
    for (const auto &[ilk, son] : {std::pair("-1", "5"), {"5", "1"}, {"a", "5"}})
        aralik(ilk, son, "Numara aralığını doğru girin (ör. 1 – 20).");
    // From 1 to 201 is one table more than the limit of 200.
    aralik("1", "201", "Tek seferde en çok 200 masa eklenebilir.");
    // Both ends count, so 0 to 3 makes four tables.
    aralik("0", "3", "4 masa eklendi.");
    // B 1, B 2 and B 3 exist already and are skipped: 200 less 3 is 197, and with the first four
    // the hall has 201.
    aralik("1", "200", "197 masa eklendi.");
    ASSERT_TRUE(gelir("Bahçe, 201 masa"));

    // The name is the prefix, a space and the number.
    pencere->bas("B 0");
    doldur("Masa adı", "Loca");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gelir("Loca"));
    pencere->bas("Yeni Salon");
    yazdir("Teras");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gelir("Teras, 0 masa"));
    EXPECT_FALSE(pencere->dugme("Loca")); // the new hall's tables are shown
    pencere->bas("Masa Ekle");
    auto *tur = pencere->bul<DilimliSecim>();
    tur->setFocus();
    // The other kind adds a single table by its name instead of a range.
    tusla(Qt::Key_Right);
    yazdir("Köşe");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gelir("Teras, 1 masa"));

    pencere->bas("Garsonlar");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yeni Garson") && pencere->dugme("Yeni Garson")->isEnabled(); }));
    pencere->bas("Yeni Garson");
    doldur("Ad", "Elif");
    doldur("PIN (4–6 rakam)", "12a3");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere->yaziyor("PIN 4–6 haneli rakam olmalı."));
    doldur("PIN (4–6 rakam)", "1234");
    servis.kusurVer("restoran/garsonlar", Kusur::yanitsizKapat); // she is there, and nobody hears of it
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
    // Saving again after the lost answer must not make a second waiter, which the count at the
    // service shows.
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Elif"); }));
    EXPECT_EQ(servis.baskaCihaz("GET", "restoran/garsonlar")["garsonlar"].toArray().size(), 1);
    tusla(Qt::Key_Escape);

    pencere->bas("Masalar"); // its tab
    ASSERT_TRUE(gelir("Loca, Boş"));
    // 201 tables in the garden and one on the terrace; the map counts both halls, not just the one
    // shown.
    EXPECT_TRUE(pencere->yaziyor("Dolu 0 / 202 masa · Açık hesaplar 0,00 TL"));
}

TEST_F(Masalar, theMapFollowsTheOtherDevices)
{
    const auto masalar = servis.restoranKur();
    haritayiAc();
    ASSERT_TRUE(gelir("B1, Boş"));
    const QPointer<QAbstractButton> b1 = pencere->dugme("B1, Boş");
    b1->setFocus();

    const QString adisyon = siparis(masalar["B1"], 2);
    siparis(masalar["Masa 3"]);
    EXPECT_TRUE(gelir("B1, Dolu")); // by itself
    // Two lines on B1 and one on Masa 3, each 120.50, make 361.50.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Dolu 2 / 18 masa · Açık hesaplar 361,50 TL"); }));
    // Asks at once instead of waiting for the next round, then waits for the button to show the
    // new state.
    const auto yenile = [&](const QString &beklenen) {
        pencere->bas("Yenile");
        EXPECT_TRUE(gelir(beklenen)) << beklenen.toStdString();
    };
    // sonKalemler holds the reply to the latest order, so the dish made ready belongs to Masa 3
    // and not to B1.
    servis.baskaCihaz("POST", "restoran/mutfak/durum",
                      {{"kalemler", QJsonArray{sonKalemler["kalemler"][0]["id"]}}, {"durum", "hazir"}});
    // A table is on the screen only while its hall is chosen.
    pencere->bas("İç Salon");
    yenile("Masa 3, Dolu, 1 hazır");
    pencere->bas("Bahçe");
    ASSERT_TRUE(gelir("B1, Dolu"));
    servis.baskaCihaz("POST", "restoran/adisyonlar/" + adisyon + "/hesap-istendi", {{"deger", true}});
    yenile("B1, Hesap istendi");
    servis.baskaCihaz("POST", "restoran/adisyonlar/" + adisyon + "/kilit");
    yenile("B1, Hesap alınıyor");
    // Put straight into the list of closes that wait, without a sale. The map must show it at
    // once, before the service is asked again, and it outranks the lock.
    adisyonKapatmaSaglayici(cihaz.kap()).koy({adisyon});
    EXPECT_TRUE(pencere->dugme("B1, Boşaltılıyor"));
    EXPECT_TRUE(uyariyor("1 masanın hesabı alındı ama masa henüz boşaltılamadı (internet). Bağlantı gelince "
                         "kendiliğinden boşalır; bu masalardan YENİDEN hesap almayın."));
}

TEST_F(Masalar, anAnswerLeavesTheScreenToItsUser)
{
    const auto masalar = servis.restoranKur();
    // Small enough that the tables have to scroll.
    pencere->resize(1000, 500);
    haritayiAc();
    ASSERT_TRUE(gelir("B8, Boş"));
    const QPointer<QAbstractButton> masa = pencere->dugme("B8, Boş");
    masa->setFocus();
    QScrollArea *alan = nullptr;
    for (auto *a : pencere->findChildren<QScrollArea *>())
        if (a->isAncestorOf(masa))
            alan = a;
    // A scroll bar holds its value within the range it has at that moment, so the layout is given
    // time to settle before 60 is set.
    QTest::qWait(50);
    alan->verticalScrollBar()->setValue(60);
    // The button is held down while a table is added and another removed.
    QTest::mousePress(masa, Qt::LeftButton);

    const QString salon = servis.baskaCihaz("GET", "restoran/tanimlar")["salonlar"][0]["id"].toString();
    servis.baskaCihaz("POST", "restoran/masalar", {{"salon_id", salon}, {"ad", "Yeni"}});
    servis.baskaCihaz("DELETE", "restoran/masalar/" + masalar["B1"]);
    ASSERT_TRUE(gelir("Yeni, Boş"));
    EXPECT_FALSE(pencere->dugme("B1, Boş"));
    EXPECT_EQ(alan->verticalScrollBar()->value(), 60);
    // The pointer becomes null if the button is destroyed, so this shows that the same button was
    // kept, still focused and pressed. A new one would lose the tap.
    ASSERT_TRUE(masa && masa->hasFocus() && masa->isDown());
    // The release completes the tap that began before the answer came.
    QTest::mouseRelease(masa, Qt::LeftButton);
    EXPECT_EQ(acikAdisyon(), 1);
}

TEST_F(Masalar, theMapStaysWhileTheNetworkIsGone)
{
    servis.restoranKur();
    // Stopped before the map has anything to show, so the message takes the place of the tables.
    servis.dur();
    haritayiAc();
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("İnternet bağlantısı gerekli"); }));
    EXPECT_TRUE(pencere->yaziyor("Masa ekranı internetle çalışır. Bağlantı gelince kendiliğinden yenilenir."));
    servis.basla();
    ASSERT_TRUE(gelir("B1, Boş"));
    EXPECT_FALSE(pencere->yaziyor("İnternet bağlantısı gerekli"));

    // Now the tables are known: they stay, and a strip warns that they may be out of date.
    servis.dur();
    const QString kesik = "İnternet bağlantısı yok: masa durumları güncel olmayabilir.";
    EXPECT_TRUE(olunca([&] { return uyariyor(kesik); }));
    EXPECT_TRUE(pencere->dugme("B1, Boş"));
    servis.basla();
    EXPECT_TRUE(olunca([&] { return !uyariyor(kesik); }));
}

// What comes up below the finger gets nothing of the second tap.
TEST_F(Masalar, aDoubleTapOpensOneTable)
{
    servis.restoranKur();
    haritayiAc();
    ASSERT_TRUE(gelir("B2, Boş"));
    // Counts the presses that reach a ticket's page or something inside it, by climbing from the
    // receiver through its parents. It returns false, so the events go on as usual.
    struct Sayac : QObject {
        int basilan = 0;
        bool eventFilter(QObject *o, QEvent *e) override
        {
            const bool basis = e->type() == QEvent::MouseButtonPress || e->type() == QEvent::MouseButtonDblClick;
            for (auto *w = qobject_cast<QWidget *>(o); basis && w; w = w->parentWidget())
                basilan += dynamic_cast<AdisyonEkrani *>(w) != nullptr;
            return false;
        }
    } sayac;
    qApp->installEventFilter(&sayac);
    const QWidget *masa = pencere->dugme("B2, Boş");
    // Worked out beforehand, as the map may be covered after the first tap.
    const QPoint yer = masa->mapTo(pencere.get(), masa->rect().center());
    // Sent to the window and not to the button, so that Qt looks for what lies below the point at
    // each press, as with a real finger.
    QTest::mouseDClick(pencere->windowHandle(), Qt::LeftButton, {}, yer);
    QCoreApplication::processEvents();
    EXPECT_EQ(acikAdisyon(), 1);
    EXPECT_EQ(sayac.basilan, 0);
    QTest::mouseClick(pencere->windowHandle(), Qt::LeftButton, {}, yer);
    // A later tap at the same place does arrive, which shows that the counter works and that the
    // page is not blocked for good. One press may be counted more than once as it passes to
    // parents, so no exact number is expected.
    EXPECT_GT(sayac.basilan, 0);
}

TEST_F(GarsonCihazi, aWaiterTakesTheDeviceOverByThePin)
{
    EXPECT_FALSE(pencere->dugme("Paket Servis"));
    EXPECT_FALSE(pencere->dugme("Salon ve Masa Tanımları"));
    pencere->bas("B1, Boş");
    ASSERT_TRUE(pencere->yaziyor("PIN kodunuzu girin"));
    yazdir("123");
    tusla(Qt::Key_F9);
    // F9 does not confirm the pad, and three digits are too few to ask the service.
    EXPECT_EQ(servis.istekSayisi("restoran/garson-giris"), 0);
    tusla(Qt::Key_Enter);
    EXPECT_TRUE(pencere->yaziyor("PIN en az 4 haneli."));
    // The last argument marks the key as repeating. A digit that was taken would clear the
    // message, so its staying shows that the key was ignored.
    QKeyEvent basili(QEvent::KeyPress, Qt::Key_4, {}, "4", true);
    QCoreApplication::sendEvent(QApplication::focusWidget(), &basili);
    EXPECT_TRUE(pencere->yaziyor("PIN en az 4 haneli.")); // a held key types nothing more
    pencere->bas("5");
    EXPECT_FALSE(pencere->yaziyor("PIN en az 4 haneli."));
    // The digits are now 1235, long enough to be sent but wrong.
    pencere->bas("Giriş yap");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("PIN hatalı."); }));
    EXPECT_EQ(acikAdisyon(), 0);

    // The refusal has emptied the pad, so 12349 without its last digit is the right PIN.
    yazdir("12349");
    pencere->bas("Son rakamı sil");
    tusla(Qt::Key_Enter); // of the number pad
    // The table tapped before the PIN was asked for opens without another tap.
    EXPECT_TRUE(olunca([&] { return acikAdisyon() == 1; }));
    EXPECT_EQ(kim(), "Elif");
}

TEST_F(GarsonCihazi, anAnswerAfterThePadHasClosedSignsNobodyIn)
{
    tamPin();
    servis.kusurVer("restoran/garson-giris", Kusur::bekletir);
    tusla(Qt::Key_Return);
    // Escape must come while the request is under way, so the test waits until the service holds
    // it.
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    tusla(Qt::Key_Escape);
    EXPECT_FALSE(Katman::acikMi(kabukta()));
    // Lets the held answer arrive; a right PIN must no longer sign anybody in or open the table.
    cihaz.yanitlariAl(servis);
    EXPECT_EQ(kim(), "kimse");
    // This header tells the service which waiter is at work, so it may not be left behind.
    EXPECT_FALSE(cihaz.api().ekBasliklar.contains("X-Garson"));
    EXPECT_EQ(acikAdisyon(), 0);
    pencere->bas("B1, Boş"); // and the next one is asked
    EXPECT_TRUE(pencere->yaziyor("PIN kodunuzu girin"));
}

TEST_F(GarsonCihazi, anIdleSessionEndsByItself)
{
    pencere->bas("Garson Girişi");
    yazdir("1234");
    tusla(Qt::Key_Return);
    ASSERT_TRUE(gelir("Elif · Çıkış"));
    GarsonOturumu oturum = *garson().deger();
    // Moves the last use back by the given time instead of waiting for it.
    const auto kullanildi = [&](std::chrono::seconds once) {
        oturum.sonKullanim = QDateTime::currentDateTime().addDuration(-once);
        garson().koy(oturum);
    };
    // Ten seconds short of the limit the session still counts; at five minutes it is over.
    kullanildi(4min + 50s);
    EXPECT_TRUE(garson().gecerli());
    kullanildi(5min);
    // Nothing is pressed here: the button returns by itself.
    EXPECT_TRUE(gelir("Garson Girişi"));
    EXPECT_FALSE(cihaz.api().ekBasliklar.contains("X-Garson"));
}

TEST_F(GarsonCihazi, whoKnowsTheRouteChangesNothing)
{
    rotaAc(kabukta(), "/restoran/tanimlar");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Yetkiniz yok"); }));
    // The buttons are there but disabled, and the definitions are not even asked for.
    for (const char *dugme : {"Garsonlar", "Yeni Salon", "Masa Ekle"})
        EXPECT_FALSE(pencere->dugme(dugme)->isEnabled()) << dugme;
    EXPECT_EQ(servis.istekSayisi("restoran/tanimlar"), 0);
}
