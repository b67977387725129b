/*
 * Plays a till, a tablet and a waiter's device against a test service and checks the restaurant's
 * rules through its HTTP answers. A fixture test gets a fresh folder, service and set of tables;
 * it sends dishes to a table and then works on the ticket that comes back, by its id. The caller
 * chooses the ids of dishes and payments, so sending twice can be told from ordering twice, and
 * several tests rest on that. Amounts are decimal strings compared as text. Tests about time
 * shorten the limits with restoranAyarla and then wait a few milliseconds.
 */
#include "istemci.h"

#include "sahte_yazici.h"
#include "temel/ondalik.h"

#include <QTcpSocket>
#include <QTest>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

// Members are built in the order written and destroyed in reverse. The service needs the folder's
// path, the clients need the service and masalar is filled by a call to it, so none may move above
// what it uses.
struct ServisRestoran : testing::Test {
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Istemci kasa{servis};
    Istemci tablet{servis}; // another device
    const QHash<QString, QString> masalar = servis.restoranKur();

    // The id comes from the test, so the same dish can be sent again under it. Quantity and price
    // are strings, which keeps a price like 80.005 exact on its way.
    static QJsonObject kalem(const QString &id, const QString &ad, const QString &miktar, const QString &fiyat)
    {
        return {{"id", id}, {"ad", ad}, {"miktar", miktar}, {"fiyat", fiyat}, {"kdv_orani", 10}};
    }
    // masalar is const, so a name it doesn't hold gives an empty id and a path that ends in a
    // slash; nothing is inserted.
    QString yol(const QString &masa) { return u"restoran/masalar/"_s + masalar[masa]; }
    QJsonObject siparis(Istemci &kim, const QString &masa, const QJsonArray &kalemler)
    {
        return kim.iste(yol(masa) + u"/kalemler"_s, {{"kalemler", kalemler}});
    }
    // Only the id is read from the ticket, so an object kept from an earlier answer still
    // addresses it after changes. Where the version matters, the test puts it into veri itself.
    QJsonObject islem(Istemci &kim, const QJsonObject &adisyon, const char *ad, const QJsonObject &veri = {})
    {
        return kim.iste("POST", u"restoran/adisyonlar/%1/%2"_s.arg(adisyon["id"].toString(), QLatin1String(ad)), veri);
    }
    QJsonObject kalemIslemi(const char *id, const char *ad, const QJsonObject &veri)
    {
        return kasa.iste("POST", u"restoran/kalemler/%1/%2"_s.arg(QLatin1String(id), QLatin1String(ad)), veri);
    }
    // A free table must answer with an explicit null: isNull() is false for a key that is missing,
    // so leaving it out would fail the tests.
    QJsonValue masadaki(const QString &masa) { return kasa.iste(yol(masa) + u"/adisyon"_s)["adisyon"]; }
    QJsonArray basilamayan() { return kasa.iste(u"restoran/durum"_s)["basilamayan"].toArray(); }
};

TEST_F(ServisRestoran, aDishCountsOnceHoweverOftenItIsSent)
{
    const QJsonArray kalemler{kalem(u"k1"_s, u"Mercimek"_s, u"2"_s, u"80.005"_s),
                              kalem(u"k2"_s, u"Ayran"_s, u"1"_s, u"30"_s)};
    // The fault hits the next request to this path: the order is carried out, but the connection
    // closes without an answer. The second sending therefore meets dishes that are already there.
    servis.kusurVer(u"%1/kalemler"_s.arg(yol(u"B7"_s)), Kusur::yanitsizKapat);
    siparis(kasa, u"B7"_s, kalemler); // nobody hears the answer
    const QJsonObject adisyon = siparis(kasa, u"B7"_s, kalemler);
    // 2 x 80.005 + 30 = 190.01. Counted twice it would be 380.02, with four lines instead of two.
    EXPECT_EQ(adisyon["toplam"], "190.01");
    EXPECT_EQ(adisyon["kalemler"].toArray().size(), 2);
    EXPECT_EQ(adisyon["masa"], "B7");

    islem(kasa, adisyon, "bosalt", {{"tur", "iptal"}, {"sebep", "Deneme"}});
    // The same dish ids still lead to the cancelled ticket. If they were taken as new, a late
    // repetition would seat guests at an empty table.
    EXPECT_EQ(siparis(kasa, u"B7"_s, kalemler)["durum"], "iptal");
    EXPECT_TRUE(masadaki(u"B7"_s).isNull()); // the table stays free
}

