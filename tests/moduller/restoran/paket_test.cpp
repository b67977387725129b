/*
 * Drives the board of takeaway orders through its window with clicks and keys, while a test
 * service behind it holds the orders. What another device or the service does goes through
 * servis.baskaCihaz, so a test can set the shown state against the stored one. Helpers find a card
 * by the customer's name, and most tests wait with asamada until that card shows a state and can
 * be pressed before they touch it. Faults are laid on single paths of the service to lose, slow or
 * hold an answer at a chosen moment. Two tests do without the board: one feeds orders straight
 * into a card, the other checks the clock.
 */
#include "moduller/restoran/ekran/adisyon_ekrani.h"
#include "moduller/restoran/ekran/paket_ekrani.h"
#include "moduller/restoran/ekran/paket_karti.h"

#include "kabuk/pencere/tam_ekran.h"
#include "moduller/cari/cariler.h"
#include "moduller/isyeri.h"
#include "moduller/restoran/adisyon.h"
#include "moduller/restoran/sunucu_saati.h"
#include "ortak/bilesenler/urun_izgarasi.h"
#include "ortak/bilesenler/ust_sayfa.h"

using namespace std::chrono_literals;

namespace {
class PaketServis : public Isyeri {
protected:
    // The interval is static, so it outlives the fixture and has to be put back to 5 s by the
    // destructor. At 50 ms the board soon learns what another device has done, and the tests need
    // no long waits.
    PaketServis() { PaketEkrani::yoklamaArasi = 50ms; }
    ~PaketServis() override { PaketEkrani::yoklamaArasi = 5s; }

    // Waiting for the text makes sure the board is up before the first press. It doesn't prove
    // that there are no orders at all: the test of the telephone comes here with two of them on
    // the board. The ASSERT ends only this helper, not the test that called it.
    void panoAc()
    {
        rotaAc(kabukta(), "/restoran/paket", "Paket Servis");
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Sipariş yok"); }));
    }
    // As another device takes it, with one dish unless it is said to have none.
    QString siparis(QJsonObject veri, bool urunlu = true)
    {
        // gtest builds a new fixture for each test, so the ids start again at p1 and follow the
        // order of the calls. The test that lays a fault on restoran/paketler/p1/durum counts on
        // this.
        const QString id = "p" + QString::number(++sonSiparis);
        veri["id"] = id;
        // Only a missing address is filled in. One given as "" stays empty, which is how an order
        // without an address is made.
        if (!veri.contains("adres"))
            veri["adres"] = "Lale Sk. No: 14";
        servis.baskaCihaz("POST", "restoran/paketler", veri);
        // The order has to exist before its lines can be posted. Without a dish the card's steps
        // can't be pressed, so asamada would never come true for such an order.
        if (urunlu)
            servis.baskaCihaz(
                "POST", "restoran/adisyonlar/" + id + "/kalemler",
                {{"kalemler",
                  QJsonArray{QJsonObject{
                      {"id", id + "k"}, {"ad", "Pide"}, {"miktar", 2}, {"fiyat", "150"}, {"kdv_orani", 10}}}}});
        return id;
    }
    // Read from the service, so it tells what is stored whatever the card shows at that moment.
    QJsonObject paket(const QString &id)
    {
        return servis.baskaCihaz("GET", "restoran/adisyonlar/" + id)["adisyon"].toObject();
    }
    QList<QJsonObject> panodakiler() { return nesneler(servis.baskaCihaz("GET", "restoran/paketler")["siparisler"]); }
    QList<QJsonObject> kuryeler() { return nesneler(servis.baskaCihaz("GET", "restoran/kuryeler")["kuryeler"]); }

