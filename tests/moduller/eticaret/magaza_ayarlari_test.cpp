/*
 * Drives the shop settings screen as a user would and checks what the service stored, what a
 * visitor's browser gets and what remains on the page after a failure. The fixture opens the
 * screen by its route, types and clicks, then reads the outcome back as another device or from the
 * database, so the program's own view is not the proof. Faults are set on the service before the
 * action that shall meet them. Some tests count requests and rely on a save first reading what is
 * stored and then writing. While a test runs, the global hooks to the outside world are replaced.
 */
#include "http_sunucu.h"
#include "moduller/isyeri.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/gorsel.h"

#include <QBuffer>
#include <QNetworkReply>

namespace {
const QString belirsiz = "Sunucudan yanıt gelmedi. ";

// The base decides who is logged in. Because it depends on the template argument, its members are
// found only through this-> in here; the tests below, which derive from a finished class, can name
// them directly.
template <class Temel> class Magaza : public Temel {
protected:
    Magaza()
    {
        // Instead of a browser being started, the address is kept for the test, which can then
        // fetch it with ziyaretci.
        disDunya.ac = [this](const QUrl &adres) {
            acilan = adres;
            return true;
        };
        // Answers the file dialog at once with whatever secilenDosya holds when it is asked, so a
        // test has to set the file before it presses the button.
        disDunya.dosyaSec = [this](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return secilenDosya; };
    }
    // The hooks are global and the lambdas above hold this, so leaving them in place would let a
    // later test call into a fixture that is gone.
    ~Magaza() override { disDunya = oncekiler; }

    // The route only starts the loading. The awaited button is the sign that the form is there,
    // since a failed load offers "Tekrar dene" first.
    void ayarlariAc()
    {
        rotaAc(this->kabukta(), "/eticaret/ayarlar");
        EXPECT_TRUE(olunca([&] { return this->pencere->dugme("Teklif İste"); }));
    }
    void yenidenAc() // as it stands on the server
    {
        ekranKapat(this->alan("Mağaza adı"));
        // The old screen has to be gone before the new one is opened. Otherwise ayarlariAc would
        // find the old button at once, and the test would read the fields it had typed into
        // itself.
        if (this->pencere->dugme("Teklif İste"))
            return ADD_FAILURE() << "the screen has not closed";
        ayarlariAc();
    }
    // The cast is unchecked: the label has to belong to a line edit, as it has to belong to a
    // button that can be checked in isaretli.
    QString yazan(const QString &etiket) const { return static_cast<QLineEdit *>(this->alan(etiket))->text(); }
    bool isaretli(const QString &etiket) const
    {
        return static_cast<QAbstractButton *>(this->alan(etiket))->isChecked();
    }
    void isaretle(const QString &etiket) { QTest::mouseClick(this->alan(etiket), Qt::LeftButton); }
    bool kaydedilmemis() const
    {
        const QWidget *w = this->alan("Mağaza adı");
        // Climbs from a field to the screen around it. The loop ends only at an Ekran, so the
        // settings have to be open when this is called.
        while (!dynamic_cast<const Ekran *>(w))
            w = w->parentWidget();
        return dynamic_cast<const Ekran *>(w)->kaydedilmemis();
    }
    // Waits for a message and then covers it with another one. Without that, a second save in the
    // same test would find the "kaydedildi" of the first and go on before its own answer has come.
    void soylenir(const QString &mesaj)
    {
        EXPECT_TRUE(olunca([&] { return this->pencere->yaziyor(mesaj); })) << mesaj.toStdString();
        bildir(this->kabukta(), "…"); // takes its place
    }
    // Saving counts as finished when its button can be pressed again. The button has to exist, as
    // it is used without a check.
    void bosta()
    {
        EXPECT_TRUE(olunca([&] { return this->pencere->dugme("Kaydet")->isEnabled(); }));
    }
    void ayarlariKaydet()
    {
        this->pencere->bas("Kaydet");
        soylenir("Mağaza ayarları kaydedildi.");
        bosta();
    }
    // Asks the service as a second device, so neither the fields nor anything the program
    // remembers can influence the result.
    QJsonValue belge() { return this->servis.baskaCihaz("GET", "eticaret/ayarlar"); }
    QJsonObject ayar() { return belge()["ayar"].toObject(); }
    QString anahtarOzeti()
    {
        // Goes to the table because the settings document is expected not to carry the key. It
        // takes the first row, so something must have been saved before.
        return this->servis.oku("SELECT kart_anahtari FROM magaza_ayarlari")[0].metin("kart_anahtari");
    }
    QString dosyaYap(const QString &ad, const QByteArray &icerik)
    {
        // Making the file also chooses it: the same assignment sets what the next file dialog
        // answers. The content is on disk when the function returns, as the destructor of QFile
        // closes it.
        QFile dosya(secilenDosya = this->klasor.filePath(ad));
        EXPECT_TRUE(dosya.open(QIODevice::WriteOnly));
        dosya.write(icerik);
        return secilenDosya;
    }
    QString ziyaretci(const QUrl &adres) // what a browser gets
    {
        // A manager of its own sends nothing of the program's session. The body is read whatever
        // the status is, so the page of a closed shop can be checked too. The reply belongs to the
        // manager and goes with it.
        QNetworkAccessManager ag;
        QNetworkReply *yanit = ag.get(QNetworkRequest(adres));
        EXPECT_TRUE(olunca([&] { return yanit->isFinished(); }));
        return QString::fromUtf8(yanit->readAll());
    }

    // Initialised before the body of the constructor runs, and therefore still holds the real
    // hooks.
    const DisDunya oncekiler = disDunya;
    QUrl acilan;
    QString secilenDosya;
};

// TEST_F builds a class name out of the fixture's name, which is impossible with the angle
// brackets of Magaza<Isyeri>; hence a plain name for each base.
class MagazaAyarlari : public Magaza<Isyeri> {};
class MagazaIzleyen : public Magaza<Izleyen> {};
} // namespace

