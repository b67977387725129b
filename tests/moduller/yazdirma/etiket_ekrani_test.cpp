/*
 * Drives the label screen as a user would, by clicks and keys on the count cell of the table, and
 * reads the result from the column "Etiket adedi" and from the total on the print button. The
 * fixture waits for the first list of goods before it opens the screen. Counts outlive a search,
 * so the total also includes rows that are hidden at the moment. Lists and buttons follow with a
 * delay, which is why the tests wait with olunca() after a search or a sync before they go on.
 */
#include "onizleyen.h"

#include "moduller/stok/stoklar.h"

namespace {

class EtiketBas : public Onizleyen {
protected:
    EtiketBas()
    {
        bekle(stoklarSaglayici(cihaz.kap()).ilk());
        ac("/stok/etiket");
    }
    // Within the cell of the count, where its buttons stand from the left. Qt calls every second quick click a double
    // one.
    void adetteBas(int satir, int x, QEvent::Type tur = QEvent::MouseButtonPress)
    {
        // The cell is found through the accessibility interface, which gives its place in screen
        // coordinates. The event needs that point and the one within the table, hence
        // mapFromGlobal().
        auto *t = QAccessible::queryAccessibleInterface(tablo())->tableInterface();
        const QPoint yer = t->cellAt(satir, t->columnCount() - 1)->rect().topLeft() + QPoint(x, 19);
        QMouseEvent basis(tur, tablo()->mapFromGlobal(yer), yer, Qt::LeftButton, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(tablo(), &basis);
    }
    // Pixels from the left edge of the cell. They must follow when the buttons are laid out
    // differently.
    static constexpr int eksi = 22;
    static constexpr int arti = 98;
    static constexpr int stokKadar = 150;
};

} // namespace

TEST_F(EtiketBas, labelsForNewGoods)
{
    const Satir stok = servis.oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY ad LIMIT 1")[0];
    EXPECT_FALSE(pencere->dugme("Önizle / Yazdır (0)")->isEnabled());
    ara(stok.metin("kod"));
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    tablo()->satirSec(0);
    // The double click has to count like a press: three times plus and once minus leave 2.
    for (const auto tur : {QEvent::MouseButtonPress, QEvent::MouseButtonDblClick, QEvent::MouseButtonPress})
        adetteBas(0, arti, tur);
    adetteBas(0, eksi);
    listede({"Etiket adedi"}, {"2"});

    // Another one, while the search hides the first.
    for (auto *kutu : pencere->findChildren<AramaKutusu *>())
        kutu->clear();
    // Waits until the cleared search has brought the other rows back, otherwise the codes read
    // next would be those of the old list.
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() > 5; }));
    const QStringList kodlar = satirlar({"Kod"});
    // Takes the second row if the first is the item already counted, so that the two labels and
    // the one belong to different goods.
    const int baska = kodlar[0] == stok.metin("kod") ? 1 : 0;
    adetteBas(baska, arti);
    ara("böyle bir şey yok");
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 0; }));
    // Two of the first item and one of the second, although the table shows neither.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Önizle / Yazdır (3)")->isEnabled(); }));
    pencere->bas("Önizle / Yazdır (3)");
    const auto kagit = onizlenen("Stok Etiketleri (3 adet)");
    EXPECT_EQ(onerilen, "Stok Etiketleri.pdf");
    EXPECT_EQ(kagit->sayfalar.filter(stok.metin("kod")).size(), 2); // one to a page of the roll
    EXPECT_EQ(kagit->sayfalar.size(), 3);
    pencere->bas("Temizle");
    EXPECT_FALSE(pencere->dugme("Önizle / Yazdır (0)")->isEnabled());
}

TEST_F(EtiketBas, aCodeThatWillChangeIsNotPrintedUnseen)
{
    // The item is written on this device and the test calls no sync, so it still has its draft
    // code when the label is asked for.
    bekle(cihaz.yazici().islem("Stok", [](IslemKurucu &k) -> Gorev<> {
        co_await k.ekle("stoklar", {{"kod", "TASLAK-D05A-8"}, {"ad", "Şapka"}, {"birim", "Adet"}, {"aktif", 1}});
    }));
    ara("Şapka");
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    adetteBas(0, arti);
    pencere->bas("Önizle / Yazdır (1)");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Barkod değişecek"); }));
}

TEST_F(EtiketBas, theKeyboardCountsToo)
{
    tablo()->satirSec(1);
    tablo()->setFocus();
    // Minus at zero stays at zero, three times plus gives 3 and the last minus 2. The rows beside
    // the selected one keep their 0.
    for (const Qt::Key tus : {Qt::Key_Minus, Qt::Key_Plus, Qt::Key_Plus, Qt::Key_Plus, Qt::Key_Minus})
        tusla(tus);
    EXPECT_EQ(satirlar({"Etiket adedi"}).first(3), QStringList({"0", "2", "0"}));
    ara("+-"); // is typed there
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Önizle / Yazdır (2)")->isEnabled(); }));
}

TEST_F(EtiketBas, asManyAsLieOnTheShelf)
{
    const Satir stok = servis.oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY ad LIMIT 1")[0];
    const QString depo = servis.oku("SELECT id FROM depolar LIMIT 1")[0].metin("id");
    ara(stok.metin("kod"));
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    // The moves add up. For an item that starts with none, 1.75 gives 1 label as the fraction is
    // dropped, -0.25 gives 0, and 1199.75 is held at 500.
    for (const auto &[yon, miktar, etiket] :
         {std::tuple(1, "1.7500", "1"), {-1, "2.0000", "0"}, {1, "1200.0000", "500"}}) {
        // The old figure is kept to wait for another one. A click before the synced stock has
        // arrived would count from the old stock.
        const QStringList once = satirlar({"Stok"});
        servis.ekle("stok_hareketleri", {{"stok_id", stok.metin("id")},
                                         {"depo_id", depo},
                                         {"tarih", "2024-01-01"},
                                         {"islem_turu", "sayim"},
                                         {"yon", yon},
                                         {"miktar", miktar},
                                         {"birim_fiyat", "1.000000"},
                                         {"tutar", "1.00"}});
        EXPECT_TRUE(cihaz.esitle());
        ASSERT_TRUE(olunca([&] { return satirlar({"Stok"}) != once; }));
        adetteBas(0, stokKadar);
        listede({"Etiket adedi"}, {etiket});
    }
}
