/*
 * Works the register screens by button, key and typed text against the test service, whose
 * register can be made to fall silent. sat() starts a sale that the tests do not wait for; they
 * operate the dialog meanwhile, and sonuc is filled once the dialog has ended. Each sale must
 * therefore be brought to its end before the next one, as both use the same istek and sonuc. A
 * register has to be set up before the first sale, either through the screens or by
 * yazarKasaKur(). Sales that stayed open are then settled on the list of receipts.
 */
#include "moduller/isyeri.h"

#include "moduller/yazar_kasa/ekran/yazar_kasada_bekle.h"
#include "moduller/yazar_kasa/yazar_kasa_satisi.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "yazar_kasa_denemesi.h"

using namespace std::chrono_literals;

namespace {

class YazarKasaEkranlari : public Isyeri {
protected:
    explicit YazarKasaEkranlari(const QString &kullanici = DenemeServisi::ana) : Isyeri(kullanici)
    {
        // Shortens the polling to milliseconds before any sale begins; otherwise each wait for the
        // register would take as long as at a real counter.
        aceleEt();
        servis.yazarKasaAyarla(1ms);
    }

    // Sells the basket, as the screen of the counter does.
    Gorev<> sat(QJsonObject cihazi)
    {
        // Emptied first, so that has_value() speaks of this sale and not of the one before.
        sonuc.reset();
        istek = satisIstegi(cihaz, cihazi);
        // The caller drops the task and goes on while this waits. The request is a member and the
        // register a parameter by value, so both are still there when the coroutine resumes.
        sonuc = co_await yazarKasadaBekle(kabukta(), cihaz.kap(), istek, cihazi);
    }
    bool yazar(const QString &metin)
    {
        return olunca([&] { return pencere->yaziyor(metin); });
    }
    bool basilir(const QString &dugme)
    {
        // The button is looked up twice because it may not exist yet, and the dialog changes its
        // buttons as the sale goes on.
        const bool var = olunca([&] { return pencere->dugme(dugme) && pencere->dugme(dugme)->isEnabled(); });
        QCoreApplication::processEvents(); // nobody presses a button before it has its place
        return var;
    }

    // Returns void because ASSERT_TRUE needs that. A failed assertion leaves only this function,
    // and the test goes on after it.
    void kapat(YazarKasaSonucu::Son son)
    {
        pencere->bas("Kapat");
        ASSERT_TRUE(olunca([&] { return sonuc.has_value(); }));
        EXPECT_EQ(sonuc->son, son);
        EXPECT_FALSE(Katman::acikMi(kabukta()));
    }

    QJsonObject istek;
    std::optional<YazarKasaSonucu> sonuc;
};

// The same screens for a user who may look but not settle.
class YazarKasayaBakan : public YazarKasaEkranlari {
protected:
    YazarKasayaBakan() : YazarKasaEkranlari(DenemeServisi::izleyen) {}
};

} // namespace