TEST_F(MagazaAyarlari, aShopIsSetUpOpenedLookedAtAndClosed)
{
    ayarlariAc();
    // Nothing has been saved yet, so there is no shop to open or to look at.
    EXPECT_FALSE(pencere->dugme("Mağazayı Aç") || pencere->dugme("Mağazayı Görüntüle"));
    EXPECT_FALSE(kaydedilmemis());
    pencere->bas("Kaydet");
    soylenir("Mağaza adını yazın.");
    yazdir("Kıyı <b>Gıda</b>"); // it has the keyboard
    // Becomes "kiyi-gida2" below: the outer spaces go, letters become small and plain, the inner
    // space turns into a hyphen and the dot is dropped.
    doldur("Mağaza adresi", " Kıyı GIDA.2 ");
    sec("Ana renk", "Turuncu");
    doldur("Kargo ücreti (TL)", "79,9");
    // The dot separates thousands here and the comma decimals: "1.500" is stored as "1500" and
    // "79,9" as "79.9".
    doldur("Ücretsiz kargo sınırı (TL)", "1.500");
    doldur("Banka", "Ziraat");
    // The first Tab lands on the account holder, which stays empty, and the second on the IBAN;
    // the stored row shows both.
    tusla(Qt::Key_Tab); // goes through the row before it comes to the button below
    tusla(Qt::Key_Tab);
    yazdir("TR12 3456");
    // With a single account in the form there is none to remove.
    EXPECT_FALSE(pencere->dugme("Hesabı kaldır")->isEnabled());
    // The new row takes the keyboard in its bank field, so the name can be typed without choosing
    // a field.
    pencere->bas("Banka hesabı ekle");
    yazdir("Garanti");
    isaretle("Kapıda ödeme");
    doldur("Kapıda ödeme hizmet bedeli (TL)", "25");
    EXPECT_TRUE(kaydedilmemis());
    pencere->bas("Kaydet");
    // Looked for without waiting: the short IBAN is refused on the spot, and the keyboard goes to
    // the field at fault.
    EXPECT_TRUE(pencere->yaziyor("IBAN TR ile başlayan 26 karakter olmalıdır."));
    // Selects the wrong number, so that the next typing replaces it instead of being added to it.
    tusla(Qt::Key_A, Qt::ControlModifier); // it has the keyboard
    yazdir("TR33 0006 1005 1978 6457 8413 26");
    ayarlariKaydet();
    EXPECT_FALSE(kaydedilmemis());

    const QJsonObject kayitli = ayar();
    EXPECT_EQ(kayitli["magaza_adi"], "Kıyı <b>Gıda</b>");
    EXPECT_EQ(kayitli["ana_renk"], "#EA580C");
    EXPECT_EQ(kayitli["kargo_ucreti"], "79.9");
    EXPECT_EQ(kayitli["ucretsiz_kargo"], "1500");
    // The minimum was never touched and is stored as zero, not as an empty text.
    EXPECT_EQ(kayitli["min_siparis"], "0");
    EXPECT_EQ(kayitli["kapida_aktif"], true);
    EXPECT_TRUE(kayitli["depo_id"].isNull());
    // The IBAN keeps its spaces, and an account with only a bank name is accepted: the check
    // concerns numbers that were entered.
    EXPECT_EQ(kayitli["havale_hesaplar"].toArray(),
              (QJsonArray{QJsonObject{{"banka", "Ziraat"}, {"alici", ""}, {"iban", "TR33 0006 1005 1978 6457 8413 26"}},
                          QJsonObject{{"banka", "Garanti"}, {"alici", ""}, {"iban", ""}}}));
    EXPECT_EQ(belge()["magaza"]["alt_alan"], "kiyi-gida2");
    // Saving creates the shop but doesn't open it.
    EXPECT_EQ(belge()["magaza"]["aktif"], false);

    doldur("Telefon", "0232 111 22 33"); // not saved yet, and no business of opening it
    pencere->bas("Mağazayı Aç");
    soylenir("Mağazanız yayında!");
    bosta();
    EXPECT_EQ(yazan("Telefon"), "0232 111 22 33");
    pencere->bas("Mağazayı Görüntüle");
    // The name was typed with a tag in it, and the visitor has to see it as text. An unescaped
    // page would contain "<b>" here.
    EXPECT_TRUE(ziyaretci(acilan).contains("Kıyı &lt;b&gt;Gıda")) << acilan.toString().toStdString();
    pencere->bas("Mağazayı Kapat");
    // Closing is asked about first. The question has its own button, which has to be there before
    // it can be pressed.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kapat"); }));
    pencere->bas("Kapat");
    soylenir("Mağaza kapatıldı.");
    EXPECT_TRUE(ziyaretci(acilan).contains("kapalı"));
    // Stores the telephone number, which opening and closing have left unsaved; it is expected
    // after the reopening.
    ayarlariKaydet();

    yenidenAc();
    EXPECT_EQ(yazan("Mağaza adresi"), "kiyi-gida2");
    EXPECT_EQ(yazan("Telefon"), "0232 111 22 33");
    EXPECT_EQ(yazan("Kargo ücreti (TL)"), "79,90");
    // Both rows have a field of this label, and the lookup gives that of the second one.
    EXPECT_EQ(yazan("Banka"), "Garanti");
    EXPECT_TRUE(isaretli("Kapıda ödeme"));
    EXPECT_TRUE(pencere->dugme("Mağazayı Aç"));
}

