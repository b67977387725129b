/*
 * Drives the recipe screen by keyboard and buttons, and checks the arithmetic behind it. The
 * fixture puts cards and prices on the test service and syncs them to the device before a screen
 * opens. Its helpers then choose stock in the picker, type quantities and read the saved lines
 * back from the device's database. The same figures are tested first on bare rows, then as text on
 * the form and in the list, and last as stock that an invoice takes away. A second fixture signs
 * in a user who may not edit.
 */
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/isyeri.h"
#include "moduller/restoran/receteler.h"
#include "moduller/stok/recete_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/sirket.h"

namespace {
// A restaurant that buys flour and meat, and sells lahmacun for 88 with 10 % VAT in it.
class Receteler : public Isyeri {
protected:
    explicit Receteler(const QString &kullanici = DenemeServisi::ana) : Isyeri(kullanici)
    {
        stok("Lokanta Unu", "Kg", "30", "alis");
        stok("Lokanta Kıyması", "Kg", "500", "alis");
        lahmacun = stok("Lahmacun", "Adet", "88", "satis");
        // One sync after the last card brings all of them and their prices to the device. The
        // screens read from there, so a card added later needs another sync.
        EXPECT_TRUE(cihaz.esitle());
    }
    QString stok(const QString &ad, const QString &birim, const QString &fiyat, const QString &tur)
    {
        const QString id = servis.ekle("stoklar", {{"kod", ad}, {"ad", ad}, {"birim", birim}, {"kdv_orani", "10.00"}});
        servis.ekle("stok_fiyatlari",
                    {{"stok_id", id}, {"tur", tur}, {"fiyat_no", 1}, {"fiyat", fiyat}, {"kdv_dahil", 1}});
        return id;
    }
    void receteler()
    {
        rotaAc(kabukta(), "/restoran/receteler");
        EXPECT_TRUE(olunca([&] { return tablo() && pencere->dugme("Ürüne Reçete Ekle"); }));
    }
    // Waits for the picker to open before typing, and for it to close before the caller types on,
    // because the keys go to whatever has the focus. A failed ASSERT leaves only this helper, and
    // the test itself goes on.
    void sec(const QString &aranan) // in the picker
    {
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Stok Bul"); }));
        yazdir(aranan);
        tusla(Qt::Key_Return);
        ASSERT_TRUE(olunca([&] { return !pencere->yaziyor("Stok Bul"); }));
    }
    void hammadde(const QString &ad, const QString &miktar)
    {
        pencere->bas("Hammadde Ekle");
        sec(ad);
        // No quantity means that the form is expected to turn the ingredient down, so there is no
        // new line whose focus could be waited for.
        if (miktar.isEmpty())
            return;
        // The quantity field carries the ingredient's name as its description. Typing before it
        // has the focus would put the number somewhere else.
        ASSERT_TRUE(olunca([&] { return QApplication::focusWidget()->accessibleDescription() == ad; }));
        yazdir(miktar);
    }
    QStringList defter()
    {
        QStringList sonuc;
        // Reads what was stored and not what the form shows: the undeleted lines of the dish in
        // their order, with the quantity as the database writes it, such as 0.1000.
        for (const Satir &s : bekle(cihaz.vt().oku("SELECT h.ad, r.miktar FROM stok_receteleri r JOIN stoklar h"
                                                   " ON h.id = r.hammadde_id WHERE r.silindi = 0 AND r.stok_id = ?"
                                                   " ORDER BY r.sira",
                                                   {lahmacun})))
            sonuc << s.metin("ad") + ' ' + s.metin("miktar");
        return sonuc;
    }

