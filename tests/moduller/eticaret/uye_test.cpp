/*
 * Drives the shop's pages for members, customer groups and payment notices through the window,
 * against a test service, and compares what the rows say with what the service holds. A test puts
 * its data in over a second device, opens a page, finds a row by its accessible name, fills in the
 * form and saves it with F9. Faults are ordered from the service just before the request they are
 * to meet. What was saved is read back from the service and, for accounts, from the device's own
 * list, which has to catch up first.
 */
#include "kabuk/sekme_yoneticisi.h"
#include "moduller/isyeri.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "ortak/json_listesi.h"

#include <QTcpServer>
#include <QTcpSocket>

namespace {
// The helpers look a row up anew at each call, since a list may replace its rows when it is read
// again. An ASSERT in a helper ends that helper alone; the test goes on to its next line.
class MagazaUyeleri : public Isyeri {
protected:
    using Isyeri::Isyeri;

    void sayfa(const QString &rota, const QString &gorunen)
    {
        rotaAc(kabukta(), "/eticaret/" + rota, rota);
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor(gorunen); })) << gorunen.toStdString();
    }
    // The accessible description makes a widget a row, so a label or button that merely has the
    // same name is passed over. Null means that none is in view, which the tests use to prove
    // absence as well.
    QWidget *satir(const QString &ad) const
    {
        for (auto *w : pencere->findChildren<QWidget *>())
            if (w->isVisible() && w->accessibleName() == ad && !w->accessibleDescription().isEmpty())
                return w;
        return nullptr;
    }
    QString satirda(const QString &ad) const { return satir(ad) ? satir(ad)->accessibleDescription() : QString(); }
    bool olur(const QString &ad, const QString &ayrinti) // sooner or later
    {
        // The result of the wait is dropped on purpose: the comparison after it reports both texts
        // when the time is up.
        olunca([&] { return satirda(ad) == ayrinti; });
        EXPECT_EQ(satirda(ad), ayrinti);
        return satirda(ad) == ayrinti;
    }
    void satiriAc(const QString &ad, const QString &baslik)
    {
        ASSERT_TRUE(olunca([&] { return satir(ad); })) << ad.toStdString();
        // Runs again with every poll: while no layer is open it clicks, and once one is there it
        // waits for the title alone. A single click could be lost on a form that is closing, and
        // further ones would land in the new form.
        const auto acilir = [&] { // the former form may still be on its way out
            if (!Katman::acikMi(kabukta()))
                QTest::mouseClick(satir(ad), Qt::LeftButton, {}, {40, 14});
            return pencere->yaziyor(baslik);
        };
        ASSERT_TRUE(olunca(acilir)) << baslik.toStdString();
    }
    void satirdaBas(const QString &ad, const QString &dugme)
    {
        ASSERT_TRUE(olunca([&] { return satir(ad); })) << ad.toStdString();
        // The first button of that name is pressed and the method left at once, because the click
        // may rebuild the row whose children are being walked.
        for (auto *d : satir(ad)->findChildren<QAbstractButton *>())
            if (d->isVisible() && d->accessibleName() == dugme)
                return QTest::mouseClick(d, Qt::LeftButton);
        ADD_FAILURE() << dugme.toStdString();
    }
    // A form that was refused or got no answer stays open and still shows its title. Tests that
    // expect this press F9 themselves and look for the message.
    void kaydedilir(const QString &baslik) // and the form closes
    {
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] { return !pencere->yaziyor(baslik); })) << baslik.toStdString();
    }
    bool soylenir(const QString &parca) // somewhere in view
    {
        return olunca([&] {
            for (const auto *y : pencere->findChildren<QLabel *>())
                if (y->isVisible() && y->text().contains(parca))
                    return true;
            return false;
        });
    }

    // The answer brings a list of groups and the last entry is taken for the new one, so this
    // relies on the service putting it at the end.
    QString grupKur(const QString &ad, const QString &indirim = "0", bool cariOdeme = false)
    {
        const QJsonObject yanit =
            servis.baskaCihaz("POST", "eticaret/grup", {{"ad", ad}, {"indirim", indirim}, {"cari_odeme", cariOdeme}});
        return alanMetni(nesneler(yanit["gruplar"]).last(), "id");
    }
    // The address is the name in small letters before a fixed domain, so two members of one name
    // would collide. Extras win over the defaults, and with an "id" among them the call changes
    // that member.
    void uyeKur(const QString &ad, const QJsonObject &ekler = {})
    {
        QJsonObject veri{{"ad", ad}, {"eposta", ad.toLower() + "@ornek.test"}, {"sifre", "12345678"}, {"aktif", true}};
        for (auto e = ekler.begin(); e != ekler.end(); ++e)
            veri[e.key()] = e.value();
        servis.baskaCihaz("POST", "eticaret/uye", veri);
    }
    QString basvur(const QString &unvan, const QString &ad, const QString &eposta)
    {
        return alanMetni(servis.baskaCihaz("POST", "magaza/bayi-basvurusu",
                                           {{"unvan", unvan},
                                            {"ad", ad},
                                            {"soyad", "Akın"},
                                            {"eposta", eposta},
                                            {"telefon", "0530 000 10 11"},
                                            {"vergi_no", "0120345678"},
                                            {"il", "Ankara"}}),
                         "id");
    }
    QString odemeBildir(const QString &eposta, const QString &tutar, const QString &aciklama = {})
    {
        return alanMetni(servis.baskaCihaz("POST", "magaza/odeme-bildirimi",
                                           {{"eposta", eposta},
                                            {"tutar", tutar},
                                            {"tarih", "2026-03-05"},
                                            {"banka", "Ziraat"},
                                            {"aciklama", aciklama}}),
                         "id");
    }
    QList<QJsonObject> uyeler() { return nesneler(servis.baskaCihaz("GET", "eticaret/uye")["uyeler"]); }
    QList<QJsonObject> gruplar() { return nesneler(servis.baskaCihaz("GET", "eticaret/grup")["gruplar"]); }
    qsizetype cariSayisi() { return servis.oku("SELECT 1 FROM cariler WHERE silindi = 0").size(); }
    // Reads the device's own copy and so waits until that is up to date. An account that is not
    // there comes back as an empty Satir, which callers test with bos().
    Satir cari(const QString &unvan) // as it stands in "Cariler"
    {
        const KayitListesi &liste = carilerSaglayici(cihaz.kap());
        EXPECT_TRUE(olunca([&] { return liste.guncel(); }));
        for (const Satir &c : liste.deger())
            if (c.metin("unvan") == unvan)
                return c;
        return {};
    }
};

