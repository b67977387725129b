// What belongs to the account: support, backups, and keys for other programs.
#include "http_sunucu.h"
#include "moduller/isyeri.h"

#include <QDirIterator>
#include <QMenu>

namespace {
// Helpers shared by the tests for the support, backup and key screens. They act as a user would,
// by button, key and menu, while kayitSayisi looks past the screen into the server's own table, so
// a record that was made twice is noticed even if the list showed it once.
class HesapEkranlari : public Isyeri {
protected:
    // The route also serves as the text that rotaAc takes last. What is awaited is a table, not
    // its rows, so a test that needs rows has to wait for them itself.
    void ekranAc(const QString &rota)
    {
        rotaAc(kabukta(), rota, rota);
        EXPECT_TRUE(olunca([&] { return tablo() != nullptr; })) << rota.toStdString();
    }
    // An ASSERT in a void helper leaves only the helper. The test goes on after it, and the
    // button's name in the message tells which form did not open.
    void formda(const QString &dugme)
    {
        pencere->bas(dugme);
        ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); })) << dugme.toStdString();
    }
    // Return on the row has to bring up the popup at once, for activePopupWidget is asked without
    // waiting.
    void menuden(const QString &ad) // of the first row
    {
        satirda(0, Qt::Key_Return);
        auto *menu = qobject_cast<QMenu *>(QApplication::activePopupWidget());
        ASSERT_TRUE(menu);
        // Actions are matched by their exact text. A name that fits none triggers nothing, which
        // shows only when the caller waits for what should have opened.
        for (QAction *eylem : menu->actions())
            if (eylem->text() == ad)
                eylem->trigger();
        // trigger() does not close a popup, so it is closed by hand. Until a window is active
        // again no widget has the focus, and keys sent by the next step would go nowhere.
        menu->close();
        pencere->activateWindow();
        ASSERT_TRUE(olunca([] { return QApplication::focusWidget(); }));
    }
    // COUNT(*) gives one row even for an empty table, so the first cell is there to be read.
    qint64 kayitSayisi(const QString &tur) const
    {
        return servis.oku("SELECT COUNT(*) FROM servis_kayitlari WHERE tur = ?", {tur})[0][0].toLongLong();
    }
};
} // namespace

// An answer that got lost doesn't make people ask twice.
TEST_F(HesapEkranlari, aQuestionReachesSupportOnceAndIsAnswered)
{
    ekranAc("/ayarlar/destek");
    formda("Yeni Talep");
    doldur("Konu", "Yazıcı");
    // An empty message is refused by the form, which stays open with its subject, so the steps
    // below go on in it.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Mesaj boş olamaz."); }));
    doldur("Mesajınız", "Fiş yarım çıkıyor.");
    // The question arrives and only the answer is lost. A fault strikes one request and is then
    // used up, which is why nothing switches it off before the saving that is meant to succeed.
    servis.kusurVer("destek", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    // Used for a lost answer and for a server that was not reached: from the outside the two look
    // alike, so the form must say the same of both.
    const auto bilinmiyor = [&] {
        return pencere->yaziyor("İnternet bağlantısı gerekli. İşlemin yapılıp yapılmadığı bilinmiyor; "
                                "yeniden denediğinizde önce buna bakılır.");
    };
    EXPECT_TRUE(olunca(bilinmiyor));
    // The form has to stay, since trying again from it is what starts the look-up.
    EXPECT_TRUE(Katman::acikMi(kabukta()));
    servis.kusurVer("destek", Kusur::reddeder); // the look that comes first: nothing is known after it either
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Entegratör isteği kabul etmedi. İşlemin yapılıp yapılmadığı bilinmiyor; yeniden "
                                "denediğinizde önce buna bakılır.");
    }));
    // This time the look-up gets through and finds the question, so success is reported without
    // sending it again and the count stays at 1.
    kaydet("Mesajınız destek ekibine iletildi.");
    EXPECT_EQ(kayitSayisi("destek"), 1);

    // The condition does work of its own: each round presses the button and takes in answers
    // again, so the row is read afresh until it says "Yazıcı|Yanıtlandı". The columns of a row are
    // joined with "|".
    EXPECT_TRUE(olunca([&] { // however long support takes
        pencere->bas("Yenile");
        cihaz.yanitlariAl(servis);
        return satirlar({"Konu", "Durum"}) == QStringList{"Yazıcı|Yanıtlandı"};
    }));
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Fiş yarım çıkıyor."); }));
    doldur("Yanıtınız", "Teşekkürler");
    kaydet("Mesajınız destek ekibine iletildi.");
    // A reply from the customer puts an answered request back to open.
    EXPECT_TRUE(olunca([&] { return satirlar({"Durum"}) == QStringList{"Açık"}; }));

    // The same question later on is another one, though the first looks just like it.
    formda("Yeni Talep");
    doldur("Konu", "Yazıcı");
    doldur("Mesajınız", "Fiş yarım çıkıyor.");
    // If the retry took the question from above for this one, it would report success and the
    // count would stay at 1 instead of reaching 2.
    servis.kusurVer("destek", Kusur::ulasmaz);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca(bilinmiyor));
    kaydet("Mesajınız destek ekibine iletildi.");
    EXPECT_EQ(kayitSayisi("destek"), 2);
}

