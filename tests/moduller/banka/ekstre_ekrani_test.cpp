#include "moduller/isyeri.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/disari.h"

namespace {
class EkstreEkraniDeneme : public Isyeri {
protected:
    EkstreEkraniDeneme()
    {
        bekle(bankaHesaplariSaglayici(cihaz.kap()).ilk());
        disDunya.dosyaSec = [this](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yol; };
        rotaAc(kabukta(), "/banka/ekstre");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Banka ekstresini aktarın"); }));
    }
    ~EkstreEkraniDeneme() override { disDunya.dosyaSec = eski; }

    void dosya(const QByteArray &veri)
    {
        QFile d(yol);
        ASSERT_TRUE(d.open(QIODevice::WriteOnly));
        d.write(veri);
        d.close();
        pencere->bas("Ekstre Dosyası Seç");
    }
    FiltreSecimi<> *hesapSec() // the first one
    {
        FiltreSecimi<> *hesap = nullptr;
        for (auto *s : pencere->findChildren<FiltreSecimi<> *>())
            if (s->isVisible() && s->itemText(0) == "Banka hesabı seçin")
                hesap = s;
        hesap->setFocus();
        tusla(Qt::Key_Down);
        return hesap;
    }
    int adet(const char *sql) { return bekle(cihaz.vt().oku(sql))[0][0].toInt(); }

    const decltype(disDunya.dosyaSec) eski = disDunya.dosyaSec;
    const QTemporaryDir klasor;
    const QString yol = klasor.filePath("ekstre.csv");
};
} // namespace

TEST_F(EkstreEkraniDeneme, aStatementGoesIntoTheBooksOnce)
{
    pencere->bas("Ekstre Dosyası Seç");
    EXPECT_TRUE(pencere->yaziyor("Önce ekstrenin ait olduğu banka hesabını seçin."));

    hesapSec();
    const int once = adet("SELECT COUNT(*) FROM banka_hareketleri WHERE silindi = 0");
    const QByteArray ekstre = "Tarih;Açıklama;Tutar\n04.01.2027;GELEN EFT YAKAMOZ LOKANTASI;1.200,00\n"
                              "04.01.2027;kesinti;-12,50\n04.01.2027;kimden belli değil;5,00\n;Toplam;1.192,50\n";
    dosya(ekstre);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (2)"); }));
    EXPECT_TRUE(pencere->yaziyor("ekstre.csv · 3 hareket · 1 satır okunmadı (toplam/devir)"));
    pencere->bas("Aktar (2)");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
    pencere->bas("Aktar");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("2 satır aktarıldı."); }));
    EXPECT_EQ(adet("SELECT COUNT(*) FROM banka_hareketleri WHERE silindi = 0"), once + 2);

    dosya(ekstre);
    ASSERT_TRUE(
        olunca([&] { return pencere->dugme("Aktar (0)") && pencere->dugme("Ekstre Dosyası Seç")->isEnabled(); }));
    EXPECT_FALSE(pencere->dugme("Aktar (0)")->isEnabled());
    dosya("resim");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(
            "Ekstrede \"Tarih\" ve \"Tutar\" (ya da \"Borç\" / \"Alacak\") sütunları bulunamadı. Bankanızın "
            "internet şubesinden hesap hareketlerini Excel olarak indirin.");
    }));
    EXPECT_TRUE(pencere->yaziyor("ekstre.csv · 3 hareket · 1 satır okunmadı (toplam/devir)")); // what stood there still stands
}

TEST_F(EkstreEkraniDeneme, theReviewOutlivesItsAccount)
{
    const auto *hesap = hesapSec();
    const QString id = hesap->deger();
    const QString ad = hesap->currentText();
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;kesinti;-12,50\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    const auto baskaCihazda = [&](int aktif) {
        const auto &hesaplar = bankaHesaplariSaglayici(cihaz.kap());
        const qsizetype beklenen = hesaplar.deger().size() + (aktif ? 1 : -1);
        servis.guncelle("banka_hesaplari", id, {{"aktif", aktif}});
        EXPECT_TRUE(cihaz.esitle() && olunca([&] { return hesaplar.deger().size() == beklenen; }));
    };
    baskaCihazda(0);
    EXPECT_EQ(hesap->currentText(), ad);
    pencere->bas("Aktar (1)");
    EXPECT_TRUE(pencere->yaziyor("Banka hesabı bu arada silinmiş ya da pasife alınmış; satırlar aktarılmadı."));
    EXPECT_TRUE(pencere->dugme("Aktar (1)"));

    baskaCihazda(1);
    pencere->bas("Aktar (1)");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
    pencere->bas("Aktar");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("1 satır aktarıldı."); }));
}
