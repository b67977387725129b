/*
 * Drives siparisiFaturala against a test service and checks what the service, the device and the
 * message to the user say afterwards. The fixture logs a device in and opens a shop account; a
 * test then has the service make an order, breaks or changes something on the way, and invoices
 * the order. birebir compares the invoice at the service with the order, and farklar compares a
 * device's database with the service. An order object is a copy from the moment it was listed, so
 * tests list the orders again to see what became of them.
 */
#include "moduller/pazaryeri/siparisi_faturala.h"

#include "cihaz.h"
#include "deneme.h"
#include "moduller/ebelge/ebelge_servisi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "ortak/json_listesi.h"

using namespace std::chrono_literals;

namespace {
// Each test starts with its own service, one active shop account and one device that is logged in.
// Tests that need a second device make it themselves, against the same service.
class SiparisFaturasi : public testing::Test {
protected:
    SiparisFaturasi()
    {
        cihaz.girisYap();
        servis.ebelgeSeyri(1h); // states stay as they are
        // The account is made by a request that doesn't go through cihaz. The id from the answer
        // completes hesap, and the tests append the rest of a path to it.
        hesap = "pazaryeri/hesaplar/" + servis
                                            .baskaCihaz("POST", "pazaryeri/hesaplar",
                                                        {{"saglayici", "sanal"},
                                                         {"ad", "Deneme Mağazam"},
                                                         {"fiyat_tipi", "yuzde"},
                                                         {"fiyat_deger", "10"},
                                                         {"guvenlik_stoku", "0"},
                                                         {"aktif", true}})["id"]
                                            .toString();
        servis.baskaCihaz("POST", hesap + "/otomatik-esle");
    }

    // Takes the first order of the list for the one just made, so it relies on the service listing
    // the newest first. Tests that make several orders in a loop depend on that, too.
    PazaryeriSiparisi siparis()
    {
        servis.baskaCihaz("POST", hesap + "/deneme-siparis");
        return siparisler().first();
    }
    QList<PazaryeriSiparisi> siparisler()
    {
        QList<PazaryeriSiparisi> sonuc;
        for (const QJsonObject &s : nesneler(servis.baskaCihaz("GET", "pazaryeri/siparisler")["data"]))
            sonuc << PazaryeriSiparisi(s);
        return sonuc;
    }
    // Turns a MesajliHata into its text behind "HATA: ", so that a test can compare success and
    // failure as plain strings. Other exceptions pass through and fail the test.
    QString faturala(Cihaz &c, const PazaryeriSiparisi &s)
    {
        try {
            return bekle(siparisiFaturala(c.kap(), s));
        } catch (const MesajliHata &h) {
            return "HATA: " + h.mesaj;
        }
    }
    PazaryeriSiparisi iptalEdilenFaturali(bool siparisIptal) // the invoice was sent, and cancelled after the order
    {
        // The constructor set an hour, which would hold the e-document in its state. Zero lets it
        // move on without the test having to wait.
        servis.ebelgeSeyri(0s);
        const PazaryeriSiparisi s = siparis();
        EXPECT_TRUE(faturala(cihaz, s).endsWith("iletildi."));
        if (siparisIptal)
            servis.baskaCihaz("POST", hesap + "/deneme-siparis", {{"iptal", s.disNo}});
        // The invoice's id comes from a new listing, since s was read before there was an invoice.
        const Satirlar ebelgeler =
            servis.oku("SELECT id FROM servis_ebelgeler WHERE belge_id = ?", {siparisler().first().faturaId});
        servis.baskaCihaz("POST", "ebelge/belgeler/" + ebelgeler[0].metin("id") + "/iptal");
        // The cancellation happened at the service. Callers look at the order in the device's
        // database, so it has to be fetched first.
        EXPECT_TRUE(cihaz.esitle());
        return s;
    }
    // One invoice over what the customer was told, one e-document of it, and both sides the same.
    void birebir(const PazaryeriSiparisi &s, int ebelge = 1)
    {
        // An invoice line points to the order line it came from, and that is how the order's
        // invoices are found. DISTINCT is needed because an order of several lines would list the
        // same invoice once per line. Deleted invoices and lines don't count.
        const Satirlar faturalar =
            servis.oku("SELECT DISTINCT f.id, f.genel_toplam FROM belge_satirlari k JOIN belge_satirlari s ON"
                       " s.kaynak_satir_id = k.id JOIN belgeler f ON f.id = s.belge_id AND f.silindi = 0"
                       " WHERE k.belge_id = ? AND s.silindi = 0",
                       {s.belgeId});
        // This has to stop the function when it fails, because the checks below read the first
        // row.
        ASSERT_EQ(faturalar.size(), 1);
        EXPECT_EQ(ond(faturalar[0]["genel_toplam"]), s.tutar);
        EXPECT_EQ(servis.oku("SELECT 1 FROM servis_ebelgeler WHERE belge_id = ?", {faturalar[0]["id"]}).size(), ebelge);
        // The customer's debit is summed in whole hundredths, so no binary fraction gets into the
        // comparison: 10.25 counts as 1025 on both sides.
        EXPECT_EQ(servis
                      .oku("SELECT SUM(CAST(ROUND(borc * 100) AS INTEGER)) AS b FROM cari_hareketleri"
                           " WHERE kaynak_id = ? AND silindi = 0",
                           {faturalar[0]["id"]})[0]
                      .sayi("b"),
                  (s.tutar * 100).tamSayi());
    }

