/*
 * Drives the settings screens through a real window against a test service, and checks the outcome
 * on the screen, in the service's tables or on a second device. A test opens a route, picks a row,
 * presses buttons and confirms in the layer that opens. Answers arrive later, so most steps wait
 * with olunca before they go on. Second devices share nothing with the first but the service, and
 * learn of a change only when they sync or send a request. Several tests make the service lose,
 * hold back or spoil an answer, to see that the device still ends in the right state.
 */
#include "cekirdek/surum.h"
#include "kabuk/sekme_yoneticisi.h"
#include "moduller/ayarlar/ekran/kullanici_formu.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/isyeri.h"
#include "moduller/tanimlar/tanim_servisi.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/bilesenler/dugme.h"

namespace {
// Adds the steps that the list screens share. An ASSERT in one of these helpers ends only the
// helper, so the test itself goes on after the failure.
class Ayarlar : public Isyeri {
protected:
    void ekranAc(const QString &rota)
    {
        rotaAc(kabukta(), rota, rota);
        // An empty table counts as not loaded yet, so this suits only screens that will have at
        // least one row.
        EXPECT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi(); })) << rota.toStdString();
    }
    void satiriSec(const QString &metin) // of the list that is shown
    {
        // Takes the first row that contains the text, so the text has to be specific enough to
        // tell rows apart.
        for (int i = 0; i < tablo()->satirSayisi(); ++i)
            if (satirlar()[i].contains(metin))
                return tablo()->satirSec(i);
        ADD_FAILURE() << metin.toStdString();
    }
    void onayla(const QString &dugme)
    {
        // The button that asks and the one that confirms often have the same label, so the layer
        // must be open before the second press.
        ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
        pencere->bas(dugme);
    }
};
} // namespace

TEST_F(Ayarlar, unitsAreNamedOnceAndStayWhileCardsNameThem)
{
    ekranAc("/ayarlar/tanimlar");
    // Kept to see that exactly one row is added, whatever units the test data brings.
    const int once = tablo()->satirSayisi();
    pencere->bas("Yeni");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    doldur("Birim Adı", "Bidon");
    doldur("UN/ECE Kodu", "min"); // with a dot on the i
    kaydet("Birim eklendi.");
    listede({"Birim Adı"}, satirlar({"Birim Adı"}));
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == once + 1; }));
    EXPECT_TRUE(satirlar().join('\n').contains("Bidon|MIN"));

    pencere->bas("Yeni");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // The same name as Bidon once case is set aside the Turkish way, where i and İ belong
    // together.
    doldur("Birim Adı", "BİDON");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu birim zaten tanımlı."); }));
    tusla(Qt::Key_Escape);
    // Escape may close the form at once or ask about the unsaved text first. Either ends the wait,
    // and only a layer that is still open needs the second button.
    if (olunca([&] { return pencere->dugme("Kaydetmeden kapat") || !Katman::acikMi(kabukta()); }) &&
        Katman::acikMi(kabukta()))
        pencere->bas("Kaydetmeden kapat");

    // Takes a unit that a card on this device really names, since the refusal depends on that.
    const QString kullanilan =
        bekle(cihaz.vt().oku("SELECT birim FROM stoklar WHERE silindi = 0 LIMIT 1"))[0][0].toString();
    // The bar ends the cell, so a longer name that merely begins with this one isn't taken.
    satiriSec(kullanilan + '|');
    pencere->bas("Sil");
    onayla("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kartlarda kullanılan birim silinemez."); }));
}

