/*
 * Works the form for a product with variants through the window, mostly with keys as a user would,
 * and then reads the device's database to see which cards came out. Helpers of the fixture find
 * the boxes, type into them and count the cards. The waits with olunca stand wherever the window
 * needs time to catch up, so a step after one may rely on what it waited for. The last test runs
 * under the fixture Izleyen instead, where saving is refused.
 */
#include "moduller/isyeri.h"

namespace {
class ModelFormuDeneme : public Isyeri {
protected:
    // Fields of which there are several, from top to bottom.
    QLineEdit *kutu(const QString &ad, int sira = 0)
    {
        // Hidden boxes are left out, and a name is matched by its beginning. "Barkod: S / Ak" and
        // "Barkodlar" stay apart because of the colon.
        QList<QLineEdit *> hepsi;
        for (auto *k : pencere->findChildren<QLineEdit *>())
            if (k->isVisible() && k->accessibleName().startsWith(ad))
                hepsi << k;
        // findChildren follows the object tree, not the screen, so sira would mean little without
        // sorting by height. The stable sort keeps boxes at equal height in tree order.
        std::ranges::stable_sort(hepsi, {}, [](QLineEdit *k) { return k->mapToGlobal(QPoint()).y(); });
        // value() gives a null pointer when there is no such box. That lets kutu serve as a
        // condition inside olunca, but a direct kutu(...)->text() needs the box to be there.
        return hepsi.value(sira);
    }
    void yaz(QLineEdit *k, const QString &metin)
    {
        // The old text is selected first, so that typing replaces it and does not add to it.
        k->setFocus();
        k->selectAll();
        yazdir(metin);
    }
    // Counts on the device, not on the server. The pattern needs a space after the model's name,
    // where the values of the variant follow.
    int kartSayisi() { return int(bekle(cihaz.vt().oku("SELECT id FROM stoklar WHERE ad LIKE 'Gömlek %'")).size()); }
    // Returns as soon as a layer is open, which says nothing about whether the form's lines have
    // been filled in yet.
    void formuAc(int satir)
    {
        satirda(satir, Qt::Key_Return);
        EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    }
};
} // namespace

TEST_F(ModelFormuDeneme, aShirtInSixtyKindsAndLaterInMore)
{
    ac("/stok/model");
    tusla(Qt::Key_F2);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Varyantlar (0)"); }));
    doldur("Model kodu", "gmlk");
    doldur("Ürün adı", "Gömlek");
    tusla(Qt::Key_Tab);
    tusla(Qt::Key_Tab);
    // Semicolons separate like commas, spaces are trimmed and the empty entry is dropped. Six
    // sizes remain, and with the ten colours below they give 60.
    yazdir("S; M,,L,XL ,XXL,3XL");
    for (int i = 0; i < 3; ++i) // past the button
        tusla(Qt::Key_Tab);
    yazdir("Ak,Kara,Mavi,Yeşil,Sarı,Mor,Gri,Bej,Lacivert,Kırmızı");
    EXPECT_TRUE(pencere->dugme("Kaydet ve 60 Varyant Oluştur"));

    // A scanner ends each barcode with Enter. The second one belongs to other goods.
    const Satir baska = bekle(
        cihaz.vt().oku("SELECT b.barkod, s.ad FROM stok_barkodlari b JOIN stoklar s ON s.id = b.stok_id LIMIT 1"))[0];
    // Enter moves on to the next barcode line, from S / Ak to S / Kara to S / Mavi, so the third
    // code lands in the box that is checked.
    kutu("Barkod: S / Ak")->setFocus();
    yazdir("8690000000017");
    tusla(Qt::Key_Return);
    yazdir(baska.metin("barkod"));
    tusla(Qt::Key_Return);
    yazdir("8690000000031");
    EXPECT_EQ(kutu("Barkod: S / Mavi")->text(), "8690000000031");
    EXPECT_EQ(kartSayisi(), 0);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(
            QString("%1 barkodu \"%2\" stoğunda kullanılıyor.").arg(baska.metin("barkod"), baska.metin("ad")));
    }));
    // One taken barcode refuses the whole save; the 59 other combinations get no card either.
    EXPECT_EQ(kartSayisi(), 0);

    // What was entered for a line comes back with its value.
    yaz(kutu("Barkod: S / Kara"), "8690000000024");
    // Without S the line S / Kara is gone for a moment. Putting S back must return it with the
    // barcode typed above.
    yaz(kutu("Değerler", 0), "M,L,XL,XXL,3XL");
    yaz(kutu("Değerler", 0), "S,M,L,XL,XXL,3XL");
    EXPECT_EQ(kutu("Barkod: S / Kara")->text(), "8690000000024");
    kutu("Barkod: S / Kara")->setFocus();
    for (int i = 0; i < 10; ++i)
        tusla(Qt::Key_Down);
    EXPECT_FALSE(QApplication::focusWidget()->visibleRegion().isEmpty()); // the form scrolls as well
    // Pressed twice on purpose: the count below must stay at 60 and not double.
    tusla(Qt::Key_F9);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    EXPECT_EQ(kartSayisi(), 60);

    // One more size: only its cards are new, also for somebody who saves at once.
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 2; }));
    // Saved right after the layer opens, without waiting for the list of variants. The 60 existing
    // cards must still be recognised.
    formuAc(0);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    EXPECT_EQ(kartSayisi(), 60);
    formuAc(0);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Varyantlar (60)"); }));
    EXPECT_TRUE(pencere->dugme("Kaydet"));
    EXPECT_FALSE(alan("Satış fiyatı (KDV dahil)")->isEnabled()); // it would reach none of these cards
    pencere->bas("Kartı aç: S / Ak");
    EXPECT_TRUE(olunca([&] { return kutu("Barkodlar"); }));
    EXPECT_EQ(kutu("Barkodlar")->text(), "8690000000017");
    tusla(Qt::Key_Escape);
    // Eleven colours in six sizes are 66 combinations, of which 60 have cards. Pembe stands first,
    // so its new lines lie between old ones.
    yaz(kutu("Değerler", 1), "Pembe,Ak,Kara,Mavi,Yeşil,Sarı,Mor,Gri,Bej,Lacivert,Kırmızı");
    EXPECT_TRUE(pencere->dugme("Kaydet ve 6 Varyant Oluştur"));
    EXPECT_TRUE(alan("Satış fiyatı (KDV dahil)")->isEnabled());
    kutu("Barkod: S / Pembe")->setFocus();
    yazdir("8690000000048");
    tusla(Qt::Key_Return); // past the lines that have their cards
    yazdir("8690000000055");
    EXPECT_EQ(kutu("Barkod: M / Pembe")->text(), "8690000000055");
    kaydet("Varyantlı ürün kaydedildi.");
    EXPECT_EQ(kartSayisi(), 66);
    // After the exchange, device and server must hold the same rows.
    EXPECT_TRUE(olunca([&] { return cihaz.esitle(); }));
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

