/*
 * Drives the shop's product screen through the window as a user would, and compares what it shows
 * with what the service holds. The fixture sets which sample cards are published before the window
 * is used; its helpers then open the screen, search and open a product. Readings through
 * servis.baskaCihaz go past the screen, so a test can tell a lost answer from a lost change.
 * Faults set with servis.kusurVer must stand before the press that runs into them, and held
 * answers come in with cihaz.yanitlariAl. After a press, tests wait with olunca, since the answer
 * comes later.
 */
#include "moduller/isyeri.h"
#include "ortak/bilesenler/disari.h"

#include <QBuffer>

namespace {
// Of the sample company's products only three are in the shop. "Kaşar" is the one that the tests dress.
class WebUrunleri : public Isyeri {
protected:
    explicit WebUrunleri(const QString &kullanici = DenemeServisi::ana) : Isyeri(kullanici)
    {
        // Everything published is withdrawn first, so that the count starts from nothing whatever
        // the sample data had. The other way round, this call would take the three out again.
        yayin(stoklar("webde_gorunsun = 1"), false);
        // AND binds tighter than OR, so the model_id condition holds for the cheese alone; the tea
        // and the flour are found by name only.
        yayin(stoklar("model_id IS NULL AND ad LIKE '%Kaşar Peyniri%' OR ad LIKE '%Siyah Çay%' OR ad LIKE '%Un 5 kg%'"),
              true);
        // The ref is kept because urun() builds its path from it. Without a match kasar would stay
        // empty and the path would name no product.
        for (const QJsonValue u : yayindakiler())
            if (u["ad"].toString().contains("Kaşar"))
                kasar = u["ref"].toString();
    }
    void ekraniAc()
    {
        rotaAc(kabukta(), "/eticaret/urunler");
        EXPECT_TRUE(baslikta("Mağazadaki ürünler (3)"));
    }
    bool baslikta(const QString &metin)
    {
        // Looks for the text anywhere in the window, not in a heading alone, so messages are
        // awaited with it too.
        return olunca([&] { return pencere->yaziyor(metin); });
    }
    QStringList stoklar(const QByteArray &kosul)
    {
        QStringList idler;
        // The brackets around the condition matter: with "a OR b" inside, silindi = 0 would
        // otherwise bind to a alone, and deleted cards would come in through b. The order by name
        // makes [0] the same card each time.
        for (const Satir &s : servis.oku("SELECT id FROM stoklar WHERE silindi = 0 AND (" + kosul + ") ORDER BY ad"))
            idler << s.metin("id");
        return idler;
    }
    void yayin(const QStringList &idler, bool acik)
    {
        servis.baskaCihaz("POST", "eticaret/urun/yayin",
                          {{"stok_idler", QJsonArray::fromStringList(idler)}, {"yayin", acik}});
    }
    // Asks the service at each call, so a count taken from it is what the service has and not what
    // the screen believes.
    QJsonArray yayindakiler() { return servis.baskaCihaz("GET", "eticaret/urun")["urunler"].toArray(); }
    QJsonObject urun() { return servis.baskaCihaz("GET", "eticaret/urun/" + kasar); }
    void bul(const QString &metin) // in the place of what was searched before
    {
        // findChildren returns hidden boxes as well. In the visible ones the old text is selected,
        // so that what ara types replaces it instead of being added to it.
        for (auto *kutu : pencere->findChildren<AramaKutusu *>())
            if (kutu->isVisible())
                kutu->selectAll();
        ara(metin);
    }
    void kasariAc()
    {
        bul("KAŞAR");
        // The list must have shrunk to the one product before the keys are pressed, or Down and
        // Return could open another. The capitals show that the search doesn't mind case.
        ASSERT_TRUE(baslikta("Mağazadaki ürünler (1)"));
        tusla(Qt::Key_Down);
        tusla(Qt::Key_Return);
        ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    }
    int satirlari() const // in view
    {
        const auto dugmeler = pencere->findChildren<QAbstractButton *>();
        return int(std::ranges::count_if(
            dugmeler, [](const QAbstractButton *d) { return d->isVisible() && d->accessibleName() == "Düzenle"; }));
    }