TEST_F(ServisRestoran, aLockBelongsToOneDeviceAsLongAsThatIsHeardOf)
{
    const QJsonObject adisyon = siparis(tablet, u"B1"_s, {kalem(u"k1"_s, u"Çay"_s, u"2"_s, u"20"_s)});
    const QJsonObject kilitli = islem(kasa, adisyon, "kilit");
    EXPECT_EQ(kilitli["kilitli"], true);
    // Locking doesn't raise the version, so the till can lock again with the version it has and be
    // accepted.
    EXPECT_EQ(kilitli["surum"], adisyon["surum"]);
    EXPECT_EQ(islem(kasa, adisyon, "kilit", {{"surum", kilitli["surum"]}})["kilitli"], true);
    siparis(tablet, u"B1"_s, {kalem(u"k2"_s, u"Çay"_s, u"1"_s, u"20"_s)});
    EXPECT_EQ(tablet.durum, 409);
    islem(tablet, adisyon, "kilit");
    EXPECT_EQ(tablet.durum, 409);

    // The second duration is how long a lock outlives the last sign of its holder. At zero, the 5
    // ms below are already too long, and the tablet's order goes through.
    servis.restoranAyarla(8s, 0s); // long silence
    QTest::qWait(5);
    siparis(tablet, u"B1"_s, {kalem(u"k2"_s, u"Çay"_s, u"1"_s, u"20"_s)});
    EXPECT_EQ(tablet.durum, 200);
    // The till still names the version from before the tablet's second tea. Getting the lock back
    // on it would mean a bill without that tea, so the service refuses and asks for a new one.
    const QJsonObject hata = islem(kasa, adisyon, "kilit", {{"surum", kilitli["surum"]}});
    EXPECT_EQ(hata["hata"]["mesaj"], u"Masa bu arada değişti; hesabı yeniden alın."_s);
}

TEST_F(ServisRestoran, aLateCloseLeavesWhatWasOrderedSince)
{
    const QJsonObject adisyon = siparis(kasa, u"B1"_s, {kalem(u"k1"_s, u"Pide"_s, u"1"_s, u"100"_s)});
    islem(kasa, adisyon, "kilit");
    servis.restoranAyarla(8s, 0s); // the till has lost its network
    QTest::qWait(5);
    siparis(tablet, u"B1"_s, {kalem(u"k2"_s, u"Çay"_s, u"1"_s, u"20"_s)});
    // No list of dishes is sent, so the payment covers what the till had locked: the pide for
    // 100.00. The tea that came after the lock lapsed stays open with 20.00, and the table stays
    // occupied.
    islem(kasa, adisyon, "kapat", {{"belge_id", "b1"}});
    EXPECT_EQ(masadaki(u"B1"_s)["odenen"], "100.00");
    EXPECT_EQ(masadaki(u"B1"_s)["toplam"], "20.00");
}