    // Searches anew on each call and passes over hidden cards. The first card with exactly this
    // name wins, so the names within one test must differ. It gives nullptr when there is none,
    // and most callers use the result unchecked: wait for the card first.
    PaketKarti *kart(const QString &musteri) const
    {
        for (auto *d : pencere->findChildren<QAbstractButton *>())
            if (auto *k = dynamic_cast<PaketKarti *>(d); k && k->isVisible() && k->siparis()["musteri_ad"] == musteri)
                return k;
        return nullptr;
    }
    QString kartta(const QString &musteri) const // what it says below its title
    {
        const PaketKarti *k = kart(musteri);
        return k ? k->accessibleDescription() : QString();
    }
    // The state alone isn't enough: the menu and at least one of the three buttons must be enabled
    // too, so that the next press isn't lost on a card that can't take it yet. isEnabled says
    // nothing about being visible, so a hidden button may count as well.
    bool asamada(const QString &musteri, const char *durum)
    {
        return olunca([&] {
            const PaketKarti *k = kart(musteri);
            return k && k->siparis()["paket_durum"] == durum && k->islemler->isEnabled() &&
                   (k->teslimEt->isEnabled() || k->yolaCikar->isEnabled() || k->hesapAl->isEnabled());
        });
    }
    // A press that follows another too soon is taken for the second tap of a finger and ignored,
    // so this waits twice that time first. A null position means the middle of the widget to
    // QTest.
    static void tikla(QWidget *w, QPoint yer = {})
    {
        QTest::qWait(2 * CiftDokunus::sure); // until a finger can mean it
        QTest::mouseClick(w, Qt::LeftButton, {}, yer);
    }
    // Takes the last QMenu under the window for the one just opened and clicks the entry whose
    // text is exactly islem. Without such an entry the failure is noted, but the test goes on.
    void menuden(const QString &musteri, const QString &islem)
    {
        QTest::mouseMove(kart(musteri)->islemler); // from where it moves into the menu
        tikla(kart(musteri)->islemler);
        auto *menu = pencere->findChildren<QMenu *>().last();
        for (QAction *a : menu->actions())
            if (a->text() == islem)
                return tikla(menu, menu->actionGeometry(a).center());
        ADD_FAILURE() << islem.toStdString();
    }
    void formda(const QString &baslik)
    {
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor(baslik); })) << baslik.toStdString();
    }
    // A field that is no QLineEdit is taken for a QPlainTextEdit without a check, so the label
    // must belong to one of these two.
    QString alanda(const QString &etiket) const
    {
        QWidget *a = alan(etiket);
        auto *satir = qobject_cast<QLineEdit *>(a);
        return satir ? satir->text() : static_cast<QPlainTextEdit *>(a)->toPlainText();
    }

private:
    int sonSiparis = 0;
};
} // namespace

static const QString yanitYok = "Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin.";

