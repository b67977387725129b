/*
 * Prints from the screens themselves, where the other tests call the PDF functions directly. A
 * document is typed, or a receipt saved, then its preview is opened, and onizlenen() saves that as
 * a file and reads it back. The fixture first waits for the accounts to be loaded, since both
 * tests choose one by name.
 */
#include "onizleyen.h"

#include "moduller/cari/cariler.h"

namespace {

class Yazdirma : public Onizleyen {
protected:
    Yazdirma()
    {
        EXPECT_TRUE(olunca([&] { return carilerSaglayici(cihaz.kap()).yuklendi(); }));
    }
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
    // Puts the cursor into the unit price and selects what stands there, so that the typed amount
    // replaces it.
    for (auto *kutu : pencere->findChildren<QLineEdit *>())
        if (kutu->isVisible() && kutu->accessibleName() == "Birim Fiyat") {
            kutu->setFocus();
            kutu->selectAll();
        }
    yazdir("1234,56");
    tusla(Qt::Key_P, Qt::ControlModifier);
    tusla(Qt::Key_P, Qt::ControlModifier); // a held key opens one preview
    const auto kagit = onizlenen("Satış Faturası (kaydedilmedi)");
    // The parentheses of the title become underscores in the file name.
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
    // Relies on the new receipt being the first row of the list; its number is looked for in the
    // title and the statement.
    const QString no = satirlar({"Evrak No"})[0];
    pencere->bas("Makbuz");
    // No way of payment was chosen in the form, so this also pins cash as the default.
    EXPECT_TRUE(onizlenen("Tahsilat Makbuzu " + no)->yaziyor("Nakit olarak 1.500,50 TL tahsil edilmiştir."));

    const QString cari =
        bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE unvan = 'Yakamoz Lokantası'"))[0][0].toString();
    ac("/cari/ekstre?id=" + cari);
    pencere->bas("Yazdır / PDF");
    const auto kagit = onizlenen("Ekstre: Yakamoz Lokantası");
    EXPECT_TRUE(kagit->yaziyor(no + "Nakit")) << kagit->metinler[0].toStdString();
    // Money received stands on the A side. The figure equals the receipt, so the account must have
    // had no balance before.
    EXPECT_TRUE(kagit->yaziyor("Son bakiye: 1.500,50 A TL"));
}