TEST_F(ServisRestoran, eachGuestPaysAPartAndTheLastOneClosesTheTable)
{
    const QJsonObject adisyon = siparis(
        kasa, u"B2"_s, {kalem(u"k1"_s, u"Pide"_s, u"3"_s, u"100"_s), kalem(u"k2"_s, u"Tatlı"_s, u"2"_s, u"50"_s)});
    // One of the two desserts is on the house, which splits that line: 3 x 100 + 1 x 50 = 350 is
    // left to pay and 50 is given away.
    kalemIslemi("k2", "ikram", {{"deger", true}, {"miktar", "1"}});
    // The quantity is the part of k1 paid by this document. The document id marks the payment, so
    // the same id means the same payment and not another guest.
    const auto ode = [&](const QString &belge, const QString &miktar) {
        return islem(kasa, adisyon, "kapat",
                     {{"belge_id", belge}, {"kalemler", QJsonArray{QJsonObject{{"id", "k1"}, {"miktar", miktar}}}}});
    };
    const QJsonObject ilk = ode(u"b1"_s, u"1.0000"_s);
    EXPECT_EQ(ilk["odenen"], "100.00");
    // While the ticket is open, the total is what is still owed: 350 - 100 = 250.
    EXPECT_EQ(ilk["toplam"], "250.00");
    EXPECT_EQ(ilk["ikram_toplam"], "50.00");
    EXPECT_EQ(ode(u"b1"_s, u"1.0000"_s), ilk); // sent again
    // Three are asked for, but only two of the three are unpaid.
    ode(u"b2"_s, u"3.0000"_s);                 // more than there is left
    EXPECT_EQ(kasa.durum, 409);

    EXPECT_EQ(islem(kasa, adisyon, "kapat", {{"belge_id", "b3"}})["durum"], "kapandi");
    EXPECT_TRUE(masadaki(u"B2"_s).isNull());
    // Repeating the closing payment gives the closed ticket again, now with the whole 350.00
    // instead of a remainder. A new document id is refused below, since nothing is left to pay.
    EXPECT_EQ(islem(kasa, adisyon, "kapat", {{"belge_id", "b3"}})["toplam"], "350.00");
    islem(kasa, adisyon, "kapat", {{"belge_id", "b4"}});
    EXPECT_EQ(kasa.durum, 409);
}

TEST_F(ServisRestoran, dishesMoveAndTablesAreJoined)
{
    servis.istasyonKur({{"ad", "Mutfak"}});
    const QJsonObject adisyon = siparis(kasa, u"B3"_s, {kalem(u"k1"_s, u"Pide"_s, u"3"_s, u"100"_s)});
    // With a list of dishes only that part moves: one pide of three, so 200.00 stays and 100.00
    // goes along. The target is free, so nothing has to be said about joining.
    islem(kasa, adisyon, "tasi",
          {{"hedef_masa_id", masalar[u"B4"_s]}, {"kalemler", QJsonArray{QJsonObject{{"id", "k1"}, {"miktar", "1"}}}}});
    EXPECT_EQ(masadaki(u"B3"_s)["toplam"], "200.00");
    EXPECT_EQ(masadaki(u"B4"_s)["toplam"], "100.00");
    QStringList duvar; // the cook sends each part to its own table
    for (const QJsonValue &s : kasa.iste(u"restoran/mutfak/ekran"_s)["siparisler"].toArray())
        duvar << s["masa"].toString();
    // Sorted because only the tables matter here, not the order in which the screen lists them.
    duvar.sort();
    EXPECT_EQ(duvar, QStringList({u"B3"_s, u"B4"_s}));
    // B4 is occupied by now. Joining two tickets has to be asked for outright; otherwise the move
    // is refused and both stay as they are.
    islem(kasa, adisyon, "tasi", {{"hedef_masa_id", masalar[u"B4"_s]}, {"birlestir", false}});
    EXPECT_EQ(kasa.durum, 409);
    // Without a list everything moves: 200 + 100 = 300, and B3 is free again.
    islem(kasa, adisyon, "tasi", {{"hedef_masa_id", masalar[u"B4"_s]}, {"birlestir", true}});
    EXPECT_TRUE(masadaki(u"B3"_s).isNull());
    EXPECT_EQ(masadaki(u"B4"_s)["toplam"], "300.00");
    kasa.iste("DELETE", yol(u"B4"_s), {});
    EXPECT_EQ(kasa.durum, 409); // somebody sits there
}

