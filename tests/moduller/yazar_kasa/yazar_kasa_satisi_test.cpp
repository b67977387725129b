/*
 * Sells through a cash register against a test service and compares the receipts with the
 * documents booked for them. A request from satisIstegi goes to YazarKasaTakibi, which sends it
 * and follows it; the finished sale goes to yazarKasaSatisiKaydet, which writes the document on
 * the device, and esitle carries that to the service. In the fixture, sat drives the first half
 * and birebir counts the outcome on the service, so a device has to be synchronised before birebir
 * is called. Faults are put on paths of the service with kusurVer and lifted with kusurlariSil.
 */
#include "moduller/yazar_kasa/yazar_kasa_satisi.h"

#include "moduller/fatura/fatura_servisi.h"
#include "yazar_kasa_denemesi.h"

#include <QProcess>
#include <QRandomGenerator>
#include <QTcpServer>
#include <QTcpSocket>

using namespace std::chrono_literals;

namespace {
class YazarKasaSatisi : public testing::Test {
protected:
    YazarKasaSatisi()
    {
        aceleEt();
        servis.yazarKasaAyarla(1ms);
        a.girisYap();
        yazarKasa = yazarKasaKur(a);
        a.esitle();
    }

    // The customer pays as soon as the register asks for it, and the sale is followed to its end.
    YazarKasaSonucu sat(const QJsonObject &istek)
    {
        YazarKasaTakibi takip(a.api(), istek);
        // takip is the context of both the connection and the timer, so neither can run once it is
        // gone. The zero timer lets the signal's handlers return first: denemeSonucu starts from
        // the event loop and not from inside the change being reported.
        QObject::connect(&takip, &YazarKasaTakibi::degisti, &takip, [&] {
            if (takip.durum() == "gonderildi" && !takip.mesgul())
                QTimer::singleShot(0, &takip, [&] { takip.denemeSonucu(true); });
        });
        takip.basla();
        // An ASSERT can't stand in a function that returns a value. If the wait fails, the caller
        // gets a result that is still acik.
        EXPECT_TRUE(olunca([&] { return takip.sonuc().son != YazarKasaSonucu::acik; }));
        return takip.sonuc();
    }

    QList<QJsonObject> fisler() // newest first
    {
        QList<QJsonObject> sonuc;
        for (const QJsonValue &s : bekle(a.api().get("yazar-kasa/islemler"))["data"].toArray())
            sonuc << s.toObject();
        return sonuc;
    }
    int belgeSayisi()
    {
        return int(servis.oku("SELECT id FROM belgeler WHERE tur = 'satis_fisi'").size()) - oncekiBelgeler;
    }
    // As many receipts as documents, each document that of its receipt, and the list says so.
    void birebir(int kac)
    {
        int kesilen = 0;
        for (const QJsonObject &s : fisler()) {
            // A receipt with the state basarili needs exactly one document and the mark
            // kaydedildi; in another state it needs neither. A document that belongs to no receipt
            // would slip through this loop, which is why belgeSayisi is compared as well.
            const bool kesildi = s["durum"] == "basarili";
            const auto belge = servis.oku("SELECT odenecek FROM belgeler WHERE id = ?", {s["belge_id"].toString()});
            EXPECT_EQ(belge.size(), int(kesildi));
            EXPECT_EQ(s["kaydedildi"].toInt(), int(kesildi));
            kesilen += kesildi;
        }
        EXPECT_EQ(kesilen, kac);
        EXPECT_EQ(belgeSayisi(), kac);
    }

    // The order of these members matters, as they are built from top to bottom: the service needs
    // the folder's path, the device needs the service's address, and oncekiBelgeler has to be read
    // before the test sells anything. They are destroyed in reverse, so the device goes before the
    // service and the folder last.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path(), {.gecikme = 60ms}};
    Cihaz a{servis.adres()};
    QJsonObject yazarKasa;
    const int oncekiBelgeler = int(servis.oku("SELECT id FROM belgeler WHERE tur = 'satis_fisi'").size());
};
} // namespace

