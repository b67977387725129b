/*
 * Sends invoices and receipts as e-documents from a test device to a test service that can lose,
 * delay, garble or refuse its answers, and checks that each ends up with the authority once. Every
 * attempt is looked at from three sides: the result or message the sender gets, whether the device
 * still lets the invoice be changed, and the rows that the service holds. A fault is set on a path
 * before the request that is to meet it. The fixture's id is the invoice that its helpers work on,
 * so a test that wants another one sets id first.
 */
#include "cihaz.h"
#include "deneme.h"
#include "moduller/ebelge/ebelge_servisi.h"
#include "moduller/fatura/fatura_servisi.h"

using namespace std::chrono_literals;

namespace {

class Gonderme : public testing::Test {
protected:
    // Signing in has to come before fatura(), which reads a customer from the device's own
    // database and saves through the device's services.
    Gonderme()
    {
        cihaz.girisYap();
        servis.ebelgeSeyri(1h); // states stay as they are
        id = fatura(100);
    }

    // Saves an invoice with one line, one piece and 20 percent VAT, and returns its id. A price of
    // 100 therefore goes out as 120.00 and a price of 200 as 240.00, which is how the tests tell
    // which state of the invoice was sent.
    QString fatura(int fiyat)
    {
        FaturaTaslagi t;
        // first() needs a row, so the test data must hold at least one customer with a tax number.
        t.cari = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE vergi_no <> '' ORDER BY kod LIMIT 1")).first();
        t.satirlar << FaturaSatiri("manuel", "Kalem");
        t.satirlar.last().miktar = 1;
        t.satirlar.last().fiyat = fiyat;
        t.satirlar.last().kdv = 20;
        return bekle(faturalar().kaydet(t));
    }
    QString fiyatVer(int fiyat) { return fiyatVer(cihaz, fiyat); }
    // Doubles as a probe for the lock on an invoice: a null string means that the save went
    // through. The new price then stays, so a later sending carries it. The device is a parameter
    // because the same id is also tried from a second one.
    QString fiyatVer(Cihaz &c, int fiyat) // gives the reason when it can't
    {
        FaturaServisi &s = faturaServisiSaglayici(c.kap());
        return red([&] {
            FaturaTaslagi t = bekle(s.yukle(id));
            t.satirlar[0].fiyat = fiyat;
            bekle(s.kaydet(t));
        });
    }
    // Turns a refusal into its text. Only MesajliHata is caught, so another exception still fails
    // the test, and a null string means that f ran to its end.
    template <class F> static QString red(F f)
    {
        try {
            f();
        } catch (const MesajliHata &h) {
            return h.mesaj;
        }
        return {};
    }

    // The path comes from id and not from belge, so the two must mean the same document.
    Gonderim gonder(const GorulenBelge &belge) { return bekle(ebelgeler().gonder(belge, yol())); }
    // Looks and sends in one go, for tests in which nothing changes in between. The dereference
    // needs gor() to return a document.
    Gonderim gonder() { return gonder(*bekle(ebelgeler().gor(id))); }
    QString yol() const { return "ebelge/gonder/" + id; }
    // One amount for each row, so the size tells how often the document went and the text tells at
    // which price.
    QStringList gidenler() // what the authority has of the document
    {
        QStringList tutarlar;
        for (const Satir &e : servis.oku("SELECT tutar FROM servis_ebelgeler WHERE belge_id = ?", {id}))
            tutarlar << e.metin("tutar");
        return tutarlar;
    }

    FaturaServisi &faturalar() { return faturaServisiSaglayici(cihaz.kap()); }
    EbelgeServisi &ebelgeler() { return ebelgeServisiSaglayici(cihaz.kap()); }

    // The order matters: the service is built with the directory's path and the device with the
    // service's address, and they are destroyed in reverse, the device first.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Cihaz cihaz{servis.adres()};
    QString id;
};

} // namespace

