/*
 * Checks the screen of the QR menu: that the printed and shown codes can be read and lead to the
 * right address, and that saving keeps both what was typed here and what was changed elsewhere.
 * The fixture opens the screen and catches what would go to the clipboard or the browser, so a
 * test learns the address by pressing the buttons. Codes are turned into pictures and read by the
 * program zbarimg. What the service holds is asked for as another device and compared with the
 * screen.
 */
#include "cekirdek/json.h"
#include "moduller/yazdirma/onizleyen.h"
#include "ortak/bilesenler/dugme.h"

#include <QProcess>
#include <QStandardPaths>

namespace {
class QrMenu : public Onizleyen {
protected:
    QrMenu()
    {
        disDunya.kopyala = [this](const QString &metin) { pano = metin; };
        disDunya.ac = [this](const QUrl &adres) {
            acilan = adres.toString();
            return true;
        };
        rotaAc(kabukta(), "/restoran/qr-menu");
        // ASSERT can't be used in a constructor, as it returns from the function, so a screen that
        // fails to open is only noted here.
        EXPECT_TRUE(olunca([&] { return pencere->dugme("Kopyala"); }));
    }
    // Presses the button on each call, so after a renewal it gives the new address and not a
    // remembered one.
    QString adres() // as the screen shows it
    {
        pencere->bas("Kopyala");
        return pano;
    }
    // Climbs from the title field to the screen around it. There is no stop at the top window, so
    // the field must lie within an Ekran.
    const Ekran *ekran() const
    {
        const QWidget *w = alan("Menü başlığı");
        while (!dynamic_cast<const Ekran *>(w))
            w = w->parentWidget();
        return dynamic_cast<const Ekran *>(w);
    }
    QJsonObject ayarlar() { return servis.baskaCihaz("GET", "restoran/qr-menu"); }
    // What a telephone reads in each of these pictures.
    QStringList okunan(const QList<QImage> &resimler)
    {
        // The order of the last two matters: all kinds of code are switched off first, then QR
        // alone is switched on. With --raw only the content is printed, without the kind before
        // it.
        QStringList degerler{"--raw", "-q", "-Sdisable", "-Sqrcode.enable"};
        for (const QImage &resim : resimler) {
            // The list starts with four options, so the files are called kod4.png, kod5.png and so
            // on, one for each picture.
            degerler << klasor.filePath(QString("kod%1.png").arg(degerler.size()));
            resim.save(degerler.last());
        }
        QProcess okuyucu;
        okuyucu.start("zbarimg", degerler);
        EXPECT_TRUE(okuyucu.waitForFinished());
        // One line for each code, in the order of the pictures. A picture that can't be read
        // leaves no line, so the list comes out too short and the comparison fails.
        return QString::fromUtf8(okuyucu.readAllStandardOutput()).split('\n', Qt::SkipEmptyParts);
    }
    static QImage sayfa(Kagit &kagit, int no)
    {
        // A PDF measures in points of 1/72 inch, so this draws at 200 dots per inch: a page of 595
        // x 842 points becomes 1653 x 2339 pixels.
        constexpr double nokta = 200. / 72; // an office printer does three times better
        QImage resim((kagit.pdf.pagePointSize(no) * nokta).toSize(), QImage::Format_RGB32);
        // A new QImage has undefined content and the rendered page may be transparent, so the
        // white of the paper has to be painted first.
        resim.fill(Qt::white);
        QPainter(&resim).drawImage(0, 0, kagit.pdf.render(no, resim.size()));
        return resim;
    }

    QString pano;
    QString acilan;
};
} // namespace