TEST_F(ServisRestoran, aDeviceOfWaitersWorksForTheOneWhoHasSignedIn)
{
    Istemci pda(servis, DenemeServisi::garson);
    // As long as no waiter has a PIN, the device may order without signing in, and the dish
    // carries the name of its account.
    EXPECT_EQ(siparis(pda, u"B1"_s, {kalem(u"k1"_s, u"Çay"_s, u"1"_s, u"20"_s)})["garson"], u"Deniz Yalın"_s);
    servis.garsonKur(u"Ali"_s, u"1234"_s);
    // The last argument makes this waiter an authorised one, which decides below who may give a
    // dish away.
    servis.garsonKur(u"Veli"_s, u"5678"_s, true);
    // The PIN alone tells who is signing in, so two waiters can't share one.
    EXPECT_THROW(servis.garsonKur(u"Can"_s, u"1234"_s), std::exception);
    // From the first PIN on, the same device needs a waiter's session for the same kind of order.
    EXPECT_EQ(Istemci::hataKodu(siparis(pda, u"B1"_s, {kalem(u"k2"_s, u"Çay"_s, u"1"_s, u"20"_s)})), "GARSON_OTURUMU");
    EXPECT_EQ(pda.durum, 403);

    const auto giris = [&](const QString &pin) {
        const QJsonObject yanit = pda.iste(u"restoran/garson-giris"_s, {{"pin", pin}});
        // The key goes into a header that is sent with the requests that follow. A failed sign-in
        // has no key, so the header becomes empty and the earlier waiter is signed out on this
        // device.
        pda.basliklar["X-Garson"] = yanit["anahtar"].toString().toLatin1();
        return yanit;
    };
    const QJsonObject ali = giris(u"1234"_s);
    EXPECT_EQ(ali["garson"]["yetkili"], false);
    // The waiter is kept for each dish: the ticket was opened under another name, and only its
    // second line belongs to this one.
    EXPECT_EQ(siparis(pda, u"B1"_s, {kalem(u"k2"_s, u"Çay"_s, u"1"_s, u"20"_s)})["kalemler"][1]["garson"], "Ali");
    const QJsonObject ikram{{"deger", true}};
    pda.iste(u"restoran/kalemler/k2/ikram"_s, ikram);
    EXPECT_EQ(pda.durum, 403);
    giris(u"5678"_s);
    pda.iste(u"restoran/kalemler/k2/ikram"_s, ikram);
    EXPECT_EQ(pda.durum, 200);

    // Five wrong PINs are each told so. After them even a right one has to wait, so guessing can't
    // go on.
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(Istemci::hataKodu(giris(u"9999"_s)), "PIN_HATALI");
    EXPECT_EQ(Istemci::hataKodu(giris(u"1234"_s)), "PIN_BEKLE");
}