// The same helpers for a user who may look but not change. Data can still be set up, because
// baskaCihaz() does not go through this user's window.
class MagazayaBakan : public MagazaUyeleri {
protected:
    MagazayaBakan() : MagazaUyeleri(DenemeServisi::izleyen) {}
};
} // namespace

TEST_F(MagazaUyeleri, aDealerIsLetInBuysOnAccountAndPays)
{
    sayfa("gruplar", "Henüz müşteri grubu yok");
    pencere->bas("İlk grubu oluştur");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni müşteri grubu"); }));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(soylenir("Grup adını yazın."));
    doldur("Grup adı", "Bayi");
    doldur("İndirim oranı (%)", "10");
    QTest::mouseClick(alan("Cari hesaba (açık hesap) alışveriş yapabilsin"), Qt::LeftButton, {}, {10, 10});
    kaydedilir("Yeni müşteri grubu");
    olur("Bayi", "0 üye, %10 indirim, Cari hesaba alışveriş");

    const QString firma = "Akçınar Gıda Ltd. Şti.";
    basvur(firma, "Derya", "derya@akcinar.test");
    sayfa("uyeler", "Üyeler (1)");
    EXPECT_TRUE(pencere->dugme("Onay bekleyen (1)"));
    satiriAc(firma, "Bayi başvurusu");
    EXPECT_TRUE(pencere->yaziyor("Bağlı cari"));
    EXPECT_FALSE(alan("Cari limit (risk limiti, TL)")->isEnabled()); // there is no account yet
    sec("Müşteri grubu", "Bayi (%10)");
    pencere->bas("Yeni cari aç");
    doldur("Cari limit (risk limiti, TL)", "50.000,00");
    EXPECT_TRUE(pencere->dugme("Onayla ve Kaydet"));
    kaydedilir("Bayi başvurusu");
    EXPECT_TRUE(soylenir("Başvuru onaylandı; üyeye e-posta gönderildi."));

    ASSERT_TRUE(olunca([&] { return !cari(firma).bos(); })); // it has come by itself
    const QString kod = cari(firma).metin("kod");
    EXPECT_EQ(cari(firma).metin("risk_limiti"), "50000.00");
    EXPECT_EQ(cari(firma).metin("vergi_no"), "0120345678");
    olur(firma, "Derya Akın · derya@akcinar.test · 0530 000 10 11, 0,00 TL, bakiye · " + kod + ", Bayi");

    // The notice books nothing by itself; the loop below enters the payment. With 2.000,55 paid
    // out and 1.250,00 received the balance is 750,55 on the debit side. Had settling the notice
    // booked the 1.250,00 again, it would be 499,45 the other way.
    odemeBildir("derya@akcinar.test", "1250", "Mart ödemesi");
    for (const auto &[rota, tutar, mesaj] : {std::tuple("/cari/tediye/yeni", "2.000,55", "Tediye kaydedildi."),
                                             {"/cari/tahsilat/yeni", "1.250,00", "Tahsilat kaydedildi."}}) {
        formAc(rota);
        sectir("Cari", "Akçınar");
        doldur("Tutar (TL)", tutar);
        kaydet(mesaj);
    }
    sayfa("odeme-bildirimleri", "Bildirimler (1)");
    olur(firma, "05.03.2026 · Ziraat · Mart ödemesi · Cari " + kod + ", 1.250,00 TL, Bekliyor");
    satirdaBas(firma, "İşlendi");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("İşlendi olarak işaretle"); }));
    yazdir("Teşekkürler");
    kaydedilir("İşlendi olarak işaretle");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bildirim yok"); }));
    pencere->bas("İşlendi");
    olur(firma, "05.03.2026 · Ziraat · Mart ödemesi · Cari " + kod + ", Not: Teşekkürler, 1.250,00 TL, İşlendi");

    ASSERT_TRUE(cihaz.esitle());
    EXPECT_EQ(bakiyeMetni(cariBakiye(cari(firma))), "750,55 B");
    sayfa("uyeler", "Üyeler (1)");
    pencere->bas("Yenile");
    olur(firma, "Derya Akın · derya@akcinar.test · 0530 000 10 11, 750,55 TL, borç · " + kod + ", Bayi");
    servis.webSiparisiVer(
        {{"unvan", firma},
         {"vergi_no", "0120345678"},
         {"eposta", "derya@akcinar.test"},
         {"uye", true},
         {"odeme", "cari"},
         {"satirlar", QJsonArray{QJsonObject{{"kod", servis.oku("SELECT kod FROM stoklar LIMIT 1")[0][0].toString()},
                                             {"fiyat", "99.90"}}}}});
    satiriAc(firma, "Üyeyi düzenle");
    // Paid out, received, balance, the order on account and what is left of the limit. The order
    // is not in the balance yet but is taken off the limit: 50.000,00 - 750,55 - 99,90 =
    // 49.149,55.
    for (const char *rakam : {"2.000,55 TL", "1.250,00 TL", "750,55 TL", "99,90 TL", "49.149,55 TL"})
        EXPECT_TRUE(pencere->yaziyor(rakam)) << rakam;
    EXPECT_TRUE(soylenir("Son giriş: — · 1 sipariş"));
}

