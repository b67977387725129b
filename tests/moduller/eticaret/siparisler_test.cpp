/*
 * Follows orders of the web shop from the list through their steps to the invoice, including lost
 * answers, two devices and work without a network. The fixture places orders directly at the
 * service, handles list and order through the window and compares the offered steps with those
 * expected. Results are read from the service, from the device's database or from both. An order
 * reaches the device as a received order by sync, and the invoice is made from that document, so
 * tests that invoice without the screen have to sync first. Faults set on a path meet the next
 * requests to it.
 */
#include "moduller/eticaret/web_siparisi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/isyeri.h"
#include "ortak/bilesenler/satir_alani.h"
#include "ortak/json_listesi.h"

using namespace std::chrono_literals;

namespace {
class WebSiparisleri : public Isyeri {
protected:
    // Looks up three articles that exist, as siparis names one in each of its lines.
    explicit WebSiparisleri(const QString &kullanici = DenemeServisi::ana) : Isyeri(kullanici)
    {
        servis.ebelgeSeyri(200ms);
        for (const Satir &s :
             servis.oku("SELECT kod FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY kod LIMIT 3"))
            kodlar << s.metin("kod");
    }

    // Of Selin Kara, with three lines unless others are given.
    QString siparis(const QJsonObject &ek = {})
    {
        QJsonObject s{{"musteri", "Selin Kara"},
                      {"telefon", "0539 000 20 46"},
                      {"adres", "Lale Sk. No: 14"},
                      {"ilce", "Üsküdar"},
                      {"il", "İstanbul"},
                      {"odeme", "havale"},
                      {"satirlar", QJsonArray{QJsonObject{{"kod", kodlar[0]}, {"miktar", 3}, {"fiyat", "33.33"}},
                                              QJsonObject{{"kod", kodlar[1]}, {"miktar", "0.75"}, {"fiyat", "149.90"}},
                                              QJsonObject{{"kod", kodlar[2]}, {"miktar", 7}, {"fiyat", "19.99"}}}}};
        // A given key replaces the whole value: handing over "satirlar" would drop all three
        // lines, not add to them.
        for (auto e = ek.begin(); e != ek.end(); ++e)
            s[e.key()] = e.value();
        return servis.webSiparisiVer(s);
    }
    // Finds what was made from the order by following its lines. DISTINCT is needed because one
    // document has several lines. The kind of document isn't checked, so a delivery note would
    // count as well.
    int faturalar(const QString &siparisBelgesi)
    {
        return servis
            .oku("SELECT COUNT(DISTINCT s.belge_id) FROM belge_satirlari s JOIN belge_satirlari k"
                 " ON k.id = s.kaynak_satir_id WHERE s.silindi = 0 AND k.belge_id = ?",
                 {siparisBelgesi})[0][0]
            .toInt();
    }
    QJsonObject sunucuda(const QString &id) { return servis.baskaCihaz("GET", "eticaret/siparis/" + id); }
    QStringList gecmis(const QString &id) // the states that it went through
    {
        // Read from the service, so a step that was recorded twice shows up twice.
        QStringList sonuc;
        for (const QJsonObject &adim : nesneler(sunucuda(id)["gecmis"]))
            sonuc << alanMetni(adim, "durum");
        return sonuc;
    }

