#include "moduller/isyeri.h"

#include "moduller/stok/stok_formu.h"
#include "moduller/stok/stoklar.h"

namespace {

class StokFormu : public Isyeri {
protected:
    void kartAc(const QString &ad = {}, const QString &aranan = {}) // the card of that name, or a new one
    {
        Satir stok;
        if (!ad.isEmpty())
            stok = kart(ad);
        (void)stokFormuAc(kabukta(), cihaz.kap(), stok, aranan);
        EXPECT_TRUE(Katman::acikMi(kabukta()));
    }
    Satir kart(const QString &ad)
    {
        for (const Satir &s :
             bekle(cihaz.vt().okumaIsi([s = cihaz.durum().sirketId](VtDosyasi &d) { return stokSorgusu(d, s); })))
            if (s.metin("ad") == ad)
                return s;
        ADD_FAILURE() << ad.toStdString();
        return {};
    }
    QString yazan(const QString &etiket) const { return static_cast<QLineEdit *>(alan(etiket))->text(); }
    // The rows of a card, each as its values joined by blanks.
    QStringList satirlar(const QByteArray &sorgu, const Satir &stok)
    {
        QStringList sonuc;
        for (const Satir &s : bekle(cihaz.vt().oku(sorgu, {stok["id"]}))) {
            QStringList degerler;
            for (const QVariant &d : s.hepsi())
                degerler << d.toString();
            sonuc << degerler.join(' ');
        }
        return sonuc;
    }
    QStringList fiyatlar(const Satir &stok)
    {
        return satirlar("SELECT tur, fiyat_no, doviz_kod, fiyat, kdv_dahil FROM stok_fiyatlari"
                        " WHERE stok_id = ? AND silindi = 0 ORDER BY doviz_kod, tur, fiyat_no",
                        stok);
    }
};

} // namespace

TEST_F(StokFormu, aNewProductIsScannedAndPriced)
{
    kartAc();
    doldur("Ürün Adı", "Çam Balı 850 g");
    alan("Barkodlar")->setFocus();
    for (const char *barkod : {"8690000000017", "8690000000024", "8690000000017"}) { // one of them twice
        yazdir(barkod);
        tusla(Qt::Key_Return);
    }
    EXPECT_TRUE(Katman::acikMi(kabukta()));
    sec("KDV Oranı", "%1");
    sec("2. Birim", "Koli");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere->yaziyor("2. Birim Çarpanı boş olamaz."));
    doldur("2. Birim Çarpanı", "12");
    doldur("Satış Fiyatı 1 (TL)", "249,90");
    pencere->bas("Satış Fiyatı 1 (TL), KDV dahil");
    QTest::mouseClick(alan("Döviz kullan"), Qt::LeftButton);
    doldur("Satış Fiyatı (USD)", "7");
    sec("Döviz Birimi", "EUR");
    doldur("Satış Fiyatı (EUR)", "6,5");
    doldur("Alış Fiyatı (EUR)", "4,1234");
    kaydet("Stok kaydedildi.");

    const Satir bal = kart("Çam Balı 850 g");
    EXPECT_EQ(bal.metin("kod"), "S00063"); // the next one
    EXPECT_EQ(bal.metin("barkodlar"), "8690000000017 8690000000024");
    EXPECT_EQ(bal.metin("birim2") + bal.metin("birim2_carpan"), "Koli12.000000");
    EXPECT_EQ(bal.metin("kdv_orani"), "1.00");
    EXPECT_EQ(fiyatlar(bal),
              (QStringList{"alis 1 EUR 4.123400 0", "satis 1 EUR 6.500000 0", "satis 1 TRY 249.900000 1"}));
}