    QString kasar;
};

// The user picks this picture whenever one is asked for.
class GorselSecen {
public:
    // The picker is swapped before the picture is written, but both are done when the constructor
    // ends, so the file is there when it is asked for. The path is captured by value, as the
    // function is called long after this call has returned. The suffix of the path decides the
    // format of the picture.
    explicit GorselSecen(const QString &dosya)
        : onceki(std::exchange(disDunya.dosyaSec,
                               [=](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return dosya; }))
    {
        QImage(1600, 800, QImage::Format_RGB32).save(dosya);
    }
    // disDunya is shared, so the earlier picker goes back when the object leaves its scope. Tests
    // keep it in a local variable for as long as they add pictures.
    ~GorselSecen() { disDunya.dosyaSec = onceki; }

private:
    decltype(disDunya.dosyaSec) onceki;
};

class WebUrunlerineBakan : public WebUrunleri {
protected:
    WebUrunlerineBakan() : WebUrunleri(DenemeServisi::izleyen) {}
};
} // namespace

TEST_F(WebUrunleri, cardsArePublishedAndTheBooksKnowIt)
{
    ekraniAc();
    pencere->bas("Mağazada olmayanlar");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yayınla"); }));
    bul("zeytin");
    // None of the three published products is an olive, so all the cards with that name must be
    // outside the shop.
    ASSERT_TRUE(baslikta(QString("Mağazada olmayan ürünler (%1)").arg(stoklar("ad LIKE '%zeytin%'").size())));
    QStringList secilen;
    // The accessible name of a tick box is the name of its card, which serves below as search text
    // and as key in the query.
    for (auto *kutu : pencere->findChildren<QCheckBox *>())
        if (kutu->isVisible() && secilen.size() < 2) {
            QTest::mouseClick(kutu, Qt::LeftButton);
            secilen << kutu->accessibleName();
        }
    ASSERT_TRUE(pencere->dugme("Seçilenleri Yayınla (2)"));
    bul(secilen[0]); // hides the other one, which then stays as it is
    ASSERT_TRUE(baslikta("Mağazada olmayan ürünler (1)"));
    pencere->bas("Seçilenleri Yayınla (2)");
    // Two were ticked and the button still says 2, but only the one in view is published: 3 + 1 =
    // 4 in the shop.
    ASSERT_TRUE(baslikta("1 stok kartı mağazada yayınlandı."));
    EXPECT_EQ(yayindakiler().size(), 4);
    // This reads the device's own database, which learns of the change later than the service
    // does, hence the wait.
    EXPECT_TRUE(olunca([&] {
        const auto s = bekle(cihaz.vt().oku("SELECT webde_gorunsun FROM stoklar WHERE ad = ?", {secilen[0]}));
        return s[0].bayrak("webde_gorunsun");
    }));

    // Taken out again: the answer gets lost, and what stands there is what the service has.
    pencere->bas("Tümü");
    // The search text is still in place, so one of the four products is listed.
    ASSERT_TRUE(baslikta("Mağazadaki ürünler (1)"));
    pencere->bas("Mağazadan kaldır");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaldır"); }));
    // The connection closes without an answer, though the request has been carried out. The screen
    // has to find that out: 0 in the filtered list, and 4 - 1 = 3 in the service.
    servis.kusurVer("eticaret/urun/yayin", Kusur::yanitsizKapat);
    pencere->bas("Kaldır");
    EXPECT_TRUE(baslikta("Mağazadaki ürünler (0)"));
    EXPECT_TRUE(pencere->yaziyor("Bu filtrede ürün yok."));
    EXPECT_EQ(yayindakiler().size(), 3);
}