TEST_F(MagazaAyarlari, theKeyOfTheCardPaymentLeavesTheProgramOnce)
{
    ayarlariAc();
    doldur("Mağaza adı", "Kıyı Gıda");
    isaretle("Kredi / banka kartıyla ödeme (iyzico)");
    doldur("Güvenlik anahtarı", " gizli anahtar ");
    servis.kusurVer("eticaret/ayarlar", Kusur::sunucuHatasi);
    pencere->bas("Kaydet");
    bosta();
    // The save has failed, so the key stays in its field as it was typed and needn't be entered
    // again.
    EXPECT_EQ(yazan("Güvenlik anahtarı"), " gizli anahtar ");
    ayarlariKaydet();
    const QString ozet = anahtarOzeti();
    EXPECT_FALSE(ozet.isEmpty());
    // What is sent to a device must not contain the key, not even to one that may read all the
    // other settings.
    EXPECT_FALSE(QJsonDocument(belge().toObject()).toJson().contains("gizli"));
    const auto *kutu = static_cast<QLineEdit *>(alan("Güvenlik anahtarı"));
    // Once stored, the key leaves the field as well; only the placeholder tells that there is one.
    EXPECT_EQ(kutu->text(), "");
    EXPECT_EQ(kutu->placeholderText(), "•••••• kayıtlı (değiştirmek için yazın)");
    EXPECT_EQ(kutu->echoMode(), QLineEdit::Password);
    // Saves with an empty key field. Empty means unchanged here, so the stored value has to be the
    // same as before.
    doldur("API anahtarı", "api");
    ayarlariKaydet();
    EXPECT_EQ(anahtarOzeti(), ozet);
}

