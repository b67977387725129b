/*
 * Works the service list, its card and its picker through simulated keys, and reads the device's
 * database to see what was really stored. The fixture adds a lookup by name to the shared window
 * fixture. A key press starts work whose result shows later, so the tests poll with olunca for
 * rows, messages and buttons before they use them. The last test runs as a user who is refused
 * both a new card and an existing one.
 */
#include "moduller/isyeri.h"

#include "moduller/stok/ekran/hizmet/hizmet_sec.h"

namespace {
class Hizmetler : public Isyeri {
protected:
    // Gives an empty row when no undeleted service has the name; the check after the deletion
    // depends on that through bos().
    Satir hizmet(const QString &ad)
    {
        return bekle(cihaz.vt().oku("SELECT * FROM hizmetler WHERE silindi = 0 AND ad = ?", {ad})).value(0);
    }
};
} // namespace

TEST_F(Hizmetler, aServiceIsCreatedChangedAndDeleted)
{
    ac("/stok/hizmet");
    tusla(Qt::Key_F2);
    EXPECT_EQ(QApplication::focusWidget(), alan("Hizmet Adı")); // though it is not the first field
    doldur("Hizmet Adı", "Danışmanlık");
    sec("KDV Oranı", "%10");
    kaydet("Hizmet kaydedildi.");
    EXPECT_EQ(hizmet("Danışmanlık").metin("fiyat"), "0.000000");

    // Another device gives it a price while the card is open.
    ara("danış");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    tusla(Qt::Key_Down);
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    EXPECT_EQ(static_cast<QComboBox *>(alan("KDV Oranı"))->currentText(), "%10");
    // Goes round the card, which was opened with a price of 0. The next save changes the code, and
    // 750 must survive it: had the card written back its whole row, the price would be 0 again.
    bekle(cihaz.vt().satirGuncelle("hizmetler", hizmet("Danışmanlık").metin("id"), {{"fiyat", "750.000000"}}));
    doldur("Hizmet Kodu", "dnş1");
    kaydet("Hizmet kaydedildi.");
    EXPECT_EQ(hizmet("Danışmanlık").metin("kod"), "DNŞ1");
    EXPECT_EQ(hizmet("Danışmanlık").metin("fiyat"), "750.000000");

    tablo()->setFocus();
    tusla(Qt::Key_Delete);
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Hizmet silindi."); }));
    EXPECT_TRUE(hizmet("Danışmanlık").bos());
}

TEST_F(Hizmetler, aSecondCardOfTheSameServiceIsMadeOnlyWhenSomebodyMeansIt)
{
    ac("/stok/hizmet");
    const int once = tablo()->satirSayisi();
    tusla(Qt::Key_F2);
    doldur("Hizmet Adı", "nakliye");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu kart zaten var"); }));
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
    EXPECT_EQ(tablo()->satirSayisi(), once);
    sec("Tür", "Alış"); // bought as well as sold
    kaydet("Hizmet kaydedildi.");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == once + 1; }));
}

TEST_F(Hizmetler, thePickerOffersActiveServicesOfItsKind)
{
    const auto bulunan = [&](const QString &tur) {
        // Escape has to end this picker before the next one opens, and a picker left that way must
        // give no service.
        auto secim = hizmetSec(kabukta(), cihaz.kap(), tur);
        EXPECT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi(); }));
        const int sayi = tablo()->satirSayisi();
        tusla(Qt::Key_Escape);
        EXPECT_FALSE(bekle(std::move(secim)));
        return sayi;
    };
    bekle(cihaz.vt().satirGuncelle("hizmetler", hizmet("Nakliye").metin("id"), {{"aktif", 0}}));
    // With Nakliye inactive, 2 services are left for sale and 1 for expenses; without a kind the
    // picker lists the 3 together.
    EXPECT_EQ(bulunan("satis"), 2);
    EXPECT_EQ(bulunan("masraf"), 1);
    EXPECT_EQ(bulunan({}), 3);

    bekle(cihaz.vt().satirGuncelle("hizmetler", hizmet("Nakliye").metin("id"), {{"ad", "Taşıma"}, {"aktif", 1}}));
    auto secim = hizmetSec(kabukta(), cihaz.kap());
    yazdir("taşıma");
    tusla(Qt::Key_Return); // while that is on its way into the list
    const auto secilen = bekle(std::move(secim));
    EXPECT_EQ(secilen.value_or(Satir()).metin("ad"), "Taşıma");
}

TEST_F(Izleyen, changesNoService)
{
    ac("/stok/hizmet");
    tusla(Qt::Key_F2);
    reddedilir("Bu işlem için yetkiniz yok.");
    satirda(0, Qt::Key_Return);
    reddedilir("Bu işlem için yetkiniz yok.");
}