TEST_F(WebUrunleri, cardsOutsideTheShopAreReadAgainOnDemand)
{
    ekraniAc();
    servis.kusurVer("eticaret/urun/yayinda-olmayan", Kusur::ulasmaz, 1000);
    pencere->bas("Mağazada olmayanlar");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tekrar dene"); }));
    servis.kusurlariSil();
    // The filter is pressed again instead of the offered button; that too has to read the list
    // anew.
    pencere->bas("Mağazada olmayanlar");
    // The expected heading is worked out at each call, so the second use below already counts the
    // products withdrawn in between.
    const auto olmayanlar = [&] {
        const auto liste = servis.baskaCihaz("GET", "eticaret/urun/yayinda-olmayan")["urunler"].toArray();
        return QString("Mağazada olmayan ürünler (%1)").arg(liste.size());
    };
    ASSERT_TRUE(baslikta(olmayanlar()));
    yayin(stoklar("webde_gorunsun = 1"), false); // on another device
    pencere->bas("Yenile");
    EXPECT_TRUE(baslikta(olmayanlar()));
}

// The screen is closed before the service has been asked.
TEST_F(WebUrunleri, whatWasPublishedIsPublishedThoughTheScreenIsClosed)
{
    ekraniAc();
    pencere->bas("Mağazada olmayanlar");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yayınla"); }));
    // Slowing this request leaves time to close the screen while the publishing is still on its
    // way. The service must still get from 3 to 4.
    servis.kusurVer("senkron/al", Kusur::yavas);
    pencere->bas("Yayınla");
    tusla(Qt::Key_Escape);
    EXPECT_FALSE(pencere->dugme("Yayınla"));
    EXPECT_TRUE(olunca([&] { return yayindakiler().size() == 4; }));
}

TEST_F(WebUrunleri, whatTheShopTellsOfAProductOutlivesALostAnswer)
{
    // A brand given to one product is offered as a button in the form of another.
    servis.baskaCihaz("POST", "eticaret/urun/" + yayindakiler().at(1)["ref"].toString(), {{"marka", "Yaylaören"}});
    ekraniAc();
    kasariAc();
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yaylaören"); }));
    pencere->bas("Yaylaören");
    EXPECT_FALSE(pencere->dugme("Yaylaören")); // it stands in the field now
    // Typed the Turkish way, "1.499,90" must reach the service as "1499.90". The two spaces at the
    // end of the description below must survive as well.
    doldur("Eski fiyat (üstü çizili, KDV dahil)", "1.499,90");
    doldur("Açıklama (Açıklama sekmesi)", "## Serin yerde saklayın  ");
    pencere->bas("Özellik ekle");
    for (const QString &ad : {"Menşei", "Olgunluk"}) {
        yazdir(ad);
        tusla(Qt::Key_Tab);
        yazdir(ad + " değeri");
        tusla(Qt::Key_Tab); // to the row's own button, and on to the one that adds a further row
        tusla(Qt::Key_Tab);
        tusla(Qt::Key_Space);
    }
    // Each round of the loop ends by adding a row, so two rounds leave a third, empty one. That is
    // the row that goes; both filled ones are expected in the service.
    pencere->bas("Satırı sil");
    doldur("Sekme içeriği", "İade 14 gün");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(baslikta("Ek sekmenin başlığını yazın (ör. Garanti Şartları)."));
    // No field is chosen here: the refused save must have put the keyboard into the missing title,
    // and ek_baslik below proves it.
    yazdir("İade");

    servis.kusurVer("eticaret/urun/*", Kusur::gecitHatasi);
    tusla(Qt::Key_F9);
    // The button comes back when the failed attempt is over. The form must still be open with its
    // contents, since the next save sends them without anything being typed again.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
    EXPECT_TRUE(Katman::acikMi(kabukta()));
    kaydet("Ürün bilgileri kaydedildi.");
    const QJsonObject u = urun();
    EXPECT_EQ(u["marka"], "Yaylaören");
    EXPECT_EQ(u["eski_fiyat"], "1499.90");
    EXPECT_EQ(u["aciklama"], "## Serin yerde saklayın  ");
    EXPECT_EQ(u["ek_baslik"], "İade");
    EXPECT_EQ(u["ozellikler"].toArray(), (QJsonArray{QJsonObject{{"ad", "Menşei"}, {"deger", "Menşei değeri"}},
                                                     QJsonObject{{"ad", "Olgunluk"}, {"deger", "Olgunluk değeri"}}}));

    // The old price entered above is what brings the product under this filter.
    pencere->bas("İndirimde"); // and the list knows it
    EXPECT_TRUE(baslikta("Mağazadaki ürünler (1)"));
}