// The service does the work but its answer is lost, so the form cannot know. Pressing F9 again
// must find what was made the first time and go on with it, even if a field was changed in
// between.
TEST_F(MagazaUyeleri, whatGotNoAnswerIsMadeOnce)
{
    sayfa("gruplar", "Henüz müşteri grubu yok");
    tusla(Qt::Key_F2);
    doldur("Grup adı", "Toptanci");
    servis.kusurVer("eticaret/grup", Kusur::gecitHatasi, 2); // the change, and the look whether it was made
    for (int i = 0; i < 2; ++i) {
        tusla(Qt::Key_F9);
        EXPECT_TRUE(soylenir("yapılıp yapılmadığı bilinmiyor")) << i;
        // Another message takes the place of the last one, or the second round would be content
        // with the text of the first.
        bildir(kabukta(), "…");
    }
    doldur("Grup adı", "Toptancı"); // corrected meanwhile
    kaydedilir("Yeni müşteri grubu");
    // One group under the corrected name: the last attempt renamed "Toptanci" and did not add
    // "Toptancı" beside it.
    olur("Toptancı", "0 üye");
    EXPECT_EQ(gruplar().size(), 1);

    // A member of whom the form has been given up stands in the list before another one can be made.
    const qsizetype cariler = cariSayisi();
    sayfa("uyeler", "Üye yok");
    // The button is enabled again when the form may be opened, hence the wait. Seven characters
    // are refused and eight accepted, which tries the limit from both sides.
    const auto formuDoldur = [&] {
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Yeni Üye")->isEnabled(); }));
        pencere->bas("Yeni Üye");
        doldur("Yetkili adı", "Onur");
        doldur("E-posta (giriş)", "onur@ornek.test");
        doldur("Şifre", "1234567");
        tusla(Qt::Key_F9);
        EXPECT_TRUE(soylenir("Yeni üye için en az 8 karakter şifre belirleyin."));
        doldur("Şifre", "12345678");
        pencere->bas("Yeni cari aç");
    };
    formuDoldur();
    // The connection is cut without an answer. A plain repeat could open a second account; the
    // counts below allow one member and one account.
    servis.kusurVer("eticaret/uye", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(soylenir("yapılıp yapılmadığı bilinmiyor"));
    doldur("Yetkili soyadı", "Ilgaz");
    kaydedilir("Yeni üye");
    olunca([&] { return satir("Onur Ilgaz"); });
    EXPECT_EQ(uyeler().size(), 1);
    EXPECT_EQ(cariSayisi(), cariler + 1);

    // The same for an account that a member gets later.
    uyeKur("Selin");
    pencere->bas("Yenile");
    satiriAc("Selin", "Üyeyi düzenle");
    pencere->bas("Yeni cari aç");
    servis.kusurVer("eticaret/uye", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(soylenir("yapılıp yapılmadığı bilinmiyor"));
    kaydedilir("Üyeyi düzenle");
    EXPECT_EQ(cariSayisi(), cariler + 2);
}

TEST_F(MagazaUyeleri, anAccountCanBeTakenBackAndOpenedAgain)
{
    uyeKur("Selin");
    const auto cariKodu = [&] { return alanMetni(uyeler().first(), "cari_kod"); };
    sayfa("uyeler", "Üyeler (1)");
    satiriAc("Selin", "Üyeyi düzenle");
    pencere->bas("Yeni cari aç");
    servis.kusurVer("eticaret/uye", Kusur::yanitsizKapat); // it is linked all the same
    tusla(Qt::Key_F9);
    EXPECT_TRUE(soylenir("yapılıp yapılmadığı bilinmiyor"));
    EXPECT_FALSE(cariKodu().isEmpty());
    // The form is still open and got no word that the account exists, but clearing the choice has
    // to reach the service and undo the link.
    pencere->bas("Seçimi temizle");
    EXPECT_TRUE(pencere->dugme("Yeni cari aç"));
    kaydedilir("Üyeyi düzenle");
    EXPECT_TRUE(cariKodu().isEmpty());

    satiriAc("Selin", "Üyeyi düzenle");
    pencere->bas("Yeni cari aç");
    kaydedilir("Üyeyi düzenle");
    const QString ilk = cariKodu();
    // The account is deleted in the books after the member was linked to it. Opening a new one
    // must then give another code, not bring back the deleted one.
    servis.sil("cariler", servis.oku("SELECT id FROM cariler WHERE kod = ?", {ilk})[0].metin("id"));
    satiriAc("Selin", "Üyeyi düzenle");
    pencere->bas("Yeni cari aç");
    kaydedilir("Üyeyi düzenle");
    EXPECT_FALSE(cariKodu().isEmpty());
    EXPECT_NE(cariKodu(), ilk);
}

TEST_F(MagazaUyeleri, theGroupsStayOnOfferWhileTheyAreReadAgain)
{
    grupKur("Bayi", "10");
    sayfa("uyeler", "Üye yok");
    // Slows the second reading of the groups, so the form opens while it is under way. The choice
    // has to come from the first reading, or Onur could not be given his group.
    servis.kusurVer("eticaret/grup", Kusur::yavas);
    pencere->bas("Yenile");
    pencere->bas("Yeni Üye");
    sec("Müşteri grubu", "Bayi (%10)");
    doldur("Yetkili adı", "Onur");
    doldur("E-posta (giriş)", "onur@ornek.test");
    doldur("Şifre", "12345678");
    kaydedilir("Yeni üye");
    EXPECT_EQ(alanMetni(uyeler().first(), "grup"), "Bayi");
}

// A lost answer is cleared up by looking whether the member was made, and one with this address
// exists already. It is the older Onur, so the form has to report the clash and not adopt him.
TEST_F(MagazaUyeleri, whoIsThereAlreadyIsNotTakenForANewMember)
{
    uyeKur("Derya");
    uyeKur("Onur", {{"grup_id", grupKur("Bayi")}});
    sayfa("uyeler", "Üyeler (2)");
    ara("derya"); // so Onur is out of sight
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Üyeler (1)"); }));
    pencere->bas("Yeni Üye");
    doldur("Yetkili adı", "Onur");
    doldur("E-posta (giriş)", "onur@ornek.test");
    doldur("Şifre", "12345678");
    servis.kusurVer("eticaret/uye", Kusur::gecitHatasi); // nobody hears that it was refused
    tusla(Qt::Key_F9);
    EXPECT_TRUE(soylenir("yapılıp yapılmadığı bilinmiyor"));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(soylenir("Bu e-posta ile kayıtlı bir üye var."));
    // Onur must keep "Bayi": the form had no group chosen, and taking him for the new member would
    // have emptied it.
    for (const QJsonObject &u : uyeler())
        EXPECT_EQ(alanMetni(u, "grup"), alanMetni(u, "ad") == "Onur" ? "Bayi" : "");
}

TEST_F(MagazaUyeleri, anAnswerWithNothingInItOpensNoMember)
{
    uyeKur("Derya");
    sayfa("uyeler", "Üyeler (1)");
    // A bare server that answers with a good status and no body. The page is loaded from the usual
    // service first, so it is the opening of the row that meets the empty answer.
    QTcpServer bos;
    ASSERT_TRUE(bos.listen(QHostAddress::LocalHost));
    QObject::connect(&bos, &QTcpServer::newConnection, &bos, [&bos] {
        QTcpSocket *soket = bos.nextPendingConnection();
        QObject::connect(soket, &QTcpSocket::readyRead, soket, [soket] {
            // The zero length tells the client that the answer is complete, not cut off on the
            // way.
            soket->write("HTTP/1.1 200 OK\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
            soket->disconnectFromHost();
        });
    });
    cihaz.api().adres = QString("http://127.0.0.1:%1/api/v1").arg(bos.serverPort());
    // Clicked by hand, since satiriAc() would wait for a form that must not appear.
    QTest::mouseClick(satir("Derya"), Qt::LeftButton, {}, {40, 14});
    EXPECT_TRUE(soylenir("Sunucudan geçersiz yanıt geldi."));
    EXPECT_FALSE(Katman::acikMi(kabukta()));
}

TEST_F(MagazaUyeleri, aMemberIsShownWithItsGroup)
{
    uyeKur("Derya", {{"grup_id", grupKur("Bayi")}});
    servis.kusurVer("eticaret/grup", Kusur::yavas, 4);
    rotaAc(kabukta(), "/eticaret/uyeler");
    ASSERT_TRUE(pencere->dugme("Yeni Üye"));
    ara("der"); // each letter ends what was asked for the former one
    ASSERT_TRUE(olunca([&] { return satir("Derya"); }));

    const auto grup = [&] { return static_cast<QComboBox *>(alan("Müşteri grubu"))->currentText(); };
    // What is left of the slow ones is dropped, or the next reading might meet one of them instead
    // of the gateway error.
    servis.kusurlariSil();
    servis.kusurVer("eticaret/grup", Kusur::gecitHatasi);
    pencere->bas("Yenile");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tekrar dene"); }));
    satiriAc("Derya", "Üyeyi düzenle");
    // The groups could not be read again, but the member's own must still be shown and not an
    // empty choice.
    EXPECT_EQ(grup(), "Bayi");
    pencere->bas("Vazgeç");

    const QString yeni = grupKur("Kurumsal"); // by a colleague, who puts her into it
    uyeKur("Derya", {{"id", uyeler()[0]["id"]}, {"grup_id", yeni}});
    // The window was not told of the new group, so the form has to ask for current data when it
    // opens.
    satiriAc("Derya", "Üyeyi düzenle");
    EXPECT_EQ(grup(), "Kurumsal");
}

TEST_F(MagazaUyeleri, aLimitIsSentOnlyWhenItWasChanged)
{
    const Satirlar hesaplar = servis.oku("SELECT * FROM cariler WHERE unvan LIKE '% %' ORDER BY kod LIMIT 3");
    const QString ilk = hesaplar[1].metin("id");
    // Different amounts tell the cases apart: 1000 at first, 2500 set later behind the form's back
    // and 7000 on the account that is chosen after that.
    servis.guncelle("cariler", ilk, {{"risk_limiti", "1000.00"}});
    servis.guncelle("cariler", hesaplar[2].metin("id"), {{"risk_limiti", "7000.00"}});
    ASSERT_TRUE(cihaz.esitle());
    EXPECT_EQ(cari(hesaplar[2].metin("unvan")).metin("risk_limiti"), "7000.00");
    uyeKur("Ebru", {{"cari", ilk}});
    const auto limit = [&](int i) {
        return servis.oku("SELECT risk_limiti FROM cariler WHERE id = ?", {hesaplar[i]["id"]}).first()[0].toString();
    };
    const auto alanda = [&] { return static_cast<QLineEdit *>(alan("Cari limit (risk limiti, TL)"))->text(); };

    sayfa("uyeler", "Üyeler (1)");
    satiriAc("Ebru", "Üyeyi düzenle");
    EXPECT_EQ(alanda(), "1.000,00");
    servis.guncelle("cariler", ilk, {{"risk_limiti", "2500.00"}}); // in the books, while the form is open
    doldur("Telefon", "0530 000 21 14");
    kaydedilir("Üyeyi düzenle");
    // Had the form sent back the 1.000,00 it was opened with, the 2500 would be lost.
    EXPECT_EQ(limit(1), "2500.00");

    satiriAc("Ebru", "Üyeyi düzenle");
    EXPECT_EQ(alanda(), "2.500,00");
    const auto bagli = [&] {
        for (auto *d : pencere->findChildren<QAbstractButton *>())
            if (d->isVisible() && d->accessibleName().startsWith("Bağlı cari"))
                return d;
        return static_cast<QAbstractButton *>(nullptr);
    };
    QTest::mouseClick(bagli(), Qt::LeftButton, {}, {30, 10});
    yazdir(hesaplar[2].metin("kod"));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return bagli()->text().startsWith(hesaplar[2].metin("kod")); }));
    // The field follows the chosen account, from 2.500,00 to 7.000,00, without anybody typing.
    // That is no change of a limit, so both accounts keep theirs.
    EXPECT_EQ(alanda(), "7.000,00");
    kaydedilir("Üyeyi düzenle");
    EXPECT_EQ(limit(1), "2500.00");
    EXPECT_EQ(limit(2), "7000.00");
    EXPECT_TRUE(olunca([&] { return satirda("Ebru").contains(hesaplar[2].metin("kod")); }));

    satiriAc("Ebru", "Üyeyi düzenle");
    pencere->bas("Seçimi temizle");
    EXPECT_EQ(bagli()->text(), "Cari bağı kaldırılacak");
    EXPECT_FALSE(alan("Cari limit (risk limiti, TL)")->isEnabled());
    kaydedilir("Üyeyi düzenle");
    EXPECT_TRUE(alanMetni(uyeler().first(), "cari_kod").isEmpty());
}