    // Members are built in this order and destroyed in reverse: the service needs the folder's
    // path and the device needs the service's address.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Cihaz cihaz{servis.adres()};
    QString hesap;
};
} // namespace

// Each answer on the way gets lost, comes as rubbish or as a 502: there is one invoice, and one e-document at the most.
TEST_F(SiparisFaturasi, whateverAnswerIsLostThereIsOneInvoiceAndOneEDocument)
{
    // Pushing the invoice, pulling changes, sending the e-document and handing the link to the
    // shop. With three faults for each path this makes twelve orders, all on the same device.
    const char *yollar[] = {"senkron/gonder", "senkron/al", "ebelge/gonder/*", "pazaryeri/siparisler/*/fatura-linki"};
    for (const char *yol : yollar)
        for (const Kusur kusur : {Kusur::yanitsizKapat, Kusur::ulasmaz, Kusur::gecitHatasi}) {
            SCOPED_TRACE(std::string(yol) + ' ' + std::to_string(int(kusur)));
            const PazaryeriSiparisi s = siparis();
            ASSERT_TRUE(cihaz.esitle());
            servis.kusurVer(yol, kusur);
            const QString sonuc = faturala(cihaz, s);
            // The fault is taken away before the sync and the second attempt, which are to meet a
            // working service.
            servis.kusurlariSil();
            ASSERT_TRUE(cihaz.esitle());
            const PazaryeriSiparisi simdi = siparisler().first();
            ASSERT_FALSE(simdi.faturaId.isEmpty()) << sonuc.toStdString();
            if (simdi.ebelgeDurum.isEmpty()) { // the user was told, and sends it from the invoice
                EXPECT_TRUE(sonuc.startsWith("HATA: Fatura " + simdi.faturaNo)) << sonuc.toStdString();
                EXPECT_TRUE(sonuc.contains("\"E-Belge Gönder\"")) << sonuc.toStdString();
                // Does by hand what the message told the user to do, and it has to work at the
                // first try. After that both branches have one e-document, which is why birebir
                // can expect the same of them.
                EbelgeServisi &ebelgeler = ebelgeServisiSaglayici(cihaz.kap());
                EXPECT_EQ(
                    bekle(ebelgeler.gonder(*bekle(ebelgeler.gor(simdi.faturaId)), "ebelge/gonder/" + simdi.faturaId))
                        .sonuc,
                    Gonderim::gonderildi);
            } else {
                EXPECT_TRUE(sonuc.contains(" kesildi")) << sonuc.toStdString();
            }
            const QString ikinci = faturala(cihaz, s); // from a list that isn't new
            EXPECT_TRUE(ikinci.startsWith("HATA: Bu belge kapatılmış veya teslim edilmiş; tekrar dönüştürülemez.\n"
                                          "Siparişin faturası: " +
                                          simdi.faturaNo))
                << ikinci.toStdString();
            birebir(s);
        }
    // Compared once at the end, so whatever one of the twelve rounds left behind on the device
    // would still show here.
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

TEST_F(SiparisFaturasi, withoutANetworkTheInvoiceWaitsAndSaysSo)
{
    const PazaryeriSiparisi s = siparis();
    ASSERT_TRUE(cihaz.esitle());
    // The service goes down after the sync, so the device already has the order and can write the
    // invoice on its own.
    servis.dur();
    const QString sonuc = faturala(cihaz, s);
    const QString no =
        bekle(cihaz.vt().oku("SELECT belge_no FROM belgeler WHERE tur = 'satis_faturasi'")).first()[0].toString();
    EXPECT_EQ(sonuc, "HATA: Fatura " + no +
                         " kaydedildi ama sunucuya henüz gönderilemedi (internet?). Bağlantı gelince faturayı açıp "
                         "\"E-Belge Gönder\" ile gönderin.");
    servis.basla();
    ASSERT_TRUE(cihaz.esitle());
    // Zero e-documents: the sync brings the invoice to the service, but sending the e-document is
    // left to the user, as the message said.
    birebir(s, 0);
}

// An old refusal anywhere in the outbox is no business of this invoice.
TEST_F(SiparisFaturasi, anotherRefusedChangeDoesntKeepItFromGoingOut)
{
    const QString cari = bekle(cihaz.vt().oku("SELECT id FROM cariler LIMIT 1")).first()[0].toString();
    bekle(cihaz.yazici().islem(
        "Deneme", [cari](IslemKurucu &k) -> Gorev<> { co_await k.guncelle("cariler", cari, {{"notlar", "bizim"}}); }));
    // The same field was changed differently on the device and at the service, so the sync leaves
    // one refused entry in the outbox. The test checks that through hatali and not through the
    // result of esitle.
    servis.guncelle("cariler", cari, {{"notlar", "onların"}});
    cihaz.esitle();
    EXPECT_EQ(cihaz.motor().durum.deger().hatali, 1);
    const PazaryeriSiparisi s = siparis();
    const QString sonuc = faturala(cihaz, s);
    EXPECT_TRUE(sonuc.startsWith("e-Arşiv AKR")) << sonuc.toStdString();
    EXPECT_TRUE(sonuc.endsWith(" kesildi ve Deneme Mağazam mağazasına iletildi.")) << sonuc.toStdString();
    EXPECT_EQ(siparisler().first().linkDurum, "gonderildi");
    birebir(s);
}

TEST_F(SiparisFaturasi, twoDevicesAtOnceMakeOneInvoiceAndSendItOnce)
{
    Cihaz oteki(servis.adres());
    oteki.girisYap();
    // Timing decides which device is first, so the race is run three times, with a new order in
    // each round.
    for (int i = 0; i < 3; ++i) {
        const PazaryeriSiparisi s = siparis();
        ASSERT_TRUE(cihaz.esitle() && oteki.esitle());
        // Both tasks exist before either is awaited, so that they overlap. Awaiting the first one
        // here would turn the race into a sequence.
        Gorev<QString> bir = siparisiFaturala(cihaz.kap(), s);
        Gorev<QString> iki = siparisiFaturala(oteki.kap(), s);
        int kesen = 0;
        for (Gorev<QString> *g : {&bir, &iki})
            try {
                kesen += bekle(std::move(*g)).contains(" kesildi ve ");
            } catch (const MesajliHata &h) {
                EXPECT_TRUE(h.mesaj.contains("\"E-Belge Gönder\"")) << h.mesaj.toStdString();
            }
        // Both devices may report success, since the second can find the work done. That there is
        // still one invoice and one e-document is what birebir checks.
        EXPECT_GE(kesen, 1);
        EXPECT_TRUE(cihaz.esitle() && oteki.esitle());
        birebir(s);
        EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
        EXPECT_EQ(farklar(oteki.vt(), servis), QStringList());
    }
}

// The editor has the order open as a new invoice, and saves that while the order is being invoiced, or afterwards.
TEST_F(SiparisFaturasi, theEditorMakesNoSecondInvoice)
{
    FaturaServisi &faturalar = faturaServisiSaglayici(cihaz.kap());
    for (const bool ayniAnda : {true, false}) {
        const PazaryeriSiparisi s = siparis();
        ASSERT_TRUE(cihaz.esitle());
        // The draft is taken while the order is still open, so it is out of date by the time it is
        // saved.
        const FaturaTaslagi taslak = bekle(faturalar.donusumTaslagi(s.belgeId, "satis_faturasi"));
        Gorev<QString> is = siparisiFaturala(cihaz.kap(), s);
        if (!ayniAnda)
            EXPECT_TRUE(bekle(std::move(is)).contains(" kesildi"));
        try {
            bekle(faturalar.kaydet(taslak));
            // A save may get through only when it runs beside the invoicing. After a finished
            // invoicing it has to throw, and arriving here is a failure.
            EXPECT_TRUE(ayniAnda);
        } catch (const KuralHatasi &h) {
            EXPECT_EQ(h.mesaj, "Bu belge kapatılmış veya teslim edilmiş; tekrar dönüştürülemez.");
        }
        if (ayniAnda)
            try {
                bekle(std::move(is));
            } catch (const KuralHatasi &h) {
                EXPECT_TRUE(h.mesaj.contains("Siparişin faturası: ")) << h.mesaj.toStdString();
            }
        ASSERT_TRUE(cihaz.esitle());
        // If the editor's invoice came first, nobody has sent an e-document for it. The expected
        // number therefore follows from what the service says about the order.
        birebir(s, siparisler().first().ebelgeDurum.isEmpty() ? 0 : 1);
    }
}

// This device hasn't heard of what became of the order: another one has invoiced it at a different price, or the
// customer has cancelled it. Its own invoice is refused then, and can't be sent however often it is tried.
TEST_F(SiparisFaturasi, anInvoiceThatTheServiceRefusesIsToldAsSuch)
{
    Cihaz oteki(servis.adres());
    oteki.girisYap();
    for (const bool iptal : {false, true}) {
        const PazaryeriSiparisi s = siparis();
        ASSERT_TRUE(cihaz.esitle() && oteki.esitle());
        FaturaServisi &faturalar = faturaServisiSaglayici(oteki.kap());
        FaturaTaslagi taslak = bekle(faturalar.donusumTaslagi(s.belgeId, "satis_faturasi"));
        // Only pulling fails, and often enough to last through the first attempt. Pushing still
        // works, so the service can refuse an invoice whose reason the device couldn't have known.
        servis.kusurVer("senkron/al", Kusur::sunucuHatasi, 1000);
        if (iptal) {
            servis.baskaCihaz("POST", hesap + "/deneme-siparis", {{"iptal", s.disNo}});
        } else {
            // The changed price makes this invoice differ from the one that cihaz will make, so
            // the two can't pass for the same.
            taslak.satirlar[0].fiyat += 10;
            bekle(faturalar.kaydet(taslak));
            oteki.esitle(); // it goes out, and nothing comes in
        }
        const QString ilk = faturala(cihaz, s);
        servis.kusurlariSil();
        const QString ikinci = faturala(cihaz, s);
        for (const QString &sonuc : {ilk, ikinci}) {
            EXPECT_TRUE(sonuc.contains("faturasının bu cihazdaki halini kabul etmedi: ")) << sonuc.toStdString();
            EXPECT_TRUE(sonuc.contains("Senkron Durumu")) << sonuc.toStdString();
            // Sending can't help with an invoice that the service doesn't have, so the message
            // must not suggest it.
            EXPECT_FALSE(sonuc.contains("E-Belge Gönder")) << sonuc.toStdString();
        }
        // Giving up the refused entry is the way out for the user. After it the sync must leave
        // the device equal to the service.
        bekle(cihaz.motor().vazgec(bekle(cihaz.vt().oku("SELECT sira FROM giden_kutusu"))[0].sayi("sira")));
        EXPECT_TRUE(cihaz.esitle());
        EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
    }
    // The one invoice is the other device's from the first round. The second round's order was
    // cancelled and leaves none.
    EXPECT_EQ(servis.oku("SELECT 1 FROM belgeler WHERE tur = 'satis_faturasi'").size(), 1);
}

// Here the order was invoiced and the invoice deleted, while another device has invoiced it, too. The deletion is refused
// then, and only here the order looks as if it were open.
TEST_F(SiparisFaturasi, anOrderThatIsOpenOnThisDeviceAloneIsNotInvoicedOnceMore)
{
    Cihaz oteki(servis.adres());
    oteki.girisYap();
    const PazaryeriSiparisi s = siparis();
    ASSERT_TRUE(cihaz.esitle() && oteki.esitle());
    // Nothing can be pushed for now, so each device makes its invoice without the other one
    // hearing of it.
    servis.kusurVer("senkron/gonder", Kusur::ulasmaz, 1000);
    for (Cihaz *c : {&cihaz, &oteki}) {
        FaturaServisi &faturalar = faturaServisiSaglayici(c->kap());
        const QString id = bekle(faturalar.kaydet(bekle(faturalar.donusumTaslagi(s.belgeId, "satis_faturasi"))));
        if (c == &cihaz)
            bekle(faturalar.sil(id));
    }
    // cihaz has to stay silent until the other device's invoice is at the service. In the opposite
    // order its deletion would have nothing to collide with.
    cihaz.motor().durdur();
    servis.kusurlariSil();
    ASSERT_TRUE(oteki.esitle());
    cihaz.motor().baslat();
    ASSERT_TRUE(cihaz.esitle());
    EXPECT_EQ(cihaz.motor().durum.deger().hatali, 1);

    const QString sonuc = faturala(cihaz, s);
    EXPECT_TRUE(sonuc.contains("Senkron Durumu")) << sonuc.toStdString();
    birebir(s, 0);
    bekle(cihaz.motor().vazgec(bekle(cihaz.vt().oku("SELECT sira FROM giden_kutusu"))[0].sayi("sira")));
    ASSERT_TRUE(cihaz.esitle());
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

// The program ends while it waits for the answer of each step. Whoever opens it again reads how far it got.
TEST_F(SiparisFaturasi, endedBetweenAnyTwoStepsItGoesOnWhereItStood)
{
    // The flag says whether the service has the e-document when the program ends. In the second
    // step it does, because the request arrived and just its answer never finishes.
    const std::pair<const char *, bool> asamalar[] = {
        {"senkron/gonder", false}, {"ebelge/gonder/*", true}, {"pazaryeri/siparisler/*/fatura-linki", true}};
    for (const auto &[yol, gitti] : asamalar) {
        SCOPED_TRACE(yol);
        const PazaryeriSiparisi s = siparis();
        ASSERT_TRUE(cihaz.esitle());
        servis.kusurVer(yol, Kusur::bitmeyenGovde);
        const int once = servis.istekSayisi(yol);
        (void)siparisiFaturala(cihaz.kap(), s);
        // Restarting before the request has arrived would test an earlier step than the one named.
        ASSERT_TRUE(olunca([&] { return servis.istekSayisi(yol) > once; }));
        cihaz.yenidenBaslat();
        servis.kusurlariSil();
        cihaz.girisYap();
        ASSERT_TRUE(cihaz.esitle());

        const PazaryeriSiparisi simdi = siparisler().first();
        EXPECT_FALSE(simdi.faturaId.isEmpty());
        EXPECT_EQ(!simdi.ebelgeDurum.isEmpty(), gitti);
        EXPECT_TRUE(faturala(cihaz, s).startsWith("HATA: Bu belge kapatılmış"));
        // The flag serves as the number of e-documents: false is 0 and true is 1.
        birebir(s, gitti);
    }
}

TEST_F(SiparisFaturasi, whatIsLeftOfAnOrderIsInvoicedByHand)
{
    const PazaryeriSiparisi s = siparis();
    const Satir satir = servis.oku("SELECT id FROM belge_satirlari WHERE belge_id = ?", {s.belgeId}).first();
    // Two were ordered and one of them was cancelled, so one is left. That is neither a whole
    // order nor a cancelled one, and the user is sent to do it by hand.
    servis.guncelle("belge_satirlari", satir.metin("id"), {{"miktar", "2.0000"}, {"iptal_miktar", "1.0000"}});
    EXPECT_EQ(faturala(cihaz, s), "HATA: Siparişin bir kısmı iptal edilmiş; kalanının faturasını elle kesin.");
}

TEST_F(SiparisFaturasi, aCancelledOrderIsNoLongerInvoiced)
{
    const PazaryeriSiparisi s = siparis();
    ASSERT_TRUE(cihaz.esitle());
    // Cancelled after the device's sync, so both the device's copy and s still come from the time
    // when the order was open.
    servis.baskaCihaz("POST", hesap + "/deneme-siparis", {{"iptal", s.disNo}});
    EXPECT_EQ(faturala(cihaz, s), "HATA: Bu belge kapatılmış veya teslim edilmiş; tekrar dönüştürülemez.");
    EXPECT_EQ(siparisler().first().durum, "iptal");
    EXPECT_TRUE(servis.oku("SELECT 1 FROM belgeler WHERE tur = 'satis_faturasi'").isEmpty());
}

TEST_F(SiparisFaturasi, aCancelledOrderStaysSoWhenItsInvoiceIsCancelledToo)
{
    // An order that was cancelled first keeps state 5 when its invoice is cancelled. One that
    // wasn't cancelled has state 2 afterwards.
    for (const auto &[iptal, durum] : {std::pair(true, 5), {false, 2}}) {
        const PazaryeriSiparisi s = iptalEdilenFaturali(iptal);
        EXPECT_EQ(bekle(cihaz.vt().satirOku("belgeler", s.belgeId))->sayi("durum_kod"), durum);
    }
}

TEST_F(SiparisFaturasi, theInvoiceAfterACancelledOneIsNotSentYet)
{
    const PazaryeriSiparisi s = iptalEdilenFaturali(false);
    FaturaServisi &faturalar = faturaServisiSaglayici(cihaz.kap());
    bekle(faturalar.kaydet(bekle(faturalar.donusumTaslagi(s.belgeId, "satis_faturasi"))));
    ASSERT_TRUE(cihaz.esitle());
    EXPECT_FALSE(siparisler().first().faturaId.isEmpty());
    // The first invoice's link did reach the shop. Its state must not be shown for the new
    // invoice, which hasn't been sent.
    EXPECT_EQ(siparisler().first().linkDurum, QString());
}
