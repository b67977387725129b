#include "moduller/isyeri.h"

#include "kagit.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/disari.h"

namespace {

class Yazdirma : public Isyeri {
protected:
    Yazdirma()
    {
        disDunya.kayitYeriSec = [this](QPointer<QWidget>, DosyaIstegi istek) -> Gorev<QString> {
            onerilen = istek.dosyaAdi;
            co_return klasor.filePath("kagit.pdf");
        };
        EXPECT_TRUE(olunca([&] { return carilerSaglayici(cihaz.kap()).yuklendi(); }));
    }
    ~Yazdirma() override { disDunya = oncekiler; }

    // What the preview shows, which is closed again.
    std::unique_ptr<Kagit> onizlenen(const QString &baslik)
    {
        EXPECT_TRUE(olunca([&] {
            const auto *dugme = pencere->dugme("PDF Olarak Kaydet");
            return dugme && dugme->isEnabled();
        }));
        EXPECT_TRUE(pencere->yaziyor(baslik)) << baslik.toStdString();
        QFile dosya(klasor.filePath("kagit.pdf"));
        dosya.remove();
        pencere->bas("PDF Olarak Kaydet");
        EXPECT_TRUE(olunca([&] { return dosya.size() > 0; }));
        EXPECT_TRUE(dosya.open(QIODevice::ReadOnly));
        tusla(Qt::Key_Escape);
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
        return std::make_unique<Kagit>(dosya.readAll());
    }

    const SizintiAranmaz sizinti;
    const DisDunya oncekiler = disDunya;
    QString onerilen;
};

} // namespace

TEST_F(Yazdirma, aDocumentAsItStandsInTheEditor)
{
    rotaAc(kabukta(), "/fatura/satis/yeni");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Belge Bilgileri"); }));
    EXPECT_FALSE(pencere->dugme("Yazdır")->isEnabled()); // without a line
    sectir("Cari (Müşteri)", "Yakamoz Lokantası");
    okut(
        bekle(cihaz.vt().oku("SELECT kod FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY kod"))[0][0].toString());
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    for (auto *kutu : pencere->findChildren<QLineEdit *>())
        if (kutu->isVisible() && kutu->accessibleName() == "Birim Fiyat") {
            kutu->setFocus();
            kutu->selectAll();
        }
    yazdir("1234,56");
    tusla(Qt::Key_P, Qt::ControlModifier);
    const auto kagit = onizlenen("Satış Faturası (kaydedilmedi)");
    EXPECT_EQ(onerilen, "Satış Faturası _kaydedilmedi_.pdf");
    for (const char *metin : {"SATIŞ FATURASI", "Yakamoz Lokantası", "1.234,56"})
        EXPECT_TRUE(kagit->yaziyor(metin)) << kagit->metinler[0].toStdString();
}

TEST_F(Yazdirma, aReceiptAndTheStatementOfItsAccount)
{
    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Yakamoz Lokantası");
    doldur("Tutar (TL)", "1.500,50");
    kaydet("Tahsilat kaydedildi.");
    ac("/cari/hareket");
    tablo()->satirSec(0);
    const QString no = satirlar({"Evrak No"})[0];
    pencere->bas("Makbuz");
    EXPECT_TRUE(onizlenen("Tahsilat Makbuzu " + no)->yaziyor("Nakit olarak 1.500,50 TL tahsil edilmiştir."));

    const QString cari =
        bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE unvan = 'Yakamoz Lokantası'"))[0][0].toString();
    ac("/cari/ekstre?id=" + cari);
    pencere->bas("Yazdır / PDF");
    const auto kagit = onizlenen("Ekstre: Yakamoz Lokantası");
    EXPECT_TRUE(kagit->yaziyor(no + "Nakit")) << kagit->metinler[0].toStdString();
    EXPECT_TRUE(kagit->yaziyor("Son bakiye: 1.500,50 A TL"));
}