TEST_F(ServisRestoran, eachStationGetsItsPaperOnce)
{
    const QString grup = servis.oku("SELECT id FROM gruplar WHERE modul = 'stok' AND seviye = 1").first()[0].toString();
    const QString stok = servis.oku("SELECT id FROM stoklar WHERE grup_id = ?", {grup}).first()[0].toString();
    // A station without groups takes the dishes that no other station claims. Bar claims one
    // group, and Vitrin has no printer type, so it gets no paper.
    servis.istasyonKur({{"ad", "Mutfak"}, {"yazici_tur", "ag"}});
    servis.istasyonKur({{"ad", "Bar"}, {"yazici_tur", "ag"}, {"gruplar", QJsonArray{grup}}});
    servis.istasyonKur({{"ad", "Vitrin"}});

    QJsonObject icecek = kalem(u"k2"_s, u"Ayran"_s, u"2"_s, u"30"_s);
    // The stock item's group sends this drink to Bar. The other dish has no stock item and falls
    // to Mutfak.
    icecek["stok_id"] = stok;
    const QJsonArray kalemler{kalem(u"k1"_s, u"Köfte"_s, u"3"_s, u"200"_s), icecek};
    const QJsonArray fisler = siparis(tablet, u"B5"_s, kalemler)["mutfak_fisleri"].toArray();
    ASSERT_EQ(fisler.size(), 2);
    // The repeated order names the same slips instead of making new ones, so the device can still
    // print them without the kitchen getting them twice.
    EXPECT_EQ(siparis(tablet, u"B5"_s, kalemler)["mutfak_fisleri"].toArray(), fisler); // its answer was lost
    // The index follows the order of the dishes: 0 is the slip for Mutfak, 1 the one for Bar.
    const auto fis = [&](Istemci &kim, int hangi, const char *ad, const QJsonObject &veri = {}) {
        return kim.iste("POST", u"restoran/mutfak/fisler/%1/%2"_s.arg(fisler[hangi].toString(), QLatin1String(ad)),
                        veri);
    };

    // Cancelled before anybody has printed it, a dish is simply taken off.
    EXPECT_TRUE(
        kalemIslemi("k1", "iptal", {{"miktar", "1"}, {"sebep", "Yanlış"}})["mutfak_fisleri"].toArray().isEmpty());
    const QJsonObject alinan = fis(tablet, 0, "al");
    EXPECT_EQ(alinan["istasyon"]["ad"], "Mutfak");
    // Three were ordered and one was cancelled before printing, so the slip says two and no
    // cancellation slip was needed.
    EXPECT_EQ(alinan["icerik"]["satirlar"][0]["miktar"], "2.0000");
    // The tablet has taken this slip. If the till could take it as well, it would be printed
    // twice.
    fis(kasa, 0, "al");
    EXPECT_EQ(kasa.durum, 409);
    fis(tablet, 0, "sonuc", {{"basarili", true}});
    fis(tablet, 0, "sonuc", {{"basarili", false}}); // a success stays one
    EXPECT_TRUE(basilamayan().isEmpty());
    // This time the slip has been printed, so the cook must be told on paper: the cancellation
    // gets a slip of its own.
    EXPECT_EQ(kalemIslemi("k1", "iptal", {{"sebep", "Yanlış"}})["mutfak_fisleri"].toArray().size(), 1);

    fis(tablet, 1, "al");
    fis(tablet, 1, "sonuc", {{"basarili", false}, {"hata", "Yazıcı kapalı"}});
    EXPECT_TRUE( // nor has this one come out
        kalemIslemi("k2", "iptal", {{"miktar", "1"}, {"sebep", "Yanlış"}})["mutfak_fisleri"].toArray().isEmpty());
    ASSERT_EQ(basilamayan().size(), 1);
    EXPECT_EQ(QJsonValue(basilamayan()[0])["istasyon"], "Bar");
    EXPECT_EQ(QJsonValue(basilamayan()[0])["hata"], u"Yazıcı kapalı"_s);
    // With vazgec false the slip goes back to waiting for a device, so it is no longer listed as
    // failed.
    fis(kasa, 1, "yeniden", {{"vazgec", false}});
    EXPECT_TRUE(basilamayan().isEmpty());
    // The first duration is how long a slip may wait before it counts as not printed. At zero,
    // both waiting slips are listed after 5 ms.
    servis.restoranAyarla(0s, 120s);
    QTest::qWait(5);
    EXPECT_EQ(basilamayan().size(), 2); // nobody has come for it, nor for the cancellation
    // Giving up takes the drinks slip off the list for good; the cancellation slip for Mutfak
    // remains.
    fis(kasa, 1, "yeniden", {{"vazgec", true}});
    EXPECT_EQ(basilamayan().size(), 1);
}