// Neither an old question in the same words nor a look-up that fails counts as the answer that was lost.
TEST_F(HesapEkranlari, aQuestionIsSentAgainOnlyWhenItIsMissing)
{
    // Only the reason in front differs from case to case. The button must be enabled again as
    // well, so that the next F9 meets a form that is ready to send.
    const auto bilinmiyor = [&](const QString &neden) {
        return olunca([&] {
            const auto *gonder = pencere->dugme("Gönder");
            return gonder && gonder->isEnabled() &&
                   pencere->yaziyor(
                       neden + " İşlemin yapılıp yapılmadığı bilinmiyor; yeniden denediğinizde önce buna bakılır.");
        });
    };
    // Sent past the screen, before it is opened, so that a question in the very same words is
    // already there when the form is filled in.
    bekle(cihaz.api().post("destek", QJsonObject{{"konu", "Yazıcı"}, {"mesaj", "Fiş yarım çıkıyor."}}));
    ekranAc("/ayarlar/destek");
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    formda("Yeni Talep");
    doldur("Konu", "Yazıcı");
    doldur("Mesajınız", "Fiş yarım çıkıyor.");
    servis.kusurVer("destek", Kusur::ulasmaz);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(bilinmiyor("İnternet bağlantısı gerekli."));
    // The look-up sees the old twin and must still send: 1 + 1 = 2.
    kaydet("Mesajınız destek ekibine iletildi.");
    EXPECT_EQ(kayitSayisi("destek"), 2);
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 2; }));

    formda("Yeni Talep");
    doldur("Konu", "Terazi");
    doldur("Mesajınız", "Bağlanmıyor.");
    // A 502 comes from a gateway and does not tell whether the server behind it has acted, so it
    // is treated as unknown and not as a refusal.
    servis.kusurVer("destek", Kusur::gecitHatasi);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(bilinmiyor("Sunucu hatası (502)."));
    servis.kusurVer("destek", Kusur::reddeder); // the look-up
    tusla(Qt::Key_F9);
    EXPECT_TRUE(bilinmiyor("Entegratör isteği kabul etmedi."));
    // Two tries have failed for this question by now. Only a look-up that succeeds and does not
    // find it lets it be sent, so one row is added: 2 + 1 = 3.
    kaydet("Mesajınız destek ekibine iletildi.");
    EXPECT_EQ(kayitSayisi("destek"), 3);
}

TEST_F(HesapEkranlari, aBackupIsTakenAndCanBeAskedBack)
{
    ekranAc("/ayarlar/bulut-yedek");
    EXPECT_TRUE(olunca([&] { return satirlar({"Tür"}) == QStringList{"Otomatik"}; }));
    pencere->bas("Şimdi Yedekle");
    // Checked without waiting: the button has to be disabled within the click itself, or a second
    // click could start a second backup.
    EXPECT_FALSE(pencere->dugme("Şimdi Yedekle")->isEnabled());
    EXPECT_TRUE(
        olunca([&] { return pencere->yaziyor("Yedek alındı ve şifreli olarak yedekleme sunucusuna gönderildi."); }));
    // The newest stands first, so the one taken by hand comes above the automatic one.
    EXPECT_TRUE(olunca([&] { return satirlar({"Tür"}) == QStringList{"Elle", "Otomatik"}; }));
}