// ---------------------------------------------------------------- an evening
TEST_F(PaketServis, anOrderByTelephoneGoesOutAndIsPaidAtTheDoor)
{
    // One courier is on duty and one is off, so that the question about the courier can be seen to
    // leave the second out.
    servis.baskaCihaz("POST", "restoran/kuryeler", {{"ad", "Yusuf"}, {"telefon", "0531"}, {"aktif", true}});
    servis.baskaCihaz("POST", "restoran/kuryeler", {{"ad", "Hakan"}, {"telefon", ""}, {"aktif", false}});
    panoAc();
    pencere->bas("Yeni Paket");
    formda("Yeni Paket Siparişi");
    yazdir("0532 000 41 18"); // the telephone has the keyboard
    doldur("Müşteri adı", "Selin Kara");
    // The form itself refuses a delivery without an address: the message comes, and the service
    // has still got no order.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Paket servis için adres yazın."); }));
    EXPECT_TRUE(panodakiler().isEmpty());
    doldur("Adres", "Lale Sk. No: 14");
    sec("Ödeme", "Kapıda nakit");
    // The order is stored but its answer is lost, which is why the service has one order while the
    // form reports no connection. The board polls the same path, so the fault is given for many
    // requests and lifted by kusurlariSil.
    servis.kusurVer("restoran/paketler", Kusur::yanitsizKapat, 1000);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor(yanitYok); }));
    servis.kusurlariSil();
    EXPECT_EQ(panodakiler().size(), 1);
    tusla(Qt::Key_F9); // once more, and it is no second order

    // Picks the product cards by type and by a width above 500, as a narrower area of that type
    // wouldn't do for the click. It gives nullptr until the bill is open, so it can stand in a
    // waiting condition.
    const auto urunler = [&]() -> QAbstractScrollArea * {
        for (auto *alan : pencere->findChildren<QAbstractScrollArea *>())
            if (alan->isVisible() && dynamic_cast<UrunKartlari *>(alan) && alan->width() > 500)
                return alan;
        return nullptr;
    };
    ASSERT_TRUE(olunca([&] { return urunler() && pencere->dugme("Müşteri"); }));
    EXPECT_EQ(panodakiler().size(), 1);
    tikla(urunler()->viewport(), {60, 60});
    pencere->bas("Siparişi Gönder");
    ASSERT_TRUE(olunca([&] { return panodakiler()[0]["kalem"].toInt() == 1; }));
    // Sending has to be over before the customer's form can be opened, and the button being
    // enabled again tells that.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Müşteri")->isEnabled(); }));
    pencere->bas("Müşteri");
    formda("Müşteri Bilgisi");
    doldur("Not", "Zili çalmayın");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return !pencere->yaziyor("Müşteri Bilgisi"); }));
    tusla(Qt::Key_Escape);

    ASSERT_TRUE(asamada("Selin Kara", "hazirlaniyor"));
    // The note was saved from the bill, so the card has it only after the board has asked again.
    // Once it is there, the whole beginning can be compared: telephone, address, note, in this
    // order.
    ASSERT_TRUE(olunca([&] { return kartta("Selin Kara").contains("Zili çalmayın"); }));
    EXPECT_TRUE(kartta("Selin Kara").startsWith("0532 000 41 18, Lale Sk. No: 14, Zili çalmayın, "));
    tikla(kart("Selin Kara")->yolaCikar);
    formda("Hangi kurye götürüyor?");
    EXPECT_FALSE(pencere->dugme("Hakan")); // he is off
    pencere->bas("Yusuf");
    ASSERT_TRUE(asamada("Selin Kara", "yolda"));
    // The minutes count from the departure, which was a moment ago, hence 0.
    EXPECT_TRUE(kartta("Selin Kara").contains("Kurye: Yusuf · 0 dk"));
    tikla(kart("Selin Kara")->teslimEt);
    ASSERT_TRUE(asamada("Selin Kara", "teslim"));

    tikla(kart("Selin Kara")->hesapAl);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("NAKİT") && pencere->dugme("NAKİT")->isEnabled(); }));
    tusla(Qt::Key_F8);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Satışı Tamamla (Enter)"); }));
    tusla(Qt::Key_Return);
    // The condition also acts: a notice may lie over the board after the sale, and it is closed
    // whenever it is seen. The sale is done when the board is back and the paid order has gone
    // from it.
    EXPECT_TRUE(olunca([&] {
        if (auto *anladim = pencere->dugme("Anladım"); anladim && anladim->isVisible())
            anladim->click();
        return pencere->dugme("Yeni Paket") && !kart("Selin Kara");
    }));
    // The text goes on with a sum after the dot, so callers compare only its beginning. An empty
    // string means that no such button is visible yet.
    const auto biten = [&] {
        for (auto *d : pencere->findChildren<QAbstractButton *>())
            if (d->isVisible() && d->text().startsWith("Bugün biten: "))
                return d->text();
        return QString();
    };
    EXPECT_TRUE(olunca([&] { return biten().startsWith("Bugün biten: 1 sipariş · "); })) << biten().toStdString();
}