TEST_F(YazarKasaSatisi, whatThePrinterGetsIsWhatTheBooksSay)
{
    const QJsonObject istek = satisIstegi(a, yazarKasa);
    // The first line comes to 300.00 for 3 pieces and the gift wrap to 60.00, together 360.00;
    // with 160.00 in cash, 200.00 is left for the card.
    EXPECT_EQ(istek["tutar"], "360.00");
    EXPECT_EQ(istek["nakit"], "160.00");
    EXPECT_EQ(istek["satirlar"][0]["miktar"], "3.0000");
    EXPECT_EQ(istek["satirlar"][1]["toplam"], "60.00");
    EXPECT_EQ(istek["taslak"]["pos_id"], yazarKasa["pos_id"]);

    const YazarKasaSonucu sonuc = sat(istek);
    ASSERT_EQ(sonuc.son, YazarKasaSonucu::kesildi);
    // Both calls are started before either is awaited, so the second can't count on finding a
    // finished document. The id they must agree on is already fixed in the request, as belge_id.
    auto ilk = yazarKasaSatisiKaydet(a.kap(), sonuc.satis, false);
    auto ikinci = yazarKasaSatisiKaydet(a.kap(), sonuc.satis, false); // before the first one has written anything
    const QString id = bekle(std::move(ilk));
    EXPECT_EQ(id, istek["belge_id"].toString());
    EXPECT_EQ(id, bekle(std::move(ikinci)));
    // After the document and its two lines come the account entries: 360.00 on one side, 160.00
    // and 200.00 on the other, so the customer ends at zero. The row with -1 is the 3 pieces
    // leaving the stock.
    const QStringList beklenen{"satis_fisi 360.00",
                               istek["satirlar"][0]["ad"].toString() + " 3.0000 300.00",
                               "Hediye paketi 1.0000 60.00",
                               "fatura 360.00 0.00",
                               "nakit 0.00 160.00",
                               "pos 0.00 200.00",
                               "-1 3.0000",
                               "160.00",
                               "200.00"};
    const auto burada = [&](const QByteArray &sql, const QVariantList &d) { return bekle(a.vt().oku(sql, d)); };
    EXPECT_EQ(belgeDefteri(burada, id), beklenen);

    bekle(yazarKasaSatisiKaydet(a.kap(), sonuc.satis));
    EXPECT_TRUE(a.esitle());
    EXPECT_EQ(farklar(a.vt(), servis), QStringList());
    birebir(1);
}

TEST_F(YazarKasaSatisi, oneReceiptAndOneDocumentWhateverAnswerGoesWrong)
{
    int satilan = 0;
    // Four places times six faults make 24 sales, each with a request of its own. The first three
    // are endings put after the path of the sale; "ilk" is no path but a mark for the address that
    // the request is first sent to, which has no id in it.
    for (const char *yol : {"", "/deneme-sonuc", "/belge", "ilk"}) // of the sale; at last of the request itself
        for (const Kusur kusur : {Kusur::yavas, Kusur::sunucuHatasi, Kusur::eskiYanit, Kusur::cop, Kusur::yarimGovde,
                                  Kusur::yanitsizKapat}) {
            SCOPED_TRACE(std::string(yol) + " " + std::to_string(int(kusur)));
            const QJsonObject istek = satisIstegi(a, yazarKasa);
            const QString satis = "yazar-kasa/satis/" + istek["id"].toString();
            servis.kusurVer(yol == std::string("ilk") ? QString("yazar-kasa/satis") : satis + yol, kusur, 2);
            const YazarKasaSonucu sonuc = sat(istek);
            ASSERT_EQ(sonuc.son, YazarKasaSonucu::kesildi);
            bekle(yazarKasaSatisiKaydet(a.kap(), sonuc.satis, false));
            ++satilan;
            servis.kusurlariSil();
        }
    EXPECT_TRUE(a.esitle());
    for (const QJsonObject &s : fisler()) // those whose report got lost are still shown as open
        if (!s["kaydedildi"].toInt())
            bekle(yazarKasaSatisiKaydet(a.kap(), s));
    birebir(satilan);
}

