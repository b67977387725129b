// Tasks on two devices that know nothing of each other.
#include "cihaz.h"
#include "deneme.h"

#include "moduller/gorev/gorev_servisi.h"

TEST(IkiGorevli, finishTheSameTaskAndOneFollows)
{
    QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    Cihaz a(servis.adres());
    Cihaz b(servis.adres());
    a.girisYap();
    b.girisYap();
    const QString id = servis.ekle("gorevler", {{"baslik", "Kasa sayımı"},
                                                {"son_tarih", "2026-03-10 18:00:00"},
                                                {"durum", "yapilacak"},
                                                {"tekrar", "gunluk"}});
    ASSERT_TRUE(a.esitle() && b.esitle());
    b.api().adres = "http://127.0.0.1:1"; // without a network
    for (Cihaz *c : {&a, &b})
        bekle(gorevServisiSaglayici(c->kap()).durum(*bekle(c->vt().satirOku("gorevler", id)), "bitti"));
    ASSERT_TRUE(a.esitle());
    b.api().adres = servis.adres();
    for (Cihaz *c : {&b, &a}) {
        EXPECT_TRUE(c->esitle());
        EXPECT_EQ(bekle(c->vt().oku("SELECT hata FROM giden_kutusu")), Satirlar());
        EXPECT_EQ(farklar(c->vt(), servis), QStringList());
    }
    EXPECT_EQ(servis.oku("SELECT id FROM gorevler WHERE baslik = 'Kasa sayımı'").size(), 2);
}