TEST_F(Ayarlar, theKeyboardReachesEverySectionAndLeavesTheScreen)
{
    ekranAc("/ayarlar/tanimlar");
    auto *bolumler = pencere->bul<DilimliSecim>();
    ASSERT_TRUE(bolumler->isVisible());
    // The click may choose a section, but the keyboard has to be back in the list afterwards.
    QTest::mouseClick(bolumler, Qt::LeftButton, {}, bolumler->rect().center());
    EXPECT_EQ(QApplication::focusWidget(), tablo());
    bolumler->setFocus();
    tusla(Qt::Key_Right);
    // With the arrow keys the focus stays, so that one can go on to the next section.
    EXPECT_TRUE(bolumler->hasFocus());
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi(); }));
    // Stops as soon as the shell itself has the focus. The limit keeps a focus that goes round in
    // circles from hanging the test.
    for (int i = 0; i < 9 && QApplication::focusWidget() != kabukta(); ++i)
        tusla(Qt::Key_Tab);
    EXPECT_EQ(QApplication::focusWidget(), kabukta());
}

TEST_F(Ayarlar, aSeriesGetsAnotherPrefix)
{
    ekranAc("/ayarlar/seriler");
    satiriSec("Satış Faturası");
    pencere->bas("Düzenle");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    doldur("Önek", "fis"); // a number knows no dotted İ
    // The sample is prefix, year and nine digits, and follows the field before anything is saved.
    EXPECT_TRUE(pencere->yaziyor("Örnek: FIS" + QString::number(QDate::currentDate().year()) + "000000001"));
    doldur("Önek", "ftr");
    EXPECT_TRUE(pencere->yaziyor("Örnek: FTR" + QString::number(QDate::currentDate().year()) + "000000001"));
    kaydet("Seri güncellendi.");
    EXPECT_TRUE(olunca([&] { return satirlar().join('\n').contains("Satış Faturası|FTR|Evet"); }));
}

// A closed month is closed for every device, and what this one had not sent yet has gone first.
TEST_F(Ayarlar, aClosedPeriodIsClosedEverywhere)
{
    Cihaz diger(servis.adres());
    diger.girisYap();
    // Tries to save an invoice of one line for that day. Gives an empty text if it was saved, else
    // the message of the refusal, so both outcomes can be compared as text.
    const auto fatura = [&](Cihaz &c, QDate gun) {
        FaturaTaslagi t("satis_faturasi");
        t.cari = bekle(c.vt().oku("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 LIMIT 1"))[0];
        t.tarih = gun;
        t.satirlar << FaturaSatiri("manuel", "Kalem");
        t.satirlar[0].miktar = 1;
        t.satirlar[0].fiyat = 100;
        try {
            bekle(faturaServisiSaglayici(c.kap()).kaydet(t));
        } catch (const MesajliHata &h) {
            return h.mesaj;
        }
        return QString();
    };
    const QDate bugun = QDate::currentDate();
    // The day before the first of this month: on 15 March 2024 that is 29 February.
    const QDate aySonu = QDate(bugun.year(), bugun.month(), 1).addDays(-1);
    // Saved on this device only, with no sync asked for here. Locking has to send it before the
    // month closes.
    EXPECT_EQ(fatura(cihaz, aySonu), "");

    rotaAc(kabukta(), "/ayarlar/donem-kilidi");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Kapanan dönemi kilitle"); }));
    pencere->bas("Kilitle");
    onayla("Kilitle");
    EXPECT_TRUE(
        olunca([&] { return pencere->yaziyor("Dönem " + Bicim::tarih(aySonu) + " tarihine kadar kilitlendi."); }));
    // Read from the service itself: the invoice got there although its month is closed now.
    EXPECT_EQ(servis.oku("SELECT 1 FROM belgeler WHERE tur = 'satis_faturasi'").size(), 1);
    EXPECT_TRUE(fatura(cihaz, aySonu).contains("ve öncesi kilitli"));
    // The other device gets to know the lock by syncing, and from then on refuses the same day
    // too.
    ASSERT_TRUE(diger.esitle());
    EXPECT_TRUE(fatura(diger, aySonu).contains("ve öncesi kilitli"));
    // Today is after the locked day, so it stays open.
    EXPECT_EQ(fatura(diger, bugun), "");

    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kilidi kaldır"); }));
    pencere->bas("Kilidi kaldır");
    onayla("Kaldır");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Dönem kilidi kaldırıldı."); }));
    EXPECT_EQ(fatura(cihaz, aySonu), "");
}