TEST(SahteYazici, talksToOneDeviceAtATime)
{
    SahteYazici yazici;
    QTcpSocket ilk, ikinci;
    // A socket may be written to before it is connected: Qt keeps the bytes and sends them once
    // the connection stands.
    const auto bas = [&](QTcpSocket &soket, const QByteArray &veri) {
        soket.connectToHost(QHostAddress::LocalHost, yazici.port());
        soket.write(veri);
    };
    bas(ilk, "bir");
    ASSERT_TRUE(olunca([&] { return ilk.state() == QAbstractSocket::ConnectedState && !ilk.bytesToWrite(); }));
    // The bytes have left the client, but the printer still needs a moment to accept the
    // connection. Only then does the second device find it busy.
    QTest::qWait(20);
    bas(ikinci, "iki");
    EXPECT_TRUE(olunca([&] { return yazici.reddedilen == 1; }));
    ilk.disconnectFromHost();
    // The end of the connection ends the paper, so it is complete only after the first device has
    // hung up.
    EXPECT_TRUE(olunca([&] { return yazici.kagitlar == QByteArrayList{"bir"}; }));
    // The printer now breaks off after two bytes: of "iki" only "ik" arrives, and that counts as a
    // torn paper.
    yazici.omur = 2;
    // Puts the refused socket back into its unconnected state, so that it can connect again.
    ikinci.abort();
    bas(ikinci, "iki");
    EXPECT_TRUE(olunca([&] { return yazici.yarim == "ik"; }));
}

TEST_F(ServisRestoran, theCookSeesWhatIsToBeMadeAndWhatIsNot)
{
    const QString mutfak = servis.istasyonKur({{"ad", "Mutfak"}});
    const QJsonArray kalemler{kalem(u"k1"_s, u"Köfte"_s, u"1"_s, u"200"_s),
                              kalem(u"k2"_s, u"Pide"_s, u"2"_s, u"150"_s)};
    siparis(kasa, u"B1"_s, kalemler);
    siparis(kasa, u"B1"_s, {kalem(u"k3"_s, u"Çorba"_s, u"1"_s, u"90"_s)});
    const auto duvar = [&] { return kasa.iste(u"restoran/mutfak/ekran?istasyon="_s + mutfak)["siparisler"].toArray(); };
    const auto yap = [&](const char *id, const char *durum) {
        kasa.iste(u"restoran/mutfak/durum"_s, {{"kalemler", QJsonArray{id}}, {"durum", durum}});
    };
    // The screen shows orders, not tickets: two orders from one table are two entries.
    ASSERT_EQ(duvar().size(), 2);
    const QJsonObject ilk = duvar().first().toObject();
    EXPECT_EQ(ilk["masa"], "B1");
    EXPECT_EQ(ilk["kalemler"].toArray().size(), 2);

    const QJsonValue surum = masadaki(u"B1"_s)["surum"];
    yap("k1", "hazir");
    EXPECT_EQ(masadaki(u"B1"_s)["surum"], surum); // nothing that a bill depends on
    EXPECT_EQ(masadaki(u"B1"_s)["kalemler"][0]["mutfak_durum"], "hazir");
    kalemIslemi("k2", "iptal", {{"sebep", "Vazgeçti"}});
    yap("k2", "hazir"); // can't be cooked any more
    // A cancelled dish stays on the screen with its reason, so the cook learns of it. Reporting it
    // as ready hasn't changed its state.
    EXPECT_EQ(duvar().first()["kalemler"][1]["durum"], "iptal");
    EXPECT_EQ(duvar().first()["kalemler"][1]["iptal_sebep"], u"Vazgeçti"_s);
    // Once the cancelled dish is cleared and the other one has been served, nothing of the first
    // order is left and it leaves the screen. The soup from the second order remains.
    yap("k2", "teslim");
    kasa.iste(u"restoran/kalemler/teslim"_s, {{"kalemler", QJsonArray{"k1"}}});
    EXPECT_EQ(duvar().size(), 1);
    EXPECT_EQ(duvar().first()["kalemler"][0]["ad"], u"Çorba"_s);
}