    QString lahmacun;
};
class ReceteIzleyen : public Receteler {
protected:
    ReceteIzleyen() : Receteler(DenemeServisi::izleyen) {}
};

// A bare card for the calculations. Here mal_m counts ten-thousandths of a unit and mal_k
// hundredths of a lira, so 30000 and 1000 are 3 units and 10 lira.
Satir kart(const char *satis, int dahil, const char *kdv, qint64 malM = 0, qint64 malK = 0, const char *alis = "")
{
    return {{"id", "s"},        {"ad", "S"},     {"satis1", satis}, {"satis1_dahil", dahil},
            {"kdv_orani", kdv}, {"mal_m", malM}, {"mal_k", malK},   {"alis1", alis}};
}
} // namespace

TEST(ReceteHesabi, whatIsLeftOfThePrice)
{
    EXPECT_EQ(satisHaric(kart("118", 1, "18")), 100);
    EXPECT_EQ(satisHaric(kart("118", 0, "18")), 118);
    EXPECT_EQ(birimMaliyet(kart("", 0, "0", 30000, 1000, "7")).m(6), "3.333333"); // 3 units for 10 lira
    // With no quantity bought there is no average, and the purchase price stands in for it.
    EXPECT_EQ(birimMaliyet(kart("", 0, "0", 0, 0, "7")), 7);
    // The profit is a share of the price and not of the cost: (80 - 28) / 80 is 65 %. A cost above
    // the price makes it negative.
    EXPECT_EQ(receteKari(80, 28), Ondalik(65));
    EXPECT_EQ(receteKari(80, 100), Ondalik(-25));
    EXPECT_EQ(receteKari(3, 1)->m(1), "66.7");
    // A price of zero cannot be divided by, and a cost of zero would look like 100 % profit; both
    // give no value.
    EXPECT_FALSE(receteKari(0, 28));
    EXPECT_FALSE(receteKari(80, 0));
}

TEST_F(Receteler, aDishIsPutTogetherAndItsCostIsSeenAtOnce)
{
    receteler();
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi(); }));
    // The service has recipes of its own, so the list is compared with its earlier length and not
    // with a fixed number.
    const qsizetype oncekiler = satirlar().size();
    pencere->bas("Ürüne Reçete Ekle");
    sec("Lahmacun");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Reçete — Lahmacun"); }));
    hammadde("Lokanta Unu", "0,1");
    // 0.1 Kg at 30 is 3.00. The purchase price counts as it was entered, VAT included; without VAT
    // this would be 2.73.
    EXPECT_TRUE(pencere->yaziyor("3,00"));
    hammadde("Lahmacun", {});
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Ürün kendi reçetesinde hammadde olamaz."); }));
    hammadde("Lokanta Kıyması", "0");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Her hammaddenin miktarını girin."); }));
    yazdir(",05"); // the cursor stands where something is missing
    // 3.00 for the flour and 0.05 × 500 = 25.00 for the meat. The price without VAT is 88 / 1.10 =
    // 80, which leaves 52, or 65 %.
    EXPECT_TRUE(pencere->yaziyor("28,00"));
    EXPECT_TRUE(pencere->yaziyor("52,00 · %65"));
    hammadde("Lokanta Unu", {});
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("\"Lokanta Unu\" zaten reçetede."); }));
    kaydet("Reçete kaydedildi.");
    // Neither the dish itself nor the second flour has left a line behind.
    EXPECT_EQ(defter(), (QStringList{"Lokanta Unu 0.1000", "Lokanta Kıyması 0.0500"}));
    EXPECT_TRUE(olunca([&] {
        return satirlar({"Ürün", "Hammadde", "Satış (KDV hariç)", "Reçete Maliyeti", "Kâr %"})
            .contains("Lahmacun|Lokanta Unu, Lokanta Kıyması|80,00|28,00|%65");
    }));
    EXPECT_EQ(satirlar().size(), oncekiler + 1);
    QTest::qWait(50);
    EXPECT_TRUE(pencere->yaziyor("Reçete kaydedildi.")); // and nothing about a filter

    // The same form from the list of cards; a recipe without lines is none.
    ac("/stok");
    ara("Lahmacun");
    listede({"Ürün Adı"}, {"Lahmacun"});
    tablo()->satirSec(0);
    pencere->bas("Reçete");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("52,00 · %65"); }));
    EXPECT_TRUE(olunca([&] { return QApplication::focusWidget()->accessibleDescription() == "Lokanta Unu"; }));
    // The second press relies on the focus having moved to the line that is left.
    tusla(Qt::Key_Delete, Qt::ControlModifier);
    tusla(Qt::Key_Delete, Qt::ControlModifier);
    EXPECT_TRUE(pencere->yaziyor("80,00")); // the price alone
    kaydet("Reçete kaldırıldı.");
    EXPECT_TRUE(defter().isEmpty());
    receteler();
    EXPECT_TRUE(olunca([&] { return satirlar().size() == oncekiler; }));
    FiltreSecimi<> *suzgec = nullptr;
    for (auto *s : hepsi<FiltreSecimi<>>(*pencere))
        if (s->isVisible())
            suzgec = s;
    // The filter's second option also brings up the dish that has no recipe any more.
    secenegeGit(suzgec, 1);
    EXPECT_TRUE(olunca([&] { return satirlar({"Ürün"}).contains("Lahmacun"); }));
}