// Whatever becomes of the answer, this device knows at once what the service has done.
TEST_F(Ayarlar, aLockWhoseAnswerIsLostHoldsHereToo)
{
    rotaAc(kabukta(), "/ayarlar/donem-kilidi");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Kapanan dönemi kilitle"); }));
    const auto denir = [&](const QString &metin) { return olunca([&] { return pencere->yaziyor(metin); }); };
    // Today less its day of the month gives the last day of the month before: 15 March less 15
    // days is 29 February in a leap year.
    const QString gun = Bicim::tarih(QDate::currentDate().addDays(-QDate::currentDate().day()));
    // In these cases the service has done the work and only its answer is missing or unusable, so
    // the screen must report success. Each round unlocks again, as the next one starts from an
    // open period.
    for (const Kusur kusur : {Kusur::yanitsizKapat, Kusur::cop, Kusur::gecitHatasi}) {
        servis.kusurVer("donem-kilidi", kusur);
        pencere->bas("Kilitle");
        onayla("Kilitle");
        EXPECT_TRUE(denir("Dönem " + gun + " tarihine kadar kilitlendi."));
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Kilidi kaldır"); }));
        pencere->bas("Kilidi kaldır");
        onayla("Kaldır");
        EXPECT_TRUE(denir("Dönem kilidi kaldırıldı."));
        // Without this wait the next round could begin while the screen still shows the old lock.
        ASSERT_TRUE(olunca([&] { return !pencere->dugme("Kilidi kaldır"); }));
    }
    // Here the request never gets to the service, so nothing may look locked afterwards.
    servis.kusurVer("donem-kilidi", Kusur::ulasmaz);
    pencere->bas("Kilitle");
    onayla("Kilitle");
    EXPECT_TRUE(denir("Dönem kilidi için internet bağlantısı gerekli."));
    EXPECT_FALSE(pencere->dugme("Kilidi kaldır"));
}

TEST_F(Ayarlar, aLostDeviceIsShutOut)
{
    Cihaz kayip(servis.adres());
    kayip.girisYap(DenemeServisi::izleyen);
    ekranAc("/ayarlar/cihazlar");
    // This device and the one that has just logged in.
    EXPECT_EQ(tablo()->satirSayisi(), 2);
    EXPECT_TRUE(tablo()->hasFocus()); // as soon as it is there
    // Nobody can shut out the device they are sitting at.
    satiriSec("Mac · Zelmora " + QString(uygulama::surum) + "  (bu cihaz)");
    EXPECT_FALSE(pencere->dugme("Erişimi kapat")->isEnabled());
    satiriSec("Ece Sungur");
    pencere->bas("Erişimi kapat");
    onayla("Erişimi kapat");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Cihaz erişimi kapatıldı."); }));
    (void)kayip.esitle();
    EXPECT_TRUE(kayip.asamada(OturumAsamasi::giris));
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Erişimi aç")->isEnabled(); }));
}

TEST_F(Ayarlar, theLogTellsWhatEachChangeWas)
{
    // Written on this device, so the sync below has to carry it to the service before the log can
    // show it. The new id is kept to find it in the details.
    const QString birim = bekle(cihaz.yazici().islem("Birim", [](IslemKurucu &k) -> Gorev<QString> {
        co_return co_await k.ekle("birimler", {{"ad", "Bidon"}, {"unece_kod", "XBD"}});
    }));
    ASSERT_TRUE(cihaz.esitle());
    ekranAc("/ayarlar/gunluk");
    EXPECT_EQ(satirlar({"Kullanıcı", "Kayıt", "İşlem", "Değişiklik"})[0],
              "Selin Akar|Birim|Ekleme|ad: Bidon · unece_kod: XBD");
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Yeni değer") && pencere->yaziyor(birim); }));
    const auto yazilar = pencere->findChildren<QLabel *>();
    // The list has the change on one line, while the details show it as indented JSON.
    EXPECT_TRUE(std::ranges::any_of(yazilar, [](auto *y) { return y->text().contains("{\n  \"ad\": \"Bidon\""); }));
}