TEST_F(ServisRestoran, anOrderIsOnTheBoardUntilItIsPaidAndHasArrived)
{
    const QString kurye = kasa.iste(u"restoran/kuryeler"_s, {{"ad", "Hakan"}})["id"].toString();
    servis.istasyonKur({{"ad", "Mutfak"}});
    QJsonObject veri{
        {"id", "p1"}, {"tur", "paket"}, {"telefon", "0555 111 22 33"}, {"musteri_ad", "Ece"}, {"adres", "Bahçe sk. 1"}};
    kasa.iste(u"restoran/paketler"_s, veri);
    // The same id updates the order instead of opening another, so it still has number 1 and only
    // the address changes.
    veri["adres"] = "Bahçe sk. 11"; // sent again, corrected
    const QJsonObject paket = kasa.iste(u"restoran/paketler"_s, veri);
    EXPECT_EQ(paket["adres"], "Bahçe sk. 11");
    EXPECT_EQ(paket["masa"], u"Sipariş #1"_s);
    kasa.iste(u"restoran/adisyonlar/p1/kalemler"_s,
              {{"kalemler", QJsonArray{kalem(u"k1"_s, u"Pide"_s, u"2"_s, u"150"_s)}}});

    const auto durum = [&](const QJsonObject &veri) { kasa.iste(u"restoran/paketler/p1/durum"_s, veri); };
    // Indexing a missing entry gives an undefined value, so the comparisons below also fail if the
    // order has left the board.
    const auto panoda = [&] { return kasa.iste(u"restoran/paketler"_s)["siparisler"][0]; };
    const auto mutfakta = [&] { return kasa.iste(u"restoran/mutfak/ekran"_s)["siparisler"].toArray().size(); };
    EXPECT_EQ(mutfakta(), 1);
    durum({{"durum", "yolda"}, {"kurye_id", kurye}});
    EXPECT_EQ(panoda()["kurye"], "Hakan");
    EXPECT_EQ(mutfakta(), 0); // whether or not the cook has said that it is ready
    // The courier is set anew with each change of state; leaving it out takes him off the order.
    durum({{"durum", "yolda"}});
    EXPECT_EQ(panoda()["kurye"], "");
    islem(kasa, paket, "kapat", {{"belge_id", "b1"}});
    // Paid but not yet delivered, the order stays on the board. Delivery is the second condition,
    // and it comes last here.
    EXPECT_EQ(panoda()["odendi"], true);
    // Counts lines, not pieces: two pides are one line.
    EXPECT_EQ(panoda()["kalem"], 1);
    EXPECT_EQ(kasa.iste(u"restoran/durum"_s)["paket"], 1);
    durum({{"durum", "teslim"}});
    const QJsonObject pano = kasa.iste(u"restoran/paketler"_s);
    EXPECT_TRUE(pano["siparisler"].toArray().isEmpty());
    EXPECT_EQ(pano["biten"][0]["toplam"], "300.00");

    // The three numbers are written differently, but by digits alone 05551112 begins both
    // 05551112233 from the order and the one on this account.
    servis.ekle(u"cariler"_s, {{"kod", "X1"}, {"ad", "Ece"}, {"soyad", "Su"}, {"cep", "(0555) 111-2233"}});
    const QJsonObject bulunan = kasa.iste(u"restoran/paket-musteri?telefon=05551112"_s);
    EXPECT_EQ(bulunan["gecmis"][0]["adres"], "Bahçe sk. 11");
    EXPECT_EQ(bulunan["cariler"][0]["ad"], "Ece Su");
}

