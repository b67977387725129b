/*
 * Follows tickets from an order to paper and back to the service, with fake printers that listen
 * on local ports. A ticket is claimed with a request to "al", written to the printer, and its
 * outcome reported to "sonuc"; the tests disturb each of these steps and count papers and
 * requests. Most start with siparis, which orders from this device and returns ticket ids, and
 * hand those to bas or to the provider. The printers' patience and the hooks to the outside world
 * are global, so the fixture puts both back after each test.
 */
#include "moduller/restoran/mutfak_yazici.h"

#include "moduller/isyeri.h"
#include "moduller/restoran/ag_yazicisi.h"
#include "moduller/restoran/ekran/basilamayanlar.h"
#include "ortak/bilesenler/disari.h"
#include "sahte_yazici.h"

#include <QTcpSocket>

using namespace std::chrono_literals;

namespace {
// A kitchen and a bar, each with a printer of its own, and this device at the till.
class MutfakYazicilari : public Isyeri {
protected:
    MutfakYazicilari()
    {
        // Short, so that a printer that is off or silent fails within a test's time. Tests that
        // need a printer to wait for longer set their own.
        yaziciSabri = {.baglanma = 700ms, .yazma = 700ms, .kapanma = 700ms};
        // The fake printers are members and exist before this body runs, so their ports are known
        // here.
        servis.istasyonKur({{"ad", "Mutfak"}, {"yazici_tur", "ag"}, {"port", mutfak.port()}, {"varsayilan", true}});
        // The bar takes the group of icecek, so an order with that drink gives a second ticket,
        // for the other printer.
        servis.istasyonKur({{"ad", "Bar"},
                            {"yazici_tur", "ag"},
                            {"port", bar.port()},
                            {"gruplar", QJsonArray{icecek.metin("grup_id")}}});
    }
    ~MutfakYazicilari() override
    {
        // Without this, the next test would inherit the short patience and any replaced hook.
        yaziciSabri = {};
        disDunya = oncekiler;
    }

    // Orders one dish each, and gives the ids of the tickets that this device shall print.
    QJsonArray siparis(const QStringList &yemekler, bool icecekli = false)
    {
        QJsonArray kalemler;
        // The counter runs on across calls, so ids stay unique within a test.
        for (const QString &ad : yemekler)
            kalemler << QJsonObject{{"id", QString::number(++sonNo)}, {"ad", ad}, {"miktar", "1"}, {"fiyat", "10"}};
        if (icecekli)
            kalemler << QJsonObject{{"id", QString::number(++sonNo)},
                                    {"stok_id", icecek.metin("id")},
                                    {"ad", "Ayran"},
                                    {"miktar", "1"},
                                    {"fiyat", "10"}};
        const QString yol = "restoran/masalar/" + masalar["B7"] + "/kalemler";
        // Sent by this device itself, since the answer names the tickets that the ordering device
        // has to print.
        return bekle(cihaz.api().post(yol, QJsonObject{{"kalemler", kalemler}}))["mutfak_fisleri"].toArray();
    }
    void bas(const QJsonArray &fisler) { mutfakFisleriniBas(cihaz.kap(), fisler); }
    QJsonArray basilamayan() { return bekle(cihaz.api().get("restoran/durum"))["basilamayan"].toArray(); }
    // Zero means that the outcome of the ticket hasn't been reported at all, neither as printed
    // nor as failed.
    int sonucIstegi(const QJsonValue &fis) const
    {
        return servis.istekSayisi("restoran/mutfak/fisler/" + fis.toString() + "/sonuc");
    }

    // Copied before any test can replace a hook, for the destructor to restore.
    const DisDunya oncekiler = disDunya;
    // Needs at least one product with a group that isn't deleted.
    const Satir icecek = servis.oku("SELECT id, grup_id FROM stoklar WHERE grup_id IS NOT NULL AND silindi = 0")[0];
    const QHash<QString, QString> masalar = servis.restoranKur();
    SahteYazici mutfak;
    SahteYazici bar;
    int sonNo = 0;
};
} // namespace