TEST_F(PaketServis, whatTheCustomerFetchesNeedsNoCourierAndEachStepCanBeTakenBack)
{
    // One order to be fetched, one to be delivered, and one to be delivered that has no dish, each
    // with its own name so that kart can tell them apart.
    siparis({{"tur", "gelal"}, {"musteri_ad", "Onur"}});
    siparis({{"tur", "paket"}, {"musteri_ad", "Derya"}});
    siparis({{"tur", "paket"}, {"musteri_ad", "Selin"}}, false);
    rotaAc(kabukta(), "/restoran/paket", "Paket Servis");
    ASSERT_TRUE(asamada("Onur", "hazirlaniyor"));
    tikla(kart("Selin")->yolaCikar); // has no dish yet
    EXPECT_TRUE(kart("Selin"));
    EXPECT_FALSE(pencere->yaziyor("Hangi kurye götürüyor?"));
    // An order that is fetched never goes on the road: its card has no such button, and it steps
    // from hazirlaniyor straight to teslim and back.
    EXPECT_FALSE(kart("Onur")->yolaCikar->isVisible());
    tikla(kart("Onur")->teslimEt);
    ASSERT_TRUE(asamada("Onur", "teslim"));
    menuden("Onur", "Hazırlanıyor'a geri al");
    ASSERT_TRUE(asamada("Onur", "hazirlaniyor"));

    // No courier is defined in this test. The question says so, but still lets the order go
    // without one; giving up leaves the state as it was.
    tikla(kart("Derya")->yolaCikar);
    formda("Hangi kurye götürüyor?");
    EXPECT_TRUE(pencere->yaziyor("Kurye tanımlı değil. Paket Servis › Kuryeler'den ekleyebilirsiniz."));
    pencere->bas("Vazgeç");
    ASSERT_TRUE(asamada("Derya", "hazirlaniyor")); // nobody went
    tikla(kart("Derya")->yolaCikar);
    formda("Hangi kurye götürüyor?");
    pencere->bas("Kurye seçmeden yola çıkar");
    ASSERT_TRUE(asamada("Derya", "yolda"));
    EXPECT_FALSE(kartta("Derya").contains("Kurye"));
}

TEST_F(PaketServis, oneCourierIsAskedForAtATime)
{
    siparis({{"tur", "paket"}, {"musteri_ad", "Derya"}});
    siparis({{"tur", "paket"}, {"musteri_ad", "Selin"}});
    rotaAc(kabukta(), "/restoran/paket", "Paket Servis");
    ASSERT_TRUE(asamada("Derya", "hazirlaniyor"));
    // The slow list of couriers leaves the first question pending while the next presses come. As
    // tikla waits out the time of a double tap, it is the pending question that must hold them
    // off, not the guard against second taps.
    servis.kusurVer("restoran/kuryeler", Kusur::yavas);
    tikla(kart("Derya")->yolaCikar);
    tikla(kart("Selin")->yolaCikar); // nothing has come of the first yet
    tikla(kart("Selin"));
    formda("Hangi kurye götürüyor?");
    pencere->bas("Kurye seçmeden yola çıkar");
    ASSERT_TRUE(asamada("Derya", "yolda"));
    // A press that had been kept for later would open a second question now. Selin's order must be
    // untouched and ready for a fresh press.
    EXPECT_FALSE(pencere->yaziyor("Hangi kurye götürüyor?"));
    ASSERT_TRUE(asamada("Selin", "hazirlaniyor"));
    tikla(kart("Selin")->yolaCikar);
    formda("Hangi kurye götürüyor?");
}

// The question stands while another till goes on with the order.
TEST_F(PaketServis, anOldQuestionTakesNoOrderBack)
{
    const QString id = siparis({{"tur", "paket"}, {"musteri_ad", "Derya"}});
    bekle(cihaz.api().post("restoran/adisyonlar/" + id + "/kilit")); // by this device, before it was killed
    rotaAc(kabukta(), "/restoran/paket", "Paket Servis");
    ASSERT_TRUE(asamada("Derya", "hazirlaniyor"));
    // Nobody has pressed anything yet: opening the board is enough to give back the lock that this
    // device had left behind.
    EXPECT_TRUE(olunca([&] { return !json::bayrak(paket(id)["kilitli"]); }));
    tikla(kart("Derya")->yolaCikar);
    formda("Hangi kurye götürüyor?");
    for (const char *durum : {"yolda", "teslim"})
        servis.baskaCihaz("POST", "restoran/paketler/" + id + "/durum", {{"durum", durum}});
    // Waits until this board knows of the delivery as well. The answer pressed next then belongs
    // to a question asked at hazirlaniyor, and following it would take the order from teslim back
    // to yolda.
    ASSERT_TRUE(olunca([&] { return kart("Derya") && kart("Derya")->siparis()["paket_durum"] == "teslim"; }));
    pencere->bas("Kurye seçmeden yola çıkar");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Siparişin durumu bu arada değişti; bir şey yapılmadı."); }));
    EXPECT_TRUE(asamada("Derya", "teslim"));
    EXPECT_EQ(paket(id)["paket_durum"], "teslim");
}