TEST_F(YazarKasaEkranlari, aRegisterIsSetUpAndSellsAndWhatStayedOpenIsSettled)
{
    rotaAc(kabukta(), "/yazar-kasa/cihazlar", "Yazar Kasa Cihazları");
    ASSERT_TRUE(yazar("Yazar kasa yok"));
    EXPECT_TRUE(yazar("Cihazı ekleyin, sonra \"Bağlantıyı Test Et\" ile KDV kısımlarını okutun. Hazırlanan markalar: "
                      "Pusula ÖKC, Mercan Yazar Kasa."));
    pencere->bas("Yeni Cihaz");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(yazar("Cihaz adı yazın."));
    doldur("Cihaz adı", "Kasa 1");
    const QString pos = bekle(cihaz.vt().oku("SELECT tanim FROM banka_poslari WHERE silindi = 0"))[0].metin("tanim");
    sec("Kart ödemeleri hangi POS'a yazılsın", pos);
    // The answer is lost, so the form cannot know whether the register was saved. Pressing F9
    // again must end with one row in the list, not two.
    servis.kusurVer("yazar-kasa/cihazlar", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(
        yazar(yanitGelmedi + " İşlemin yapılıp yapılmadığı bilinmiyor; yeniden denediğinizde önce buna bakılır."));
    ASSERT_TRUE(basilir("Kaydet"));
    tusla(Qt::Key_F9); // no second one
    ASSERT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi() == 1; }));
    listede({"Cihaz", "Marka", "Son test", "Durum"}, {"Kasa 1|Deneme Cihazı|Test edilmedi|Test bekliyor"});
    tablo()->satirSec(0);
    // VAT rates can be mapped only after a connection test has succeeded.
    EXPECT_FALSE(pencere->dugme("KDV Eşleme")->isEnabled());

    // With the register silent the test fails and the row says so; a later test that succeeds must
    // replace that state.
    servis.yazarKasaAyarla(1ms, true);
    pencere->bas("Bağlantıyı Test Et");
    listede({"Durum"}, {"Bağlanamadı"});
    servis.yazarKasaAyarla(1ms);
    ASSERT_TRUE(basilir("Bağlantıyı Test Et"));
    pencere->bas("Bağlantıyı Test Et");
    listede({"Durum"}, {"Hazır"});
    ASSERT_TRUE(basilir("KDV Eşleme"));
    const QJsonObject okunan = bekle(cihaz.api().get("yazar-kasa/cihazlar"))["cihazlar"][0].toObject();
    // Changes the mapping behind the page's back. The dialog must show department 4 for 20%, so it
    // may not rely on what the list had loaded.
    servis.baskaCihaz("PUT", "yazar-kasa/cihazlar/" + okunan["id"].toString() + "/kdv",
                      {{"esleme", QJsonObject{{"20", 4}}}});
    pencere->bas("KDV Eşleme");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    EXPECT_TRUE(static_cast<QComboBox *>(alan("KDV %20 ürünler"))->currentText().startsWith('4')); // a colleague's
    for (const auto &[oran, kisim] : {std::pair("KDV %0 ürünler", "5"),
                                      {"KDV %1 ürünler", "1"},
                                      {"KDV %10 ürünler", "2"},
                                      {"KDV %20 ürünler", "4"}})
        sec(oran, kisim);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    // Read again after saving, so that the sales below get the register with its full mapping.
    const QJsonObject yazarKasa = bekle(cihaz.api().get("yazar-kasa/cihazlar"))["cihazlar"][0].toObject();

    // Paid, printed, saved.
    (void)sat(yazarKasa);
    // Checked without waiting, since the dialog is already up when sat() returns.
    EXPECT_TRUE(pencere->yaziyor("Kasa 1 · 360,00 TL"));
    EXPECT_TRUE(pencere->yaziyor("Yazar kasaya gönderiliyor…"));
    // While the sale is being sent there is nothing to press, neither to close nor to give up.
    EXPECT_FALSE(pencere->dugme("Kapat") || pencere->dugme("Satıştan Vazgeç"));
    ASSERT_TRUE(basilir("Ödeme Alındı"));
    EXPECT_TRUE(pencere->yaziyor("Ödemeyi yazar kasadan alın"));
    tusla(Qt::Key_Escape);
    QTest::mouseClick(pencere.get(), Qt::LeftButton, {}, {5, 5});
    ASSERT_TRUE(basilir("Ödeme Alındı")); // neither closes it
    pencere->bas("Ödeme Alındı");
    ASSERT_TRUE(olunca([&] { return sonuc.has_value(); }));
    EXPECT_FALSE(Katman::acikMi(kabukta()));
    ASSERT_EQ(sonuc->son, YazarKasaSonucu::kesildi);
    // The dialog only reports that the receipt was printed; saving the sale is a step of its own,
    // and the list below shows it as completed because of this call.
    bekle(yazarKasaSatisiKaydet(cihaz.kap(), sonuc->satis, false));

    // Given up at the register, with the keyboard alone.
    (void)sat(yazarKasa);
    ASSERT_TRUE(basilir("Cihazda Vazgeç"));
    // Bounded, so that a button the Tab key never reaches fails the test instead of hanging it.
    for (int i = 0; i < 9 && QApplication::focusWidget() != pencere->dugme("Cihazda Vazgeç"); ++i)
        tusla(Qt::Key_Tab);
    tusla(Qt::Key_Space);
    ASSERT_TRUE(yazar("Satıştan vazgeçildi"));
    EXPECT_TRUE(pencere->yaziyor("Satıştan yazar kasada vazgeçildi."));
    tusla(Qt::Key_Tab);
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return sonuc.has_value(); }));
    EXPECT_EQ(sonuc->son, YazarKasaSonucu::olmadi);

    // The register goes silent, and the cashier goes on.
    (void)sat(yazarKasa);
    ASSERT_TRUE(basilir("Satıştan Vazgeç"));
    // Silenced only once the sale has reached the register, so its outcome is truly unknown.
    servis.yazarKasaAyarla(1ms, true);
    ASSERT_TRUE(yazar("Cihazdan cevap alınamadı"));
    // Without an answer from the register no payment can be confirmed.
    EXPECT_FALSE(pencere->dugme("Ödeme Alındı"));
    ASSERT_TRUE(basilir("Kapat"));
    // The sale is neither made nor given up; it stays open and is settled by hand further down.
    kapat(YazarKasaSonucu::acik);

    ac("/yazar-kasa/islemler");
    // The newest comes first: the silent one, the one given up, the one paid.
    listede({"Cihaz", "Tutar", "Durum"},
            {"Kasa 1|360,00|Cevap alınamadı", "Kasa 1|360,00|Vazgeçildi", "Kasa 1|360,00|Tamamlandı"});
    tablo()->satirSec(1);
    // A sale that was given up has nothing left to settle.
    EXPECT_FALSE(pencere->dugme("Elle Sonuçlandır")->isEnabled());
    tablo()->satirSec(0);
    // An open sale cannot be saved until someone has said whether a receipt came out.
    EXPECT_FALSE(pencere->dugme("Satışı Kaydet")->isEnabled());
    pencere->bas("Durumu Sorgula");
    ASSERT_TRUE(yazar("Cevap alınamadı"));
    ASSERT_TRUE(basilir("Elle Sonuçlandır"));
    pencere->bas("Elle Sonuçlandır");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(yazar("Cihazdan fiş çıkıp çıkmadığını seçin."));
    tusla(Qt::Key_Right);
    doldur("Fiş no", "0031");
    tusla(Qt::Key_F9);
    // The receipt number alone is not enough; the Z number is needed with it.
    EXPECT_TRUE(yazar("Fişin üstündeki fiş no ve Z no yazılmalı."));
    doldur("Z no", "0118");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(basilir("Satışı Kaydet"));
    pencere->bas("Satışı Kaydet");
    EXPECT_TRUE(yazar("Satış kaydedildi."));
    listede({"Fiş no", "Durum"}, {"0031|Tamamlandı", "|Vazgeçildi", "0001|Tamamlandı"});

    const auto burada = [&](const QByteArray &sql, const QVariantList &d) { return bekle(cihaz.vt().oku(sql, d)); };
    // istek still belongs to the third sale, the one settled by hand.
    const QStringList defter = belgeDefteri(burada, istek["belge_id"].toString());
    EXPECT_EQ(defter.first(), "satis_fisi 360.00");
    // belgeDefteri() reads the cash box and the bank last: 160 in cash and 200 by card make up the
    // 360.
    EXPECT_EQ(defter.mid(defter.size() - 2), (QStringList{"160.00", "200.00"}));
}

