#include "istemci.h"

#include "sahte_yazici.h"

#include <QTcpSocket>
#include <QTest>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

struct ServisRestoran : testing::Test {
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Istemci kasa{servis};
    Istemci tablet{servis}; // another device
    const QHash<QString, QString> masalar = servis.restoranKur();

    static QJsonObject kalem(const QString &id, const QString &ad, const QString &miktar, const QString &fiyat)
    {
        return {{"id", id}, {"ad", ad}, {"miktar", miktar}, {"fiyat", fiyat}, {"kdv_orani", 10}};
    }
    QString yol(const QString &masa) { return u"restoran/masalar/"_s + masalar[masa]; }
    QJsonObject siparis(Istemci &kim, const QString &masa, const QJsonArray &kalemler)
    {
        return kim.iste(yol(masa) + u"/kalemler"_s, {{"kalemler", kalemler}});
    }
    QJsonObject islem(Istemci &kim, const QJsonObject &adisyon, const char *ad, const QJsonObject &veri = {})
    {
        return kim.iste("POST", u"restoran/adisyonlar/%1/%2"_s.arg(adisyon["id"].toString(), QLatin1String(ad)), veri);
    }
    QJsonObject kalemIslemi(const char *id, const char *ad, const QJsonObject &veri)
    {
        return kasa.iste("POST", u"restoran/kalemler/%1/%2"_s.arg(QLatin1String(id), QLatin1String(ad)), veri);
    }
    QJsonValue masadaki(const QString &masa) { return kasa.iste(yol(masa) + u"/adisyon"_s)["adisyon"]; }
    QJsonArray basilamayan() { return kasa.iste(u"restoran/durum"_s)["basilamayan"].toArray(); }
};

TEST_F(ServisRestoran, aDishCountsOnceHoweverOftenItIsSent)
{
    const QJsonArray kalemler{kalem(u"k1"_s, u"Mercimek"_s, u"2"_s, u"80.005"_s),
                              kalem(u"k2"_s, u"Ayran"_s, u"1"_s, u"30"_s)};
    servis.kusurVer(u"%1/kalemler"_s.arg(yol(u"B7"_s)), Kusur::yanitsizKapat);
    siparis(kasa, u"B7"_s, kalemler); // nobody hears the answer
    const QJsonObject adisyon = siparis(kasa, u"B7"_s, kalemler);
    EXPECT_EQ(adisyon["toplam"], "190.01");
    EXPECT_EQ(adisyon["kalemler"].toArray().size(), 2);
    EXPECT_EQ(adisyon["masa"], "B7");

    islem(kasa, adisyon, "bosalt", {{"tur", "iptal"}, {"sebep", "Deneme"}});
    EXPECT_EQ(siparis(kasa, u"B7"_s, kalemler)["durum"], "iptal");
    EXPECT_TRUE(masadaki(u"B7"_s).isNull()); // the table stays free
}

TEST_F(ServisRestoran, aLockBelongsToOneDeviceAsLongAsThatIsHeardOf)
{
    const QJsonObject adisyon = siparis(tablet, u"B1"_s, {kalem(u"k1"_s, u"Çay"_s, u"2"_s, u"20"_s)});
    const QJsonObject kilitli = islem(kasa, adisyon, "kilit");
    EXPECT_EQ(kilitli["kilitli"], true);
    EXPECT_EQ(kilitli["surum"], adisyon["surum"]);
    EXPECT_EQ(islem(kasa, adisyon, "kilit", {{"surum", kilitli["surum"]}})["kilitli"], true);
    siparis(tablet, u"B1"_s, {kalem(u"k2"_s, u"Çay"_s, u"1"_s, u"20"_s)});
    EXPECT_EQ(tablet.durum, 409);
    islem(tablet, adisyon, "kilit");
    EXPECT_EQ(tablet.durum, 409);

    servis.restoranAyarla(8s, 0s); // long silence
    QTest::qWait(5);
    siparis(tablet, u"B1"_s, {kalem(u"k2"_s, u"Çay"_s, u"1"_s, u"20"_s)});
    EXPECT_EQ(tablet.durum, 200);
    const QJsonObject hata = islem(kasa, adisyon, "kilit", {{"surum", kilitli["surum"]}});
    EXPECT_EQ(hata["hata"]["mesaj"], u"Masa bu arada değişti; hesabı yeniden alın."_s);
}