TEST_F(PaketServis, theSecondTapOfAFingerLeavesTheNextOrderAlone)
{
    siparis({{"tur", "gelal"}, {"musteri_ad", "Onur"}});
    siparis({{"tur", "gelal"}, {"musteri_ad", "Derya"}});
    rotaAc(kabukta(), "/restoran/paket", "Paket Servis");
    ASSERT_TRUE(asamada("Onur", "hazirlaniyor"));
    tikla(kart("Onur")->teslimEt);
    ASSERT_TRUE(asamada("Onur", "teslim"));
    // Clicks without the wait in tikla, so it falls within the time of a double tap. The same
    // button pressed through tikla further down works, which shows that only the time made the
    // difference.
    QTest::mouseClick(kart("Derya")->teslimEt, Qt::LeftButton); // it has come to that place
    cihaz.yanitlariAl(servis);
    EXPECT_TRUE(asamada("Derya", "hazirlaniyor"));
    tikla(kart("Derya")->teslimEt);
    EXPECT_TRUE(asamada("Derya", "teslim"));
}

// A poll that was asked before a change must not bring the order back to where it was.
TEST_F(PaketServis, anAnswerFromBeforeAChangeDoesNotCount)
{
    siparis({{"tur", "gelal"}, {"musteri_ad", "Onur"}});
    rotaAc(kabukta(), "/restoran/paket", "Paket Servis");
    ASSERT_TRUE(asamada("Onur", "hazirlaniyor"));
    // Holds back the answer of a poll. The wait below makes sure that one has been asked before
    // the order changes, so its content is from the time of hazirlaniyor.
    servis.kusurVer("restoran/paketler", Kusur::bekletir);
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    servis.kusurVer("restoran/paketler/p1/durum", Kusur::yanitsizKapat); // it is done, and nobody hears of it
    tikla(kart("Onur")->teslimEt);
    // The answer to the step was lost, so the board can know of teslim only by asking the service
    // again.
    ASSERT_TRUE(asamada("Onur", "teslim"));
    // With newer polls cut off, a board that believed the old answer would show hazirlaniyor and
    // stay there, so the check below can't be rescued by a later poll.
    servis.kusurVer("restoran/paketler", Kusur::ulasmaz, 1000); // no newer answer sets it right
    cihaz.yanitlariAl(servis);
    ASSERT_TRUE(kart("Onur"));
    EXPECT_EQ(kart("Onur")->siparis()["paket_durum"], "teslim");
}

TEST_F(PaketServis, withoutANetworkTheBoardStays)
{
    siparis({{"tur", "paket"}, {"musteri_ad", "Derya"}});
    // The service is down before the board has ever loaded, so there is nothing to show but the
    // message. When it goes down again later, the list already there must stay, with a warning
    // that it may be out of date.
    servis.dur();
    rotaAc(kabukta(), "/restoran/paket", "Paket Servis");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("İnternet bağlantısı gerekli"); }));
    servis.basla();
    ASSERT_TRUE(asamada("Derya", "hazirlaniyor")); // by itself
    servis.dur();
    // The warning is known by its accessible name, so it is looked for among all visible widgets.
    const auto uyariyor = [&] {
        const auto hepsi = pencere->findChildren<QWidget *>();
        return std::ranges::any_of(hepsi, [](const QWidget *w) {
            return w->isVisible() && w->accessibleName() == "İnternet bağlantısı yok: liste güncel olmayabilir.";
        });
    };
    pencere->bas("Yenile");
    EXPECT_TRUE(olunca(uyariyor));
    EXPECT_TRUE(kart("Derya"));
    servis.basla();
    EXPECT_TRUE(olunca([&] { return !uyariyor(); }));
}