// Whatever happens to the request or its answer, the document goes out once, and nobody is told what isn't known.
TEST_F(Gonderme, isSaidAsItWentAndHappensOnce)
{
    const struct {
        std::optional<Kusur> kusur;
        Gonderim::Sonuc sonuc;
        // Whether the authority has the document once the first attempt has returned. An answer
        // that is lost or unreadable still ends in gonderildi, because the sending did happen;
        // izYok goes with the faults where it did not.
        bool gitti;
    } durumlar[] = {{{}, Gonderim::gonderildi, true},
                    {Kusur::yanitsizKapat, Gonderim::gonderildi, true},
                    {Kusur::yarimGovde, Gonderim::gonderildi, true},
                    {Kusur::cop, Gonderim::gonderildi, true},
                    {Kusur::gecitHatasi, Gonderim::gonderildi, true},
                    {Kusur::sunucuHatasi, Gonderim::izYok, false},
                    {Kusur::ulasmaz, Gonderim::izYok, false}};
    for (const auto &d : durumlar) {
        SCOPED_TRACE(d.kusur ? int(*d.kusur) : -1);
        // Each row needs an invoice of its own, since the one before has been sent and would be
        // refused.
        id = fatura(100);
        if (d.kusur)
            servis.kusurVer(yol(), *d.kusur);
        EXPECT_EQ(gonder().sonuc, d.sonuc);
        // The bool counts as 0 or 1 row.
        EXPECT_EQ(gidenler().size(), d.gitti);
        // izYok leaves the document free, so the next attempt succeeds. From here on both kinds of
        // row are in the same state: sent once, and refused if tried again.
        if (!d.gitti)
            EXPECT_EQ(gonder().sonuc, Gonderim::gonderildi);
        EXPECT_TRUE(red([&] { gonder(); }).startsWith("Bu belge daha önce gönderilmiş"));
        EXPECT_EQ(gidenler(), QStringList("120.00"));
    }

    // Carried out long after everybody had given it up.
    id = fatura(100);
    servis.kusurVer(yol(), Kusur::gecUygular);
    // At this moment no trace can be found, yet the row turns up later. The attempt after that has
    // to be refused, or the authority would have two.
    EXPECT_EQ(gonder().sonuc, Gonderim::izYok);
    EXPECT_TRUE(olunca([&] { return gidenler().size() == 1; }));
    EXPECT_TRUE(red([&] { gonder(); }).startsWith("Bu belge daha önce gönderilmiş"));
    EXPECT_EQ(gidenler().size(), 1);

    id = fatura(100);
    // A refusal is a known outcome, so the invoice is released at once: the price may change to
    // 200, and 240.00 is what goes out.
    servis.kusurVer(yol(), Kusur::reddeder);
    EXPECT_EQ(red([&] { gonder(); }), "Entegratör isteği kabul etmedi.");
    EXPECT_EQ(fiyatVer(200), QString());
    EXPECT_EQ(gonder().sonuc, Gonderim::gonderildi);
    EXPECT_EQ(gidenler(), QStringList("240.00"));
}

// The answer is lost with the network, and the program ends before that is back.
TEST_F(Gonderme, aDocumentStaysAsItWentUntilItsOutcomeIsKnown)
{
    for (const bool gitti : {true, false}) {
        SCOPED_TRACE(gitti);
        id = fatura(100);
        // With yavas the service carries the request out but is slow to answer; with ulasmaz it
        // doesn't carry it out. The device can't tell one from the other and must lock the invoice
        // in both cases.
        servis.kusurVer(yol(), gitti ? Kusur::yavas : Kusur::ulasmaz);
        const int onceki = servis.istekSayisi(yol());
        auto gonderim = ebelgeler().gonder(*bekle(ebelgeler().gor(id)), yol());
        // The service may stop only after the request has reached it. Stopped earlier, it would
        // leave the device with a sending that never began instead of one whose outcome is
        // unknown.
        ASSERT_TRUE(olunca([&] { return servis.istekSayisi(yol()) > onceki; }));
        servis.dur();
        EXPECT_EQ(bekle(std::move(gonderim)).sonuc, Gonderim::belirsiz);

        const QString yolda = "Bu belge e-belge olarak gönderiliyor; sonucu belli olana kadar değiştirilemez.";
        EXPECT_EQ(fiyatVer(200), yolda);
        EXPECT_EQ(red([&] { bekle(faturalar().sil(id)); }), yolda);
        EXPECT_EQ(red([&] { gonder(); }), "E-belge göndermek için internet bağlantısı gerekli.");
        // The lock has to outlive the restart, so it must rest on what the device has stored and
        // not on the task that was waiting.
        cihaz.yenidenBaslat();
        ebelgeler();
        EXPECT_EQ(fiyatVer(200), yolda);

        servis.basla();
        cihaz.esitle();
        // The poll changes things: if the sending didn't happen, the first call after the release
        // already saves the price of 200. If it did, the temporary message gives way to the
        // lasting one.
        EXPECT_TRUE(olunca([&] { return fiyatVer(200) != yolda; }));
        EXPECT_EQ(fiyatVer(200), gitti ? "E-belgesi gönderilmiş fatura düzenlenemez." : QString());
        EXPECT_EQ(gidenler().size(), gitti);
    }
}

