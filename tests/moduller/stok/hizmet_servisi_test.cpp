/*
 * Checks that saving a service refuses a blank name and a negative price, writes the changed
 * fields over an opened row, and fails once that row is deleted.
 */
#include "moduller/stok/hizmet_servisi.h"

#include "sirket.h"

namespace {
class HizmetServisiDeneme : public Sirket {
protected:
    HizmetServisi &servis = hizmetServisiSaglayici(kap);
};
} // namespace

TEST_F(HizmetServisiDeneme, aServiceKeepsWhatTheFormDidNotChange)
{
    const auto hizmetler = [&] { return defter("hizmetler", "ad, fiyat, aktif"); };
    EXPECT_EQ(red(servis.kaydet({{"ad", " "}})), "Hizmet adı boş olamaz.");
    EXPECT_EQ(red(servis.kaydet({{"ad", "Nakliye"}, {"fiyat", "-1"}})), "Fiyat negatif olamaz.");
    bekle(servis.kaydet({{"ad", "Nakliye"}, {"fiyat", "100.000000"}}));
    const Satir acilan = bekle(v.oku("SELECT * FROM hizmetler"))[0];
    bekle(v.satirGuncelle("hizmetler", acilan.metin("id"), {{"fiyat", "120.000000"}}));
    // acilan still says 100 while the table says 120. The save hands over aktif alone, so the row
    // must end with 120; writing back the opened row would bring the old price again.
    bekle(servis.kaydet({{"aktif", 0}}, acilan));
    EXPECT_EQ(hizmetler(), QStringList{"Nakliye 120.000000 0"});
    bekle(servis.sil(acilan));
    EXPECT_TRUE(hizmetler().isEmpty());
    EXPECT_EQ(red(servis.kaydet({{"aktif", 1}}, acilan)), "Hizmet bulunamadı; bu arada silinmiş olabilir.");
}
