/*
 * Drives the slaughterhouse screens by keyboard and mouse and checks the stock that results. The
 * fixture prepares cards, a supplier, a bought animal and a cutting template through the services;
 * the tests then work in the window and look at messages, lists and stock. Some change records
 * through the service while a page is open, to see how the page copes. Input is typed to whatever
 * has the focus, so most steps first wait for the text that shows the screen is ready.
 */
#include "moduller/cari/cari_servisi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/isyeri.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/kesimhane/sablon.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"

namespace {
// A butcher who has bought an animal of 500 kg at 200.00, with 2,000.00 for transport.
class Kasap : public Isyeri {
protected:
    // The order counts: the purchase note needs the card ids and the supplier, and the batch needs
    // the note's id. The batch costs 100,000 + 2,000 = 102,000 for 500 kg.
    Kasap()
    {
        for (const char *ad :
             {"Yayla Danası", "Yayla Karkas", "Yayla Sakatat", "Yayla But", "Yayla Kol", "Yayla Kıyma", "Yayla Kemik"})
            stoklar[ad] =
                bekle(stokServisiSaglayici(cihaz.kap()).kartKaydet({.alanlar = {{"ad", ad}, {"birim", "Kg"}}}));
        cari = bekle(cariServisiSaglayici(cihaz.kap()).kartKaydet({{"ad", "Hasan"}, {"soyad", "Çınar"}}));
        const QString makbuz = belge("mustahsil_makbuzu", "Yayla Danası", 500, 200);
        parti = bekle(servisi().partiKaydet({{"tarih", Bicim::sunucuTarih(QDate::currentDate())},
                                             {"cari_id", cari},
                                             {"kg", "500.000"},
                                             {"alis_tutar", "100000.00"},
                                             {"ek_maliyet", "2000.00"},
                                             {"alis_belge_id", makbuz}}));
        // The coefficient is parsed from text, so that it stays an exact decimal; text that cannot
        // be parsed must not be passed.
        const auto satir = [&](const char *ad, const char *tur, int oran, const char *katsayi) {
            return SablonSatiri{
                .stokId = stoklar[ad], .tur = tur, .beklenenOran = oran, .katsayi = *Ondalik::coz(QString(katsayi))};
        };
        // The expected shares add up to 96%, which leaves 4% as loss.
        bekle(servisi().sablonKaydet(
            {{"ad", "Dana karkas"},
             {"tur", "parcalama"},
             {"girdi_stok_id", stoklar["Yayla Karkas"]},
             {"aktif", 1},
             {"satirlar",
              sablonJson({satir("Yayla But", "urun", 28, "1.5"), satir("Yayla Kol", "urun", 16, "1"),
                          satir("Yayla Kıyma", "urun", 32, "0.625"), satir("Yayla Kemik", "kemik", 20, "0.1")})}}));
    }

    KesimhaneServisi &servisi() { return kesimhaneServisiSaglayici(cihaz.kap()); }
    // Saves a document with a single line in kilos and gives its id. The stock name must be a key
    // of stoklar, since a lookup of an unknown one gives an empty id.
    QString belge(const QString &tur, const QString &stok, int kg, int fiyat)
    {
        FaturaTaslagi t(tur);
        t.cari = *bekle(cihaz.vt().satirOku("cariler", cari));
        FaturaSatiri s("stok", stok);
        s.stokId = stoklar[stok];
        s.birim = "Kg";
        s.miktar = kg;
        s.fiyat = fiyat;
        t.satirlar = {s};
        return bekle(faturaServisiSaglayici(cihaz.kap()).kaydet(t));
    }
    // Reads the local database, not what the page shows.
    Ondalik eldeki(const QString &stok)
    {
        const QString sirket = cihaz.durum().sirketId;
        const QString id = stoklar[stok];
        return stokMiktar(bekle(cihaz.vt().okumaIsi([=](VtDosyasi &d) { return stokOku(d, sirket, id); })));
    }
    void formda(const QString &rota) // opens it and waits for its fields
    {
        rotaAc(kabukta(), rota, "İşlem");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Girdi maliyeti (FIFO)"); }));
    }

