// Tasks on two devices that know nothing of each other.
#include "cihaz.h"
#include "deneme.h"

#include "moduller/gorev/gorev_servisi.h"
#include "temel/bicim.h"

namespace {
class IkiGorevli : public testing::TestWithParam<const char *> { // how the task repeats
protected:
    IkiGorevli() : servis(klasor.path()), a(servis.adres()), b(servis.adres())
    {
        a.girisYap();
        b.girisYap();
        id = servis.ekle("gorevler", {{"baslik", "Kasa sayımı"},
                                      {"son_tarih", "2026-03-10 18:00:00"},
                                      {"durum", "yapilacak"},
                                      {"tekrar", GetParam()}});
        EXPECT_TRUE(a.esitle() && b.esitle());
        b.api().adres = "http://127.0.0.1:1"; // without a network
    }

    QTemporaryDir klasor;
    DenemeServisi servis;
    Cihaz a;
    Cihaz b;
    QString id;
};
} // namespace

TEST_P(IkiGorevli, finishTheSameTaskAndNobodyIsBothered)
{
    for (Cihaz *c : {&a, &b}) {
        const QString once = simdiStr();
        ASSERT_TRUE(olunca([&] { return simdiStr() != once; })); // not in the same second
        bekle(gorevServisiSaglayici(c->kap()).durum(*bekle(c->vt().satirOku("gorevler", id)), "bitti"));
    }
    ASSERT_TRUE(a.esitle());
    b.api().adres = servis.adres();
    for (Cihaz *c : {&b, &a}) {
        EXPECT_TRUE(c->esitle());
        EXPECT_EQ(bekle(c->vt().oku("SELECT hata FROM giden_kutusu")), Satirlar());
        EXPECT_EQ(farklar(c->vt(), servis), QStringList());
    }
    EXPECT_EQ(servis.oku("SELECT id FROM gorevler WHERE baslik = 'Kasa sayımı'").size(), *GetParam() ? 2 : 1);
}

INSTANTIATE_TEST_SUITE_P(Tekrar, IkiGorevli, testing::Values("gunluk", ""));