TEST_F(Gonderme, onlyWhatTheUserHasSeenGoesOut)
{
    // The service must have the invoice before guncelle() can change it there.
    ASSERT_TRUE(cihaz.esitle());
    auto gorulen = *bekle(ebelgeler().gor(id));
    EXPECT_FALSE(bekle(ebelgeler().gor(id))); // somebody has asked already
    // The user saw 120.00 and the service now has 150.00, so the sending stops with degisti and
    // nothing goes out. A new look is needed before the next try; the customer's address counts as
    // seen in the same way.
    servis.guncelle("belgeler", id, {{"genel_toplam", "150.00"}});
    EXPECT_EQ(gonder(gorulen).sonuc, Gonderim::degisti);
    EXPECT_TRUE(gidenler().isEmpty());
    gorulen = bekle(ebelgeler().yenidenGor(gorulen));
    servis.guncelle("cariler", gorulen.cari.metin("id"), {{"adres", "Yeni Mahalle"}});
    EXPECT_EQ(gonder(gorulen).sonuc, Gonderim::degisti);

    // A change that the service has refused is no part of what it would send.
    gorulen = bekle(ebelgeler().yenidenGor(gorulen));
    // With the period closed up to today the device still takes the price of 300, but the service
    // refuses it. Even a fresh look can't be sent then, because it shows a price that the service
    // doesn't have.
    servis.ayarla("donem_kilit_tarihi", QDate::currentDate().toString(Qt::ISODate));
    EXPECT_EQ(fiyatVer(300), QString());
    gorulen = bekle(ebelgeler().yenidenGor(gorulen));
    const QString neden = red([&] { gonder(gorulen); });
    EXPECT_TRUE(neden.startsWith("Gönderilmedi: belgedeki son değişikliği sunucu kabul etmedi")) << neden.toStdString();
    EXPECT_TRUE(gidenler().isEmpty());
}

// The service can't tell the second request for a receipt from the first.
TEST_F(Gonderme, aReceiptIsNotIssuedTwiceForALostAnswer)
{
    const QString cari =
        bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE vergi_no <> '' ORDER BY kod LIMIT 1"))[0][0].toString();
    QJsonObject makbuz{{"cari_id", cari},
                       {"tarih", QDate::currentDate().toString(Qt::ISODate)},
                       {"satirlar", QJsonArray{QJsonObject{{"ad", "Danışmanlık"}, {"brut", 1234.56}}}}};
    // Holds makbuz by reference, so a change to it below is part of the next call.
    const auto kes = [&] { return bekle(ebelgeler().makbuzKes(makbuz)); };
    const auto sayisi = [&] { return servis.oku("SELECT 1 FROM servis_ebelgeler WHERE tur = 'esmm'").size(); };

    EXPECT_EQ(kes().tur, "esmm");
    servis.kusurVer("ebelge/smm", Kusur::yavas);
    auto kesilen = ebelgeler().makbuzKes(makbuz);
    // The first receipt was request 1 on this path, so 2 means that the second has arrived and the
    // service can be stopped.
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi("ebelge/smm") == 2; }));
    servis.dur();
    EXPECT_EQ(bekle(std::move(kesilen)).sonuc, Gonderim::belirsiz);
    EXPECT_EQ(sayisi(), 2);
    servis.basla();
    // The same content is asked for again after an unknown outcome, so the receipt already issued
    // is handed over: its number ends in 2 and the count stays at 2.
    EXPECT_EQ(kes().belgeNo.right(1), "2"); // the one that nobody had heard of
    EXPECT_EQ(sayisi(), 2);

    // What somebody asks for next is another receipt, and not called sent.
    servis.kusurVer("ebelge/smm", Kusur::yavas);
    auto digeri = ebelgeler().makbuzKes(makbuz);
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi("ebelge/smm") == 3; }));
    servis.dur();
    EXPECT_EQ(bekle(std::move(digeri)).sonuc, Gonderim::belirsiz);
    servis.basla();
    // With another description this is no repeat of the lost receipt. The first call only reports
    // how the old one ended and issues nothing, so the count is 3; the second call issues number
    // 4.
    makbuz["aciklama"] = "Ekim";
    EXPECT_TRUE(red([&] { kes(); }).endsWith("Bu makbuz gönderilmedi; o da gerekiyorsa yeniden gönderin."));
    EXPECT_EQ(sayisi(), 3);
    EXPECT_EQ(kes().belgeNo.right(1), "4");

    // Neither fault leaves a receipt behind, which shows in the next number being 5.
    for (const Kusur kusur : {Kusur::ulasmaz, Kusur::eskiYanit}) {
        servis.kusurVer("ebelge/smm", kusur);
        EXPECT_EQ(kes().sonuc, Gonderim::izYok);
    }
    EXPECT_EQ(kes().belgeNo.right(1), "5");

    // The sixth receipt is issued only after izYok was reported. Asking again returns number 6
    // instead of making a seventh.
    servis.kusurVer("ebelge/smm", Kusur::gecUygular);
    EXPECT_EQ(kes().sonuc, Gonderim::izYok);
    EXPECT_TRUE(olunca([&] { return sayisi() == 6; }));
    EXPECT_EQ(kes().belgeNo.right(1), "6");
    EXPECT_EQ(sayisi(), 6);
}