    // The focus must already be on the line's product field. After the choice it moves to the
    // weight; without waiting for that, the digits could land elsewhere.
    void cikti(const QString &stok, const QString &kg) // on a line's card
    {
        yazdir(stok); // opens the picker
        tusla(Qt::Key_Return);
        // A null pointer only to give the variable its type; the wait below fills it.
        const auto *kutu = static_cast<QLineEdit *>(nullptr);
        EXPECT_TRUE(olunca([&] {
            kutu = qobject_cast<QLineEdit *>(QApplication::focusWidget());
            return kutu && kutu->accessibleName() == "Kilo";
        })) << stok.toStdString();
        yazdir(kg);
    }

    // Made for one digit: 2 gives a number that ends in 00002.
    static QString islemNo(int sira)
    {
        return "KI" + QDate::currentDate().toString("yyyy") + "0000" + QString::number(sira);
    }

    // Ids by the name of the card.
    QMap<QString, QString> stoklar;
    QString cari;
    QString parti;
};
} // namespace

// Without the mouse: what a butcher weighs is typed from field to field.
TEST_F(Kasap, AnAnimalIsSlaughteredChilledAndCutByTheKeyboard)
{
    formda("/kesimhane/islem?tur=kesim&parti=" + parti);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Eldeki: 500 kg"); }));
    // Two tabs lead from here to the first output line.
    alan("Girdi kilosu")->setFocus();
    tusla(Qt::Key_Tab);
    tusla(Qt::Key_Tab);
    cikti("Yayla Karkas", "250");
    tusla(Qt::Key_F3);
    cikti("Yayla Sakatat", "50");
    tusla(Qt::Key_Tab);
    // The coefficient of the offal. The carcass counts 250 × 1 and the offal 50 × 0.1, together
    // 255; 102,000 / 255 is 400, so the offal bears 5 × 400 = 2,000.
    yazdir("0,1");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("2.000,00"); })) << "its share, before anything is saved";
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kesim " + islemNo(1)); }));
    EXPECT_EQ(eldeki("Yayla Karkas"), Ondalik(250));
    // All 500 kg are used up although only 300 came out; the rest is loss.
    EXPECT_EQ(eldeki("Yayla Danası"), Ondalik());

    // Chilling puts the same card in and out, 5 kg lighter. Its cost of 100,000 stays and is
    // spread over 245 kg.
    formda("/kesimhane/islem?tur=soguma");
    sectir("Girdi stoğu (karkas / parça)", "Yayla Karkas");
    doldur("Sıcak kilo", "250");
    tusla(Qt::Key_Tab);
    yazdir("245");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Soğuma " + islemNo(2)); }));

    formda("/kesimhane/islem?tur=parcalama");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Şablon"); }));
    // Exactly what chilling has left, so that no carcass remains at the end.
    doldur("Girdi kilosu", "245");
    sec("Şablon", "Dana karkas");
    tusla(Qt::Key_Home); // no template would leave its lines where they are
    EXPECT_EQ(qobject_cast<QComboBox *>(alan("Şablon"))->currentText(), "Dana karkas");
    tusla(Qt::Key_Tab); // the button for a further line
    tusla(Qt::Key_Tab);
    tusla(Qt::Key_Tab);
    tusla(Qt::Key_Tab);
    // Return goes on to the next weight. Weighted by the template the lines are 105 + 40 + 50 + 5
    // = 200; 100,000 / 200 is 500, and a kilo of leg at 1.5 costs 750.
    for (const char *kg : {"70", "40", "80", "50"}) { // the weights, one below the other
        yazdir(kg);
        tusla(Qt::Key_Return);
    }
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("750,00"); })) << "a kilo of leg";
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Parçalama " + islemNo(3)); }));
    EXPECT_EQ(eldeki("Yayla But"), Ondalik(70));
    EXPECT_EQ(eldeki("Yayla Karkas"), Ondalik());
}