TEST_F(ServisRestoran, eachGuestPaysAPartAndTheLastOneClosesTheTable)
{
    const QJsonObject adisyon = siparis(
        kasa, u"B2"_s, {kalem(u"k1"_s, u"Pide"_s, u"3"_s, u"100"_s), kalem(u"k2"_s, u"Tatlı"_s, u"2"_s, u"50"_s)});
    kalemIslemi("k2", "ikram", {{"deger", true}, {"miktar", "1"}});
    const auto ode = [&](const QString &belge, const QString &miktar) {
        return islem(kasa, adisyon, "kapat",
                     {{"belge_id", belge}, {"kalemler", QJsonArray{QJsonObject{{"id", "k1"}, {"miktar", miktar}}}}});
    };
    const QJsonObject ilk = ode(u"b1"_s, u"1.0000"_s);
    EXPECT_EQ(ilk["odenen"], "100.00");
    EXPECT_EQ(ilk["toplam"], "250.00");
    EXPECT_EQ(ilk["ikram_toplam"], "50.00");
    EXPECT_EQ(ode(u"b1"_s, u"1.0000"_s), ilk); // sent again
    ode(u"b2"_s, u"3.0000"_s);                 // more than there is left
    EXPECT_EQ(kasa.durum, 409);

    EXPECT_EQ(islem(kasa, adisyon, "kapat", {{"belge_id", "b3"}})["durum"], "kapandi");
    EXPECT_TRUE(masadaki(u"B2"_s).isNull());
    EXPECT_EQ(islem(kasa, adisyon, "kapat", {{"belge_id", "b3"}})["toplam"], "350.00");
    islem(kasa, adisyon, "kapat", {{"belge_id", "b4"}});
    EXPECT_EQ(kasa.durum, 409);
}

TEST_F(ServisRestoran, dishesMoveAndTablesAreJoined)
{
    const QJsonObject adisyon = siparis(kasa, u"B3"_s, {kalem(u"k1"_s, u"Pide"_s, u"3"_s, u"100"_s)});
    islem(kasa, adisyon, "tasi",
          {{"hedef_masa_id", masalar[u"B4"_s]}, {"kalemler", QJsonArray{QJsonObject{{"id", "k1"}, {"miktar", "1"}}}}});
    EXPECT_EQ(masadaki(u"B3"_s)["toplam"], "200.00");
    EXPECT_EQ(masadaki(u"B4"_s)["toplam"], "100.00");
    islem(kasa, adisyon, "tasi", {{"hedef_masa_id", masalar[u"B4"_s]}, {"birlestir", false}});
    EXPECT_EQ(kasa.durum, 409);
    islem(kasa, adisyon, "tasi", {{"hedef_masa_id", masalar[u"B4"_s]}, {"birlestir", true}});
    EXPECT_TRUE(masadaki(u"B3"_s).isNull());
    EXPECT_EQ(masadaki(u"B4"_s)["toplam"], "300.00");
    kasa.iste("DELETE", yol(u"B4"_s), {});
    EXPECT_EQ(kasa.durum, 409); // somebody sits there
}

TEST_F(ServisRestoran, aDeviceOfWaitersWorksForTheOneWhoHasSignedIn)
{
    Istemci pda(servis, DenemeServisi::garson);
    EXPECT_EQ(siparis(pda, u"B1"_s, {kalem(u"k1"_s, u"Çay"_s, u"1"_s, u"20"_s)})["garson"], u"Deniz Yalın"_s);
    servis.garsonKur(u"Ali"_s, u"1234"_s);
    servis.garsonKur(u"Veli"_s, u"5678"_s, true);
    EXPECT_THROW(servis.garsonKur(u"Can"_s, u"1234"_s), std::exception);
    EXPECT_EQ(Istemci::hataKodu(siparis(pda, u"B1"_s, {kalem(u"k2"_s, u"Çay"_s, u"1"_s, u"20"_s)})), "GARSON_OTURUMU");
    EXPECT_EQ(pda.durum, 403);

    const auto giris = [&](const QString &pin) {
        const QJsonObject yanit = pda.iste(u"restoran/garson-giris"_s, {{"pin", pin}});
        pda.basliklar["X-Garson"] = yanit["anahtar"].toString().toLatin1();
        return yanit;
    };
    const QJsonObject ali = giris(u"1234"_s);
    EXPECT_EQ(ali["garson"]["yetkili"], false);
    EXPECT_EQ(siparis(pda, u"B1"_s, {kalem(u"k2"_s, u"Çay"_s, u"1"_s, u"20"_s)})["kalemler"][1]["garson"], "Ali");
    const QJsonObject ikram{{"deger", true}};
    pda.iste(u"restoran/kalemler/k2/ikram"_s, ikram);
    EXPECT_EQ(pda.durum, 403);
    giris(u"5678"_s);
    pda.iste(u"restoran/kalemler/k2/ikram"_s, ikram);
    EXPECT_EQ(pda.durum, 200);

    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(Istemci::hataKodu(giris(u"9999"_s)), "PIN_HATALI");
    EXPECT_EQ(Istemci::hataKodu(giris(u"1234"_s)), "PIN_BEKLE");
}