// The page was filled before a colleague changed some of it.
TEST_F(MagazaAyarlari, whatOthersChangedDoesNotComeBackWithANewTelephoneNumber)
{
    const auto hesap = [](const QString &iban) {
        return QJsonArray{QJsonObject{{"banka", "Ziraat"}, {"alici", ""}, {"iban", iban}}};
    };
    QJsonObject ayar{{"alt_alan", "kiyi"},
                     {"magaza_adi", "Kıyı"},
                     {"kargo_ucreti", "79.9"},
                     {"havale_hesaplar", hesap("TR33 0006 1005 1978 6457 8413 26")}};
    // The page is filled from this state: 79.9 for shipping, the first IBAN and neither slogan nor
    // telephone number.
    servis.baskaCihaz("POST", "eticaret/ayarlar", ayar);
    ayarlariAc();
    doldur("Telefon", "0232 111 22 33");
    doldur("Üst şerit / slogan", "Taze");
    // Shipping and account change behind the page's back, while the slogan is changed on both
    // sides. A save that sent the whole form would put 79.9 and the old IBAN back.
    ayar["kargo_ucreti"] = "99.9";
    ayar["slogan"] = "Bayat";
    ayar["havale_hesaplar"] = hesap("TR32 0010 0099 9990 1234 5678 90");
    servis.baskaCihaz("POST", "eticaret/ayarlar", ayar);
    ayarlariKaydet();
    // The local object hides the method of the same name, hence this->.
    const QJsonObject kayitli = this->ayar();
    EXPECT_EQ(kayitli["kargo_ucreti"], "99.9");
    EXPECT_EQ(kayitli["havale_hesaplar"], ayar["havale_hesaplar"]);
    EXPECT_EQ(kayitli["telefon"], "0232 111 22 33");
    EXPECT_EQ(kayitli["slogan"], "Taze"); // who saves last has seen his own
    // The page has taken over the colleague's value as well; it was filled with 79,90.
    EXPECT_EQ(yazan("Kargo ücreti (TL)"), "99,90");
}

TEST_F(MagazaAyarlari, nothingThatIsTypedGetsLost)
{
    ayarlariAc();
    doldur("Mağaza adı", "Kıyı Gıda");
    // In the first case the write doesn't arrive, in the second it does and only the answer is
    // missing. The program can't tell them apart, so the message is the same.
    const std::pair<Kusur, QString> kusurlar[] = {
        {Kusur::ulasmaz, belirsiz + "Ayarların kaydedilip kaydedilmediği bilinmiyor; yeniden kaydedin."},
        {Kusur::yanitsizKapat, belirsiz + "Ayarların kaydedilip kaydedilmediği bilinmiyor; yeniden kaydedin."},
    };
    for (const auto &[kusur, mesaj] : kusurlar) {
        const int once = servis.istekSayisi("eticaret/ayarlar");
        // The faults are used up in the order they are set: the slow one meets the read, the next
        // one the write. The third request, which looks at the result, goes through.
        servis.kusurVer("eticaret/ayarlar", Kusur::yavas); // what others have changed is read first
        servis.kusurVer("eticaret/ayarlar", kusur);
        pencere->bas("Kaydet");
        soylenir(mesaj);
        bosta();
        EXPECT_TRUE(olunca([&] { return servis.istekSayisi("eticaret/ayarlar") == once + 3; })); // it asks what holds
        EXPECT_EQ(yazan("Mağaza adı"), "Kıyı Gıda");
        EXPECT_TRUE(kaydedilmemis());
    }
    // The second one had arrived: the shop is there, though the fields were not filled anew.
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Mağazayı Aç"); }));

    // While the answer is awaited nothing can be typed that it would wipe out, and a held key saves once.
    alan("Mağaza adı")->setFocus();
    const int onceki = servis.istekSayisi("eticaret/ayarlar");
    servis.kusurVer("eticaret/ayarlar", Kusur::yavas);
    // Three presses would make six requests if each of them saved. One read and one write are
    // expected, so the count rises by two.
    for (int i = 0; i < 3; ++i)
        tusla(Qt::Key_F9);
    // Typed while the save is still running. If it were accepted, the form would count as changed
    // again after the save.
    yazdir(" Market");
    tusla(Qt::Key_Tab);
    yazdir("x");
    soylenir("Mağaza ayarları kaydedildi.");
    bosta();
    EXPECT_EQ(servis.istekSayisi("eticaret/ayarlar"), onceki + 2);
    EXPECT_FALSE(kaydedilmemis());
    yazdir(" Market"); // the keyboard is back
    EXPECT_TRUE(yazan("Mağaza adı").contains("Market"));
    EXPECT_TRUE(kaydedilmemis());
}

