/*
 * Sends e-documents the way a user does, by buttons, fields and keys, and compares what the window
 * says with what the server stored. A document is first saved and synced, then opened in its
 * editor, because the server has to know it before it can be sent or changed there. The tests
 * cover a document that changed meanwhile, repeated presses, the transport details of a dispatch
 * note and the sums of a receipt. Results that arise on the server reach the device only by a
 * sync, so several waits run one on each try.
 */
#include "moduller/isyeri.h"

#include "kabuk/sol_menu.h"
#include "moduller/cari/cariler.h"
#include "moduller/ebelge/ekran/esmm_penceresi.h"
#include "moduller/fatura/fatura_servisi.h"

using namespace std::chrono_literals;

namespace {

class EbelgeEkranlari : public Isyeri {
protected:
    EbelgeEkranlari()
    {
        servis.ebelgeSeyri(200ms);
        bekle(carilerSaglayici(cihaz.kap()).ilk()); // nobody is faster than the first list
    }

    // Saves a document of the given kind with one line, 1 x 100 at 20 percent VAT, syncs it and
    // opens it in the editor. It returns once the send button can be pressed. The id it gives back
    // is the key to the document's row, its faults and its request count on the server.
    QString belge(const QString &tur)
    {
        FaturaTaslagi t(tur);
        t.cari = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE unvan = 'Yakamoz Lokantası'")).first();
        t.satirlar << FaturaSatiri("manuel", "Kalem");
        t.satirlar.last().miktar = 1;
        t.satirlar.last().fiyat = 100;
        t.satirlar.last().kdv = 20;
        const QString id = bekle(faturaServisiSaglayici(cihaz.kap()).kaydet(t));
        EXPECT_TRUE(cihaz.esitle());
        rotaAc(kabukta(), "/fatura/belge?tur=" + tur + "&id=" + id);
        EXPECT_TRUE(gorunur("E-Belge Gönder"));
        return id;
    }
    bool gorunur(const QString &dugme)
    {
        // The button is looked up anew on each try, since the page may still be building or may
        // replace it. The null check comes first for the same reason.
        return olunca([&] { return pencere->dugme(dugme) && pencere->dugme(dugme)->isEnabled(); });
    }
    bool okunuyor(const QString &metin) const // as a part of a text
    {
        const auto yazilar = pencere->findChildren<QLabel *>();
        return std::ranges::any_of(yazilar, [&](auto *y) { return y->isVisible() && y->text().contains(metin); });
    }
    bool yaziyor(const QString &metin) // sooner or later
    {
        return olunca([&] { return okunuyor(metin); });
    }
    const QJsonObject giden(const QString &belgeId) // the request that the authority got
    {
        // Gives an empty object unless there is exactly one row, so a document that was sent twice
        // fails the comparisons just like one that wasn't sent.
        const Satirlar s = servis.oku("SELECT icerik FROM servis_ebelgeler WHERE belge_id = ?", {belgeId});
        return s.size() == 1 ? QJsonDocument::fromJson(s[0][0].toString().toUtf8()).object() : QJsonObject();
    }
};

} // namespace

TEST_F(EbelgeEkranlari, anInvoiceGoesAsTheEditorShowsIt)
{
    // The two incoming documents that the service starts with; the tests of the list count them in
    // as well.
    EXPECT_TRUE(olunca([&] { return menuRozetleriSaglayici(cihaz.kap()).deger().value("/edonusum/gelen") == 2; }));

    const QString id = belge("satis_faturasi");
    pencere->bas("E-Belge Gönder");
    ASSERT_TRUE(yaziyor("numaralı fatura entegratöre gönderilsin mi?"));
    // Changed on the server only, so the open editor still shows the old text. The first press
    // must therefore send nothing and bring in the new text, and the second may send it.
    servis.guncelle("belgeler", id, {{"aciklama", "Başka cihazdan"}});
    pencere->bas("Gönder");
    ASSERT_TRUE(yaziyor("Belge bu arada değişti"));
    EXPECT_TRUE(olunca([&] { return static_cast<QLineEdit *>(alan("Açıklama"))->text() == "Başka cihazdan"; }));
    EXPECT_TRUE(giden(id).isEmpty());
    pencere->bas("Gönder");
    ASSERT_TRUE(yaziyor("e-Fatura gönderildi: AKR"));
    EXPECT_EQ(giden(id)["belge"]["aciklama"], "Başka cihazdan");
    // The final state is reached on the server some time after sending, so each try has to sync
    // before it looks.
    EXPECT_TRUE(olunca([&] { return cihaz.esitle() && okunuyor("e-Belge: Başarılı (AKR"); }));
    EXPECT_TRUE(olunca([&] { return !alan("Açıklama")->isEnabled(); })); // what is printed stays what was sent
    EXPECT_FALSE(pencere->dugme("Kaydet"));
    EXPECT_FALSE(pencere->dugme("E-Belge Gönder")->isEnabled());

    EXPECT_TRUE(yaziyor("Tahsil edilmedi (kalan)"));
    servis.guncelle("belgeler", id, {{"iptal", 1}});
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_TRUE(yaziyor("İPTAL EDİLDİ"));
    EXPECT_FALSE(okunuyor("Tahsil edil")); // nothing is owed for it, and nothing was paid
}