TEST_F(YazarKasaSatisi, onlyASureRefusalEndsASaleThatWasSent)
{
    const QJsonObject istek = satisIstegi(a, yazarKasa);
    // Each call sends the same request, so its id stays the same and the list can show whether it
    // had arrived. Nothing is paid here; the wait ends at a failure or when payment is awaited.
    const auto gonder = [&](const QList<Kusur> &kusurlar) {
        for (const Kusur k : kusurlar)
            servis.kusurVer("yazar-kasa/satis", k);
        YazarKasaTakibi takip(a.api(), istek);
        takip.basla();
        EXPECT_TRUE(olunca([&] {
            return takip.hal() == YazarKasaTakibi::Hal::olmadi || takip.hal() == YazarKasaTakibi::Hal::odemeBekliyor;
        }));
        return takip.sonuc().son;
    };
    EXPECT_EQ(gonder({Kusur::reddeder}), YazarKasaSonucu::olmadi);
    EXPECT_EQ(gonder({Kusur::sunucuHatasi, Kusur::reddeder}), YazarKasaSonucu::olmadi); // it has never arrived
    EXPECT_EQ(fisler().size(), 0);
    // A connection closed without an answer leaves open whether the sale got through, so the
    // refusal that follows isn't taken as its end: the tracker goes on to odemeBekliyor and the
    // result stays acik.
    EXPECT_EQ(gonder({Kusur::yanitsizKapat, Kusur::reddeder}), YazarKasaSonucu::acik); // it had
    EXPECT_EQ(fisler().size(), 1);

    FaturaTaslagi satilamaz = sepet(a);
    satilamaz.satirlar[0].miktar = 0;
    EXPECT_THROW(yazarKasaIstegi(yazarKasa, satilamaz, {.nakit = 60}), KuralHatasi);

    EXPECT_EQ(gonder({Kusur::cihazKapali}), YazarKasaSonucu::olmadi); // the cashier isn't left waiting for the register
}

// The answer gets lost with the network, and the next one has a page of its own for whatever it is asked.
TEST_F(YazarKasaSatisi, aStrangerEndsNoSale)
{
    int sorulan = 0;
    QTcpServer yabanci;
    yabanci.listen(QHostAddress::LocalHost);
    QObject::connect(&yabanci, &QTcpServer::newConnection, &yabanci, [&] {
        QTcpSocket *s = yabanci.nextPendingConnection();
        QObject::connect(s, &QTcpSocket::readyRead, s, [&sorulan, s] {
            ++sorulan;
            s->write("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\nConnection: close\r\n\r\n404\n");
            s->disconnectFromHost();
        });
    });

    servis.kusurVer("yazar-kasa/satis", Kusur::yanitsizKapat);
    YazarKasaTakibi takip(a.api(), satisIstegi(a, yazarKasa));
    takip.basla();
    // The address is changed once the tracker has noticed the lost answer. More than four
    // questions to the stranger show that a 404 doesn't stop it from asking; back at the right
    // address it finds the sale waiting for payment.
    ASSERT_TRUE(olunca([&] { return takip.hal() == YazarKasaTakibi::Hal::cevapsiz; }));
    a.api().adres = QString("http://127.0.0.1:%1").arg(yabanci.serverPort());
    ASSERT_TRUE(olunca([&] { return sorulan > 4; }));
    a.api().adres = servis.adres();
    EXPECT_TRUE(olunca([&] { return takip.hal() == YazarKasaTakibi::Hal::odemeBekliyor; }));
}