TEST_F(MagazaAyarlari, aLostAnswerLeavesNoWrongState)
{
    servis.baskaCihaz("POST", "eticaret/ayarlar", {{"alt_alan", "kiyi"}, {"magaza_adi", "Kıyı"}});
    servis.kusurVer("eticaret/ayarlar", Kusur::sunucuHatasi);
    rotaAc(kabukta(), "/eticaret/ayarlar");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tekrar dene"); }));
    // The form has not been filled, so there is nothing that could sensibly be saved.
    EXPECT_FALSE(pencere->dugme("Kaydet")->isEnabled());
    pencere->bas("Tekrar dene");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Mağazayı Aç"); }));
    doldur("Telefon", "0232");
    // The request does its work, but the program is told of a gateway error. The button has to
    // follow the real state of the shop, not the error.
    servis.kusurVer("eticaret/durum", Kusur::gecitHatasi);
    pencere->bas("Mağazayı Aç");
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Mağazayı Kapat"); })); // it is open all the same
    EXPECT_EQ(yazan("Telefon"), "0232");

    // Back to what is stored, so there is no unsaved change when the screen is closed below.
    doldur("Telefon", "");
    servis.kusurVer("eticaret/durum", Kusur::yavas);
    pencere->bas("Mağazayı Kapat");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kapat"); }));
    pencere->bas("Kapat");
    ekranKapat(alan("Mağaza adı")); // nobody waits for the answer any more
    soylenir("Mağaza kapatıldı.");
    EXPECT_EQ(belge()["magaza"]["aktif"], false);
}

TEST_F(MagazaAyarlari, anAnswerWithNothingInItWipesNothingOut)
{
    servis.baskaCihaz("POST", "eticaret/ayarlar", {{"alt_alan", "kiyi"}, {"magaza_adi", "Kıyı"}, {"slogan", "Taze"}});
    QByteArray okunan;
    // A second service that answers the settings with success and any other path with 503. It
    // reads okunan at each request, so the body can be changed while it runs; a write gets an
    // empty one.
    servis::HttpSunucu bos("/api/v1/", [&](const servis::Istek &istek) {
        return servis::Yanit{.durum = istek.yol == "eticaret/ayarlar" ? 200 : 503,
                             .govde = istek.yontem == "GET" ? okunan : QByteArray()};
    });
    // Port 0 lets the system pick a free one, which serverPort then tells.
    bos.ac(0);
    const QString bosta = QString("http://127.0.0.1:%1/api/v1").arg(bos.serverPort());
    const QString gercek = std::exchange(cihaz.api().adres, bosta);
    rotaAc(kabukta(), "/eticaret/ayarlar");
    // A success without a body is not taken for empty settings; the page reports a failed load.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tekrar dene"); }));
    cihaz.api().adres = gercek;
    pencere->bas("Tekrar dene");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Teklif İste"); }));
    doldur("Telefon", "0232");
    // From now on the read succeeds with the true document, and only the answer to the write is
    // empty. That way the test reaches the step where it can't be known whether the save took
    // place.
    okunan = QJsonDocument(belge().toObject()).toJson();
    cihaz.api().adres = bosta;
    pencere->bas("Kaydet");
    soylenir("Sunucudan geçersiz yanıt geldi. Ayarların kaydedilip kaydedilmediği bilinmiyor; yeniden kaydedin.");
    this->bosta();
    cihaz.api().adres = gercek;
    EXPECT_EQ(yazan("Üst şerit / slogan"), "Taze");
    EXPECT_EQ(yazan("Telefon"), "0232");
    EXPECT_TRUE(kaydedilmemis());
}