TEST_F(QrMenu, everyCodeLeadsToTheMenuOfItsTable)
{
    if (QStandardPaths::findExecutable("zbarimg").isEmpty())
        GTEST_SKIP() << "no decoder: zbarimg is not installed";
    // There are no tables yet, so printing their codes is refused; restoranKur sets them up only
    // after this.
    pencere->bas("Masa QR Kodlarını Yazdır");
    reddedilir("Önce Salon ve Masa Tanımları'ndan masa ekleyin.");
    const QHash<QString, QString> masalar = servis.restoranKur();
    const QString menu = adres();
    EXPECT_EQ(okunan({pencere->grab().toImage()}), QStringList{menu});
    EXPECT_TRUE(pencere->yaziyor(menu));

    pencere->bas("Genel QR Yazdır (vitrin / kasa)");
    const auto afis = onizlenen("QR Menü");
    EXPECT_EQ(okunan({sayfa(*afis, 0)}), QStringList{menu});
    EXPECT_TRUE(afis->yaziyor(menu));

    pencere->bas("Masa QR Kodları");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tüm salonlar (18 masa)"); }));
    pencere->bas("Tüm salonlar (18 masa)");
    const auto kartlar = onizlenen("Masa QR Kodları");
    // A sheet takes 12 cards, so 18 tables need two.
    ASSERT_EQ(kartlar->pdf.pageCount(), 2);
    QList<QImage> resimler;
    for (int i = 0; i < 18; ++i) { // card by card, as they are cut out
        const QImage kagit = sayfa(*kartlar, i / 12);
        // The margin of 10 mm is about 79 pixels at 200 dots per inch; the rest is divided into 3
        // columns and 4 rows. Card 16, counted from 0, is on page 16 / 12 = 1, in column 16 % 3 =
        // 1 and row 16 % 12 / 3 = 1. Reading each cut-out alone also proves that every card has
        // its own code in the right place.
        const double kenar = 10 / 25.4 * 200;
        const QSizeF kart((kagit.width() - 2 * kenar) / 3, (kagit.height() - 2 * kenar) / 4);
        resimler << kagit.copy(
            QRectF(QPointF(kenar + i % 3 * kart.width(), kenar + i % 12 / 3 * kart.height()), kart).toRect());
    }
    QStringList beklenen;
    QString adlar;
    for (const QJsonValue &m : servis.baskaCihaz("GET", "restoran/tanimlar")["masalar"].toArray()) {
        beklenen << menu + "?masa=" + m["id"].toString();
        // The size already counts this table, so the first 8 belong to Bahçe and the others to
        // İçSalon. Blanks are taken out of the names to match the text of the pages, and the
        // pattern holds only if the cards come in this order.
        adlar += ".*" + m["ad"].toString().remove(' ') + (beklenen.size() > 8 ? "İçSalon" : "Bahçe");
    }
    EXPECT_EQ(okunan(resimler), beklenen);
    EXPECT_TRUE(kartlar->sayfalar.join(QString()).contains(QRegularExpression(adlar)));

    pencere->bas("Masa QR Kodları");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Bahçe (8 masa)"); }));
    pencere->bas("Bahçe (8 masa)");
    const auto bahce = onizlenen("Masa QR Kodları");
    EXPECT_EQ(bahce->pdf.pageCount(), 1);
    EXPECT_FALSE(bahce->yaziyor("Masa 1"));
}