    void listeAc()
    {
        rotaAc(kabukta(), "/eticaret/siparisler", "Siparişler");
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Tümü"); }));
    }
    QStringList listede() const // whom the rows in view name, from the top
    {
        // The map sorts by the vertical position, as the order in which findChildren gives the
        // rows says nothing about where they are on the screen.
        QMap<int, QString> sonuc;
        for (const auto *liste : pencere->findChildren<SatirAlani *>())
            for (const auto *satir : liste->findChildren<QAbstractButton *>())
                if (satir->isVisible())
                    sonuc[satir->y()] = musterisi(satir);
        return sonuc.values();
    }
    // Null as long as no visible row names the customer, which is why the callers wait for it
    // first.
    QAbstractButton *satiri(const QString &musteri) const
    {
        for (const auto *liste : pencere->findChildren<SatirAlani *>())
            for (auto *satir : liste->findChildren<QAbstractButton *>())
                if (satir->isVisible() && musterisi(satir) == musteri)
                    return satir;
        return nullptr;
    }
    // The accessible name is a list separated by ", " with the customer in second place. A test
    // customer whose name contains that separator would be cut off.
    static QString musterisi(const QAbstractButton *satir) { return satir->accessibleName().section(", ", 1, 1); }
    void siparisAc(const QString &musteri = "Selin Kara")
    {
        // The row may still be on its way, and after the click so is the order; both are awaited,
        // so the caller can go straight on.
        ASSERT_TRUE(olunca([&] { return satiri(musteri); }));
        QTest::mouseClick(satiri(musteri), Qt::LeftButton);
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Müşteri ve teslimat"); }));
    }
    void listeyiAcVeSiparisAc()
    {
        listeAc();
        siparisAc();
    }
    bool yaziyor(const QString &metin) // sooner or later
    {
        return olunca([&] { return okunuyor(metin); });
    }
    bool okunuyor(const QString &metin) const // as a part of a text
    {
        // Searches the visible labels for a part of their text, without waiting; yaziyor above is
        // the same with patience.
        return std::ranges::any_of(pencere->findChildren<QLabel *>(),
                                   [&](auto *y) { return y->isVisible() && y->text().contains(metin); });
    }
    bool basilabilir(const QString &dugme)
    {
        // Looks the button up anew at each try, because the page may replace it while the test
        // waits.
        return olunca([&] { return pencere->dugme(dugme) && pencere->dugme(dugme)->isEnabled(); });
    }
    // Unlike pencere->bas this waits until the button can be pressed, so it suits a step that
    // follows a running request.
    void bas(const QString &dugme)
    {
        ASSERT_TRUE(basilabilir(dugme)) << dugme.toStdString();
        pencere->bas(dugme);
    }
    QStringList adimlar() const // that the open order offers
    {
        // The result is in the order of the names below, not of the screen, so expected lists have
        // to be written in that order. Disabled buttons count too, as long as they are visible.
        QStringList sonuc;
        for (const char *ad :
             {"İptal Et", "Fatura Kes", "Ödeme Alındı", "Hazırlanıyor", "Kargoya Ver", "Teslim Edildi"})
            for (auto *d : pencere->findChildren<QPushButton *>())
                if (d->isVisible() && d->accessibleName() == ad)
                    sonuc << ad;
        return sonuc;
    }
    bool sunar(const QStringList &beklenen)
    {
        const bool oldu = olunca([&] { return adimlar() == beklenen; });
        // Compares once more after the wait, so that a failure prints both lists instead of just
        // "false".
        EXPECT_EQ(adimlar(), beklenen);
        return oldu;
    }

    QStringList kodlar;
};

struct BakanWebSiparisleri : WebSiparisleri {
    BakanWebSiparisleri() : WebSiparisleri(DenemeServisi::izleyen) {}
};
} // namespace

