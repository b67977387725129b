/*
 * Drives the account list through writes, soft deletions, a full wipe and a change of company, and
 * requires it to match a fresh read each time. Tests write rows first and then call liste, which
 * waits until the list is current before it compares ids, balances and order. The last test drops
 * the table and expects three screens to report that the list cannot be read.
 */
#include "moduller/cari/cariler.h"

#include "sirket.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/bilesenler/pencere.h"

namespace {
class CarilerDeneme : public Sirket {
protected:
    void hareket(const QString &id, const QString &cari, const QString &borc)
    {
        ekle("cari_hareketleri", {{"id", id},
                                  {"cari_id", cari},
                                  {"tarih", "2024-05-01"},
                                  {"vade", "2024-05-01"},
                                  {"islem_turu", "nakit"},
                                  {"borc", borc}});
    }
    void liste(const QStringList &beklenen) // of ids with their balances
    {
        // The list catches up on its own some time after a write, so comparing before it is
        // current would see the old rows.
        ASSERT_TRUE(olunca([&] { return cariler.guncel(); }));
        QStringList simdi;
        for (const Satir &c : cariler.deger())
            simdi << c.metin("id") + "=" + cariBakiye(c).metin();
        EXPECT_EQ(simdi, beklenen);
        EXPECT_EQ(bekle(cariler.ilkSatirlar()), cariler.deger());
    }
    KayitListesi &cariler = carilerSaglayici(kap);
};
} // namespace

// After every change the list must be what a fresh read of everything gives.
TEST_F(CarilerDeneme, aChangedAccountMovesToItsNewPlace)
{
    ekle("cariler", {{"id", "1"}, {"kod", "1"}, {"unvan", "Çınar"}});
    ekle("cariler", {{"id", "2"}, {"kod", "2"}, {"unvan", "Bozkır"}});
    ekle("cariler", {{"id", "3"}, {"kod", "3"}, {"ad", "Veli"}});
    // Account 4 carries another company id, so it must stay out of the lists below.
    bekle(v.satirYaz("cariler", {{"id", "4"}, {"kod", "4"}, {"unvan", "Başka şirketin"}, {"sirket_id", "s2"}}));
    liste({"2=0", "1=0", "3=0"}); // a person stands among the companies

    hareket("a", "2", "10.10");
    hareket("b", "1", "0.05");
    liste({"2=10.1", "1=0.05", "3=0"});
    bekle(v.satirGuncelle("cari_hareketleri", "a", {{"cari_id", "3"}})); // both accounts change
    // The new name takes account 2 from the front (Bozkır) to the end, behind Veli.
    bekle(v.satirGuncelle("cariler", "2", {{"unvan", "Zeytin"}}));
    liste({"1=0.05", "3=10.1", "2=0"});
    // The movement goes as well as account 3, because a deleted account with a balance would stay
    // in view.
    bekle(v.satirGuncelle("cari_hareketleri", "a", {{"silindi", 1}}));
    bekle(v.satirGuncelle("cariler", "3", {{"silindi", 1}}));
    bekle(v.satirGuncelle("cariler", "1", {{"unvan", "Ağaç"}}));
    liste({"1=0.05", "2=0"});
    EXPECT_EQ(cariBul(kap, "2").metin("unvan"), "Zeytin");
    EXPECT_TRUE(cariBul(kap, "3").bos());

    bekle(v.senkronVerisiniSil());
    liste({});
}

TEST_F(CarilerDeneme, anotherCompanyBringsAnotherList)
{
    ekle("cariler", {{"id", "1"}, {"kod", "1"}, {"unvan", "Çınar"}});
    bekle(v.satirYaz("cariler", {{"id", "4"}, {"kod", "4"}, {"unvan", "Başka şirketin"}, {"sirket_id", "s2"}}));
    liste({"1=0"});
    // Only the company of the session changes and no row is written, so the new list can come from
    // nothing else.
    OturumDurumu durum = oturumSaglayici(kap).deger();
    durum.sirketId = "s2";
    oturumSaglayici(kap).koy(durum);
    liste({"4=0"});
}

TEST_F(Sirket, saysWhenTheListCannotBeRead)
{
    bekle(v.isle([](VtDosyasi &d) { d.komut("DROP TABLE cariler"); }));
    for (const char *rota : {"/cari", "/cari/hareket", "/cari/rapor"}) {
        Pencere pencere(sutun({ekranKaydiSaglayici(kap).olustur({kap, KabukTuru::Masaustu, rota})}));
        EXPECT_TRUE(olunca([&] { return pencere.yaziyor("Liste okunamadı"); })) << rota;
    }
}