TEST_F(YazarKasaSatisi, theRegisterGoesSilentAndComesBack)
{
    YazarKasaTakibi takip(a.api(), satisIstegi(a, yazarKasa));
    const auto olur = [&](YazarKasaTakibi::Hal hal) { return olunca([&] { return takip.hal() == hal; }); };
    takip.basla();
    ASSERT_TRUE(olur(YazarKasaTakibi::Hal::odemeBekliyor));
    servis.yazarKasaAyarla(1ms, true);
    ASSERT_TRUE(olur(YazarKasaTakibi::Hal::cevapsiz));
    QString red;
    QObject::connect(&takip, &YazarKasaTakibi::reddedildi, [&](const QString &mesaj) { red = mesaj; });
    takip.vazgec();
    EXPECT_TRUE(olunca([&] { return red == "Yazar kasa cevap vermiyor; satıştan vazgeçilemedi."; }));
    takip.denemeSonucu(true); // its keys work all the same
    // The payment is entered but the register hasn't confirmed it, so the result must stay open.
    // It is this payment that ends the sale as kesildi at the bottom, as nothing is paid again
    // after the restart.
    EXPECT_EQ(takip.sonuc().son, YazarKasaSonucu::acik);
    EXPECT_TRUE(olunca([&] { return !takip.mesgul(); }));
    servis.dur();
    EXPECT_TRUE(olunca([&] { return !takip.vazgecilebilir(); }));
    servis.basla();
    servis.yazarKasaAyarla(1ms);
    EXPECT_TRUE(olur(YazarKasaTakibi::Hal::kesildi));
}

TEST_F(YazarKasaSatisi, twoDevicesRecordItOnce)
{
    Cihaz b(servis.adres());
    b.girisYap();
    const auto iki = [&] { // the same receipt, first at the counter and then from the other device's list
        const QJsonObject satis = sat(satisIstegi(a, yazarKasa)).satis;
        // The report on /belge fails, so a has written the document while the service still lists
        // the receipt as not recorded.
        servis.kusurVer("yazar-kasa/satis/" + satis["id"].toString() + "/belge", Kusur::sunucuHatasi);
        bekle(yazarKasaSatisiKaydet(a.kap(), satis, false));
        return satis;
    };
    const QJsonObject ilk = iki();
    EXPECT_TRUE(a.esitle());
    const auto bekleyen = [](Cihaz &c) { return bekle(c.vt().oku("SELECT 1 FROM giden_kutusu")).size(); };
    bekle(yazarKasaSatisiKaydet(b.kap(), ilk));
    EXPECT_EQ(bekleyen(b), 0); // only the report was missing

    servis.kusurVer("senkron/gonder", Kusur::sunucuHatasi, 1000); // nobody hears of the other
    const QJsonObject ikinci = iki();
    bekle(yazarKasaSatisiKaydet(b.kap(), ikinci, false));
    EXPECT_EQ(bekleyen(a) + bekleyen(b), 2);
    servis.kusurlariSil();
    // b sends its copy first, a then sends the same document again, and the second round of b
    // fetches what came of it. The duplicate must not stay behind as an error, hence hatali is 0.
    for (Cihaz *c : {&b, &a, &b}) {
        EXPECT_TRUE(c->esitle());
        EXPECT_EQ(c->motor().durum.deger().hatali, 0);
    }
    EXPECT_EQ(farklar(a.vt(), servis), QStringList());
    EXPECT_EQ(farklar(b.vt(), servis), QStringList());
    birebir(2);
}

TEST_F(YazarKasaSatisi, whatCannotBeSavedIsSaidAndWritesNothing)
{
    const QJsonObject satis = sat(satisIstegi(a, yazarKasa)).satis;
    const auto red = [&](const QString &uye, const char *baskaUye = nullptr) {
        // JSON objects are values: the draft taken out is a copy and has to be put back after the
        // change, while satis stays whole for the next call.
        QJsonObject s = satis;
        QJsonObject taslak = s["taslak"].toObject();
        taslak[uye] = QJsonValue();
        s["taslak"] = taslak;
        if (baskaUye)
            s.remove(QLatin1String(baskaUye));
        try {
            bekle(yazarKasaSatisiKaydet(a.kap(), s, false));
        } catch (const KuralHatasi &h) {
            return h.mesaj;
        }
        return QString();
    };
    EXPECT_EQ(red("kasa_id"), "Nakit tahsilat için kasa tanımlı değil. Kasa tanımlayıp satışı Yazar Kasa Fişleri "
                              "ekranından kaydedin.");
    EXPECT_EQ(red("pos_id", "pos_id"), "Kart tahsilatı için POS tanımlı değil. Yazar kasa cihazına POS seçin.");
    EXPECT_EQ(red("cari_id"), "Satışın müşterisi bu cihazda bulunamadı. Senkron yapıp yeniden deneyin.");
    // This has to be asked before the last call, which does write the document.
    EXPECT_EQ(bekle(a.vt().oku("SELECT 1 FROM giden_kutusu")).size(), 0);
    EXPECT_EQ(red("pos_id"), QString()); // that of the sale stands in
}