TEST_F(MutfakYazicilari, aPrinterThatIsOffHoldsUpNoOther)
{
    mutfak.kapat();
    const QJsonArray yarim = siparis({"Pide"});
    bas(yarim);
    // Gives two tickets: the dish queues behind the first one at the dead printer, the drink goes
    // to the bar.
    bas(siparis({"Lahmacun"}, true));
    ASSERT_TRUE(olunca([&] { return bar.kagitlar.size() == 1; }));
    EXPECT_EQ(sonucIstegi(yarim[0]), 0); // that one is still being tried
    // Both kitchen tickets fail in the end, while the bar's is on paper.
    ASSERT_TRUE(olunca([&] { return basilamayan().size() == 2; }));
    EXPECT_TRUE(basilamayan().at(0)["hata"].toString().contains(QString(":%1)").arg(mutfak.port())));
}

TEST_F(MutfakYazicilari, onePrinterGetsOneTicketAfterTheOtherInTheirOrder)
{
    // The usual patience, because the printer is kept busy for a while and nothing may give up.
    yaziciSabri = {};
    QTcpSocket baskasi; // another device is faster
    baskasi.connectToHost("127.0.0.1", mutfak.port());
    ASSERT_TRUE(olunca([&] { return baskasi.state() == QAbstractSocket::ConnectedState; }));
    const QStringList yemekler{"Pide", "Kebap", "Pilav", "Salata"};
    QJsonArray fisler;
    for (const QString &yemek : yemekler)
        fisler << siparis({yemek})[0];
    // The first ticket's claim is slow, so the later ones would overtake it if they weren't held
    // in order.
    servis.kusurVer("restoran/mutfak/fisler/" + fisler[0].toString() + "/al", Kusur::yavas);
    bas(fisler);
    ASSERT_TRUE(olunca([&] { return mutfak.reddedilen > 0; }));
    // Refusals up to here were caused by the other device. Any more after it has left would mean
    // that the program had opened a second connection beside its own.
    const int reddedilen = mutfak.reddedilen;
    baskasi.abort();
    ASSERT_TRUE(olunca([&] { return mutfak.kagitlar.size() == yemekler.size(); }));
    for (int i = 0; i < yemekler.size(); ++i)
        EXPECT_TRUE(mutfak.kagitlar[i].contains(yemekler[i].toUtf8())) << mutfak.kagitlar[i].constData();
    EXPECT_EQ(mutfak.reddedilen, reddedilen); // never two at once
}

TEST_F(MutfakYazicilari, whoWaitsForABusyPrinterHasATurnOfItsOwn)
{
    QTcpSocket baskasi;
    baskasi.connectToHost("127.0.0.1", mutfak.port());
    ASSERT_TRUE(olunca([&] { return baskasi.state() == QAbstractSocket::ConnectedState; }));
    bas(siparis({"Pide"}));
    bas(siparis({"Kebap"}));
    // The first ticket has used up its patience and is reported; the second starts its own only
    // now.
    ASSERT_TRUE(olunca([&] { return !basilamayan().isEmpty(); }));
    baskasi.abort();
    // Freed in time for the second ticket, which would have failed too if both had shared one
    // wait.
    EXPECT_TRUE(olunca([&] { return mutfak.kagitlar.size() == 1; }));
    EXPECT_EQ(basilamayan().size(), 1);
    EXPECT_TRUE(basilamayan().at(0)["hata"].toString().contains("meşgul"));
}