TEST_F(PaketServis, fromTheTableMapInFullScreenThereIsAWayBack)
{
    servis.restoranKur();
    siparis({{"tur", "paket"}, {"musteri_ad", "Derya"}});
    rotaAc(kabukta(), "/restoran", "Masalar");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Paket Servis (1)"); }));
    // Opened from the table map in full screen, the board carries its own way back. Full screen is
    // ended before that button is pressed, so it must still be there and work afterwards.
    tamEkranSaglayici(cihaz.kap()).degistir(true);
    pencere->bas("Paket Servis (1)");
    ASSERT_TRUE(olunca([&] { return kart("Derya") && pencere->dugme("Masalara Dön"); }));
    tamEkranSaglayici(cihaz.kap()).degistir(false);
    pencere->bas("Masalara Dön");
    EXPECT_TRUE(olunca([&] { return !kart("Derya") && pencere->dugme("Paket Servis (1)"); }));
    pencere->bas("Paket Servis (1)"); // a screen of its own now
    ASSERT_TRUE(olunca([&] { return kart("Derya"); }));
    EXPECT_FALSE(pencere->dugme("Masalara Dön"));
}

// ---------------------------------------------------------------- the card
TEST_F(PaketServis, aCardSaysWhatIsTheMatterAndOffersTheNextStep)
{
    // Each row leaves out what it doesn't need, and the card has to cope. Without "tur" an order
    // counts as a delivery, without "kalem" it has no dish and its buttons are dead. With 3 dishes
    // and none in the kitchen it is ready; with 2 there it says "Mutfakta 2", though one is ready.
    // Once paid, "Ödendi" replaces both the readiness and the wish for payment, and Hesap Al is
    // gone.
    const struct {
        const char *siparis;
        const char *yazi;     // its badges
        const char *dugmeler; // those in brackets can't be pressed
    } durumlar[] = {
        {R"({"paket_durum": "hazirlaniyor"})", "Ürün yok", "(Yola Çıkar) (Hesap Al)"},
        {R"({"paket_durum": "hazirlaniyor", "tur": "gelal", "kalem": 3, "mutfakta": 2, "hazir": 1})", "Mutfakta 2",
         "Teslim Edildi Hesap Al"},
        {R"({"paket_durum": "hazirlaniyor", "kalem": 3, "odeme_tercih": "kart"})", "Hazır, Kapıda kart",
         "Yola Çıkar Hesap Al"},
        {R"({"paket_durum": "yolda", "kalem": 3, "hazir": 1, "odeme_tercih": "nakit"})", "Hazır, Kapıda nakit",
         "Teslim Edildi Hesap Al"},
        {R"({"paket_durum": "yolda", "kalem": 3, "odendi": true, "odeme_tercih": "kart"})", "Ödendi", "Teslim Edildi"},
        {R"({"paket_durum": "teslim", "kalem": 3})", "", "Hesap Al"},
    };
    // One card is given all orders in turn, so ver must also undo what the order before it had
    // shown or hidden.
    auto *kart = new PaketKarti;
    const Pencere yer(pay(sutun({kart}), 0));
    for (const auto &d : durumlar) {
        const QJsonObject siparis = QJsonDocument::fromJson(d.siparis).object();
        // Whether it is paid is told to the card apart from the order. Both permissions are
        // granted, so a missing or dead button can only come from the order.
        kart->ver(siparis, {.simdi = QDateTime::currentDateTime(),
                            .odendi = siparis["odendi"].toBool(),
                            .siparisYetkisi = true,
                            .hesapYetkisi = true});
        // None of the orders has a sum, so the total is always zero. It follows the badges after a
        // comma, as in "Ürün yok, 0,00 ₺", or stands alone when there are none. The inner brackets
        // are needed because two C strings can't be added.
        const QString toplam = "0,00 ₺";
        EXPECT_EQ(kart->accessibleDescription(), *d.yazi ? d.yazi + (", " + toplam) : toplam);
        QStringList dugmeler;
        for (const QAbstractButton *b : {kart->yolaCikar, kart->teslimEt, kart->hesapAl})
            if (b->isVisible())
                dugmeler << (b->isEnabled() ? b->text() : '(' + b->text() + ')');
        EXPECT_EQ(dugmeler.join(' '), d.dugmeler) << d.siparis;
    }
}