// What somebody may do is chosen from the roles, and holds from the next request.
TEST_F(Ayarlar, aNewUserMayDoWhatWasChosen)
{
    ekranAc("/ayarlar/kullanicilar");
    pencere->bas("Yeni Kullanıcı");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // The spaces around the name must be gone in the list below.
    doldur("Ad Soyad", " Ali Vefa ");
    doldur("E-posta", "Ali@zelmora.test");
    doldur("Şifre", "kisa");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Şifre en az 8 karakter olmalı."); }));
    doldur("Şifre", "uzun bir sifre");
    pencere->bas("Muhasebe");
    pencere->bas("Garson"); // takes the place of the role before
    // The three rights of the second role alone. Cari › Sil is added by hand after that, which
    // makes the four in the list.
    EXPECT_TRUE(pencere->yaziyor("Yetkiler (3)"));
    pencere->bas("Cari › Sil");
    kaydet("Kullanıcı kaydedildi.");
    EXPECT_TRUE(olunca([&] { return satirlar().join('\n').contains("Ali Vefa|Ali@zelmora.test|4 yetki"); }));

    Cihaz yeni(servis.adres());
    // The address was entered with a capital A, and logging in must not depend on that.
    yeni.girisYap("ali@zelmora.test", "uzun bir sifre");
    EXPECT_EQ(oturumSaglayici(yeni.kap()).deger().bilgi->yetkiler(),
              QStringList({"restoran.goruntule", "restoran.hesap", "restoran.siparis", "cari.sil"}));

    satiriSec("Ali Vefa");
    pencere->bas("Düzenle");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // The box is on for this user, so pressing it takes the access away.
    pencere->bas("Aktif");
    kaydet("Kullanıcı kaydedildi.");
    (void)yeni.esitle();
    EXPECT_TRUE(yeni.asamada(OturumAsamasi::giris));
}

// A list that has stood there since the morning doesn't give back what another device has taken away.
TEST_F(Ayarlar, aNewPhoneNumberGivesNoRightsBack)
{
    ekranAc("/ayarlar/kullanicilar");
    Cihaz diger(servis.adres());
    diger.girisYap();
    // The id is read from the service, as the change below goes past the screen.
    const QString id =
        servis.oku("SELECT id FROM servis_kullanicilari WHERE eposta = ?", {DenemeServisi::sinirli})[0].metin("id");
    // Changes the user behind the back of the open list: no longer active, and with a single
    // right. The name stays, so the row can still be found.
    bekle(diger.api().put("kullanicilar/" + id, {{"ad_soyad", "Murat Tezcan"},
                                                 {"telefon", ""},
                                                 {"aktif", false},
                                                 {"yetkiler", QJsonArray{"cari.goruntule"}},
                                                 {"sirketler", QJsonArray{}}}));
    satiriSec("Murat Tezcan");
    pencere->bas("Düzenle");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    doldur("Telefon", "0555");
    kaydet("Kullanıcı kaydedildi.");
    const Satir simdi = servis.oku("SELECT * FROM servis_kullanicilari WHERE id = ?", {id})[0];
    // Only the phone number was touched in the form, so it alone may differ from what the other
    // device wrote.
    EXPECT_EQ(simdi.metin("telefon"), QString("0555"));
    EXPECT_EQ(simdi.metin("yetkiler"), QString(R"(["cari.goruntule"])"));
    EXPECT_FALSE(simdi.bayrak("aktif"));
}