TEST_F(MutfakYazicilari, aTicketThatSomebodyElsePrintedMeanwhileIsLeftOut)
{
    QTcpServer yavas; // takes everything, and doesn't hang up
    yavas.listen(QHostAddress::LocalHost);
    // Connections are still completed by the system and data is taken, but the server doesn't pick
    // them up until accepting is resumed.
    yavas.pauseAccepting();
    // Keeps the first ticket waiting for the printer to hang up, so that the second stays in the
    // queue meanwhile.
    yaziciSabri.kapanma = 4500ms;
    servis.istasyonKur({{"ad", "Fırın"}, {"yazici_tur", "ag"}, {"port", yavas.serverPort()}, {"varsayilan", true}});
    const QJsonArray ilk = siparis({"Pide"});
    bas(ilk);
    const QString ikinci = siparis({"Kebap"})[0].toString();
    auto basilan = mutfakYaziciSaglayici(cihaz.kap()).bas(ikinci);
    // The second ticket has been claimed but not yet printed: the moment in which another device
    // can take it over.
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi("restoran/mutfak/fisler/" + ikinci + "/al") == 1; }));
    servis.baskaCihaz("POST", "restoran/mutfak/fisler/" + ikinci + "/yeniden", {{"vazgec", false}});
    servis.baskaCihaz("POST", "restoran/mutfak/fisler/" + ikinci + "/al");
    // The claim is checked again when its turn comes, and the ticket is left to the other device.
    EXPECT_TRUE(bekle(std::move(basilan)).baskasinda);
    EXPECT_TRUE(olunca([&] { return sonucIstegi(ilk[0]) == 1; })); // it had arrived there as a whole
    int kagit = 0;
    QObject::connect(&yavas, &QTcpServer::newConnection, &yavas, [&] { ++kagit; });
    // Connections that have queued up are announced now. One means that the second ticket never
    // reached the printer.
    yavas.resumeAccepting();
    QTest::qWait(50);
    EXPECT_EQ(kagit, 1);
}

TEST_F(MutfakYazicilari, aClaimWhoseAnswerGetsLostStillBringsThePaper)
{
    int beklenen = 0;
    // After each of these the program can't tell whether its claim was accepted, so it has to ask
    // again and still print exactly once.
    for (const Kusur kusur : {Kusur::ulasmaz, Kusur::yanitsizKapat, Kusur::gecitHatasi, Kusur::cop}) {
        const QJsonArray fisler = siparis({"Pide"});
        servis.kusurVer("restoran/mutfak/fisler/" + fisler[0].toString() + "/al", kusur);
        bas(fisler);
        EXPECT_TRUE(olunca([&] { return mutfak.kagitlar.size() == beklenen + 1; })) << int(kusur);
        ++beklenen;
    }
    EXPECT_TRUE(olunca([&] { return servis.oku("SELECT 1 FROM rst_fisler WHERE durum <> 'basildi'").isEmpty(); }));
    // Counted again after all outcomes are in, to catch a paper that came out twice.
    EXPECT_EQ(mutfak.kagitlar.size(), beklenen);
}

TEST_F(MutfakYazicilari, whatWasPrintedIsReportedUntilTheServiceHasHeardIt)
{
    const QJsonArray fisler = siparis({"Pide"});
    const QString fis = fisler[0].toString();
    // The two faults are used up by the first two reports, so the third gets through, which gives
    // the count of 3 below.
    servis.kusurVer("restoran/mutfak/fisler/" + fis + "/sonuc", Kusur::ulasmaz);
    servis.kusurVer("restoran/mutfak/fisler/" + fis + "/sonuc", Kusur::sunucuHatasi);
    servis.restoranAyarla(0ms, 2min); // what nobody has reported is told at once
    // The paper is out, so this is a success although the report has failed.
    EXPECT_TRUE(bekle(mutfakYaziciSaglayici(cihaz.kap()).fisBas(fis)));
    EXPECT_EQ(basilamayan().size(), 1);
    // Printing again must only repeat the report; the single paper at the end shows it.
    EXPECT_TRUE(bekle(mutfakYaziciSaglayici(cihaz.kap()).fisBas(fis))); // is on paper already
    EXPECT_TRUE(olunca([&] { return basilamayan().isEmpty(); }));
    EXPECT_EQ(sonucIstegi(fis), 3);
    EXPECT_EQ(mutfak.kagitlar.size(), 1);
}