TEST(SunucuSaati, theTimeOfTheServiceGoesOn)
{
    // The distance from the clock of this device in seconds, without its sign, measured anew on
    // each call.
    const auto uzak = [](const QDateTime &an) { return std::abs(QDateTime::currentDateTime().secsTo(an)); };
    SunucuSaati saat;
    const QDateTime ileri = QDateTime::currentDateTime().addSecs(7200);
    // The service is two hours ahead, so simdi must be about 7200 s away from the local time; the
    // 60 s allow for the dropped fractions and a slow run. An answer without a time sets the clock
    // back to that of the device.
    saat.kur({{"sunucu_zaman", ileri.toString("yyyy-MM-dd HH:mm:ss")}});
    EXPECT_NEAR(double(uzak(saat.simdi())), 7200, 60);
    saat.kur({});
    EXPECT_LT(uzak(saat.simdi()), 60);
}

// ---------------------------------------------------------------- who calls
TEST_F(PaketServis, theTelephoneFindsTheCustomerAndWhatHeBringsGoesWithTheNext)
{
    const QString cari =
        servis.oku("SELECT id FROM cariler WHERE silindi = 0 AND aktif = 1 ORDER BY kod").first()[0].toString();
    servis.guncelle("cariler", cari, {{"unvan", ""}, {"ad", "Ayşe"}, {"soyad", "Er"}, {"cep", "0533 111 22 33"}});
    siparis({{"tur", "paket"},
             {"musteri_ad", "Ayşe"},
             {"telefon", "0533 111 22 33"},
             {"adres", "Gül Sk. 1"},
             {"cari_id", cari}});
    siparis({{"tur", "gelal"}, {"musteri_ad", "Bora"}, {"telefon", "0533 111 22 44"}, {"adres", ""}});
    // The account was renamed at the service, so the device has to fetch it and its list has to be
    // up to date before the form can find it by the new name.
    ASSERT_TRUE(cihaz.esitle());
    ASSERT_TRUE(olunca([&] { return carilerSaglayici(cihaz.kap()).guncel(); }));
    panoAc();
    pencere->bas("Yeni Paket");
    formda("Yeni Paket Siparişi");
    yazdir("0533 1"); // too few to ask
    servis.kusurVer("restoran/paket-musteri", Kusur::yavas);
    yazdir("11 22 33");
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi("restoran/paket-musteri") == 1; }));
    // The question for 0533 111 22 33 is still open when two digits are deleted and 44 is typed,
    // which makes it Bora's number. The late answer names Ayşe and must not be offered for it.
    tusla(Qt::Key_Backspace); // while the answer is awaited, it becomes another number
    tusla(Qt::Key_Backspace);
    yazdir("44");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Bora"); }));
    EXPECT_FALSE(pencere->dugme("Ayşe"));

    doldur("Telefon", "0533 111 22 33");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Ayşe"); }));
    EXPECT_FALSE(pencere->dugme("Bora"));
    pencere->bas("Ayşe"); // the wrong one
    EXPECT_EQ(alanda("Adres"), "Gül Sk. 1");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satış cariye yazılır: Ayşe"); }));
    // Ayşe's choice brought her address and account. Bora has neither, so choosing him must empty
    // the address and drop the account rather than leave hers in his order.
    doldur("Telefon", "0533 111 22 44");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Bora"); }));
    for (const auto tus : {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Return}) // past "Cariden seç"
        tusla(tus);
    EXPECT_EQ(alanda("Müşteri adı"), "Bora");
    EXPECT_EQ(QApplication::focusWidget()->accessibleName(), "Not");
    EXPECT_EQ(alanda("Adres"), "");
    EXPECT_FALSE(pencere->yaziyor("Satış cariye yazılır: Ayşe"));

    // An account picked by hand is named by its own name, Ayşe Er, and leaves the telephone alone.
    // It also outlasts the choice of Bora below: the order is stored under his name but with her
    // account.
    pencere->bas("Cariden seç"); // this one stays, whoever calls
    yazdir("Ayşe");
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satış cariye yazılır: Ayşe Er"); }));
    EXPECT_EQ(alanda("Telefon"), "0533 111 22 44");
    // The field already holds Bora's number. Cutting off its last digit and typing it again makes
    // a change, so that he is offered once more.
    doldur("Telefon", "0533 111 22 4");
    yazdir("4");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Bora"); }));
    pencere->bas("Bora");
    doldur("Adres", "Gül Sk. 2");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return panodakiler().size() == 3; }));
    // The two orders made at the start come first in the list, so the new one is at index 2.
    EXPECT_EQ(panodakiler()[2]["musteri_ad"], "Bora");
    EXPECT_EQ(paket(panodakiler()[2]["id"].toString())["cari_id"], cari);
}