// What was chosen after a lost answer holds, and not what had been sent before.
TEST_F(Ayarlar, aUserMadeUnseenIsAsTheFormSaysInTheEnd)
{
    ekranAc("/ayarlar/kullanicilar");
    pencere->bas("Yeni Kullanıcı");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    doldur("Ad Soyad", "Ali Vefa");
    doldur("E-posta", "ali@zelmora.test");
    doldur("Şifre", "uzun bir sifre");
    pencere->bas("Yönetici");
    // The user is made, but the connection closes without an answer, so the form can't know
    // whether it worked.
    servis.kusurVer("kullanicilar", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("İnternet bağlantısı gerekli. İşlemin yapılıp yapılmadığı bilinmiyor; "
                                "yeniden denediğinizde önce buna bakılır.");
    }));
    // Password and role both change between the two attempts. The second one has to find the user
    // that is already there and bring it to these values, not fail on the address.
    doldur("Şifre", "baska bir sifre");
    pencere->bas("Garson");
    kaydet("Kullanıcı kaydedildi.");
    Cihaz yeni(servis.adres());
    yeni.girisYap("ali@zelmora.test", "baska bir sifre");
    // Only the rights of the later role: nothing of the first choice may be left.
    EXPECT_EQ(oturumSaglayici(yeni.kap()).deger().bilgi->yetkiler(),
              QStringList({"restoran.goruntule", "restoran.hesap", "restoran.siparis"}));
}

// Cards name their unit, and two devices may have made the same one.
TEST_F(Ayarlar, theUsersCanBeClosedWhileTheyLoad)
{
    // Holds back the answer about the roles, so that the tab is closed while its request is still
    // under way.
    servis.kusurVer("roller", Kusur::bekletir);
    rotaAc(kabukta(), "/ayarlar/kullanicilar", "Kullanıcılar");
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    sekmeSaglayici(cihaz.kap()).kapat(1);
    // Now the answers come in for a screen that is gone, and they must not reach into it.
    cihaz.yanitlariAl(servis); // and nobody is there
    // Opening it once more shows that the abandoned load doesn't block a new one.
    ekranAc("/ayarlar/kullanicilar");
}

TEST_F(Ayarlar, oneOfTwoEqualUnitsCanGo)
{
    // Made in the service directly, since the screen refuses a second unit of the same name.
    for (int i = 0; i < 2; ++i)
        servis.ekle("birimler", {{"ad", "Bidon"}, {"unece_kod", "XBD"}});
    // One card names Bidon. It knows the unit by name and not by id, so either twin will do for
    // it.
    servis.guncelle("stoklar", servis.oku("SELECT id FROM stoklar WHERE silindi = 0")[0].metin("id"),
                    {{"birim", "Bidon"}});
    ASSERT_TRUE(cihaz.esitle());
    const Satirlar ikizler = bekle(cihaz.vt().oku("SELECT * FROM birimler WHERE ad = 'Bidon'"));
    TanimServisi &tanimlar = tanimServisiSaglayici(cihaz.kap());
    // The first may go because its twin still carries the name. After that the other is the last
    // one, and the card holds it.
    EXPECT_NO_THROW(bekle(tanimlar.birimSil(ikizler[0])));
    EXPECT_THROW(bekle(tanimlar.birimSil(ikizler[1])), KuralHatasi);
}

TEST(YetkiAdi, readsAsPeopleSayIt)
{
    // Some parts have a wording of their own, such as İkram / İptal for iptal. The last two rows
    // show what happens to the rest: a capital first letter, spaces for underscores, and no
    // Turkish letters put in.
    const std::pair<QString, QString> beklenen[] = {{"restoran.iptal", "Restoran › İkram / İptal"},
                                                    {"cari.tahsilat.olustur", "Cari › Tahsilat › Oluştur"},
                                                    {"irsaliye.sil", "Irsaliye › Sil"},
                                                    {"yazar_kasa.satis", "Yazar kasa › Satis"}};
    for (const auto &[yetki, ad] : beklenen)
        EXPECT_EQ(yetkiAdi(yetki), ad);
}