// The program ends at any moment of a sending. What it left behind holds the document no longer than until the next
// pass, and the document can be sent, once.
TEST_F(Gonderme, theProgramMayEndAtAnyMoment)
{
    // adim is how many rounds of the event loop the sending gets before the program ends. It grows
    // by 1 up to 8 and then faster (10, 12, 14, 16, 19, 22, 25, 29), and the last pass is the one
    // in which the sending had finished by itself.
    for (int adim = 0, bitti = false; !bitti; adim += 1 + adim / 8) {
        SCOPED_TRACE(adim);
        id = fatura(100);
        auto gonderim = ebelgeler().gonder(*bekle(ebelgeler().gor(id)), yol());
        for (int i = 0; i < adim && !gonderim.bitti(); ++i)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        // Read before the restart, which ends the session that the task runs in.
        bitti = gonderim.bitti();
        cihaz.yenidenBaslat();
        ASSERT_TRUE(cihaz.asamada(OturumAsamasi::hazir));
        ebelgeler();
        ASSERT_TRUE(cihaz.esitle());
        const bool gitti = !gidenler().isEmpty();
        // As soon as the invoice is free, this poll saves the price of 200. An invoice that hadn't
        // gone is therefore sent below as 240.00, while one that had gone stays at 120.00 and is
        // refused.
        ASSERT_TRUE(olunca([&] { return !fiyatVer(200).startsWith("Bu belge e-belge olarak gönderiliyor"); }));
        const QString neden = red([&] { EXPECT_EQ(gonder().sonuc, Gonderim::gonderildi); });
        EXPECT_EQ(neden.startsWith("Bu belge daha önce gönderilmiş"), gitti) << neden.toStdString();
        EXPECT_EQ(gidenler(), QStringList(gitti ? "120.00" : "240.00"));
    }
}