// ---------------------------------------------------------------- a day
TEST_F(WebSiparisleri, anOrderIsPaidSentDeliveredAndInvoicedToTheKurus)
{
    const QString id = siparis({{"kupon_kod", "EYLUL10"}, {"indirim", "33.37"}, {"kargo", "79.90"}});
    // 99.99 + 112.43 (0.75 x 149.90) + 139.93 = 352.35, less 33.37, and 79.90 for shipping
    const QString toplam = "398,88 TL";
    listeyiAcVeSiparisAc();
    // The amounts are shown one by one, so an error in a part can't hide in a correct total.
    for (const QString &metin : {"Ara toplam", "352,35 TL", "İndirim (EYLUL10)", "Kargo", "79,90 TL",
                                 "Toplam (KDV dahil)", "Lale Sk. No: 14\nÜsküdar / İstanbul", "Bireysel"})
        EXPECT_TRUE(pencere->yaziyor(metin)) << metin.toStdString();
    EXPECT_TRUE(okunuyor("33,37 TL"));
    EXPECT_TRUE(pencere->yaziyor(toplam));

    // Not paid yet: payment can be recorded, but it isn't a condition for preparing, sending or
    // invoicing.
    sunar({"İptal Et", "Fatura Kes", "Ödeme Alındı", "Hazırlanıyor", "Kargoya Ver"});
    bas("Ödeme Alındı");
    ASSERT_TRUE(yaziyor("Ödeme alındı olarak işaretlendi."));
    sunar({"İptal Et", "Fatura Kes", "Hazırlanıyor", "Kargoya Ver"});
    bas("Hazırlanıyor");
    ASSERT_TRUE(yaziyor("Sipariş hazırlanıyor."));
    bas("Kargoya Ver");
    ASSERT_TRUE(yaziyor("Müşteri sipariş sayfasında kargo bilgisini görür."));
    doldur("Kargo firması", " Rüzgâr Kargo ");
    doldur("Takip numarası", "RK 4711");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(yaziyor("Sipariş kargoya verildi olarak işaretlendi."));
    // The carrier was typed with spaces around it. Had they been stored, there would be two before
    // the number.
    EXPECT_TRUE(yaziyor("Rüzgâr Kargo RK 4711"));
    sunar({"İptal Et", "Fatura Kes", "Teslim Edildi"});
    bas("Teslim Edildi");
    ASSERT_TRUE(yaziyor("Teslim edildi olarak işaretlendi."));
    // A delivered order can no longer be cancelled; the invoice is all that is left to do.
    sunar({"Fatura Kes"});

    // The received order has come by sync, and becomes the invoice.
    bas("Fatura Kes");
    ASSERT_TRUE(yaziyor("Belge Bilgileri"));
    EXPECT_FALSE(Katman::acikMi(kabukta()));
    // The editor has worked the total out from the received order and has to arrive at the amount
    // the customer saw, discount and shipping included.
    EXPECT_TRUE(yaziyor("398,88 ₺"));
    tusla(Qt::Key_F9);
    ASSERT_TRUE(basilabilir("E-Belge Gönder"));
    // Read on the device: the invoice is made here, whether it has been sent or not.
    const Satir fatura =
        bekle(cihaz.vt().oku("SELECT * FROM belgeler WHERE tur = 'satis_faturasi' AND silindi = 0"))[0];
    EXPECT_EQ(fatura.metin("genel_toplam"), "398.88");
    EXPECT_EQ(alanMetni(sunucuda(id), "toplam"), "398.88");
    // Amounts are stored as text. Each is turned into whole kurus before they are added up, so no
    // rounding error of the floating point can creep in: 398.88 has to give exactly 39888.
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT SUM(CAST(ROUND(CAST(borc AS REAL) * 100) AS INTEGER)) FROM cari_hareketleri"
                                   " WHERE cari_id = ? AND silindi = 0",
                                   {fatura["cari_id"]}))[0][0]
                  .toInt(),
              39888);

    // Before it is sent, the order leads to it.
    rotaAc(kabukta(), "/eticaret/siparisler", "Siparişler");
    siparisAc();
    bas("Fatura Kes");
    // A second press makes no second invoice but names the one that exists.
    EXPECT_TRUE(yaziyor(QString("Bu siparişin %1 numaralı faturası kesilmiş.").arg(fatura.metin("belge_no"))));
    tusla(Qt::Key_Escape);
    rotaAc(kabukta(), "/fatura/belge?tur=satis_faturasi&id=" + fatura.metin("id"));
    bas("E-Belge Gönder");
    ASSERT_TRUE(yaziyor("numaralı fatura entegratöre gönderilsin mi?"));
    bas("Gönder");
    ASSERT_TRUE(yaziyor("e-Arşiv gönderildi: AKR"));
    rotaAc(kabukta(), "/eticaret/siparisler", "Siparişler");
    siparisAc();
    // With the e-document sent, nothing about the order can be changed from here.
    sunar({});
    EXPECT_TRUE(alanMetni(sunucuda(id), "ebelge_no").startsWith("AKR"));
    // The second "yeni" is the payment: it is recorded in the history without moving the order to
    // another state.
    EXPECT_EQ(gecmis(id), QStringList({"yeni", "yeni", "hazirlaniyor", "kargoda", "teslim"}));
    EXPECT_TRUE(cihaz.esitle());
    // After a sync, device and service have to hold the same records.
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