TEST_F(WebUrunleri, twoClicksOpenOneForm)
{
    ekraniAc();
    servis.kusurVer("eticaret/urun/*", Kusur::bekletir);
    pencere->bas("Düzenle");
    pencere->bas("Düzenle");
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    cihaz.yanitlariAl(servis);
    // A sentence from the form itself, so seeing it means that the product has arrived and is
    // shown.
    const QString formda = "Ürün adının üstünde görünür; mağazada markaya göre filtrelenir.";
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor(formda); }));
    // One Escape has to be enough. Had the second click opened another form, a layer would be
    // left, or would come up with the answers taken in below.
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    cihaz.yanitlariAl(servis);
    EXPECT_FALSE(Katman::acikMi(kabukta()));

    // The product comes when something else is being written: that keeps the keyboard.
    servis.kusurVer("eticaret/urun/*", Kusur::bekletir);
    pencere->bas("Düzenle");
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    // Another form is opened while the answer is held back; the product arriving afterwards must
    // not be laid over it.
    formAc("/cari/tahsilat/yeni");
    cihaz.yanitlariAl(servis);
    EXPECT_FALSE(pencere->yaziyor(formda));
}

TEST_F(WebUrunleri, aProductIsSavedAfterItsPictures)
{
    const GorselSecen secen(klasor.filePath("urun.png"));
    ekraniAc();
    kasariAc();
    servis.kusurVer("eticaret/urun/*/gorsel", Kusur::yavas);
    pencere->bas("Görsel Ekle");
    // The upload is slow, so this save meets it halfway and is refused with a message. Only when
    // the heading counts the picture does the save go through.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(baslikta("Görseller kaydediliyor; birazdan yeniden deneyin."));
    ASSERT_TRUE(baslikta("Görseller (1/10)"));
    kaydet("Ürün bilgileri kaydedildi.");
}

TEST_F(WebUrunleri, picturesAreAddedOnceAndPutInOrder)
{
    const GorselSecen secen(klasor.filePath("urun.png"));
    ekraniAc();
    kasariAc();
    const auto ekle = [&](const QString &baslik) {
        pencere->bas("Görsel Ekle");
        // Waits for the button as well as the count, because its label is different during an
        // upload and the next press would not find it.
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor(baslik) && pencere->dugme("Görsel Ekle"); }))
            << baslik.toStdString();
    };
    ekle("Görseller (1/10)");
    servis.kusurVer("eticaret/urun/*/gorsel", Kusur::yanitsizKapat); // it has arrived all the same
    ekle("Görseller (2/10)");
    // The answer was lost but the picture had arrived. Sending it again would make three.
    EXPECT_EQ(urun()["gorseller"].toArray().size(), 2);

    // As long as the service can't tell what has arrived, nothing more goes there.
    servis.kusurVer("eticaret/urun/*/gorsel", Kusur::yanitsizKapat);
    // Two faults together: the upload loses its answer, and the question about what arrived fails
    // too. The form then can't know the order or the count, so adding and moving are locked until
    // the retry has read them: 3, with the lost one counted once.
    servis.kusurVer("eticaret/urun/*", Kusur::ulasmaz);
    pencere->bas("Görsel Ekle");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tekrar dene"); }));
    EXPECT_FALSE(pencere->dugme("Görsel Ekle")->isEnabled());
    EXPECT_FALSE(pencere->dugme("Öne al")->isEnabled());
    pencere->bas("Tekrar dene");
    ASSERT_TRUE(baslikta("Görseller (3/10)"));

    const auto idler = [&] {
        QStringList sonuc;
        for (const QJsonValue g : urun()["gorseller"].toArray())
            sonuc << g["id"].toString();
        return sonuc;
    };
    const QStringList once = idler();
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("3") && pencere->dugme("Öne al")->isEnabled(); }));
    pencere->bas("Öne al"); // the last one
    // The last picture moves one place forward: 0, 1, 2 becomes 0, 2, 1. The order is read from
    // the service, so it is waited for.
    EXPECT_TRUE(olunca([&] { return idler() == QStringList{once[0], once[2], once[1]}; }));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Görsel Ekle"); })); // it says so when it is at work
    pencere->bas("Sil");                                                // of the same one
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Bu görsel üründen kaldırılsın mı?"); }));
    // The button in the question has the same label as the one that raised it, so the question
    // must be showing before this press.
    pencere->bas("Sil");
    EXPECT_TRUE(baslikta("Görseller (2/10)"));
    EXPECT_EQ(idler(), (QStringList{once[0], once[1]}));

    pencere->bas("Görsel Ekle");
    tusla(Qt::Key_Escape); // the form goes before the picture is ready
    EXPECT_FALSE(pencere->dugme("Görsel Ekle"));
    // Closing the form doesn't give up the upload: 2 + 1 = 3.
    EXPECT_TRUE(olunca([&] { return idler().size() == 3; }));
}

