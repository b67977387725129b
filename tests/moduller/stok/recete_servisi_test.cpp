/*
 * Saves recipes and checks the limits on their lines, above all that an ingredient has no recipe
 * of its own. The refusals run against one saved recipe, elma made of armut, and the table is
 * compared afterwards to see that none of them wrote anything.
 */
#include "moduller/stok/recete_servisi.h"

#include "stok_denemesi.h"

namespace {
class ReceteServisiDeneme : public StokDenemesi {
protected:
    ReceteServisi &servis = receteServisiSaglayici(kap);
};
} // namespace

TEST_F(ReceteServisiDeneme, recipesAreOneLevelDeep)
{
    const auto recete = [&] { return defter("stok_receteleri", "stok_id, hammadde_id, miktar, sira"); };
    bekle(servis.kaydet(stok("elma"), {{"armut", o("0.25")}}));
    const QStringList ilk{"elma armut 0.2500 1"};
    ekle("stoklar", {{"id", "eski"}, {"kod", "E"}, {"ad", "Eski"}, {"birim", "Kg"}, {"silindi", 1}});
    ASSERT_EQ(recete(), ilk);

    using Satirlari = QList<std::pair<QString, Ondalik>>;
    const std::tuple<const char *, Satirlari, QString> durumlar[] = {
        {"elma", Satirlari(51), "Bir reçetede en çok 50 hammadde olabilir."},
        {"elma", {{"elma", 1}}, "Ürün kendi reçetesinde hammadde olamaz."},
        {"elma", {{"ayva", 1}, {"ayva", 1}}, "Aynı hammadde reçetede iki kez olamaz; miktarı birleştirin."},
        {"elma", {{"yok", 1}}, "Hammadde bulunamadı."},
        {"elma", {{"eski", 1}}, "\"Eski\" silinmiş bir stok; hammadde olarak kullanılamaz."},
        {"elma", {{"ayva", o("0.00001")}}, "Reçete miktarı sıfırdan büyük olmalı ve en çok 4 ondalık içermelidir."},
        {"ayva", {{"elma", 1}}, "\"elma\" reçeteli bir ürün; hammadde olarak kullanılamaz."},
        {"armut", {{"ayva", 1}}, "Bu ürün \"elma\" reçetesinde hammadde; ona reçete eklenemez."},
    };
    for (const auto &[urun, satirlar, mesaj] : durumlar)
        EXPECT_EQ(red(servis.kaydet(stok(urun), satirlar)), mesaj);
    // An empty recipe is accepted even for an ingredient, as it adds no second level.
    bekle(servis.kaydet(stok("armut"), {}));
    EXPECT_EQ(recete(), ilk);

    bekle(servis.kaydet(stok("elma"), {{"ayva", 2}, {"armut", 3}}));
    EXPECT_EQ(recete(), (QStringList{"elma armut 3.0000 2", "elma ayva 2.0000 1"})) << "what stays is the same row";
    bekle(servis.kaydet(stok("elma"), {}));
    EXPECT_TRUE(recete().isEmpty());
}