TEST_F(WebSiparisleri, aCancelledOrderGivesItsGoodsBackAndCannotBeInvoiced)
{
    const QString id = siparis();
    listeyiAcVeSiparisAc();
    // Without the clock no regular sync can bring the change, so the wait below succeeds only if
    // cancelling fetches it by itself.
    cihaz.motor().durdur(); // only its clock: the order is heard of at once
    bas("İptal Et");
    ASSERT_TRUE(yaziyor(" iptal edilsin mi? Faturalanmamış ürünler Alınan Sipariş'ten düşer"));
    // Answers the question, whose button has the same name as the one that brought it up.
    pencere->bas("İptal Et");
    ASSERT_TRUE(yaziyor("Sipariş iptal edildi."));
    sunar({});
    const QString belgeId = alanMetni(sunucuda(id), "belge_id");
    // The lines of the received order stay but are cancelled in full, all three of them.
    EXPECT_TRUE(olunca([&] {
        return bekle(cihaz.vt().oku("SELECT 1 FROM belge_satirlari WHERE belge_id = ? AND iptal_miktar = miktar",
                                    {belgeId}))
                   .size() == 3;
    }));
}

// ---------------------------------------------------------------- bad lines
// However the answer gets lost, the order takes the step once, and the user sees where it stands.
TEST_F(WebSiparisleri, aStepWithoutAnAnswerIsTakenOnce)
{
    // Already paid, so "Ödeme Alındı" is missing from the steps below.
    const QString id = siparis({{"odendi", true}});
    listeyiAcVeSiparisAc();
    const QString yol = "eticaret/siparis/" + id + "/durum";
    const QString yanitYok = "Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin.";

    // The request doesn't get through, so the order stays where it was and the step is still
    // offered.
    servis.kusurVer(yol, Kusur::ulasmaz);
    bas("Hazırlanıyor");
    ASSERT_TRUE(yaziyor(yanitYok));
    sunar({"İptal Et", "Fatura Kes", "Hazırlanıyor", "Kargoya Ver"});
    // This time the step is taken and only its answer is replaced by an error. The program has to
    // find that out instead of reporting a failure.
    servis.kusurVer(yol, Kusur::gecitHatasi);
    // Kept in a variable because both clicks have to hit the same button, even if the page is
    // about to remove it.
    QAbstractButton *hazirla = pencere->dugme("Hazırlanıyor");
    QTest::mouseClick(hazirla, Qt::LeftButton);
    QTest::mouseClick(hazirla, Qt::LeftButton);    // once more, before it has gone from under the mouse
    ASSERT_TRUE(yaziyor("Sipariş hazırlanıyor.")); // it was
    sunar({"İptal Et", "Fatura Kes", "Kargoya Ver"});

    bas("Kargoya Ver");
    doldur("Kargo firması", "Rüzgâr Kargo");
    doldur("Takip numarası", "RK1");
    servis.kusurVer(yol, Kusur::eskiYanit); // that of the step before
    tusla(Qt::Key_F9);
    // The old answer still says "hazirlaniyor". It is a success as such, but not for this step, so
    // the program has to compare the state and not just the outcome.
    ASSERT_TRUE(yaziyor("Siparişin bu adımı kaydedilmedi; yeniden deneyin."));

    // The network goes while the carrier is entered.
    servis.kusurVer(yol, Kusur::yanitsizKapat);
    // Also blocks looking up the order, so that the program can't learn whether the step was
    // taken.
    servis.kusurVer("eticaret/siparis/" + id, Kusur::ulasmaz, 1000);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(basilabilir("Tekrar dene")); // nobody knows how it stands
    servis.kusurlariSil();
    // As long as the state is unknown no step is offered, as any of them could be the wrong one.
    sunar({});
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Takip numarası"))->text(), "RK1");
    tusla(Qt::Key_F9); // looks first
    ASSERT_TRUE(yaziyor("Sipariş kargoya verildi olarak işaretlendi."));
    sunar({"İptal Et", "Fatura Kes", "Teslim Edildi"});
    // One request for each of the four faults above. The last key press found the order already
    // sent and didn't send the step again.
    EXPECT_EQ(servis.istekSayisi(yol), 4);
    EXPECT_EQ(gecmis(id), QStringList({"yeni", "hazirlaniyor", "kargoda"}));

    // The order is closed while the answer is on its way: the list shows what came of it.
    servis.kusurVer(yol, Kusur::yavas);
    bas("Teslim Edildi");
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return satiri("Selin Kara")->accessibleName().endsWith("Teslim edildi"); }));
}

