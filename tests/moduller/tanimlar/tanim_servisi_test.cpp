/*
 * Checks how units and document series are saved when the row a form was opened with is no longer
 * the one in the database, and which prefixes a series may have.
 */
#include "moduller/tanimlar/tanim_servisi.h"
#include "sirket.h"

namespace {
class Tanimlar : public Sirket {
protected:
    QString birimRed(const Alanlar &degerler, const Satir &acilan) { return red(servis.birimKaydet(degerler, acilan)); }

    TanimServisi &servis = tanimServisiSaglayici(kap);
};
} // namespace

// The form was opened before another device gave the unit the name that cards now use.
TEST_F(Tanimlar, theCodeOfAUnitThatWasRenamedMeanwhileCanBeChanged)
{
    ekle("birimler", {{"id", "b"}, {"ad", "Bidon"}, {"unece_kod", "C62"}});
    const Satir acilan = satir("birimler", "b");
    // From here on acilan still says Bidon, while the database and the card below say Varil.
    bekle(v.isle([](VtDosyasi &d) { d.yaz("UPDATE birimler SET ad = 'Varil' WHERE id = 'b'", {}, "birimler"); }));
    ekle("stoklar", {{"id", "s"}, {"kod", "S1"}, {"ad", "Zeytin"}, {"birim", "Varil"}});
    // Only the code is sent, so the old name in acilan must neither count as a renaming nor be
    // written back.
    EXPECT_EQ(birimRed({{"unece_kod", "BLL"}}, acilan), "");
    EXPECT_EQ(defter("birimler", "ad, unece_kod"), QStringList({"Varil BLL"}));
    // No card uses Bidon; the refusal rests on the present name.
    EXPECT_EQ(birimRed({{"ad", "Fıçı"}}, acilan), "Kartlarda kullanılan birimin adı değiştirilemez.");
}

TEST_F(Tanimlar, aPrefixIsNoYear)
{
    ekle("belge_serileri", {{"id", "x"}, {"belge_tur", "satis_faturasi"}, {"onek", "FTR"}, {"yil_ekle", 1}});
    const Satir seri = satir("belge_serileri", "x");
    const QString mesaj = "Yıl eklenmeyen seride önek dört rakamla bitemez; numaradaki yıl sanılır.";
    // Four digits at the end are fine while the series adds the year.
    EXPECT_EQ(red(servis.seriKaydet({{"onek", "A1234"}}, seri)), "");
    EXPECT_EQ(red(servis.seriKaydet({{"yil_ekle", 0}}, satir("belge_serileri", "x"))), mesaj);
    // Three digits cannot pass for a year.
    EXPECT_EQ(red(servis.seriKaydet({{"onek", "A123"}, {"yil_ekle", 0}}, seri)), "");
    EXPECT_EQ(red(servis.seriKaydet({{"onek", "1234"}}, seri)), mesaj); // also when only another device has left out the year
}