TEST_F(Receteler, whatIsSoldTakesItsRawMaterialsAlong)
{
    // Reads the cards anew at each call, keyed by name; of two cards with one name only the last
    // would be kept.
    const auto kartlar = [this] {
        QHash<QString, Satir> sonuc;
        for (const Satir &s : bekle(cihaz.vt().okumaIsi(
                 [sirket = sirketSaglayici(cihaz.kap()).deger()](VtDosyasi &d) { return stokSorgusu(d, sirket); })))
            sonuc.insert(s.metin("ad"), s);
        return sonuc;
    };
    const auto ilk = kartlar();
    bekle(receteServisiSaglayici(cihaz.kap())
              .kaydet(ilk["Lahmacun"], {{ilk["Lokanta Unu"].metin("id"), *Ondalik::coz(u"0.1")},
                                        {ilk["Lokanta Kıyması"].metin("id"), *Ondalik::coz(u"0.05")}}));
    FaturaTaslagi satis("satis_faturasi");
    satis.cari = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 LIMIT 1"))[0];
    satis.tarih = QDate::currentDate();
    FaturaSatiri satir("stok", "Lahmacun");
    satir.stokId = lahmacun;
    satir.miktar = 10;
    satir.fiyat = 80;
    satis.satirlar << satir;
    bekle(faturaServisiSaglayici(cihaz.kap()).kaydet(satis));
    // The stock taken by the sale reaches the device with a sync, so each try syncs first and then
    // looks.
    EXPECT_TRUE(olunca([&] {
        cihaz.esitle();
        return stokMiktar(kartlar()["Lokanta Unu"]).negatif();
    }));
    const auto son = kartlar();
    // Ten dishes take 10 × 0.1 = 1 Kg of flour and 10 × 0.05 = 0.5 Kg of meat. The dish's own
    // stock goes down as well.
    EXPECT_EQ(stokMiktar(son["Lokanta Unu"]), -1);
    EXPECT_EQ(stokMiktar(son["Lokanta Kıyması"]).metin(), "-0.5");
    EXPECT_EQ(stokMiktar(son["Lahmacun"]), -10);
}

TEST_F(ReceteIzleyen, recipesAreChangedByThoseWhoMayChangeCards)
{
    receteler();
    pencere->bas("Ürüne Reçete Ekle");
    reddedilir("Reçete düzenlemek için stok düzenleme yetkisi gerekir.");
    // The fixture adds no recipe, so the row opened here is one of the service's own. Enter on a
    // row must be refused just like the button.
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi(); }));
    satirda(0, Qt::Key_Return);
    reddedilir("Reçete düzenlemek için stok düzenleme yetkisi gerekir.");
}