TEST_F(WebSiparisleri, whatOthersDidMeanwhileIsSeenAndNotUndone)
{
    const QString id = siparis({{"odendi", true}});
    const QString yol = "eticaret/siparis/" + id + "/durum";
    listeyiAcVeSiparisAc();
    // The page here still shows the order as it was, with "Kargoya Ver" on offer.
    servis.baskaCihaz("POST", yol, {{"durum", "kargoda"}, {"kargo_firma", "Rüzgâr"}, {"takip_no", "1"}});
    bas("Kargoya Ver");
    doldur("Takip numarası", "2");
    tusla(Qt::Key_F9);
    // The step is refused, although both devices wanted the same one: going through with it would
    // replace the other carrier and number.
    ASSERT_TRUE(yaziyor("sipariş bu arada şu duruma geçmiş: Kargoda"));
    tusla(Qt::Key_Escape);
    // The number that was typed is lost with the form, so closing asks first.
    bas("Kaydetmeden kapat");
    EXPECT_TRUE(pencere->yaziyor("Rüzgâr 1"));

    servis.baskaCihaz("POST", yol, {{"durum", "iptal"}});
    // The page doesn't know of the cancellation yet. Invoicing looks at the current state of the
    // received order before it opens the editor.
    bas("Fatura Kes");
    ASSERT_TRUE(yaziyor("Alınan sipariş kapatılmış veya iptal edilmiş; faturası kesilemez."));
    bas("Teslim Edildi");
    ASSERT_TRUE(yaziyor("sipariş bu arada şu duruma geçmiş: İptal edildi"));
    sunar({});
}

TEST_F(WebSiparisleri, anInvoiceWaitsForTheReceivedOrder)
{
    // Gives the service an earlier answer to repeat; the order is placed after it.
    EXPECT_TRUE(cihaz.esitle());
    siparis();
    listeyiAcVeSiparisAc();
    servis.kusurVer("senkron/al", Kusur::eskiYanit); // as it was before the order
    bas("Fatura Kes");
    ASSERT_TRUE(yaziyor("Alınan sipariş henüz bu cihaza ulaşmadı. Birkaç saniye sonra yeniden deneyin."));
    // Without a service the reason is another one, and so is the message: waiting won't help, a
    // connection will.
    servis.dur();
    bas("Fatura Kes");
    ASSERT_TRUE(yaziyor("Siparişin son hali alınamadı. Fatura kesmek için internet bağlantısı gerekli."));
    // The same press works once the service is back, so neither failure has left the page stuck.
    servis.basla();
    bas("Fatura Kes");
    EXPECT_TRUE(yaziyor("Belge Bilgileri"));
}

// This device has the editor open, and doesn't know yet what the other one has done.
TEST_F(WebSiparisleri, anOrderThatTwoInvoiceOrOneGivesUpIsInvoicedOnceAtMost)
{
    Cihaz baska(servis.adres());
    baska.girisYap();
    // First the other device invoices the order, then in the second pass it is cancelled there.
    for (const bool iptal : {false, true}) {
        SCOPED_TRACE(iptal);
        const QString musteri = iptal ? "Kaan Bozok" : "Selin Kara";
        const QString id = siparis({{"musteri", musteri}, {"telefon", iptal ? "0536" : "0539"}});
        rotaAc(kabukta(), "/eticaret/siparisler", "Siparişler");
        ASSERT_TRUE(basilabilir("Yenile"));
        // In the second pass the list is already open and doesn't contain the new order yet.
        pencere->bas("Yenile");
        siparisAc(musteri);
        bas("Fatura Kes");
        ASSERT_TRUE(yaziyor("Belge Bilgileri"));
        if (iptal) {
            servis.baskaCihaz("POST", "eticaret/siparis/" + id + "/durum", {{"durum", "iptal"}});
        } else {
            // The other device has to receive the order before it can make an invoice of it, and
            // to send the invoice before this one does.
            EXPECT_TRUE(baska.esitle());
            auto &faturaServisi = faturaServisiSaglayici(baska.kap());
            bekle(faturaServisi.kaydet(
                bekle(faturaServisi.donusumTaslagi(alanMetni(sunucuda(id), "belge_id"), "satis_faturasi"))));
            EXPECT_TRUE(baska.esitle());
        }
        const auto burada = [&] {
            return bekle(cihaz.vt().oku("SELECT COUNT(*) FROM belgeler WHERE tur = 'satis_faturasi'"))[0][0].toInt();
        };
        // The invoice of the first pass is still there, so the wait below is for one more, not for
        // the first one.
        const int once = burada();
        tusla(Qt::Key_F9);
        ASSERT_TRUE(olunca([&] { return burada() > once; }));
        // This device sends first and meets the decision of the service, the other one follows,
        // and the last round brings back what holds in the end.
        for (Cihaz *c : {&cihaz, &baska, &cihaz})
            EXPECT_TRUE(c->esitle());
        EXPECT_EQ(faturalar(alanMetni(sunucuda(id), "belge_id")), iptal ? 0 : 1);
        // Who came second reads it: the invoice of the other one holds, or this one has been refused.
        EXPECT_EQ(cihaz.motor().durum.deger().hatali, int(iptal));
        EXPECT_TRUE(iptal ||
                    yaziyor("Başka bir cihazda da yapılmış, oradaki kayıtlar geçerli: Satış Faturası kesildi"));
    }
}