TEST_F(ServisRestoran, eachStationGetsItsPaperOnce)
{
    const QString grup = servis.oku("SELECT id FROM gruplar WHERE modul = 'stok' AND seviye = 1").first()[0].toString();
    const QString stok = servis.oku("SELECT id FROM stoklar WHERE grup_id = ?", {grup}).first()[0].toString();
    servis.istasyonKur({{"ad", "Mutfak"}, {"yazici_tur", "ag"}});
    servis.istasyonKur({{"ad", "Bar"}, {"yazici_tur", "ag"}, {"gruplar", QJsonArray{grup}}});
    servis.istasyonKur({{"ad", "Vitrin"}});

    QJsonObject icecek = kalem(u"k2"_s, u"Ayran"_s, u"2"_s, u"30"_s);
    icecek["stok_id"] = stok;
    const QJsonArray kalemler{kalem(u"k1"_s, u"Köfte"_s, u"3"_s, u"200"_s), icecek};
    const QJsonArray fisler = siparis(tablet, u"B5"_s, kalemler)["mutfak_fisleri"].toArray();
    ASSERT_EQ(fisler.size(), 2);
    EXPECT_EQ(siparis(tablet, u"B5"_s, kalemler)["mutfak_fisleri"], fisler); // its answer was lost
    const auto fis = [&](Istemci &kim, int hangi, const char *ad, const QJsonObject &veri = {}) {
        return kim.iste("POST", u"restoran/mutfak/fisler/%1/%2"_s.arg(fisler[hangi].toString(), QLatin1String(ad)),
                        veri);
    };

    // Cancelled before anybody has printed it, a dish is simply taken off.
    EXPECT_TRUE(
        kalemIslemi("k1", "iptal", {{"miktar", "1"}, {"sebep", "Yanlış"}})["mutfak_fisleri"].toArray().isEmpty());
    const QJsonObject alinan = fis(tablet, 0, "al");
    EXPECT_EQ(alinan["istasyon"]["ad"], "Mutfak");
    EXPECT_EQ(alinan["icerik"]["satirlar"][0]["miktar"], "2.0000");
    fis(kasa, 0, "al");
    EXPECT_EQ(kasa.durum, 409);
    fis(tablet, 0, "sonuc", {{"basarili", true}});
    fis(tablet, 0, "sonuc", {{"basarili", false}}); // a success stays one
    EXPECT_TRUE(basilamayan().isEmpty());
    EXPECT_EQ(kalemIslemi("k1", "iptal", {{"sebep", "Yanlış"}})["mutfak_fisleri"].toArray().size(), 1);

    fis(tablet, 1, "al");
    fis(tablet, 1, "sonuc", {{"basarili", false}, {"hata", "Yazıcı kapalı"}});
    ASSERT_EQ(basilamayan().size(), 1);
    EXPECT_EQ(QJsonValue(basilamayan()[0])["istasyon"], "Bar");
    EXPECT_EQ(QJsonValue(basilamayan()[0])["hata"], u"Yazıcı kapalı"_s);
    fis(kasa, 1, "yeniden", {{"vazgec", false}});
    EXPECT_TRUE(basilamayan().isEmpty());
    servis.restoranAyarla(0s, 120s);
    QTest::qWait(5);
    EXPECT_EQ(basilamayan().size(), 2); // nobody has come for it, nor for the cancellation
    fis(kasa, 1, "yeniden", {{"vazgec", true}});
    EXPECT_EQ(basilamayan().size(), 1);
}

TEST(SahteYazici, talksToOneDeviceAtATime)
{
    SahteYazici yazici;
    QTcpSocket ilk, ikinci;
    const auto bas = [&](QTcpSocket &soket, const QByteArray &veri) {
        soket.connectToHost(QHostAddress::LocalHost, yazici.port());
        soket.write(veri);
    };
    bas(ilk, "bir");
    ASSERT_TRUE(olunca([&] { return ilk.state() == QAbstractSocket::ConnectedState && !ilk.bytesToWrite(); }));
    QTest::qWait(20);
    bas(ikinci, "iki");
    EXPECT_TRUE(olunca([&] { return yazici.reddedilen == 1; }));
    ilk.disconnectFromHost();
    EXPECT_TRUE(olunca([&] { return yazici.kagitlar == QByteArrayList{"bir"}; }));
    yazici.omur = 2;
    ikinci.abort();
    bas(ikinci, "iki");
    EXPECT_TRUE(olunca([&] { return yazici.yarim == "ik"; }));
}
