/*
 * Checks the restaurant reports on the screen and in the Excel files they leave. The fixture plays
 * a short evening through requests sent as if from another device, and only then opens the report
 * screen, so the first answer already has all the figures. The tests switch between the four
 * reports with one selector and compare rows as text joined by bars. The last test holds back and
 * refuses answers, to see which figures stay on the screen.
 */
#include "moduller/isyeri.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/rapor_ortak.h"
#include "ortak/tablo_okuyucu.h"

namespace {
// One table has eaten and paid, with something on the house; at another one a dish was cancelled.
class RestoranRaporlari : public Isyeri {
protected:
    RestoranRaporlari()
    {
        // What the reports are made of: 3 × 100 = 300 sold, 2 × 25 = 50 on the house and 1 × 100 =
        // 100 cancelled.
        const QString pide = siparisVer("B1", {kalem("k1", "Pide", "3", "100"), kalem("k2", "Ayran", "2", "25")});
        siparisVer("B2", {kalem("k3", "Pide", "1", "100")});
        gonder("restoran/kalemler/k2/ikram", {{"deger", true}, {"sebep", "Bayram"}});
        gonder("restoran/kalemler/k3/iptal", {{"sebep", "Vazgeçti"}});
        gonder("restoran/adisyonlar/" + pide + "/bosalt", {{"tur", "odendi"}, {"sebep", "Elden"}});
        rotaAc(kabukta(), "/restoran/raporlar");
        EXPECT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi(); }));
    }
    static QJsonObject kalem(const char *id, const char *ad, const char *miktar, const char *fiyat)
    {
        // The code is the first two letters of the name, hence "Pi" and "Ay" in the product list.
        return {{"id", id},        {"ad", ad},         {"kod", QString(ad).left(2)},
                {"birim", "Adet"}, {"miktar", miktar}, {"fiyat", fiyat}};
    }
    QJsonObject gonder(const QString &yol, const QJsonObject &veri) { return servis.baskaCihaz("POST", yol, veri); }
    QString siparisVer(const QString &masa, const QJsonArray &kalemler)
    {
        // The id in the answer is that of the bill, which the constructor needs to close the
        // table.
        return gonder("restoran/masalar/" + masalar[masa] + "/kalemler", {{"kalemler", kalemler}})["id"].toString();
    }
    // The screen may hold several selectors, so this one is known by its first option. The places
    // are 0 for waiters, 1 for products, 2 for what was given or cancelled and 3 for tables.
    void raporSec(int yer)
    {
        for (auto *s : pencere->findChildren<SecimTemeli *>())
            if (s->isVisible() && s->itemText(0) == "Garson bazında satış")
                secenegeGit(s, yer);
    }

    QStringList excel() // the rows of the file that it leaves
    {
        const QString yer = klasor.filePath("rapor.xlsx");
        // Answers the question of where to save without a dialog. The coroutine reads the path
        // from the lambda itself, so the lambda must stay in place until the file is written; the
        // old function comes back only after the message.
        const auto eski = std::exchange(disDunya.kayitYeriSec,
                                        [yer](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yer; });
        pencere->bas("Excel");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Excel dosyası kaydedildi."); }));
        // Without this, the next call would find the old message at once and might read the file
        // of the report before.
        bildir(kabukta(), "…"); // takes the place of what was said
        disDunya.kayitYeriSec = eski;
        QFile dosya(yer);
        EXPECT_TRUE(dosya.open(QIODevice::ReadOnly));
        QStringList satirlar;
        for (const auto &satir : tabloOku(dosya.readAll(), yer)) {
            QStringList hucreler;
            for (const auto &h : satir)
                hucreler << h.metin;
            satirlar << hucreler.join('|');
        }
        return satirlar;
    }

    // Filled after the base class, whose service it uses, and before the constructor's body, which
    // looks up the tables in it.
    const QHash<QString, QString> masalar = servis.restoranKur();
};
} // namespace