TEST_F(YazarKasaEkranlari, theCashierAlwaysSeesWhatToDoNext)
{
    QJsonObject yazarKasa = yazarKasaKur(cihaz);
    // A refusal is a definite answer, so this sale ends as not made, unlike one whose answer never
    // came.
    servis.kusurVer("yazar-kasa/satis", Kusur::reddeder);
    (void)sat(yazarKasa);
    ASSERT_TRUE(yazar("Fiş kesilemedi"));
    EXPECT_TRUE(pencere->yaziyor("Entegratör isteği kabul etmedi."));
    ASSERT_TRUE(basilir("Kapat"));
    kapat(YazarKasaSonucu::olmadi);

    servis.dur(); // the service is gone before it hears of the sale
    (void)sat(yazarKasa);
    ASSERT_TRUE(yazar("Cihazdan cevap alınamadı"));
    EXPECT_TRUE(basilir("Kapat"));
    // Remembers where the button stands and gives it the focus, as if the cashier were about to
    // press it when the service returns.
    const int kapatYeri = pencere->dugme("Kapat")->x();
    pencere->dugme("Kapat")->setFocus();
    servis.basla();
    ASSERT_TRUE(yazar("Ödemeyi yazar kasadan alın")); // the same sale goes on
    ASSERT_TRUE(basilir("Satıştan Vazgeç"));
    // The button that gives up the sale must end to the left of the old place of "Kapat", so that
    // a click meant for that one misses it.
    EXPECT_LT(pencere->dugme("Satıştan Vazgeç")->geometry().right(), kapatYeri); // no late click gives it up,
    tusla(Qt::Key_Space);                                                        // and no late key
    // The focus must not have passed to any button, or the Space above would have pressed it.
    EXPECT_FALSE(qobject_cast<QAbstractButton *>(QApplication::focusWidget()));
    pencere->bas("Satıştan Vazgeç");
    ASSERT_TRUE(yazar("Satıştan vazgeçildi"));
    ASSERT_TRUE(basilir("Kapat"));
    kapat(YazarKasaSonucu::olmadi);

    // Changed only in this copy; the service still treats the register as its own test device, so
    // the sale itself runs as before.
    yazarKasa["saglayici"] = "baska"; // a real one has keys of its own
    (void)sat(yazarKasa);
    ASSERT_TRUE(basilir("Satıştan Vazgeç"));
    ASSERT_TRUE(yazar("Ödemeyi yazar kasadan alın"));
    // Long enough for several polls at 20 ms, so the button would have had time to appear.
    QTest::qWait(100);
    EXPECT_FALSE(pencere->dugme("Ödeme Alındı"));
    pencere->bas("Satıştan Vazgeç");
    ASSERT_TRUE(basilir("Kapat"));
    kapat(YazarKasaSonucu::olmadi);
}