TEST_F(QrMenu, whatIsTypedStaysUntilItIsSaved)
{
    const QString ilk = adres();
    doldur("Menü başlığı", "  ");
    pencere->bas("Kaydet");
    reddedilir("Menü başlığını yazın.");
    doldur("Menü başlığı", "Kıyı Lokantası");
    // Renewing the address must not save the typed title along with it, which the last check of
    // this part makes sure of.
    pencere->bas("Adresi yenile (eski QR'lar çalışmaz)");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yenile"); }));
    pencere->bas("Yenile");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Menü adresi yenilendi. Yeni QR kodları yazdırın."); }));
    EXPECT_NE(adres(), ilk);
    EXPECT_TRUE(adres().endsWith(ayarlar()["adres"].toString()));
    EXPECT_NE(ayarlar()["baslik"], "Kıyı Lokantası");

    // The answer of a save doesn't take back what was typed after it.
    servis.kusurVer("restoran/qr-menu", Kusur::yavas);
    // The slow answer leaves time to type another title. The service then has the first one, while
    // the field keeps the second and the screen still counts as unsaved.
    pencere->bas("Kaydet");
    doldur("Menü başlığı", "Kıyı Restoran");
    EXPECT_TRUE(
        olunca([&] { return pencere->yaziyor("QR menü kaydedildi. Değişiklik menüde 1 dakika içinde görünür."); }));
    EXPECT_EQ(ayarlar()["baslik"], "Kıyı Lokantası");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Menü başlığı"))->text(), "Kıyı Restoran");
    EXPECT_TRUE(ekran()->kaydedilmemis());

    // Switching this off without choosing a category leaves nothing to show, so saving is refused
    // until one is picked.
    QTest::mouseClick(alan("Tüm kategoriler (stok grupları)"), Qt::LeftButton);
    pencere->bas("Kaydet");
    reddedilir("En az bir kategori seçin ya da \"Tüm kategoriler\"i açın.");
    const Satir grup = servis.oku("SELECT id, ad FROM gruplar WHERE modul = 'stok' AND seviye = 1 AND silindi = 0")[0];
    pencere->bas(grup.metin("ad"));
    QTest::mouseClick(alan("Menü yayında (kapalıyken QR okutulunca \"gösterilemiyor\" yazar)"), Qt::LeftButton);
    // The switch has been moved but not saved, so the menu is still on and the screen must not say
    // otherwise.
    EXPECT_FALSE(pencere->yaziyor("Menü kapalı"));
    pencere->bas("Kaydet");
    EXPECT_TRUE(olunca([&] { return ayarlar()["baslik"] == "Kıyı Restoran"; }));
    EXPECT_EQ(ayarlar()["gruplar"].toArray(), QJsonArray{grup.metin("id")});
    EXPECT_FALSE(json::bayrak(ayarlar()["aktif"]));
    EXPECT_TRUE(olunca([&] { return !ekran()->kaydedilmemis(); }));
}

// A page that stood open all day doesn't put the menu back on the net.
TEST_F(QrMenu, whatAColleagueHasChangedStays)
{
    // Starts from all the settings and changes one, so that the PUT leaves the others as they are.
    // The screen was opened before that and knows only the old value, which its own save must not
    // write back.
    QJsonObject yeni = ayarlar();
    yeni["aktif"] = false;
    servis.baskaCihaz("PUT", "restoran/qr-menu", yeni);
    doldur("Menü başlığı", "Kıyı Restoran");
    pencere->bas("Kaydet");
    EXPECT_TRUE(olunca([&] { return ayarlar()["baslik"] == "Kıyı Restoran"; }));
    EXPECT_FALSE(json::bayrak(ayarlar()["aktif"]));
    EXPECT_TRUE(olunca([&] { return !ekran()->kaydedilmemis(); }));
}

// Whether the address was renewed is unknown then: it is asked for before anybody prints it.
TEST_F(QrMenu, anAddressThatMayHaveChangedIsAskedForAgain)
{
    const QString ilk = adres();
    // The service renews the address but its answer is lost, so the screen still holds the old
    // one.
    servis.kusurVer("restoran/qr-menu/kod", Kusur::yanitsizKapat);
    pencere->bas("Adresi yenile (eski QR'lar çalışmaz)");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yenile"); }));
    pencere->bas("Yenile");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Sunucudan yanıt gelmedi. Adresin yenilenip yenilenmediği bilinmiyor; yazdırmadan "
                                "önce sunucudan yeniden alınır.");
    }));
    pano.clear();
    pencere->bas("Menüyü Aç");
    // Opening has to wait until the address has been asked for again, so the new one must arrive
    // here and not the one read at the start.
    EXPECT_TRUE(olunca([&] { return !acilan.isEmpty(); }));
    EXPECT_NE(acilan, ilk);
    EXPECT_TRUE(acilan.endsWith(ayarlar()["adres"].toString()));
}