TEST_F(PaketServis, aQuestionEndsWithItsForm)
{
    panoAc();
    pencere->bas("Yeni Paket");
    formda("Yeni Paket Siparişi");
    // The question about the number is still without an answer when the form closes. The typed
    // number counts as unsaved, so Escape asks first. The empty list expected below means that
    // nothing may be heard of the question afterwards.
    servis.kusurVer("restoran/paket-musteri", Kusur::bekletir);
    yazdir("0533 111 22 33");
    const QStringList duyulan = sonradanDuyulan([this] {
        tusla(Qt::Key_Escape);
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydetmeden kapat"); }));
        pencere->bas("Kaydetmeden kapat");
        ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    });
    EXPECT_EQ(duyulan, QStringList());
}

TEST_F(PaketServis, theAccountOfAnOrderWithoutANameIsCalledByItsOwn)
{
    const QString cari =
        servis.oku("SELECT id FROM cariler WHERE silindi = 0 AND aktif = 1 ORDER BY kod").first()[0].toString();
    servis.guncelle("cariler", cari, {{"unvan", ""}, {"ad", "Ayşe"}, {"soyad", "Er"}});
    siparis({{"tur", "paket"}, {"musteri_ad", ""}, {"telefon", "0533 111 22 33"}, {"cari_id", cari}});
    ASSERT_TRUE(cihaz.esitle());
    panoAc();
    pencere->bas("Yeni Paket");
    formda("Yeni Paket Siparişi");
    yazdir("0533 111 22 33");
    // The earlier order has no name to put on the button, so a general text stands there. The
    // account can't borrow a name from the order either and is shown by its own.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Önceki sipariş"); }));
    pencere->bas("Önceki sipariş");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satış cariye yazılır: Ayşe Er"); }));
}

// ---------------------------------------------------------------- couriers
TEST_F(PaketServis, aCourierIsThereOnceWhateverBecomesOfTheAnswer)
{
    panoAc();
    pencere->bas("Kuryeler");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Henüz kurye yok."); }));
    pencere->bas("Yeni Kurye");
    doldur("Ad", "  ");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kuryenin adını yazın."); }));
    doldur("Ad", "Yusuf");
    // The courier is stored but the answer is lost. The test waits for both: one courier at the
    // service, and a form that can be saved again.
    servis.kusurVer("restoran/kuryeler", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return kuryeler().size() == 1 && pencere->dugme("Kaydet")->isEnabled(); }));
    doldur("Ad", "Yusuf Ak"); // and corrected meanwhile
    doldur("Telefon", " 0531 ");
    // The second save has another name and a telephone, yet it must change the courier already
    // stored and not add one. The blanks around the number are cut off.
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return !pencere->dugme("Kaydet") && pencere->yaziyor("Yusuf Ak"); }));
    ASSERT_EQ(kuryeler().size(), 1);
    EXPECT_EQ(kuryeler()[0]["telefon"], "0531");

    pencere->bas("Düzenle");
    pencere->bas("Aktif");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("0531 · Pasif"); }));
    // The first press only asks; the second one answers the question, whose button has the same
    // text.
    pencere->bas("Sil");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yusuf Ak silinsin mi? Geçmiş siparişlerde adı kalır."); }));
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Henüz kurye yok."); }));
}