TEST_F(YazarKasaEkranlari, aPageThatOpensBelowTheWaitDialogLeavesItTheKeyboard)
{
    const QJsonObject yazarKasa = yazarKasaKur(cihaz);
    (void)sat(yazarKasa);
    ASSERT_TRUE(basilir("Satıştan Vazgeç"));
    // Opening a page must not draw the focus out of the dialog that lies above it.
    for (const char *rota : {"/yazar-kasa/islemler", "/yazar-kasa/cihazlar", "/yazar-kasa/islemler"}) {
        rotaAc(kabukta(), rota, rota);
        EXPECT_TRUE(Katman::iceren(QApplication::focusWidget())) << rota;
    }
    // Rows arrive after the page has opened, which is another moment when the table could take the
    // focus, so it is checked again afterwards.
    ASSERT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi(); }));
    EXPECT_TRUE(Katman::iceren(QApplication::focusWidget()));
    pencere->bas("Satıştan Vazgeç");
    ASSERT_TRUE(basilir("Kapat"));
    kapat(YazarKasaSonucu::olmadi);
}

TEST_F(YazarKasaEkranlari, theListOfReceiptsKeepsUpWithTheCounter)
{
    const QJsonObject yazarKasa = yazarKasaKur(cihaz);
    // Sends a sale straight to the service, with no dialog waiting for it, and returns the path
    // under which it can be asked about, paid or cancelled.
    const auto gonder = [&] {
        const QJsonObject satis = satisIstegi(cihaz, yazarKasa);
        bekle(cihaz.api().post("yazar-kasa/satis", satis));
        return "yazar-kasa/satis/" + satis["id"].toString();
    };
    const QString ilk = gonder();
    ac("/yazar-kasa/islemler");
    listede({"Durum"}, {"Cihazda bekliyor"});

    ac("/yazar-kasa/cihazlar");
    // Paid while another page is open, so the list has to pick up the new state when it is opened
    // again.
    bekle(cihaz.api().post(ilk + "/deneme-sonuc", QJsonObject{{"odendi", true}}));
    // The service takes the result first and reaches "basarili" later, so the sale must not be
    // taken for finished right after the call.
    ASSERT_TRUE(olunca([&] { return bekle(cihaz.api().get(ilk))["durum"] == "basarili"; }));
    const QString ikinci = gonder();
    ac("/yazar-kasa/islemler");
    listede({"Durum"}, {"Cihazda bekliyor", "Fiş kesildi, satış kaydedilmedi"});

    tablo()->satirSec(0);
    ASSERT_TRUE(basilir("Elle Sonuçlandır"));
    pencere->bas("Elle Sonuçlandır");
    // The sale is cancelled while the dialog for settling it is open. Closing that with Escape
    // settles nothing, but the list must still show the cancellation.
    bekle(cihaz.api().post(ikinci + "/iptal"));
    tusla(Qt::Key_Escape);
    listede({"Durum"}, {"Vazgeçildi", "Fiş kesildi, satış kaydedilmedi"});

    // The POS is replaced after the list was loaded.
    const QString eskiPos = yazarKasa["pos_id"].toString();
    const QString hesap = bekle(cihaz.vt().satirOku("banka_poslari", eskiPos))->metin("hesap_id");
    // The new POS belongs to the same bank account, and the register is pointed to it while the
    // list still holds what it loaded before.
    const QString pos = servis.ekle("banka_poslari", {{"hesap_id", hesap}, {"tanim", "Yeni POS"}});
    servis.sil("banka_poslari", eskiPos);
    bekle(cihaz.api().put("yazar-kasa/cihazlar/" + yazarKasa["id"].toString(),
                          {{"ad", "Kasa 1"}, {"pos_id", pos}, {"aktif", true}}));
    tablo()->satirSec(1);
    ASSERT_TRUE(basilir("Satışı Kaydet"));
    pencere->bas("Satışı Kaydet");
    // Saving must succeed although the POS that the sale began with has been deleted.
    EXPECT_TRUE(yazar("Satış kaydedildi."));
    listede({"Durum"}, {"Vazgeçildi", "Tamamlandı"});
}

TEST_F(YazarKasayaBakan, withoutTheRightsNothingIsSettled)
{
    // The user of this test is not the one who sells, so a second device logs in to set up the
    // register and send the sale.
    Cihaz baskasi(servis.adres());
    baskasi.girisYap();
    const QJsonObject satis = satisIstegi(baskasi, yazarKasaKur(baskasi));
    bekle(baskasi.api().post("yazar-kasa/satis", satis));
    ac("/yazar-kasa/islemler");
    listede({"Durum"}, {"Cihazda bekliyor"});
    tablo()->satirSec(0);
    // Settling by hand is not offered at all, saving is shown but disabled, and asking for the
    // state, which changes nothing in the books, stays possible.
    EXPECT_FALSE(pencere->dugme("Elle Sonuçlandır"));
    EXPECT_FALSE(pencere->dugme("Satışı Kaydet")->isEnabled());
    EXPECT_TRUE(pencere->dugme("Durumu Sorgula")->isEnabled());
}
