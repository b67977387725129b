/*
 * Checks what the sync status screen says of changes that still wait on the device or were refused
 * by the server, and the backup to a file that starts from there. The tests enter records through
 * the device's services, then either change the same record on the server to bring about a
 * conflict or stop the server so that entries stay in the queue. Only then is the screen opened
 * and its rows compared. For the backup the save dialog is replaced by a function, so that the
 * path is chosen without a window.
 */
#include "moduller/isyeri.h"

#include "cekirdek/zip.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stok_servisi.h"
#include "ortak/bilesenler/disari.h"

namespace {
class SenkronEkrani : public Isyeri {
protected:
    // Compares only the beginning, as a path or a cause follows it, and passes over hidden labels,
    // which are still among the window's children.
    bool bildirildi(const QString &basi)
    {
        return olunca([&] {
            return std::ranges::any_of(pencere->findChildren<QLabel *>(),
                                       [&](const QLabel *y) { return y->isVisible() && y->text().startsWith(basi); });
        });
    }
};
} // namespace

TEST_F(SenkronEkrani, aRefusedPackageIsSeenUnderstoodAndGivenUp)
{
    const QString id = servis.ekle("cariler", {{"kod", "YAK"}, {"unvan", "Yakamoz"}});
    cihaz.esitle();
    // The row as it is before the server changes it. Saving against it below makes both sides
    // change unvan from the same starting point, which is what the server refuses.
    const Satir cari = *bekle(cihaz.vt().satirOku("cariler", id));
    servis.guncelle("cariler", id, {{"unvan", "Öteki cihazda"}});
    bekle(cariServisiSaglayici(cihaz.kap()).kartKaydet({{"unvan", "Yakamoz Pastanesi"}}, cari));
    cihaz.esitle();
    rotaAc(kabukta(), "/ayarlar/senkron", "Senkron Durumu");
    ASSERT_TRUE(olunca([&] { return tablo() && satirlar({"Durum"}) == QStringList{"Reddedildi"}; }));
    EXPECT_EQ(satirlar({"İşlem", "Neden"}),
              QStringList{"Cari güncellendi: Yakamoz Pastanesi|Bu kayıt başka bir cihazda değiştirildi (unvan)."});
    EXPECT_FALSE(pencere->dugme("Tekrar dene")->isEnabled()); // nothing is selected yet

    tablo()->satirSec(0);
    QTest::mouseClick(pencere->dugme("Vazgeç"), Qt::LeftButton);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Vazgeç ve geri al"); }));
    pencere->bas("Değişiklik kalsın"); // which no one takes for the other
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    // Declining leaves the refused change in the list, so it can be given up again below.
    EXPECT_EQ(satirlar({"Durum"}), QStringList{"Reddedildi"});
    pencere->bas("Vazgeç");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Vazgeç ve geri al"); }));
    QTest::mouseClick(pencere->dugme("Vazgeç ve geri al"), Qt::LeftButton);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Değişiklik geri alındı."); }));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bekleyen kayıt yok"); }));
}

// Once it is given up it stands nowhere else.
TEST_F(SenkronEkrani, aCollectionSaysWhoseMoneyItIs)
{
    CariServisi &cariler = cariServisiSaglayici(cihaz.kap());
    const QString id = bekle(cariler.kartKaydet({{"unvan", "Yakamoz Pastanesi"}}, {}));
    ASSERT_TRUE(cihaz.esitle());
    const QString kasa = bekle(kasalarSaglayici(cihaz.kap()).ilk()).first().metin("id");
    // Stopped only after the customer has been sent, so that the collection is the single entry
    // left waiting.
    servis.dur();
    bekle(cariler.islemKaydet({.cariId = id, .yer = {"nakit", kasa}, .tarih = QDate::currentDate(), .tutar = 250}));
    rotaAc(kabukta(), "/ayarlar/senkron", "Senkron Durumu");
    EXPECT_TRUE(olunca([&] {
        return tablo() && satirlar({"İşlem"}) == QStringList{"Tahsilat Nakit: 250.00 TL · Yakamoz Pastanesi"};
    }));
}

TEST_F(SenkronEkrani, aPriceSaysOfWhichGoodsItIs)
{
    StokServisi &stoklar = stokServisiSaglayici(cihaz.kap());
    const QString id = bekle(stoklar.kartKaydet({.alanlar = {{"ad", "Gravyer"}, {"birim", "Kg"}}}));
    const QString depo = bekle(cihaz.vt().oku("SELECT id FROM depolar WHERE silindi = 0")).first().metin("id");
    ASSERT_TRUE(cihaz.esitle());
    // The card of the goods has gone out by now. The price and the stock entry remain, two rows,
    // and each has to name the goods although it holds only their id.
    servis.dur();
    bekle(stoklar.fiyatGuncelle(id, {{.tur = "satis", .fiyat = 550}}));
    bekle(stokHareketServisiSaglayici(cihaz.kap())
              .kaydet({.stokId = id, .depoId = depo, .tarih = QDate::currentDate(), .miktar = 89}));
    rotaAc(kabukta(), "/ayarlar/senkron", "Senkron Durumu");
    ASSERT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi() == 2; }));
    EXPECT_EQ(satirlar({"İşlem"}), QStringList({"Fiyat güncellendi · Gravyer", "Stok girişi: 89.000 · Gravyer"}));
}

TEST_F(SenkronEkrani, theBackupIsAWholeFileOrNone)
{
    rotaAc(kabukta(), "/ayarlar/senkron", "Senkron Durumu");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Bekleyen kayıt yok"); }));
    QString yol = klasor.filePath("yedek.zip");
    // Takes yol by reference, so that a new path set later is used by the same function.
    disDunya.kayitYeriSec = [&](QPointer<QWidget>, DosyaIstegi istek) -> Gorev<QString> {
        EXPECT_TRUE(istek.dosyaAdi.startsWith("Zelmora_Yedek_"));
        co_return yol;
    };
    QTest::mouseClick(pencere->dugme("Bilgisayara yedekle"), Qt::LeftButton);
    ASSERT_TRUE(bildirildi("Yedek kaydedildi: "));
    QFile dosya(yol);
    ASSERT_TRUE(dosya.open(QIODevice::ReadOnly));
    // An entry is read back out of the archive, since a file that merely exists would not show
    // that it is whole.
    EXPECT_TRUE(ZipOkuyucu(dosya.readAll()).ac("tablolar/cariler.csv"));

    // /dev/full is a device and not a folder, so no file can be made below it and the backup has
    // to fail. The button must come back for another try.
    yol = "/dev/full/yedek.zip";
    QTest::mouseClick(pencere->dugme("Bilgisayara yedekle"), Qt::LeftButton);
    EXPECT_TRUE(bildirildi("Yedek alınamadı: "));
    EXPECT_TRUE(pencere->dugme("Bilgisayara yedekle")->isEnabled());
}