// One device invoices the order, takes the invoice back and invoices again, all without a network; the other one has
// invoiced it meanwhile.
TEST_F(WebSiparisleri, anOrderInvoicedAnewWithoutANetworkStillGetsOneInvoice)
{
    Cihaz baska(servis.adres());
    baska.girisYap();
    const QString belgeId = alanMetni(sunucuda(siparis()), "belge_id");
    // Both devices need the order before one of them loses its network.
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_TRUE(baska.esitle());
    const auto faturala = [&](Cihaz &c) {
        auto &f = faturaServisiSaglayici(c.kap());
        return bekle(f.kaydet(bekle(f.donusumTaslagi(belgeId, "satis_faturasi"))));
    };
    // Nobody listens at this port, so everything that follows stays on the device until the
    // address is put back.
    cihaz.api().adres = "http://127.0.0.1:1";
    // Makes an invoice and takes it back; the next line makes a second one from the same order,
    // still unknown to the service.
    bekle(faturaServisiSaglayici(cihaz.kap()).sil(faturala(cihaz)));
    faturala(cihaz);
    faturala(baska);
    // The other device is heard first, so its invoice is the one that holds.
    EXPECT_TRUE(baska.esitle());
    cihaz.api().adres = servis.adres();
    for (Cihaz *c : {&cihaz, &baska, &cihaz})
        EXPECT_TRUE(c->esitle());
    EXPECT_EQ(faturalar(belgeId), 1);
    // What this device did in vain waits for its user, who gives it up.
    const Satirlar reddedilenler = bekle(cihaz.vt().oku("SELECT sira FROM giden_kutusu WHERE durum = 'hata'"));
    EXPECT_EQ(reddedilenler.size(), 2);
    // Giving up an entry also undoes what it did on the device. Otherwise the comparison below
    // would find records that the service doesn't have.
    for (const Satir &r : reddedilenler)
        bekle(cihaz.motor().vazgec(r.sayi("sira")));
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

// "Make it out to my company": nobody shall take the order for one without an invoice.
TEST_F(WebSiparisleri, theInvoiceOfAnOrderIsKnownWhateverAccountAndWayItWent)
{
    auto &faturalar = faturaServisiSaglayici(cihaz.kap());
    // An empty row for the account leaves the one of the order in place.
    const auto donustur = [&](const QString &kaynak, const QString &tur, const Satir &cari = {}) {
        FaturaTaslagi t = bekle(faturalar.donusumTaslagi(kaynak, tur));
        if (!cari.bos())
            t.cari = cari;
        return bekle(faturalar.kaydet(t));
    };
    const QString sirket = servis.ekle("cariler", {{"kod", "SIRKET"}, {"unvan", "Kara Ltd. Şti."}});
    const QString baskaCariye =
        alanMetni(sunucuda(siparis({{"musteri", "Kaan Bozok"}, {"telefon", "0536"}})), "belge_id");
    // The second order is invoiced by way of a delivery note. The invoice then refers to the lines
    // of the note, two steps away from the order.
    const QString irsaliyeyle = alanMetni(sunucuda(siparis()), "belge_id");
    ASSERT_TRUE(cihaz.esitle());
    // The first one goes straight to an invoice, but for another account than that of the order,
    // so a search by customer would miss it.
    const QString ilk = donustur(baskaCariye, "satis_faturasi", *bekle(cihaz.vt().satirOku("cariler", sirket)));
    const QString ikinci = donustur(donustur(irsaliyeyle, "satis_irsaliyesi"), "satis_faturasi");
    for (const auto &[siparis, fatura] : {std::pair(baskaCariye, ilk), {irsaliyeyle, ikinci}}) {
        const QString no = bekle(cihaz.vt().satirOku("belgeler", fatura))->metin("belge_no");
        try {
            // Has to throw for both orders and name their invoice; getting past this line means
            // that a second one could be made.
            bekle(faturalanacakSiparis(cihaz.kap(), siparis));
            ADD_FAILURE() << no.toStdString();
        } catch (const KuralHatasi &h) {
            EXPECT_TRUE(h.mesaj.startsWith("Bu siparişin " + no + " numaralı faturası kesilmiş."))
                << h.mesaj.toStdString();
        }
    }
}

// The service would refuse the invoice if it heard of the end of the order first.
TEST_F(WebSiparisleri, anInvoiceThatWasNotSentYetOutlivesItsOrder)
{
    const QString id = siparis();
    listeyiAcVeSiparisAc();
    bas("Fatura Kes");
    ASSERT_TRUE(yaziyor("Belge Bilgileri"));
    // Only sending fails: the invoice is saved on the device but stays in its queue.
    servis.kusurVer("senkron/gonder", Kusur::ulasmaz, 1000);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] {
        return !bekle(cihaz.vt().oku("SELECT 1 FROM belgeler WHERE tur = 'satis_faturasi' AND silindi = 0")).isEmpty();
    }));
    rotaAc(kabukta(), "/eticaret/siparisler", "Siparişler");
    siparisAc();
    // Runs through the same question twice. In the first pass the queue can't be sent and the
    // order is left alone; then the faults are removed and the second pass succeeds.
    for (const QString &sonuc :
         {"Bu cihazdaki kayıtlar gönderilemediği için sipariş iptal edilmedi.", "Sipariş iptal edildi."}) {
        bas("İptal Et");
        ASSERT_TRUE(yaziyor(" iptal edilsin mi?"));
        EXPECT_TRUE(yaziyor(" geçerli kalır: ürünler stoka dönmez, müşterinin borcu silinmez."));
        pencere->bas("İptal Et");
        ASSERT_TRUE(yaziyor(sonuc));
        servis.kusurlariSil();
    }
    // The refused attempt has left no trace at the service.
    EXPECT_EQ(gecmis(id), QStringList({"yeni", "iptal"}));
    EXPECT_TRUE(cihaz.esitle());
    // Nothing was refused, so the invoice has arrived before the cancellation.
    EXPECT_EQ(cihaz.motor().durum.deger().hatali, 0);
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