// The secret is seen once, in a window that no stray key closes, and stands in no file afterwards.
TEST_F(HesapEkranlari, aNewKeyIsShownOnce)
{
    ekranAc("/ayarlar/api");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yeni Uygulama")->isEnabled(); }));
    formda("Yeni Uygulama");
    doldur("Uygulama adı", "Portal");
    sec("Şirket", "");
    // Holds the answer back, so that closing the window falls into the time when the request is
    // still under way. The window has to outlive it, as the secret can be seen only in the layer
    // that follows.
    servis.kusurVer("api-uygulamalari", Kusur::yavas);
    tusla(Qt::Key_F9);
    pencere->close(); // it would go when the key is there
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydettim, kapat"); }));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Önce gizli anahtarı kaydedin."); }));
    QString sir;
    // The secret is known by its shape alone: a label whose whole text is 64 lower-case hex
    // digits. If several fitted, the last would be taken.
    for (const auto *yazi : pencere->findChildren<QLabel *>())
        if (QRegularExpression("^[0-9a-f]{64}$").match(yazi->text()).hasMatch())
            sir = yazi->text();
    EXPECT_FALSE(sir.isEmpty());
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(pencere->dugme("Kaydettim, kapat"));
    pencere->bas("Kaydettim, kapat");
    EXPECT_TRUE(olunca([&] {
        return satirlar({"Uygulama", "İzinler"}).contains("Portal|Carileri okuma, Stokları okuma, Faturaları okuma");
    }));
    // Widgets given to deleteLater are still children until that event is handled. Without this
    // the search below could find the label of a layer that is already closed.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    for (const auto *yazi : pencere->findChildren<QLabel *>())
        EXPECT_NE(yazi->text(), sir);
    // Reads the files in the test's folder and its subfolders as raw bytes. An empty sir would
    // count as contained in each of them, so this rests on the check above that one was found.
    QDirIterator dosyalar(klasor.path(), QDir::Files, QDirIterator::Subdirectories);
    while (dosyalar.hasNext()) {
        QFile dosya(dosyalar.next());
        EXPECT_TRUE(dosya.open(QFile::ReadOnly));
        EXPECT_FALSE(dosya.readAll().contains(sir.toUtf8())) << dosya.fileName().toStdString();
    }
}

// Permissions that were taken back after a lost answer are not given.
TEST_F(HesapEkranlari, aKeyMadeUnseenMayDoWhatTheFormSaysInTheEnd)
{
    ekranAc("/ayarlar/api");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yeni Uygulama")->isEnabled(); }));
    formda("Yeni Uygulama");
    doldur("Uygulama adı", "Portal");
    sec("Şirket", "");
    // The application is created on the server with the three permissions that the form starts
    // with, but its secret never arrives.
    servis.kusurVer("api-uygulamalari", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Sunucudan yanıt gelmedi. İşlemin yapılıp yapılmadığı bilinmiyor; "
                                "yeniden denediğinizde önce buna bakılır.");
    }));
    // Takes this permission away again. The next F9 finds the application by its look-up and
    // brings its permissions in line with the form, so two of the three remain.
    pencere->bas("Carileri okuma");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Uygulama oluşturulmuş, ama gizli anahtarı görülemedi. \"İşlemler\" altında \"Gizli "
                                "anahtarı yenile\" deyin.");
    }));
    EXPECT_TRUE(satirlar({"Uygulama", "İzinler"}).contains("Portal|Stokları okuma, Faturaları okuma"));
}

TEST_F(HesapEkranlari, aTestNoticeReachesTheApplication)
{
    QByteArray imza;
    // Stands in for the customer's application. It keeps the signature of the latest notice,
    // looked up under the header's lower-case name, and its plain answer is what the screen
    // reports as HTTP 200.
    servis::HttpSunucu magaza("", [&](const servis::Istek &istek) {
        imza = istek.basliklar.value("x-zelmora-imza");
        return servis::Yanit{};
    });
    // Port 0 lets the system pick a free one; serverPort() then tells which, for the address typed
    // below.
    magaza.ac(0);
    ekranAc("/ayarlar/api");
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    menuden("Bildirimler (webhook)");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // With no address entered there is nothing to send to.
    EXPECT_FALSE(pencere->dugme("Kaydet ve test gönder")->isEnabled());
    doldur("Bildirim adresi (https://)", QString("http://127.0.0.1:%1/zelmora").arg(magaza.serverPort()));
    pencere->bas("Kaydet ve test gönder");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Deneme bildirimi ulaştı (HTTP 200)."); }));
    EXPECT_EQ(imza.size(), 64);
    EXPECT_TRUE(pencere->yaziyor("İmza sırrı (X-Zelmora-Imza doğrulaması)"));
    kaydet("Kaydedildi.");

    menuden("Bildirimler (webhook)"); // a test has saved what stands there, so nobody asks about it
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    doldur("Bildirim adresi (https://)", QString("http://127.0.0.1:%1/baska").arg(magaza.serverPort()));
    // Overwrites the earlier notice. Otherwise the wait below would be met by the text of the
    // first test and prove nothing about the second.
    bildir(kabukta(), "…");
    pencere->bas("Kaydet ve test gönder");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Deneme bildirimi ulaştı (HTTP 200)."); }));
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    menuden("Gönderilen bildirimler");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    EXPECT_TRUE(pencere->yaziyor("E-ticaret sitem — gönderilen bildirimler"));
}