// Prices and discounts with more places than are stored, as they come out of a division.
TEST_F(YazarKasaSatisi, theDocumentOfAnyBasketComesToWhatItsReceiptSays)
{
    // The fixed seed gives the same baskets on each run, so the i in a failure message leads back
    // to its basket.
    QRandomGenerator rastgele(7);
    const auto sayi = [&](int enAz, int enCok) { return Ondalik(rastgele.bounded(enAz, enCok + 1)); };
    FaturaTaslagi t = sepet(a);
    for (int i = 0; i < 300; ++i) {
        t.satirlar.clear();
        for (int j = rastgele.bounded(1, 6); j > 0; --j) {
            FaturaSatiri s("manuel", "Kumaş");
            s.miktar = Ondalik::basamakli(rastgele.bounded(5'000, 90'000), rastgele.bounded(2, 5));
            s.fiyat = sayi(100, 99'999).bol(sayi(3, 97));
            s.iskonto = sayi(0, 90).bol(sayi(1, 13));
            s.kdvDahil = rastgele.bounded(2);
            s.kdv = QList<int>{0, 1, 10, 20}[rastgele.bounded(4)];
            t.satirlar << s;
        }
        // The card has to pay what the document will come to, so the total is taken from a copy
        // that turuneUydur has fitted to its kind. The request is made from t as entered and has
        // to reach the same figure by itself.
        FaturaTaslagi uygun = t;
        uygun.turuneUydur();
        const QJsonObject istek = yazarKasaIstegi(yazarKasa, t, {.kart = uygun.toplam().odenecek});
        const QString tutar = istek["tutar"].toString();
        Ondalik fis;
        for (const QJsonValue &s : istek["satirlar"].toArray())
            fis += ond(s["toplam"].toVariant());
        ASSERT_EQ(fis.m(2), tutar) << i;
        ASSERT_EQ(istek["kart"].toString(), tutar) << i;

        QJsonObject satis = istek;
        satis["odemeler"] = QJsonArray{QJsonObject{{"tur", "kart"}, {"tutar", tutar}}};
        const QString id = bekle(faturaServisiSaglayici(a.kap()).kaydet(yazarKasaTaslagi(satis, t.cari)));
        ASSERT_EQ(bekle(a.vt().satirOku("belgeler", id))->metin("odenecek"), tutar) << i;
    }
}

TEST_F(YazarKasaSatisi, whatIsDeletedAfterTheReceiptKeepsNoSaleOutOfTheBooks)
{
    const QJsonObject istek = satisIstegi(a, yazarKasa);
    ASSERT_EQ(sat(istek).son, YazarKasaSonucu::kesildi);
    // Read now, because this POS is deleted next and the new one is to belong to the same account.
    const QString hesap = bekle(a.vt().satirOku("banka_poslari", yazarKasa["pos_id"].toString()))->metin("hesap_id");
    servis.sil("stoklar", istek["taslak"]["satirlar"][0]["stok_id"].toString());
    servis.sil("banka_poslari", yazarKasa["pos_id"].toString());
    for (const Satir &kasa : servis.oku("SELECT id FROM kasalar WHERE doviz_kod = 'TRY'"))
        servis.sil("kasalar", kasa.metin("id"));
    ASSERT_TRUE(a.esitle());

    const auto red = [&](bool sonradan) {
        try {
            bekle(yazarKasaSatisiKaydet(a.kap(), fisler().first(), sonradan));
        } catch (const KuralHatasi &h) {
            return h.mesaj;
        }
        return QString();
    };
    const QString kasaYok = "Nakit tahsilat için kasa tanımlı değil. Kasa tanımlayıp satışı Yazar Kasa Fişleri "
                            "ekranından kaydedin.";
    EXPECT_EQ(red(true), kasaYok);
    servis.ekle("kasalar", {{"ad", "Arka Kasa"}});
    const QString kasa = servis.ekle("kasalar", {{"ad", "Yeni Kasa"}});
    // Two cash boxes exist now, and this setting names the one to use. That helps a sale recorded
    // later (true), which gets past the cash and stops at the missing POS; one recorded on the
    // spot (false) is still refused.
    servis.ayarla("varsayilan_kasa_id", kasa);
    ASSERT_TRUE(a.esitle());
    EXPECT_EQ(red(false), kasaYok); // the cash lies in a drawer that nobody has named
    EXPECT_EQ(red(true), "Kart tahsilatı için POS tanımlı değil. Yazar kasa cihazına POS seçin.");
    EXPECT_EQ(belgeSayisi(), 0);

    const QString pos = servis.ekle("banka_poslari", {{"hesap_id", hesap}, {"tanim", "Yeni POS"}});
    bekle(a.api().put("yazar-kasa/cihazlar/" + yazarKasa["id"].toString(),
                      {{"ad", "Kasa 1"}, {"pos_id", pos}, {"aktif", true}}));
    EXPECT_EQ(red(true), QString());
    EXPECT_TRUE(a.esitle());
    birebir(1);
    const auto orada = [&](const QByteArray &sql, const QVariantList &d) { return servis.oku(sql, d); };
    EXPECT_EQ(belgeDefteri(orada, istek["belge_id"].toString()),
              (QStringList{"satis_fisi 360.00", istek["satirlar"][0]["ad"].toString() + " 3.0000 300.00",
                           "Hediye paketi 1.0000 60.00", "fatura 360.00 0.00", "nakit 0.00 160.00", "pos 0.00 200.00",
                           "160.00", "200.00"})); // no goods move without their card
    EXPECT_EQ(servis.oku("SELECT 1 FROM kasa_hareketleri WHERE kasa_id = ?", {kasa}).size(), 1);
}

// The program is killed at each point of a sale; whoever opens it again settles what the list of receipts shows.
TEST_F(YazarKasaSatisi, killedAtAnyPointItEndsWithOneReceiptAndOneDocumentOrNeither)
{
    int satilan = 0;
    for (const QString asama : {"istek", "odeme", "fis", "kayit"}) {
        SCOPED_TRACE(asama.toStdString());
        const QJsonObject istek = satisIstegi(a, yazarKasa);
        const QString yol = "yazar-kasa/satis/" + istek["id"].toString();
        servis.kusurVer(yol + "/belge", Kusur::sunucuHatasi);
        // The other program works on this same folder, so the device is closed first and opened
        // again after waitForFinished.
        a.kapat();
        QProcess program;
        program.start(QCoreApplication::applicationDirPath() + "/oldurulen_satis",
                      {servis.adres(), a.klasor(), asama, QJsonDocument(istek).toJson(QJsonDocument::Compact)});
        // A line of output tells that the program has reached its stage; killed sooner, it would
        // leave a different state.
        while (!program.canReadLine())
            ASSERT_TRUE(program.waitForReadyRead(30'000)) << program.readAllStandardError().data();
        program.kill();
        program.waitForFinished();
        a.yenidenBaslat();
        a.girisYap();
        servis.kusurlariSil();

        const QList<QJsonObject> acik = fisler();
        // A kill at "istek" leaves no receipt; the three later stages add one each, so the last
        // round expects 3.
        if (asama != "istek")
            ++satilan;
        ASSERT_EQ(acik.size(), satilan);
        // The sale is still open and its tracker died with the program, so the payment is posted
        // directly. The list is newest first, hence index 0 is the sale of this round.
        if (asama == "odeme") {
            EXPECT_TRUE(ykAcik(acik[0]["durum"].toString()));
            bekle(a.api().post(yol + "/deneme-sonuc", QJsonObject{{"odendi", true}})); // at the register itself
            EXPECT_TRUE(olunca([&] { return fisler()[0]["durum"] == "basarili"; }));
        }
        for (const QJsonObject &s : fisler())
            if (!s["kaydedildi"].toInt())
                bekle(yazarKasaSatisiKaydet(a.kap(), s));
        EXPECT_TRUE(a.esitle());
        birebir(satilan);
    }
}