// Goes through a refused weight, a questioned date and a record deleted meanwhile. What was typed
// has to survive each of them.
TEST_F(Kasap, WhatIsRefusedStaysOnThePage)
{
    belge("alis_faturasi", "Yayla Karkas", 250, 400);
    formda("/kesimhane/islem?tur=parcalama");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Şablon"); }));
    // Must come before the template, which works out its weights from it: 28, 16, 32 and 20 kg, 96
    // in all.
    doldur("Girdi kilosu", "100");
    sec("Şablon", "Dana karkas");
    // The outputs keep their 96 kg, so they are now 46 over.
    doldur("Girdi kilosu", "50");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Çıktılar girdiden 46,000 kg fazla!"); }));
    tusla(Qt::Key_F9);
    reddedilir("Çıktıların toplam kilosu girdi kilosunu aşıyor (46 kg fazla).");
    doldur("Girdi kilosu", "100");
    const QString gecenYil = Bicim::tarih(QDate::currentDate().addYears(-1));
    doldur("Tarih", gecenYil);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor(gecenYil + " tarihiyle kaydedilsin mi?"); }));
    // Back to the form without saving; the date is still last year's and has to be corrected.
    pencere->bas("Vazgeç");
    doldur("Tarih", Bicim::tarih(QDate::currentDate()));
    tusla(Qt::Key_F9);
    // It gets number 1: neither the refusal nor the question has used one up.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Parçalama " + islemNo(1)); }));

    // Deleted elsewhere, while somebody is correcting it here.
    doldur("Girdi kilosu", "110");
    // There is only this one operation, so the first row is the right one.
    const QString id = bekle(cihaz.vt().oku("SELECT id FROM kesim_islemleri WHERE silindi = 0")).first().metin("id");
    bekle(servisi().islemSil(id));
    tusla(Qt::Key_F9);
    reddedilir("İşlem bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Girdi kilosu"))->text(), "110,000");
    // The failed correction has not brought the deleted outputs back into stock.
    EXPECT_EQ(eldeki("Yayla But"), Ondalik());

    rotaAc(kabukta(), "/kesimhane/islem?id=yok", "Silinmiş");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("İşlem açılamadı"); }));
}

// The stock holds 10 animals while the batch says 420 kg. Taking kilos from a card kept by the
// piece has to be confirmed first.
TEST_F(Kasap, AnimalsBoughtByTheHeadAreNotTakenForKilos)
{
    stoklar["Yayla Kuzusu"] =
        bekle(stokServisiSaglayici(cihaz.kap()).kartKaydet({.alanlar = {{"ad", "Yayla Kuzusu"}, {"birim", "Adet"}}}));
    const QString makbuz = belge("mustahsil_makbuzu", "Yayla Kuzusu", 10, 9000);
    // Replaces the fixture's batch for this test.
    parti = bekle(servisi().partiKaydet({{"tarih", Bicim::sunucuTarih(QDate::currentDate())},
                                         {"kg", "420"},
                                         {"alis_tutar", "90000"},
                                         {"alis_belge_id", makbuz}}));
    formda("/kesimhane/islem?tur=kesim&parti=" + parti);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Eldeki: 10 kg"); }));
    tusla(Qt::Key_F3);
    cikti("Yayla Karkas", "200");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Girdi stoğu adetle tutuluyor"); }));
    // Declining saves nothing, and the form stays open with its line.
    pencere->bas("Vazgeç");
    EXPECT_EQ(eldeki("Yayla Kuzusu"), Ondalik(10));

    belge("mustahsil_makbuzu", "Yayla Kuzusu", 400, 200); // by the kilo, on the same card
    // The open page follows the new purchase by itself: 10 + 400. With that much in stock the same
    // entry is saved without the question.
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Eldeki: 410 kg"); }));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kesim kaydedildi."); }));
}

// The slaughter is saved without an input stock, so it takes no animal out. Linking the note
// afterwards would leave its 500 kg in stock, and the page has to say so.
TEST_F(Kasap, APurchaseNoteThatComesAfterTheSlaughterLeavesNoAnimalInStock)
{
    IslemTaslagi t("kesim");
    t.partiId = bekle(servisi().partiKaydet(
        {{"tarih", Bicim::sunucuTarih(QDate::currentDate())}, {"cari_id", cari}, {"tur", "canli"}, {"kg", "500"}}));
    t.depoId = bekle(cihaz.vt().oku("SELECT id FROM depolar WHERE silindi = 0")).first().metin("id");
    t.girdiKg = 500;
    t.ciktilar = {{.stokId = stoklar["Yayla Karkas"], .kg = 250}};
    bekle(servisi().islemKaydet(t));
    ac("/kesimhane/partiler");
    // The fixture's batch is in this list too; the first row has to be the slaughtered one.
    satirda(0, Qt::Key_Return);
    // Picks the note that the fixture has saved, by the beginning of its text.
    sec("Alış belgesi (müstahsil makbuzu / alış faturası)", "MM");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Bu parti kesildi: hayvanlar stokta kalmasın diye kesimi açıp girdi stoğunu da seçin.");
    }));
}