// Older programs and other devices have stored it.
TEST_F(MagazaAyarlari, readsWhatIsStoredInOtherForms)
{
    // The same kinds of value come as number, text or flag. The telephone number needs qint64, as
    // it is beyond the range of a 32-bit int.
    servis.baskaCihaz("POST", "eticaret/ayarlar",
                      {{"alt_alan", "kiyi"},
                       {"magaza_adi", "Kıyı"},
                       {"ana_renk", "#123456"},
                       {"telefon", qint64(2321112233)},
                       {"havale_aktif", 0},
                       {"kapida_aktif", "1"},
                       {"kart_aktif", 1},
                       {"cerez_bandi", "0"},
                       {"kargo_ucreti", 49.9},
                       {"ucretsiz_kargo", "0.00"},
                       {"taksit_max", "çok"},
                       {"magaza_turu", "toptan"}});
    ayarlariAc();
    EXPECT_EQ(yazan("Ücretsiz kargo sınırı (TL)"), "");
    EXPECT_EQ(yazan("Kargo ücreti (TL)"), "49,90");
    // Nothing is edited: the save alone turns what was read into the usual forms.
    ayarlariKaydet();
    const QJsonObject kayitli = ayar();
    // What the form doesn't know falls back: the colour to "#3E4650", "çok" to 0 and "toptan" to
    // "b2c". The last three keys were never sent and show the defaults.
    const QJsonObject beklenen{{"ana_renk", "#3E4650"},  {"telefon", "2321112233"}, {"havale_aktif", false},
                               {"kapida_aktif", true},   {"kart_aktif", true},      {"cerez_bandi", false},
                               {"kargo_ucreti", "49.9"}, {"ucretsiz_kargo", "0"},   {"taksit_max", 0},
                               {"magaza_turu", "b2c"},   {"stoksuz_goster", false}, {"yorum_aktif", true},
                               {"uyesiz_siparis", true}};
    for (auto i = beklenen.begin(); i != beklenen.end(); ++i)
        EXPECT_EQ(kayitli[i.key()], i.value()) << i.key().toStdString();
}

TEST_F(MagazaAyarlari, aWarehouseThatWasGivenUpCanBeLeft)
{
    const Satirlar depolar = servis.oku("SELECT id, ad FROM depolar WHERE silindi = 0 AND aktif = 1");
    // One warehouse is given up and one has to remain.
    ASSERT_GE(depolar.size(), 2);
    const QString verilen = depolar[0].metin("id");
    servis.baskaCihaz("POST", "eticaret/ayarlar", {{"alt_alan", "kiyi"}, {"magaza_adi", "Kıyı"}, {"depo_id", verilen}});
    // Leaves only the last one active. The shop still points to the first.
    for (const Satir &d : depolar)
        if (d.metin("id") != depolar.last().metin("id"))
            servis.guncelle("depolar", d.metin("id"), {{"aktif", 0}});
    // Brings the change to the device before the screen is opened.
    EXPECT_TRUE(cihaz.esitle());
    ayarlariAc();
    EXPECT_TRUE(olunca([&] {
        return static_cast<QComboBox *>(alan("Stok deposu"))->currentText() == depolar[0].metin("ad") + " (pasif)";
    }));
    sec("Stok deposu", "Tüm depolar");
    ayarlariKaydet();
    EXPECT_TRUE(ayar()["depo_id"].isNull());
    // With one active warehouse left and the old one no longer chosen, there is nothing to choose
    // from, and the field is gone.
    for (auto *a : pencere->findChildren<AlanCercevesi *>())
        EXPECT_FALSE(a->isVisible() && a->focusProxy()->accessibleName() == "Stok deposu");
}

TEST_F(MagazaAyarlari, theLogoIsSentAtOnceAndTakenAway)
{
    ayarlariAc();
    doldur("Mağaza adı", "Kıyı");
    // The ending says picture but the content doesn't, and the content decides.
    dosyaYap("logo.png", "not a picture");
    pencere->bas("Görsel Seç");
    soylenir("Görsel okunamadı (JPEG, PNG, WEBP veya GIF seçin).");
    QImage resim(1200, 400, QImage::Format_ARGB32);
    resim.fill(Qt::transparent);
    // Overwrites the same file, which is still the chosen one.
    resim.save(secilenDosya);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Görsel Seç")->isEnabled(); }));
    pencere->bas("Görsel Seç");
    soylenir("Logo yüklendi.");
    const auto kayitli = [&] { return QByteArray::fromBase64(ayar()["logo_onizleme"].toString().toLatin1()); };
    // 1200 x 400 is halved to 600 x 200: the proportions stay, and so does the transparency
    // checked next.
    EXPECT_EQ(Gorsel::oku(kayitli()).size(), QSize(600, 200));
    EXPECT_TRUE(Gorsel::oku(kayitli()).hasAlphaChannel());
    // The logo went on its own; the name that was typed but not saved is still in its field.
    EXPECT_EQ(yazan("Mağaza adı"), "Kıyı");

    // Its answer is lost, but it has gone.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaldır") && pencere->dugme("Kaldır")->isEnabled(); }));
    servis.kusurVer("eticaret/logo", Kusur::yanitsizKapat);
    pencere->bas("Kaldır");
    soylenir(belirsiz + "Logonun değişip değişmediği bilinmiyor; yeniden deneyin.");
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Görsel Seç"); }));
    EXPECT_EQ(yazan("Mağaza adı"), "Kıyı");
}