TEST_F(WebUrunleri, furtherPicturesOpenFromTheStockCard)
{
    const auto karttan = [&](const QString &id) {
        ac("/stok");
        const Satir s = bekle(cihaz.vt().oku("SELECT * FROM stoklar WHERE id = ?", {id}))[0];
        // The search goes by name, and the row is opened only by its place, so exactly one match
        // is awaited first.
        ara(s.metin("ad"));
        EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; })) << s.metin("ad").toStdString();
        satirda(0, Qt::Key_Return);
        EXPECT_TRUE(olunca([&] { return pencere->dugme("Ürüne Ait Diğer Resimler"); }));
        pencere->bas("Ürüne Ait Diğer Resimler");
    };
    const QString lokum = stoklar("model_id IS NOT NULL")[0];
    karttan(lokum);
    EXPECT_TRUE(baslikta("Ürün henüz mağazada değil. \"Aktif\" ve \"Webde görünsün\" işaretli, satış fiyatı girilmiş "
                         "olmalı. Kartı kaydedip birkaç saniye sonra tekrar deneyin."));
    pencere->bas("Tamam");
    // All cards that belong to a model are published, while the stock card stays open behind the
    // message. The same button then has to ask again and not repeat its earlier answer.
    yayin(stoklar("model_id IS NOT NULL"), true);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Ürüne Ait Diğer Resimler")->isEnabled(); }));
    pencere->bas("Ürüne Ait Diğer Resimler");
    EXPECT_TRUE(baslikta("Ürüne Ait Diğer Resimler — Hediyelik Lokum")); // all its options share them
    EXPECT_TRUE(pencere->yaziyor("Bu resimler ürünün 4 seçeneğinde (renk/beden) ortaktır."));
}

TEST_F(WebUrunlerineBakan, whoMayOnlyLookChangesNothing)
{
    rotaAc(kabukta(), "/eticaret/urunler");
    ASSERT_TRUE(baslikta("Mağazadaki ürünler (3)"));
    EXPECT_FALSE(pencere->dugme("Düzenle"));
    EXPECT_FALSE(pencere->dugme("Mağazadan kaldır"));
    kasariAc();
    EXPECT_FALSE(pencere->dugme("Kaydet"));
    EXPECT_FALSE(pencere->dugme("Görsel Ekle"));
    EXPECT_FALSE(pencere->dugme("Özellik ekle")->isEnabled());
    doldur("Marka", "Benim");
    // The cast is unchecked and relies on this field being a line edit. The typed text must not
    // have got into it.
    EXPECT_FALSE(static_cast<QLineEdit *>(alan("Marka"))->text().contains("Benim"));
    tusla(Qt::Key_F9);
    // After the ignored save key, a single Escape has to close the form.
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    pencere->bas("Mağazada olmayanlar");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satış fiyatı yok") || satirlari() == 0; }));
    EXPECT_FALSE(pencere->dugme("Yayınla"));
}
