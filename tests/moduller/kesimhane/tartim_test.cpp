#include "kesimhane_denemesi.h"

#include "moduller/stok/sayim/sayim_servisi.h"

// What can't be posted leaves nothing that someone might apply later, when it would set the stock back.
TEST_F(KesimhaneDenemesi, aWeighingIsPostedWholeOrNotAtAll)
{
    hareket("h1", "but", 1, "50", "10000", "2024-05-01 09:00:00");
    const QList<SayimSatiri> tartilan{{.stokId = "but", .sayilan = "45.000"}};
    SayimServisi &sayim = sayimServisiSaglayici(kap);
    EXPECT_THROW(bekle(sayim.kaydetVeIsle("Tartım", "yok", tartilan)), KuralHatasi);
    EXPECT_TRUE(bekle(v.oku("SELECT * FROM sayim_taslaklari")).isEmpty());
    EXPECT_EQ(bekle(sayim.kaydetVeIsle("Tartım", "soguk", tartilan)), 1);
    const Satirlar sayimlar = bekle(v.oku("SELECT * FROM sayim_taslaklari"));
    ASSERT_EQ(sayimlar.size(), 1);
    EXPECT_TRUE(sayimIslendi(sayimlar.first()));
    EXPECT_EQ(eldeki("but"), Ondalik(45));
}
