#include "moduller/isyeri.h"

#include "kagit.h"
#include "moduller/stok/stoklar.h"

namespace {

class EtiketBas : public Isyeri {
protected:
    EtiketBas()
    {
        bekle(stoklarSaglayici(cihaz.kap()).ilk());
        ac("/stok/etiket");
    }
    void adetteBas(int satir, int x) // within the cell of the count: its buttons stand there from the left
    {
        auto *t = QAccessible::queryAccessibleInterface(tablo())->tableInterface();
        const QRect yer = t->cellAt(satir, t->columnCount() - 1)->rect();
        QTest::mouseClick(tablo(), Qt::LeftButton, {}, tablo()->mapFromGlobal(yer.topLeft() + QPoint(x, 19)));
    }
    static constexpr int eksi = 22;
    static constexpr int arti = 98;
    static constexpr int stokKadar = 150;

    const SizintiAranmaz aranmaz;
};

} // namespace

TEST_F(EtiketBas, labelsForNewGoods)
{
    const Satir stok = servis.oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY ad LIMIT 1")[0];
    EXPECT_FALSE(pencere->dugme("Önizle / Yazdır (0)")->isEnabled());
    ara(stok.metin("kod"));
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    for (int i = 0; i < 3; ++i)
        adetteBas(0, arti);
    adetteBas(0, eksi);
    listede({"Etiket adedi"}, {"2"});

    // Another one, while the search hides the first.
    for (auto *kutu : pencere->findChildren<AramaKutusu *>())
        kutu->clear();
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() > 5; }));
    const QStringList kodlar = satirlar({"Kod"});
    const int baska = kodlar[0] == stok.metin("kod") ? 1 : 0;
    adetteBas(baska, arti);
    ara("böyle bir şey yok");
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 0; }));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Önizle / Yazdır (3)")->isEnabled(); }));
    pencere->bas("Önizle / Yazdır (3)");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Stok Etiketleri (3 adet)"); }));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("PDF Olarak Kaydet")->isEnabled(); }));
    EXPECT_EQ(pencere->bul<QPdfDocument>()->pageCount(), 3); // on a roll
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    pencere->bas("Temizle");
    EXPECT_FALSE(pencere->dugme("Önizle / Yazdır (0)")->isEnabled());
}

TEST_F(EtiketBas, asManyAsLieOnTheShelf)
{
    const Satir stok = servis.oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY ad LIMIT 1")[0];
    const QString depo = servis.oku("SELECT id FROM depolar LIMIT 1")[0].metin("id");
    ara(stok.metin("kod"));
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    for (const auto &[yon, miktar, etiket] :
         {std::tuple(1, "1.7500", "1"), {-1, "2.0000", "0"}, {1, "1200.0000", "500"}}) {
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
