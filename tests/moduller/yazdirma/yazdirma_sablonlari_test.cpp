/*
 * Sets up templates in the settings screen and checks them in three places: the list, the stored
 * JSON and the pixels of a printed document. duzenle() opens the form of one row,
 * onizlemeDegisir() demands that a change redraws the preview, and ayarlar() reads what was saved
 * on a given device. The first test carries the settings to a second device through the server, so
 * the first device has to sync before the other signs in. The replaced file dialog is shared state
 * and is put back at the end.
 */
#include "moduller/isyeri.h"

#include "kagit.h"
#include "moduller/yazdirma/belge_pdf.h"
#include "moduller/yazdirma/ekran/sayfa_onizleme.h"
#include "ortak/bilesenler/disari.h"

namespace {

class YazdirmaSablonlari : public Isyeri {
protected:
    YazdirmaSablonlari() { ac("/ayarlar/yazdirma"); }
    ~YazdirmaSablonlari() override { disDunya = onceki; }

    void duzenle(const QString &ad)
    {
        tablo()->satirSec(int(satirlar({"Belge"}).indexOf(ad)));
        tablo()->setFocus();
        tusla(Qt::Key_Return);
        ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); })) << ad.toStdString();
    }
    QString satir(const QString &ad) const { return satirlar()[satirlar({"Belge"}).indexOf(ad)]; }
    // Expects one live row for a type, so saving must not leave a second one beside it.
    static QJsonObject ayarlar(Cihaz &c, const QString &tur)
    {
        const auto satirlar =
            bekle(c.vt().oku("SELECT ayarlar FROM yazdirma_sablonlari WHERE silindi = 0 AND belge_tur = ?", {tur}));
        EXPECT_EQ(satirlar.size(), 1) << tur.toStdString();
        return QJsonDocument::fromJson(satirlar[0].metin("ayarlar").toUtf8()).object();
    }
    void onizlemeDegisir(const std::function<void()> &yap) // by that
    {
        auto *onizleme = pencere->bul<SayfaOnizleme>();
        // Waits for the first drawing. If the old pictures were still empty, that drawing would
        // pass for the change.
        ASSERT_TRUE(olunca([&] { return !onizleme->resimler().isEmpty(); }));
        const QList<QImage> once = onizleme->resimler();
        yap();
        EXPECT_TRUE(olunca([&] { return onizleme->resimler() != once; }));
    }

    const DisDunya onceki = disDunya;
};

// What the device prints, dot by dot.
QImage baskisi(Cihaz &c)
{
    // The draft is the same on every call, so two prints differ only by the template, the company
    // and the account that the device holds.
    FaturaTaslagi t;
    t.belgeNo = "SF1";
    t.tarih = {2026, 9, 1};
    t.cari = bekle(c.vt().oku("SELECT * FROM cariler ORDER BY kod LIMIT 1"))[0];
    t.satirlar = {FaturaSatiri("manuel", "Şerbet")};
    Kagit k(belgePdf(t, bekle(sablonGetir(c.kap(), t.tur)), bekle(firmaBilgisi(c.kap()))));
    return k.pdf.render(0, (k.pdf.pagePointSize(0) * 2).toSize());
}

} // namespace