// In the editor and in the list, until the answer has come.
TEST_F(EbelgeEkranlari, whoKeepsPressingSendsOnce)
{
    // The first round presses in the editor, the second in the list. Each has a document of its
    // own, so the request counts start at zero.
    for (const bool listede : {false, true}) {
        SCOPED_TRACE(listede);
        const QString id = belge("satis_faturasi");
        if (listede) {
            ac("/fatura/satis");
            // The first row has to be the document that was just saved, because the fault and the
            // counts below go by its id.
            satirda(0, Qt::Key_Home);
            ASSERT_TRUE(gorunur("E-Belge Gönder"));
        }
        // The slow answer keeps the request open long enough for the presses after it to fall into
        // the wait.
        servis.kusurVer("ebelge/gonder/" + id, Kusur::yavas);
        const auto gonder = [&] { return pencere->dugme("E-Belge Gönder"); }; // another one when the page follows
        QTest::mouseDClick(gonder(), Qt::LeftButton);
        QTest::mouseClick(gonder(), Qt::LeftButton);
        ASSERT_TRUE(yaziyor("numaralı fatura entegratöre gönderilsin mi?"));
        // One real press of Return and two repeats, marked as such by the last argument. The focus
        // widget is asked for each time, as the question may close after the first and the repeats
        // then land elsewhere.
        for (const bool basili : {false, true, true}) { // the key is held down
            QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r", basili);
            QCoreApplication::sendEvent(QApplication::focusWidget(), &enter);
        }
        ASSERT_TRUE(olunca([&] { return servis.istekSayisi("ebelge/gonder/" + id) == 1; }));
        // These come while the request is under way. The count is checked again after the answer,
        // which would show a request that they had started.
        QTest::mouseDClick(gonder(), Qt::LeftButton);
        tusla(Qt::Key_F9);
        ASSERT_TRUE(yaziyor("e-Fatura gönderildi: AKR"));
        EXPECT_FALSE(Katman::acikMi(kabukta()));
        EXPECT_TRUE(olunca([&] { return cihaz.esitle() && !gonder()->isEnabled(); }));
        EXPECT_EQ(servis.istekSayisi("ebelge/gonder/" + id), 1);
        // Replaces the notice of this round. Otherwise the next one would find "e-Fatura
        // gönderildi: AKR" at once, without having sent anything.
        bildir(kabukta(), "…");
    }
}

TEST_F(EbelgeEkranlari, aDispatchNoteSaysWhoCarriesIt)
{
    const QString id = belge("satis_irsaliyesi");
    pencere->bas("E-Belge Gönder");
    ASSERT_TRUE(yaziyor("Mal nasıl gidiyor?"));
    doldur("Araç plakası", "35 abi 123");
    doldur("Şoför adı", " Ali ");
    doldur("Şoför soyadı", "Yılmaz");
    // Ten digits, one too few. The form stays open with what was typed, so correcting this one
    // field is enough.
    doldur("Şoför TC kimlik no", "1234567890");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(yaziyor("11 haneli olmalı"));
    doldur("Şoför TC kimlik no", "12345678901");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(yaziyor("e-İrsaliye gönderildi: AKI"));
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    // The whole object is compared, so a missing or an extra key fails too. The plate is put in
    // capitals the Turkish way, abi to ABİ, and the name loses its outer spaces.
    EXPECT_EQ(
        giden(id)["istek"]["sevk"],
        (QJsonObject{
            {"plaka", "35 ABİ 123"}, {"sofor_ad", "Ali"}, {"sofor_soyad", "Yılmaz"}, {"sofor_tckn", "12345678901"}}));
}

TEST_F(EbelgeEkranlari, aReceiptIsWhatItsWindowAddsUp)
{
    // The task ends when the window closes. It is kept until then, and its true result says that
    // the receipt went out.
    auto kapanan = ::formAc(kabukta(), new EsmmPenceresi(cihaz.kap()));
    sectir("Müşteri (cari)", "Yakamoz Lokantası");
    doldur("Hizmet", "Danışmanlık");
    doldur("Brüt ücret", "0,004"); // nothing, in kuruş
    tusla(Qt::Key_F9);
    EXPECT_TRUE(yaziyor("Tutar girin"));
    doldur("Brüt ücret", "1500.50");
    pencere->bas("Hizmet ekle");
    doldur("Hizmet", "Eğitim");
    doldur("Brüt ücret", "499,50");
    sec("KDV", "%10");
    sec("KDV tevkifatı", "5/10");
    // Gross 1500.50 + 499.50 = 2000.00, plus VAT of 300.10 (20 percent) and 49.95 (10 percent),
    // less 20 percent income tax of 400.00, less half of the VAT, 175.025 rounded to 175.03,
    // leaves 1775.02. The 5/10 thus holds for both lines, though the 10 percent holds for the
    // second alone.
    EXPECT_TRUE(pencere->yaziyor("1.775,02 ₺"));
    tusla(Qt::Key_F9);
    ASSERT_TRUE(yaziyor("tahsil edilecek serbest meslek makbuzu gönderilsin mi?"));
    pencere->bas("Gönder");
    ASSERT_TRUE(yaziyor("e-SMM gönderildi: AKS"));
    EXPECT_TRUE(bekle(std::move(kapanan)));
    const Satirlar makbuzlar = servis.oku("SELECT tutar FROM servis_ebelgeler WHERE tur = 'esmm'");
    ASSERT_EQ(makbuzlar.size(), 1);
    EXPECT_TRUE(cihaz.esitle());
    // The debt in the customer's account has to equal the amount kept with the receipt, or the
    // books and the document would differ.
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT borc FROM cari_hareketleri WHERE kaynak_tur = 'esmm'"))[0][0],
              makbuzlar[0][0]);
}