// ---------------------------------------------------------------- the list
TEST_F(WebSiparisleri, whatIsListedBelongsToTheFilterAndTheSearch)
{
    listeAc();
    EXPECT_TRUE(yaziyor("Henüz e-ticaret siparişi yok"));
    siparis({{"musteri", "<b>Ali</b> & Oğlu"}});
    siparis({{"musteri", "Işıl Tan"}, {"odendi", true}, {"telefon", "(0537) 111 22 33"}});
    // Placed and cancelled in one go: the inner call gives the id for the path.
    servis.baskaCihaz("POST", "eticaret/siparis/" + siparis({{"musteri", "Derya Er"}}) + "/durum",
                      {{"durum", "iptal"}});
    bas("Yenile");
    // The latest order comes first.
    ASSERT_TRUE(olunca([&] { return listede() == QStringList({"Derya Er", "Işıl Tan", "<b>Ali</b> & Oğlu"}); }));
    // Two are new, as the third has been cancelled; of these two one is paid, which leaves one
    // waiting for its payment.
    EXPECT_TRUE(pencere->dugme("Yeni (2)"));
    EXPECT_TRUE(pencere->dugme("Ödeme bekleyen (1)"));
    EXPECT_TRUE(pencere->yaziyor("Siparişler (3)"));

    // The answer to the first chip comes after that to the second.
    servis.kusurVer("eticaret/siparis", Kusur::bekletir);
    pencere->bas("İptal");
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    pencere->bas("Ödeme bekleyen (1)");
    ASSERT_TRUE(olunca([&] { return listede() == QStringList({"<b>Ali</b> & Oğlu"}); }));
    // Lets the held answer through. It belongs to a filter that is no longer chosen and must not
    // replace the rows of the current one.
    cihaz.yanitlariAl(servis);
    EXPECT_EQ(listede(), QStringList({"<b>Ali</b> & Oğlu"}));
    siparisAc("<b>Ali</b> & Oğlu");
    EXPECT_TRUE(pencere->yaziyor("<b>Ali</b> & Oğlu"));
    const int sorulan = servis.istekSayisi("eticaret/siparis");
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi("eticaret/siparis") > sorulan; })); // it may have changed

    servis.kusurVer("eticaret/siparis", Kusur::ulasmaz, 1000);
    pencere->bas("Kargoda");
    EXPECT_TRUE(yaziyor("İnternet bağlantısı gerekli"));
    servis.kusurlariSil();
    // Rows of the filter before would look like the result of this one, so none are left after a
    // failure.
    EXPECT_EQ(listede(), QStringList());
    bas("Tekrar dene");
    EXPECT_TRUE(yaziyor("Bu filtrede sipariş yok"));
    pencere->bas("Tümü");
    for (const auto &[aranan, bulunan] :
         {std::pair("5371112", "Işıl Tan"), {"& oğlu", "<b>Ali</b> & Oğlu"}, {"IŞIL", "Işıl Tan"}}) {
        ara(QString());
        for (auto *kutu : pencere->findChildren<AramaKutusu *>())
            if (kutu->isVisible())
                kutu->selectAll();
        yazdir(aranan);
        EXPECT_TRUE(olunca([&] { return listede() == QStringList(bulunan); })) << aranan;
    }
    tusla(Qt::Key_Down); // from the search on to the orders
    tusla(Qt::Key_Return);
    EXPECT_TRUE(yaziyor("(0537) 111 22 33"));
}