TEST_F(ModelFormuDeneme, aFurtherSizeIsLikeTheOthersAndBringsNothingBack)
{
    ac("/stok/model");
    tusla(Qt::Key_F2);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Varyantlar (0)"); }));
    doldur("Model kodu", "gmlk");
    doldur("Ürün adı", "Gömlek");
    yaz(kutu("Değerler", 0), "S,M");
    yaz(kutu("Değerler", 1), "Ak,Kara");
    // Switches the price to one without tax, which is why the field below goes by another name.
    pencere->bas("Satış fiyatı KDV dahil");
    doldur("Satış fiyatı (KDV hariç)", "100");
    pencere->bas("M / Kara"); // which nobody sews
    kaydet("Varyantlı ürün kaydedildi.");
    EXPECT_EQ(kartSayisi(), 3);

    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 2; }));
    formuAc(0);
    // All four combinations are listed, but M / Kara stays unchosen, so the button promises no new
    // card.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Varyantlar (4)"); }));
    EXPECT_TRUE(pencere->dugme("Kaydet"));
    yaz(kutu("Değerler", 0), "S,M,L");
    // Three sizes in two colours are six. Three have cards and M / Kara is still left out, which
    // leaves L / Ak and L / Kara.
    EXPECT_TRUE(pencere->dugme("Kaydet ve 2 Varyant Oluştur"));
    // The field is found under its name without tax although nobody pressed the switch this time:
    // the form took the setting from the existing cards.
    doldur("Satış fiyatı (KDV hariç)", "100");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    EXPECT_EQ(kartSayisi(), 5);
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT DISTINCT kdv_dahil FROM stok_fiyatlari WHERE stok_id IN"
                                   " (SELECT id FROM stoklar WHERE ad LIKE 'Gömlek %')"))
                  .size(),
              1);
}

TEST_F(ModelFormuDeneme, tooManyCombinationsAreSaidAndNotListed)
{
    ac("/stok/model");
    tusla(Qt::Key_F2);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Varyantlar (0)"); }));
    QStringList sayilar;
    for (int i = 1; i <= 20; ++i)
        sayilar << QString::number(i);
    pencere->bas("Özellik ekle");
    EXPECT_FALSE(pencere->dugme("Özellik ekle"));
    // Typed without choosing a box, since adding an attribute puts the focus on its name.
    yazdir("Kumaş");
    for (int i = 0; i < 3; ++i)
        yaz(kutu("Değerler", i), sayilar.join(','));
    // 20 × 20 × 20 = 8,000, above the limit of 2,000. With one attribute removed, 20 × 20 = 400 is
    // allowed again.
    EXPECT_TRUE(pencere->yaziyor("Varyantlar (8.000)"));
    EXPECT_TRUE(pencere->yaziyor("Bu değerlerden 8.000 varyant çıkıyor; bir üründe en çok 2.000 olabilir."));
    pencere->bas("Özelliği kaldır"); // the last one
    EXPECT_TRUE(pencere->dugme("Kaydet ve 400 Varyant Oluştur"));
}

TEST_F(ModelFormuDeneme, aModelStaysWhileItHasCards)
{
    ac("/stok/model");
    tablo()->satirSec(0);
    pencere->bas("Sil");
    pencere->bas("Sil"); // in the question
    // The refusal comes after the question has been confirmed, and the row stays in the list.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu modele bağlı varyant kartları var; önce onları silin."); }));
    EXPECT_EQ(tablo()->satirSayisi(), 1);
}

// A viewer can still open the form to look at it; the refusal comes when saving.
TEST_F(Izleyen, makesNoVariants)
{
    ac("/stok/model");
    tablo()->satirSec(0);
    EXPECT_FALSE(pencere->dugme("Yeni Varyantlı Ürün")->isEnabled());
    EXPECT_FALSE(pencere->dugme("Sil")->isEnabled());

    pencere->bas("Düzenle"); // a further value would make cards too
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Kaydet"); }));
    doldur("Değerler", "Dev");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu işlem için yetkiniz yok."); }));
}