TEST_F(MutfakYazicilari, aTicketIsReportedUnderItsOwnCompanyAlone)
{
    const QJsonArray fisler = siparis({"Pide"});
    const QString birinci = cihaz.durum().sirketId;
    // Holds the answer to the report, so the company changes while it is still open.
    servis.kusurVer("restoran/mutfak/fisler/" + fisler[0].toString() + "/sonuc", Kusur::bekletir);
    bas(fisler);
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    bekle(cihaz.oturum().sirketSec(servis.sirketId(1)));
    cihaz.yanitlariAl(servis); // which tells nobody anything any more
    QTest::qWait(1100);        // the next attempt is due
    cihaz.yanitlariAl(servis);
    // The attempt that was due is not sent while another company is chosen; it waits until the
    // first one is back.
    EXPECT_EQ(sonucIstegi(fisler[0]), 1);
    bekle(cihaz.oturum().sirketSec(birinci));
    EXPECT_TRUE(olunca([&] { return sonucIstegi(fisler[0]) == 2; }));
    EXPECT_EQ(mutfak.kagitlar.size(), 1);
}

TEST_F(MutfakYazicilari, aPrinterThatIsUnpluggedInTheMiddleLeavesItToAPerson)
{
    yaziciSabri = {};
    mutfak.omur = 40;
    const QJsonArray fisler = siparis(QStringList(400, "Pide")); // more than the printer keeps
    // Part of the ticket may be on paper, so it counts neither as printed nor as failed: the
    // reason asks a person to look, and no outcome is sent.
    const auto sonuc = bekle(mutfakYaziciSaglayici(cihaz.kap()).bas(fisler[0].toString()));
    EXPECT_FALSE(sonuc.basildi);
    EXPECT_TRUE(sonuc.neden.contains("kâğıda bakın")) << sonuc.neden.toStdString();
    EXPECT_EQ(sonucIstegi(fisler[0]), 0); // what is known to have failed would be printed elsewhere by itself
}

TEST_F(MutfakYazicilari, aPrinterThatHangsUpWithAResetHasPrintedAllTheSame)
{
    // The ticket has been taken in full by then, so an abrupt end of the connection is no failure.
    mutfak.sert = true;
    EXPECT_TRUE(bekle(mutfakYaziciSaglayici(cihaz.kap()).fisBas(siparis({"Pide"})[0].toString())));
    EXPECT_EQ(mutfak.kagitlar.size(), 1);
}

TEST_F(MutfakYazicilari, halfATicketHasFailed)
{
    QTcpServer duran; // reads nothing
    duran.listen(QHostAddress::LocalHost);
    duran.pauseAccepting();
    // Only a MesajliHata that isn't a YaziciKesildi passes: data that never left in full is a
    // plain failure and may be reported as one.
    try {
        // 64 << 20 is 64 MiB, more than the socket buffers take when nobody reads, so the write
        // stalls until its patience of 700 ms ends.
        bekle(soketeYaz("127.0.0.1", duran.serverPort(), QByteArray(64 << 20, 'x')));
        ADD_FAILURE();
    } catch (const YaziciKesildi &) {
        ADD_FAILURE() << "nobody would hear of it";
    } catch (const MesajliHata &) {
    }
}