TEST_F(MagazaAyarlari, aDesignIsAskedForWithWhoAsks)
{
    ayarlariAc();
    doldur("Mağaza adı", "Kıyı");
    pencere->bas("Teklif İste");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    yazdir("Sade olsun");
    servis.kusurVer("destek", Kusur::sunucuHatasi);
    // The first attempt fails. The form stays open with its text, so the second key press sends it
    // without anything being typed again.
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Talep Gönder")->isEnabled(); }));
    tusla(Qt::Key_F9); // it is still there
    soylenir("Talebiniz alındı. Ekibimiz en kısa sürede sizi arayacak; yanıtları Ayarlar › Destek'te görebilirsiniz.");
    const QJsonObject talep = servis.baskaCihaz("GET", "destek")["talepler"][0].toObject();
    EXPECT_EQ(talep["konu"], "Özel e-ticaret tasarımı talebi");
    const QString yol = "destek/" + QString::number(talep["id"].toInt());
    // The shop's name is taken from the field, although it has never been saved, and put before
    // the text with a blank line between.
    EXPECT_EQ(servis.baskaCihaz("GET", yol)["mesajlar"][0]["mesaj"], "Mağaza: Kıyı\n\nSade olsun");
}

TEST_F(MagazaIzleyen, whoMayNotChangeTheShopOnlyLooksAtIt)
{
    servis.baskaCihaz("POST", "eticaret/ayarlar", {{"alt_alan", "kiyi"}, {"magaza_adi", "Kıyı"}});
    servis.baskaCihaz("POST", "eticaret/durum", {{"aktif", true}});
    ayarlariAc();
    EXPECT_EQ(yazan("Mağaza adı"), "Kıyı");
    // Adds up the three paths by which this page could change something; reading the settings
    // counts too, so the sum is taken after the page has loaded.
    const auto istekler = [&] {
        return servis.istekSayisi("eticaret/ayarlar") + servis.istekSayisi("eticaret/durum") +
               servis.istekSayisi("eticaret/logo");
    };
    const int onceki = istekler();
    for (const char *ad : {"Kaydet", "Mağazayı Kapat", "Görsel Seç", "Görsel seç"}) {
        EXPECT_FALSE(pencere->dugme(ad)->isEnabled()) << ad;
        pencere->bas(ad);
    }
    alan("Mağaza adı")->setFocus();
    // The key is a second way to save and has to be closed as well as the button.
    tusla(Qt::Key_F9);
    cihaz.yanitlariAl(servis);
    EXPECT_EQ(istekler(), onceki);
    pencere->bas("Mağazayı Görüntüle");
    EXPECT_TRUE(acilan.isValid());
}

TEST_F(MagazaAyarlari, aRightThatIsTakenAwayIsGoneAtOnce)
{
    ayarlariAc();
    doldur("Mağaza adı", "Kıyı");
    ASSERT_TRUE(pencere->dugme("Kaydet")->isEnabled());
    OturumDurumu durum = cihaz.durum();
    // The JSON objects are values: the copy is changed and has to be put back into the state.
    QJsonObject kullanici = durum.bilgi->ham["kullanici"].toObject();
    kullanici["ana_kullanici"] = false;
    durum.bilgi->ham["kullanici"] = kullanici;
    // Leaves a right for the orders but none for the settings. The flag above is cleared too, so
    // that neither of them can still permit a change.
    durum.bilgi->ham["yetkiler"] = QJsonArray{"eticaret.siparis"};
    cihaz.oturum().koy(durum);
    // Checked without waiting, as the buttons have to follow the session at once. What was typed
    // stays.
    for (const char *ad : {"Kaydet", "Görsel Seç", "Görsel seç"})
        EXPECT_FALSE(pencere->dugme(ad)->isEnabled()) << ad;
    EXPECT_EQ(yazan("Mağaza adı"), "Kıyı");
}