// Between F9 and the end of the save, neither a digit nor the tab key may reach an input field.
// Afterwards the focus returns to the field it was in.
TEST_F(Kasap, NothingIsTypedIntoAFormThatIsBeingSaved)
{
    belge("alis_faturasi", "Yayla Karkas", 250, 400);
    formda("/kesimhane/islem?tur=parcalama");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Şablon"); }));
    doldur("Girdi kilosu", "100");
    sec("Şablon", "Dana karkas");
    alan("Girdi kilosu")->setFocus();
    tusla(Qt::Key_F9);
    yazdir("9");
    // Enough tabs to walk on through the form; none may stop at a text field.
    for (int i = 0; i < 8; ++i) {
        tusla(Qt::Key_Tab);
        EXPECT_FALSE(qobject_cast<QLineEdit *>(QApplication::focusWidget())) << i;
    }
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Girdi kilosu"))->text(), "100,000");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Parçalama " + islemNo(1)); }));
    EXPECT_TRUE(olunca([&] { return alan("Girdi kilosu")->hasFocus(); })) << "where the user was";
}

// The carcass was never bought here, and the operations are saved all the same. Losses are 250 −
// 237.5 = 12.5 kg, or 5%, and 250 − 245 = 5 kg, or 2%.
TEST_F(Kasap, OperationsAreListedFilteredOpenedAndDeleted)
{
    IslemTaslagi t("parcalama");
    t.depoId = bekle(cihaz.vt().oku("SELECT id FROM depolar WHERE silindi = 0")).first().metin("id");
    t.girdiStokId = stoklar["Yayla Karkas"];
    t.girdiKg = 250;
    t.ciktilar = {{.stokId = stoklar["Yayla But"], .kg = *Ondalik::coz(QString("237.5"))}};
    bekle(servisi().islemKaydet(t));
    // The same draft saved again becomes a second operation with the next number.
    t.tur = "soguma";
    t.ciktilar = {{.stokId = t.girdiStokId, .kg = 245}};
    bekle(servisi().islemKaydet(t));

    ac("/kesimhane/islemler");
    const QStringList sutunlar{"İşlem No", "Tür", "Parti", "Girdi", "Fire kg", "Fire %"};
    const QString soguma = islemNo(2) + "|Soğuma|—|Yayla Karkas|5,000|%2";
    const QString parcalama = islemNo(1) + "|Parçalama|—|Yayla Karkas|12,500|%5";
    // The newer one stands first.
    listede(sutunlar, {soguma, parcalama});
    ara("00001");
    listede(sutunlar, {parcalama});
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Parçalama " + islemNo(1)); }));

    // The search is still in force on return: the first row is the cutting, and the list is empty
    // after its deletion although the chilling remains.
    ac("/kesimhane/islemler");
    tablo()->satirSec(0);
    QTest::mouseClick(pencere->dugme("Sil"), Qt::LeftButton);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor(islemNo(1) + " ve stok hareketleri silinsin mi?"); }));
    // This time the button answers the question.
    QTest::mouseClick(pencere->dugme("Sil"), Qt::LeftButton);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("İşlem silindi."); }));
    listede(sutunlar, {});
    EXPECT_EQ(eldeki("Yayla But"), Ondalik());
}

// The form was opened before the input stock changed, and only the name is edited in it. Both
// changes must be there after saving, along with the four lines.
TEST_F(Kasap, ATemplateKeepsWhatAnotherDeviceHasChangedMeanwhile)
{
    ac("/kesimhane/sablonlar");
    listede({"Şablon", "Tür", "Girdi", "Satır"}, {"Dana karkas|Parçalama|Yayla Karkas|4"});
    satirda(0, Qt::Key_Return);
    // 28 + 16 + 32 + 20 is 96.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Toplam beklenen: %96 · beklenen fire: %4"); }));
    const QString id = bekle(kesimSablonlariSaglayici(cihaz.kap()).ilk()).first().metin("id");
    // Given an id, this corrects that one field and leaves the rest of the template alone.
    bekle(servisi().sablonKaydet({{"girdi_stok_id", stoklar["Yayla But"]}}, id));
    doldur("Şablon adı", "Tosun");
    kaydet("Şablon kaydedildi.");
    listede({"Şablon", "Girdi", "Satır"}, {"Tosun|Yayla But|4"});
    QTest::mouseClick(pencere->dugme("Sil"), Qt::LeftButton);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Şablon silindi."); }));
}