TEST_F(WebSiparisleri, aLinkInTheNoteLeavesTheAmountsInView)
{
    // 240 characters and more without a space, where a line could not be broken between words.
    siparis({{"not", "https://harita.example/" + QString("x1y2").repeated(60)}});
    listeyiAcVeSiparisAc();
    const auto yazilar = pencere->findChildren<QLabel *>();
    const auto toplam = std::ranges::find(yazilar, QString("352,35 TL"), &QLabel::text);
    ASSERT_NE(toplam, yazilar.end());
    // The whole label has to be visible. If the note made the page wider than the window, part of
    // the amount would be cut off.
    EXPECT_TRUE(olunca([&] { return (*toplam)->visibleRegion().boundingRect() == (*toplam)->rect(); }));
}

TEST_F(WebSiparisleri, aDoubleClickOpensAnOrderOnce)
{
    const QString id = siparis();
    listeAc();
    ASSERT_TRUE(olunca([&] { return satiri("Selin Kara"); }));
    // The slow answer leaves time for the other clicks, while the order isn't open yet.
    servis.kusurVer("eticaret/siparis/" + id, Kusur::yavas);
    for (int i = 0; i < 3; ++i)
        QTest::mouseClick(satiri("Selin Kara"), Qt::LeftButton);
    ASSERT_TRUE(yaziyor("Müşteri ve teslimat"));
    EXPECT_EQ(servis.istekSayisi("eticaret/siparis/" + id), 1);
    // One key press has to be enough; a second layer opened by a further click would still be
    // there.
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
}

TEST_F(BakanWebSiparisleri, whoMayOnlyLookIsOfferedNoStep)
{
    // The dealer's discount is the whole of the discount, so it is listed under its own name and
    // not a second time as an ordinary one.
    siparis({{"bayi_indirim", "20"}, {"indirim", "20"}, {"odeme", "kapida"}, {"ek_ucret", "15"}});
    listeyiAcVeSiparisAc();
    sunar({});
    EXPECT_TRUE(pencere->yaziyor("Bayi indirimi"));
    EXPECT_TRUE(pencere->yaziyor("Kapıda ödeme bedeli"));
    EXPECT_FALSE(okunuyor("İndirim ("));
    // 352.35 less 20 and plus 15 for paying at the door. Taking the discount off twice would give
    // 327.35.
    EXPECT_TRUE(pencere->yaziyor("347,35 TL"));
}