// Two devices have the same document before them.
TEST_F(Gonderme, twoDevicesSendItOnceAndNeitherChangesWhatWent)
{
    Cihaz oteki(servis.adres());
    oteki.girisYap();
    FaturaServisi &otekiFaturalar = faturaServisiSaglayici(oteki.kap());
    EbelgeServisi &otekiEbelgeler = ebelgeServisiSaglayici(oteki.kap());

    // Both at once. Whoever is refused doesn't go on with a document that he believes to be his.
    for (int i = 0; i < 6; ++i) {
        id = fatura(100);
        ASSERT_TRUE(cihaz.esitle() && oteki.esitle());
        const auto burada = *bekle(ebelgeler().gor(id));
        const auto orada = *bekle(otekiEbelgeler.gor(id));
        // Empty until the other device starts, so that the order can alternate: it goes first when
        // i is odd and second when i is even.
        std::optional<Gorev<Gonderim>> ikinci;
        if (i % 2)
            ikinci.emplace(otekiEbelgeler.gonder(orada, yol()));
        auto ilk = ebelgeler().gonder(burada, yol());
        if (!ikinci)
            ikinci.emplace(otekiEbelgeler.gonder(orada, yol()));
        int giden = 0;
        // Waits for one device's outcome and counts it if that device was told it had sent. The
        // loser may only hear that the document has already gone, and after that neither of them
        // may edit it.
        const auto bitsin = [&](Cihaz &c, Gorev<Gonderim> g) {
            const QString neden = red([&] { giden += bekle(std::move(g)).sonuc == Gonderim::gonderildi; });
            EXPECT_TRUE(neden.isNull() || neden.startsWith("Bu belge daha önce gönderilmiş")) << neden.toStdString();
            EXPECT_FALSE(fiyatVer(c, 200).isNull());
        };
        bitsin(cihaz, std::move(ilk));
        bitsin(oteki, *std::move(ikinci));
        EXPECT_EQ(giden, 1);
        EXPECT_EQ(gidenler(), QStringList("120.00"));
    }

    // The other one has not heard of it yet.
    const std::function<void()> yapilanlar[] = {
        [&] {
            FaturaTaslagi t = bekle(otekiFaturalar.yukle(id));
            t.satirlar[0].fiyat = 300;
            bekle(otekiFaturalar.kaydet(t));
        },
        [&] { // for the same money
            FaturaTaslagi t = bekle(otekiFaturalar.yukle(id));
            t.satirlar[0].ad = "Başka";
            bekle(otekiFaturalar.kaydet(t));
        },
        [&] { bekle(otekiFaturalar.sil(id)); },
    };
    for (const auto &yap : yapilanlar) {
        id = fatura(100);
        ASSERT_TRUE(cihaz.esitle() && oteki.esitle());
        // With its engine stopped, the other device doesn't learn of the sending and accepts the
        // change locally, so it is left to the service to refuse it.
        oteki.motor().durdur();
        EXPECT_EQ(gonder().sonuc, Gonderim::gonderildi);
        yap();
        EXPECT_TRUE(oteki.esitle());
        // The refused change waits in the outbox as 'hata'. Once it is given up and both have
        // synchronised, the device must match the service again, where the invoice is still 120.00
        // and not deleted.
        const Satirlar reddedilen = bekle(oteki.vt().oku("SELECT sira FROM giden_kutusu WHERE durum = 'hata'"));
        ASSERT_EQ(reddedilen.size(), 1);
        bekle(oteki.motor().vazgec(reddedilen[0].sayi("sira")));
        EXPECT_TRUE(cihaz.esitle() && oteki.esitle());
        EXPECT_EQ(farklar(oteki.vt(), servis), QStringList());
        EXPECT_EQ(servis.oku("SELECT genel_toplam, silindi FROM belgeler WHERE id = ?", {id})[0].hepsi(),
                  (QVariantList{"120.00", 0}));
    }
}

// Somebody goes to another company, or signs out, while the answer is on its way.
TEST_F(Gonderme, nothingIsSaidInAnotherSession)
{
    for (const bool cikar : {true, false}) {
        SCOPED_TRACE(cikar);
        id = fatura(100);
        servis.kusurVer(yol(), Kusur::yavas);
        const int onceki = servis.istekSayisi(yol());
        auto gonderim = ebelgeler().gonder(*bekle(ebelgeler().gor(id)), yol());
        // The request has to be with the service before the session changes; otherwise nothing
        // would be on its way.
        ASSERT_TRUE(olunca([&] { return servis.istekSayisi(yol()) > onceki; }));
        bekle(cikar ? cihaz.oturum().cikisYap() : cihaz.oturum().sirketSec(servis.sirketId(1)));
        EXPECT_EQ(red([&] { bekle(std::move(gonderim)); }), "Oturum değişti.");
        // Asked from the other session, the outcome is still unknown. Only back in the first
        // company, after a synchronisation, does the device treat the invoice as sent.
        EXPECT_EQ(bekle(ebelgeler().sonucuSor(id)).sonuc, Gonderim::belirsiz);
        if (cikar)
            cihaz.girisYap();
        else
            bekle(cihaz.oturum().sirketSec(servis.sirketId()));
        ASSERT_TRUE(cihaz.esitle());
        EXPECT_EQ(fiyatVer(200), "E-belgesi gönderilmiş fatura düzenlenemez.");
        EXPECT_EQ(gidenler(), QStringList("120.00"));
    }

    id = fatura(100);
    // Here the service ends the session instead of the user. The invoice didn't go out, so after a
    // new sign-in it can be edited and sent.
    servis.kusurVer(yol(), Kusur::oturumKapali);
    EXPECT_FALSE(red([&] { gonder(); }).isNull());
    ASSERT_TRUE(cihaz.asamada(OturumAsamasi::giris));
    cihaz.girisYap();
    EXPECT_EQ(fiyatVer(200), QString());
    EXPECT_EQ(gonder().sonuc, Gonderim::gonderildi);
}