TEST_F(YazdirmaSablonlari, whatIsSetOnceIsPrintedOnEveryDevice)
{
    EXPECT_EQ(satir("Satış Fişi"), "Satış Fişi|80 mm termal|Varsayılan");
    EXPECT_EQ(satir("Stok Etiketi"), "Stok Etiketi|Etiket|Varsayılan");
    const QImage once = baskisi(cihaz);

    QImage logo(900, 300, QImage::Format_RGB32);
    logo.fill(Qt::darkGreen);
    logo.save(klasor.filePath("logo.png"));
    disDunya.dosyaSec = [this](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> {
        co_return klasor.filePath("logo.png");
    };
    duzenle("Genel: logo, IBAN, alt not");
    pencere->bas("Logo Seç");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaldır"); }));
    // One character short: 25 without the spaces, so saving is refused and the form stays open for
    // the next try.
    doldur("IBAN", "tr33 0006 1005 1978 6457 8413 2");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("IBAN TR ile başlayan 26 karakter olmalıdır."); }));
    doldur("IBAN", "tr33 0006 1005 1978 6457 8413 26");
    doldur("Alt not (her belgenin altına)", "Yine bekleriz.");
    kaydet("Genel yazdırma ayarları kaydedildi.");
    // Stored without spaces and in capitals, however it was typed.
    EXPECT_EQ(ayarlar(cihaz, "_genel")["iban"].toString(), "TR330006100519786457841326");

    duzenle("Satış Faturası");
    onizlemeDegisir([&] { sec("Kağıt", "A5"); });
    onizlemeDegisir([&] { doldur("Başlık (boşsa belge türü)", " FATURA "); });
    // These buttons switch a column on or off: Kod comes on and Tutar goes off. The stored list
    // keeps the order of the columns, so Kod stands second and not at the end.
    onizlemeDegisir([&] { pencere->bas("Kod"); });
    onizlemeDegisir([&] { pencere->bas("Tutar"); });
    kaydet("Şablon kaydedildi.");
    EXPECT_TRUE(olunca([&] { return satir("Satış Faturası") == "Satış Faturası|A5|Özelleştirildi"; }));
    const QJsonObject ayar = ayarlar(cihaz, "satis_faturasi");
    EXPECT_EQ(ayar["sutunlar"].toArray(), (QJsonArray{"sira", "kod", "ad", "miktar", "birim", "fiyat", "kdv"}));
    // The blanks around the title are cut off.
    EXPECT_EQ(ayar["baslik"].toString(), "FATURA");
    // Never touched in the form, and yet stored with its default.
    EXPECT_EQ(ayar["yazi_boyu"].toInt(), 9);

    Cihaz baska(servis.adres());
    // Sends the settings to the server before the other device fetches them.
    EXPECT_TRUE(cihaz.esitle());
    baska.girisYap();
    EXPECT_EQ(ayarlar(baska, "satis_faturasi"), ayar);
    EXPECT_EQ(baskisi(baska), baskisi(cihaz));
    // Two equal prints would also come from settings that have no effect, so the print must differ
    // from the one at the start.
    EXPECT_NE(baskisi(baska), once);
}

TEST_F(YazdirmaSablonlari, aRollHasNeitherMarginNorFontSize)
{
    duzenle("Satış Fişi");
    EXPECT_FALSE(pencere->yaziyor("Yazı boyu"));
    sec("Kağıt", "A4");
    EXPECT_TRUE(pencere->yaziyor("Yazı boyu") && pencere->yaziyor("Kenar boşluğu"));
    sec("Yazı boyu", "11 pt");
    sec("Kağıt", "58 mm");
    EXPECT_FALSE(pencere->yaziyor("Kenar boşluğu"));
    kaydet("Şablon kaydedildi.");
    // The size chosen for A4 is kept although the roll hides its field, so it is not lost by a
    // change of paper.
    EXPECT_EQ(ayarlar(cihaz, "satis_fisi")["yazi_boyu"].toInt(), 11);

    duzenle("Cari Ekstre");
    EXPECT_TRUE(pencere->yaziyor("Bu belge türünün önizlemesi ilgili ekrandan \"Yazdır\" ile görülür."));
    EXPECT_FALSE(pencere->yaziyor("Satır sütunları"));
    // A statement offers a single paper.
    EXPECT_EQ(static_cast<QComboBox *>(alan("Kağıt"))->count(), 1);
    doldur("Başlık (boşsa belge türü)", "Hesap Özeti");
    // The changed title is not saved yet, so closing has to be confirmed, and the list shows the
    // defaults as before.
    tusla(Qt::Key_Escape); // asks first
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Kaydetmeden kapat"); }));
    pencere->bas("Kaydetmeden kapat");
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    EXPECT_EQ(satir("Cari Ekstre"), "Cari Ekstre|A4|Varsayılan");
}