TEST_F(RestoranRaporlari, theEveningInFourLists)
{
    const QString kisi = satirlar({"Garson / Kullanıcı"})[0];
    EXPECT_TRUE(kisi.endsWith(" (kasa)"));
    // What was given away or cancelled is in neither the 3 items nor the 300; each has a column of
    // its own.
    EXPECT_EQ(satirlar({"Ürün Adedi", "Satış", "İkram", "İptal", "İptal Tutarı"}),
              QStringList{"3|300,00|50,00|1|100,00"});
    raporSec(1);
    EXPECT_EQ(satirlar(), (QStringList{"Ay|Ayran|—|Adet|0,00|2|—", "Pi|Pide|3|Adet|300,00|—|1"}));
    // The capital İ must find the small i of "Pide", as Turkish pairs them.
    ara("PİDE");
    listede({"Ürün"}, {"Pide"});
    raporSec(2); // what is searched for stays
    listede({"Tür", "Masa / Sipariş", "Ürün", "Miktar", "Tutar", "Sebep"}, {"İptal|Bahçe · B2|Pide|1|100,00|Vazgeçti"});
    raporSec(3);
    // The word still filters here, and no table matches it.
    listede({"Masa"}, {});
    ara(" ");
    tusla(Qt::Key_Backspace);
    for (int i = 0; i < 4; ++i)
        tusla(Qt::Key_Backspace);
    // B2 is not listed, as its only dish was cancelled. B1 was used once, so its average is the
    // whole 300.
    listede({"Salon", "Masa", "Adisyon (Devir)", "Ort. Süre", "Satış", "Ort. Adisyon"},
            {"Bahçe|B1|1|0 dk|300,00|300,00"});
}

TEST_F(RestoranRaporlari, aFileHasThePeriodAndTheRowsThatAreSeen)
{
    raporSec(1);
    ara("pide");
    const QStringList satirlar = excel();
    const QDate bugun = QDate::currentDate();
    // The report opens on the current month, first day to last: from 1 February, one month on and
    // one day back is 28 or 29 February.
    const QDate ay(bugun.year(), bugun.month(), 1);
    EXPECT_TRUE(satirlar.contains("Restoran — Ürün Satışları"));
    EXPECT_TRUE(satirlar.contains(donemMetni({ay, ay.addMonths(1).addDays(-1)}) +
                                  " · tutarlar adisyon fiyatıyla (KDV dahil, kasadaki indirim hariç)"));
    // The file follows the search on the screen, so the other product must not be in it.
    EXPECT_EQ(satirlar.filter("|Pide|").size(), 1);
    EXPECT_TRUE(satirlar.filter("Ayran").isEmpty());
}

TEST_F(RestoranRaporlari, everyFileHasItsColumnsAndItsTotals)
{
    const std::pair<const char *, const char *> dosyalar[] = {
        {"Garson / Kullanıcı|Adisyon|Ürün Adedi|Satış|İkram|İptal Adedi|İptal Tutarı", "Toplam||3|300|50||100"},
        {"Kod|Ürün|Birim|Satılan|Satış|İkram Adedi|İptal Adedi", "|Toplam|||300"},
        {"Zaman|Tür|Masa / Sipariş|Ürün|Miktar|Tutar|Sebep|Yapan|Siparişi Alan", "|||Toplam||150"},
        {"Salon|Masa|Adisyon (Devir)|Ort. Süre (dk)|Satış|Ort. Adisyon", "|Toplam|1||300"}};
    for (int rapor = 0; rapor < 4; ++rapor) {
        raporSec(rapor);
        const QStringList satirlar = excel();
        // The title and the period come first, so the column names are the third row. A shorter
        // file gives an empty text here, and the comparison fails.
        EXPECT_EQ(satirlar.value(2), dosyalar[rapor].first);
        EXPECT_EQ(satirlar.last(), dosyalar[rapor].second);
    }
}

// The answer for a period that nobody looks at any more comes late, or not at all.
TEST_F(RestoranRaporlari, figuresAreThoseOfThePeriodThatWasChosenLast)
{
    DilimliSecim *donemler = pencere->bul<DilimliSecim>();
    servis.kusurVer("restoran/rapor", Kusur::bekletir);
    donemler->setFocus();
    tusla(Qt::Key_Right); // last month, when there was nothing
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    tusla(Qt::Key_Left);
    // One request when the screen opened, one for last month that is held back, and one for the
    // return to this month.
    EXPECT_TRUE(olunca([&] { return servis.istekSayisi("restoran/rapor") == 3; }));
    cihaz.yanitlariAl(servis);
    // The single row is the one waiter of this month; last month's answer would have left the
    // table empty.
    EXPECT_EQ(tablo()->satirSayisi(), 1);

    servis.kusurVer("restoran/rapor", Kusur::reddeder);
    pencere->bas("Yenile");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Rapor alınamadı"); }));
    // After a refusal the old figures go too, so there is nothing left to export.
    EXPECT_FALSE(tablo());
    pencere->bas("Excel");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Dışa aktarılacak satır yok."); }));
}