TEST_F(ServisRestoran, theReportAgreesWithTheTickets)
{
    const QJsonObject masa = siparis(
        kasa, u"B1"_s, {kalem(u"k1"_s, u"Pide"_s, u"3"_s, u"100.335"_s), kalem(u"k2"_s, u"Çay"_s, u"2"_s, u"20"_s)});
    // Of 2 x 20 one tea is given away, and below one of three pides is cancelled. What is paid is
    // 2 x 100.335 + 20 = 220.67.
    kalemIslemi("k2", "ikram", {{"deger", true}, {"miktar", "1"}, {"sebep", "Müdavim"}});
    kalemIslemi("k1", "iptal", {{"miktar", "1"}, {"sebep", "Yanlış"}});
    islem(kasa, masa, "kapat", {{"belge_id", "b1"}});
    siparis(kasa, u"B2"_s, {kalem(u"k3"_s, u"Çay"_s, u"1"_s, u"20"_s)}); // still open

    const QString gun = QDate::currentDate().toString(Qt::ISODate);
    // arg() replaces both %1 at once, so the report runs from today to today.
    const QJsonObject rapor = kasa.iste(u"restoran/rapor?bas=%1&bit=%1"_s.arg(gun));
    const QJsonValue ozet = rapor["ozet"];
    EXPECT_EQ(ozet["ciro"], "220.67");
    EXPECT_EQ(ozet["ikram"], "20.00");
    // One pide at 100.335, rounded to the kuruş.
    EXPECT_EQ(ozet["iptal"], "100.34");
    EXPECT_EQ(ozet["iptal_adet"], 1);
    // The open ticket at B2 counts neither here nor in the turnover.
    EXPECT_EQ(ozet["adisyon"], 1);
    EXPECT_EQ(ozet["turler"]["masa"], 1);
    EXPECT_EQ(rapor["garsonlar"][0]["ad"], "Selin Akar (kasa)");
    EXPECT_EQ(rapor["garsonlar"][0]["tutar"], "220.67");
    EXPECT_EQ(rapor["urunler"][0]["miktar"], "2.0000");
    EXPECT_EQ(rapor["islemler"].toArray().size(), 2);
    EXPECT_EQ(rapor["masalar"][0]["ortalama_tutar"], "220.67");
}

TEST_F(ServisRestoran, whatIsSoldByARecipeTakesItsRawMaterials)
{
    const Satir recete = servis.oku("SELECT stok_id, hammadde_id, miktar FROM stok_receteleri ORDER BY sira").first();
    const QString depo = servis.oku("SELECT id FROM depolar").first()[0].toString();
    // The quantity booked for the raw material, or an empty string if no such movement is left.
    // Deleted movements are filtered out, since they keep their row.
    const auto dusen = [&] {
        const Satirlar s = servis.oku("SELECT miktar FROM stok_hareketleri WHERE islem_turu = 'recete' AND stok_id = ?"
                                      " AND silindi = 0",
                                      {recete["hammadde_id"]});
        return s.isEmpty() ? QString() : s.first()[0].toString();
    };
    // An ordinary sale of ten pieces, written straight to the stock movements. The raw material
    // isn't mentioned; the service has to book it from the recipe.
    const QString satis = servis.ekle(u"stok_hareketleri"_s, {{"stok_id", recete.metin("stok_id")},
                                                              {"depo_id", depo},
                                                              {"tarih", "2026-01-05 10:00:00"},
                                                              {"yon", -1},
                                                              {"islem_turu", "fatura"},
                                                              {"miktar", "10.0000"},
                                                              {"kaynak_tur", "belge"}});
    EXPECT_EQ(dusen(), (ond(recete["miktar"]) * 10).m(4));
    // Changing the sale must correct the raw material as well: five times the recipe's quantity,
    // not ten.
    servis.guncelle(u"stok_hareketleri"_s, satis, {{"miktar", "5.0000"}});
    EXPECT_EQ(dusen(), (ond(recete["miktar"]) * 5).m(4));
    servis.sil(u"stok_hareketleri"_s, satis);
    EXPECT_EQ(dusen(), QString());
}

TEST_F(ServisRestoran, guestsOpenTheMenuUntilItsAddressChanges)
{
    const QJsonObject menu = kasa.iste(u"restoran/qr-menu"_s);
    EXPECT_TRUE(menu["gruplar"].isNull());
    // Keeps what follows the API's base path, because iste takes its paths relative to that.
    const QString yol = menu["adres"].toString().section(u"/api/v1/"_s, 1);
    kasa.iste(yol);
    EXPECT_EQ(kasa.durum, 200);
    // A new code changes the address, which is how a printed one is made useless: the old path
    // answers 404 from now on.
    EXPECT_NE(kasa.iste("POST", u"restoran/qr-menu/kod"_s, {})["adres"], menu["adres"]);
    kasa.iste(yol);
    EXPECT_EQ(kasa.durum, 404);
}