TEST_F(MutfakYazicilari, aPrinterOfThisComputerGetsAPage)
{
    QStringList gidenler;
    bool alir = true;
    // The closure refers to the two locals above and stays in disDunya until the fixture restores
    // the hooks.
    disDunya.yaziciyaGonder = [&](QString yazici, BaskiBelgesi belge) -> Gorev<bool> {
        gidenler << yazici + ' ' + belge.baslik;
        co_return alir;
    };
    // The station is tied to this device, which makes it the one to print for a printer known only
    // to this computer.
    const QString cihazId = bekle(cihaz.api().get("restoran/istasyonlar"))["cihaz_id"].toString();
    servis.istasyonKur({{"ad", "Fırın"},
                        {"yazici_tur", "sistem"},
                        {"yazici_adi", "Fiş-1"},
                        {"kopru_cihaz_id", cihazId},
                        {"varsayilan", true}});
    bas(siparis({"Pide"}));
    EXPECT_TRUE(olunca([&] { return gidenler == QStringList{"Fiş-1 Mutfak Fişi B7"}; }));
    // From now on the printer refuses, and the service must hear the reason with the printer's
    // name in it.
    alir = false;
    bas(siparis({"Pide"}));
    EXPECT_TRUE(olunca([&] { return basilamayan().size() == 1; }));
    EXPECT_EQ(basilamayan().at(0)["hata"], "Yazıcı fişi kabul etmedi (Fiş-1).");
    // The real hook, kept from before the replacement, answers false for a printer that doesn't
    // exist.
    EXPECT_FALSE(bekle(oncekiler.yaziciyaGonder("Böyle bir yazıcı yok", {})));
}

TEST_F(MutfakYazicilari, whatDidNotComeOutIsTriedAgainByHand)
{
    mutfak.kapat();
    bas(siparis({"Pide"}));
    bas(siparis({"Kebap"}));
    bas(siparis({"Pilav"}));
    ASSERT_TRUE(olunca([&] { return basilamayan().size() == 3; }));
    const auto dugmeler = [&](const QString &ad) {
        QList<AracDugmesi *> sonuc;
        // Hidden buttons are left out, so the count equals the tickets that can still be retried.
        for (auto *d : pencere->findChildren<AracDugmesi *>())
            if (d->isVisible() && d->accessibleName() == ad)
                sonuc << d;
        return sonuc;
    };
    // Started without waiting, since it ends only when the dialog is closed; it is awaited at the
    // very end.
    auto acik = basilamayanlariGoster(kabukta(), cihaz.kap(), basilamayan());
    ASSERT_TRUE(olunca([&] { return dugmeler("Yeniden dene").size() == 3; }));
    EXPECT_TRUE(pencere->yaziyor("B7 · Mutfak"));

    dugmeler("Yeniden dene")[0]->click();
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Fiş yine basılamadı."); }));
    // A failed retry keeps its row, so it can be tried again.
    EXPECT_EQ(dugmeler("Yeniden dene").size(), 3);

    mutfak.ac();
    dugmeler("Yeniden dene")[0]->click();
    ASSERT_TRUE(olunca([&] { return dugmeler("Yeniden dene").size() == 2; }));
    EXPECT_EQ(mutfak.kagitlar.size(), 1);

    // The till next to this one has taken it meanwhile.
    const QString ikinci = basilamayan().at(0)["id"].toString();
    servis.baskaCihaz("POST", "restoran/mutfak/fisler/" + ikinci + "/al");
    // Claimed and reported as printed elsewhere, so a retry here must clear the row without a
    // second paper.
    servis.baskaCihaz("POST", "restoran/mutfak/fisler/" + ikinci + "/sonuc", {{"basarili", true}});
    dugmeler("Yeniden dene")[0]->click();
    ASSERT_TRUE(olunca([&] { return dugmeler("Yeniden dene").size() == 1; }));
    EXPECT_TRUE(pencere->yaziyor("Bu fiş basıldı."));
    EXPECT_EQ(mutfak.kagitlar.size(), 1);

    dugmeler("Vazgeç")[0]->click();
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Hepsi tamam."); }));
    // Giving up is also told to the service; otherwise the ticket would still be listed there.
    EXPECT_TRUE(basilamayan().isEmpty());
    pencere->bas("Kapat");
    bekle(std::move(acik));
}