TEST_F(MagazaUyeleri, whatStandsBelowAFilterBelongsToIt)
{
    uyeKur("Derya");
    uyeKur("Onur", {{"aktif", false}});
    sayfa("uyeler", "Üyeler (2)");
    // Holds back the answer for "Aktif" until yanitlariAl(). The wait below makes sure that this
    // request is held and not the one for "Pasif".
    servis.kusurVer("eticaret/uye", Kusur::bekletir);
    pencere->bas("Aktif");
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    pencere->bas("Pasif");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Üyeler (1)"); }));
    cihaz.yanitlariAl(servis);
    EXPECT_TRUE(satir("Onur"));
    EXPECT_FALSE(satir("Derya"));

    // When another filter fails, the former rows have to go, since Onur is not an active member. A
    // failed reload of the same filter, further down, keeps its rows.
    servis.kusurVer("eticaret/uye", Kusur::gecitHatasi);
    pencere->bas("Aktif");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tekrar dene"); }));
    EXPECT_FALSE(satir("Onur"));
    pencere->bas("Tekrar dene");
    EXPECT_TRUE(olunca([&] { return satir("Derya"); }));
    servis.kusurVer("eticaret/uye", Kusur::gecitHatasi);
    pencere->bas("Yenile");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tekrar dene"); }));
    EXPECT_TRUE(satir("Derya")); // these are still the active ones

    pencere->bas("Tümü");
    ara("onur ");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Üyeler (1)") && satir("Onur"); }));
}

