/*
 * Checks what is on the printed ticket by searching the text of the finished page. The first test
 * hands its data straight to `adisyonPdf`; the others go through `adisyonYazdir`, which is given
 * an id, and look at the preview that it opens.
 */
#include "moduller/restoran/adisyon_kapatma.h"
#include "moduller/restoran/adisyon_pdf.h"
#include "moduller/restoran/ekran/adisyon_yazdir.h"
#include "moduller/yazdirma/onizleyen.h"

namespace {
class AdisyonOnizleme : public Onizleyen {};
} // namespace

TEST(AdisyonKagidi, forTheTableAndForTheCourier)
{
    QJsonObject adisyon{{"salon", "Bahçe"},
                        {"masa", "Sipariş 12"},
                        {"toplam", "66.67"},
                        {"kalemler", QJsonArray{QJsonObject{{"miktar", "2"}, {"ad", "Pide"}, {"tutar", "66.67"}},
                                                QJsonObject{{"miktar", "1"}, {"ad", "Çay"}, {"ikram", true}}}}};
    const Kagit masa(adisyonPdf(adisyon, {.unvan = "Yakamoz"}));
    // A label and its amount stand at opposite ends of a row with no space in the text between
    // them, hence "TOPLAM66,67 TL".
    for (const char *metin :
         {"Yakamoz", "ADİSYON", "Bahçe · Sipariş 12", "2 x Pide", "66,67", "İKRAM", "TOPLAM66,67 TL"})
        EXPECT_TRUE(masa.yaziyor(metin)) << metin << masa.metinler[0].toStdString();

    // The same data as a package: the order's name becomes the heading, and phone and payment are
    // added. A note isn't given, so its label must be missing too.
    adisyon["tur"] = "paket";
    adisyon["telefon"] = "0555 111 22 33";
    adisyon["odeme_tercih"] = "kart";
    const Kagit paket(adisyonPdf(adisyon, {.unvan = "Yakamoz"}));
    for (const char *metin : {"SİPARİŞ 12", "Tel: 0555 111 22 33", "ÖdemeKapıda kart"})
        EXPECT_TRUE(paket.yaziyor(metin)) << metin << paket.metinler[0].toStdString();
    EXPECT_FALSE(paket.yaziyor("ADİSYON"));
    EXPECT_FALSE(paket.yaziyor("Not:"));

    adisyon["durum"] = "kapandi"; // or the courier takes the money once more
    const Kagit odenmis(adisyonPdf(adisyon, {.unvan = "Yakamoz"}));
    EXPECT_TRUE(odenmis.yaziyor("ÖdemeÖdendi")) << odenmis.metinler[0].toStdString();
    EXPECT_FALSE(odenmis.yaziyor("Kapıda"));
}

TEST_F(AdisyonOnizleme, asTheServiceHasItNow)
{
    const QString yol = "restoran/masalar/" + servis.restoranKur()["B7"] + "/kalemler";
    const QJsonObject kalem{{"id", "k1"}, {"ad", "Pide"}, {"miktar", "2"}, {"fiyat", "75"}};
    const QString id = servis.baskaCihaz("POST", yol, {{"kalemler", QJsonArray{kalem}}})["id"].toString();
    // Not waited for yet, because the preview has to be looked at while printing is under way. The
    // total is 2 * 75 = 150.
    auto baski = adisyonYazdir(kabukta(), cihaz.kap(), id);
    const auto kagit = onizlenen("Adisyon B7");
    EXPECT_TRUE(kagit->yaziyor("TOPLAM150,00 TL")) << kagit->metinler[0].toStdString();
    bekle(std::move(baski));
    bekle(adisyonYazdir(kabukta(), cihaz.kap(), QString("yok"))); // says why nothing is shown
    EXPECT_FALSE(Katman::acikMi(kabukta()));
}

// The line was bad while the bill was taken, and the service can't be told yet.
TEST_F(AdisyonOnizleme, theCourierIsNotSentForWhatWasPaidHere)
{
    servis.restoranKur();
    const QJsonObject kalem{{"id", "k1"}, {"ad", "Pide"}, {"miktar", "2"}, {"fiyat", "75"}};
    servis.baskaCihaz("POST", "restoran/paketler", {{"id", "p1"}, {"adres", "Urla"}, {"odeme_tercih", "nakit"}});
    servis.baskaCihaz("POST", "restoran/adisyonlar/p1/kalemler", {{"kalemler", QJsonArray{kalem}}});
    // Closing can't reach the service, so the device keeps it as waiting, and `bekliyor` confirms
    // that.
    servis.kusurVer("restoran/adisyonlar/p1/kapat", Kusur::ulasmaz, 1000);
    AdisyonKapatma &kapatma = adisyonKapatmaSaglayici(cihaz.kap());
    bekle(kapatma.kayda({.adisyonId = "p1"}, "satis"));
    EXPECT_TRUE(bekle(kapatma.bekliyor("p1")));
    auto baski = adisyonYazdir(kabukta(), cihaz.kap(), QString("p1"));
    const QJsonObject odenen = servis.baskaCihaz("GET", "restoran/adisyonlar/p1")["adisyon"].toObject();
    // The service hasn't heard of the payment, so "Ödendi" on the paper can only come from what
    // this device still has to report.
    EXPECT_TRUE(onizlenen(odenen["masa"].toString())->yaziyor("ÖdemeÖdendi"));
    bekle(std::move(baski));
}