TEST_F(MagazaUyeleri, aNoticeIsSettledOnce)
{
    uyeKur("Derya");
    const QString id = odemeBildir("derya@ornek.test", "100");
    odemeBildir("derya@ornek.test", "200.5");
    sayfa("odeme-bildirimleri", "Bildirimler (2)");
    EXPECT_TRUE(pencere->dugme("Bekliyor (2)"));
    // Both notices are from Derya, so the amount tells them apart. Any part of the description
    // will do, which is how the note is found later.
    const auto tutarli = [&](const QString &tutar) {
        for (auto *w : pencere->findChildren<QWidget *>())
            if (w->isVisible() && w->accessibleDescription().contains(tutar))
                return w;
        return static_cast<QWidget *>(nullptr);
    };
    const auto bas = [&](const QString &tutar, const QString &dugme) {
        for (auto *d : tutarli(tutar)->findChildren<QAbstractButton *>())
            if (d->accessibleName() == dugme)
                QTest::mouseClick(d, Qt::LeftButton);
    };

    servis.baskaCihaz("POST", "eticaret/odeme-bildirimi/" + id, {{"durum", "red"}}); // by a colleague
    // The row still says that the notice is waiting; the clash comes to light when the form is
    // saved.
    bas("100,00 TL", "İşlendi");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(soylenir("Bu bildirim bu arada reddedilmiş."));
    pencere->bas("Vazgeç");
    EXPECT_TRUE(olunca([&] { return !tutarli("100,00 TL"); }));

    bas("200,50 TL", "Reddet");
    yazdir("Dekont eksik");
    servis.kusurVer("eticaret/odeme-bildirimi/*", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(soylenir("yapılıp yapılmadığı bilinmiyor"));
    tusla(Qt::Key_F9); // finds that it was done
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bildirim yok"); }));
    pencere->bas("Reddedildi");
    EXPECT_TRUE(olunca([&] { return tutarli("Not: Dekont eksik"); }));
    EXPECT_FALSE(pencere->dugme("Reddet")); // none of them is open any more
}

TEST_F(MagazaUyeleri, aGroupGoesWithoutItsMembers)
{
    const QString grup = grupKur("Kurumsal", "12.5", true);
    uyeKur("Derya", {{"grup_id", grup}});
    sayfa("gruplar", "Gruplar (1)");
    olur("Kurumsal", "1 üye, %12,50 indirim, Cari hesaba alışveriş");
    // The row's button just asks; the group goes with the second "Sil", and its member stays
    // without one.
    satirdaBas("Kurumsal", "Sil");
    EXPECT_TRUE(soylenir("\"Kurumsal\" silinsin mi? Bu gruptaki 1 üye grupsuz kalır (indirim almaz)."));
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Henüz müşteri grubu yok"); }));
    EXPECT_TRUE(alanMetni(uyeler().first(), "grup").isEmpty());
}

// The list was read before a colleague changed the discount.
TEST_F(MagazaUyeleri, aDiscountDoesNotComeBackWithANewDescription)
{
    const QString id = grupKur("Toptancı", "15", true);
    sayfa("gruplar", "Gruplar (1)");
    olur("Toptancı", "0 üye, %15 indirim, Cari hesaba alışveriş");
    // Buying on account is left out here and is gone afterwards, as the last row shows. The form
    // has to start from these newer values: with those of the list, a new description would bring
    // back %15.
    servis.baskaCihaz("POST", "eticaret/grup", {{"id", id}, {"ad", "Toptancı"}, {"indirim", "8"}});
    satiriAc("Toptancı", "Grubu düzenle");
    doldur("Açıklama", "Koli ile alanlar");
    kaydedilir("Grubu düzenle");
    olur("Toptancı", "Koli ile alanlar · 0 üye, %8 indirim");
}

TEST_F(MagazaUyeleri, aRowIsSeenWholeOnThePhone)
{
    grupKur("Bayi", "10", true);
    pencere->resize(420, 800);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Menü"); }));
    rotaAc(pencere->dugme("Menü"), "/eticaret/gruplar");
    ASSERT_TRUE(olunca([&] { return satir("Bayi"); }));
    // The visible part is as large as the row itself, so nothing is cut off at the side or below.
    EXPECT_TRUE(olunca([&] { return satir("Bayi")->visibleRegion().boundingRect() == satir("Bayi")->rect(); }));
}

// The program tells the user of failures that nobody waited for.
TEST_F(MagazaUyeleri, aPageThatIsClosedWhileItLoadsHasNotFailed)
{
    QStringList hatalar;
    // Swaps the handler for one that collects the codes and keeps the former. It writes into a
    // local list, so the former must be back before the test ends.
    const auto onceki = std::exchange(gorev::sahipsizHata, [&](std::exception_ptr hata) {
        try {
            std::rethrow_exception(hata);
        } catch (const ApiHatasi &h) {
            hatalar << h.kod;
        }
    });
    servis.kusurVer("eticaret/uye", Kusur::bekletir);
    rotaAc(kabukta(), "/eticaret/uyeler");
    // Makes certain that the request is under way when the page is closed. The answers are let
    // through after that.
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    SekmeYoneticisi &sekmeler = sekmeSaglayici(cihaz.kap());
    sekmeler.kapat(sekmeler.deger().aktif);
    cihaz.yanitlariAl(servis);
    gorev::sahipsizHata = onceki;
    hatalar.removeAll("VAZGECILDI"); // of which nobody is told
    EXPECT_EQ(hatalar, QStringList());
}

TEST_F(MagazaUyeleri, whatIsFoundBeginsAtTheTop)
{
    for (int i = 10; i < 40; ++i)
        uyeKur("Derya" + QString::number(i));
    sayfa("uyeler", "Üyeler (30)");
    ASSERT_TRUE(olunca([&] { return satir("Derya10"); }));
    // Scrolls whatever scroll area lies around the row to its end. The check below proves that the
    // first row is out of sight, or the rest would show nothing.
    for (QWidget *w = satir("Derya10"); w; w = w->parentWidget())
        if (auto *alan = qobject_cast<QAbstractScrollArea *>(w))
            alan->verticalScrollBar()->setValue(alan->verticalScrollBar()->maximum());
    ASSERT_FALSE(satir("Derya10"));
    // All thirty names match, so the list is the same as before and it is the jump to the top that
    // brings the row back.
    ara("derya");
    EXPECT_TRUE(olunca([&] { return satir("Derya10"); }));
}

TEST_F(MagazaUyeleri, theLastRowComesOutFromUnderTheAssistant)
{
    uyeKur("Derya");
    for (int i = 0; i < 5; ++i)
        odemeBildir("derya@ornek.test", "100");
    sayfa("odeme-bildirimleri", "Bildirimler (5)");
    // The lowest visible "Reddet" on the screen, since the order of the children need not be that
    // of the rows.
    const auto sonDugme = [&] {
        QWidget *sonuncu = nullptr;
        const auto alti = [](const QWidget *w) { return w->mapToGlobal(w->rect().bottomRight()).y(); };
        for (auto *d : pencere->findChildren<QAbstractButton *>())
            if (d->isVisible() && d->accessibleName() == "Reddet" && (!sonuncu || alti(d) > alti(sonuncu)))
                sonuncu = d;
        return sonuncu;
    };
    const auto yeri = [](const QWidget *w) { return QRect(w->mapToGlobal(QPoint()), w->size()); };
    // Whether the last row ends under the assistant depends on the height, so eight are tried,
    // from 480 to 620. Each needs a moment for the layout and then a new scroll to the end.
    for (int boy = 480; boy < 640; boy += 20) {
        pencere->resize(1000, boy);
        QTest::qWait(50);
        for (const QWidget *w = sonDugme(); w; w = w->parentWidget())
            if (auto *alan = qobject_cast<const QAbstractScrollArea *>(w))
                alan->verticalScrollBar()->setValue(alan->verticalScrollBar()->maximum());
        EXPECT_FALSE(yeri(sonDugme()).intersects(yeri(pencere->dugme("Zelmora Asistan")))) << boy;
    }
}

TEST_F(MagazayaBakan, readsEverythingAndChangesNothing)
{
    grupKur("Bayi");
    uyeKur("Derya");
    odemeBildir("derya@ornek.test", "100");
    sayfa("gruplar", "Gruplar (1)");
    EXPECT_FALSE(pencere->dugme("Yeni Grup")->isEnabled());
    QTest::mouseClick(satir("Bayi"), Qt::LeftButton, {}, {40, 14});
    EXPECT_FALSE(Katman::acikMi(kabukta()));
    EXPECT_FALSE(pencere->dugme("Düzenle"));

    sayfa("uyeler", "Üyeler (1)");
    tusla(Qt::Key_F2);
    EXPECT_FALSE(Katman::acikMi(kabukta()));
    // Unlike a group, a member can be opened, with the field locked and nothing to save.
    satiriAc("Derya", "Üyeyi düzenle");
    EXPECT_FALSE(alan("Telefon")->isEnabled());
    EXPECT_FALSE(pencere->dugme("Yeni cari aç"));
    EXPECT_FALSE(pencere->dugme("Kaydet"));
    pencere->bas("Kapat");

    sayfa("odeme-bildirimleri", "Bildirimler (1)");
    EXPECT_FALSE(pencere->dugme("Reddet"));
}
