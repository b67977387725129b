// Tasks on two devices that know nothing of each other.
#include "moduller/iki_cihazli.h"

#include "moduller/gorev/gorev_servisi.h"
#include "temel/bicim.h"

namespace {
// Each test runs once per repeat setting, on a task both devices have synced before b loses its
// network. A test changes the status on each device alone; esitle() then lets both changes meet on
// the server, and durumlar() reads from there which tasks are left, the earliest due first.
class IkiGorevli : public IkiCihazli, public testing::WithParamInterface<const char *> { // how the task repeats
protected:
    IkiGorevli()
    {
        id = servis.ekle("gorevler", {{"baslik", "Kasa sayımı"},
                                      {"son_tarih", "2026-03-10 18:00:00"},
                                      {"durum", "yapilacak"},
                                      {"tekrar", GetParam()}});
        EXPECT_TRUE(a.esitle() && b.esitle());
        b.api().adres = "http://127.0.0.1:1"; // without a network
    }

    void durumVer(Cihaz &c, const char *durum)
    {
        bekle(gorevServisiSaglayici(c.kap()).durum(*bekle(c.vt().satirOku("gorevler", id)), durum));
    }
    void esitle() // and nobody is told anything
    {
        // a syncs while b is still cut off, so b's change meets one that the server already has.
        // The second turn of a, after b, fetches what came of it; without it farklar() could still
        // find a behind the server.
        ASSERT_TRUE(a.esitle());
        b.api().adres = servis.adres();
        for (Cihaz *c : {&b, &a}) {
            EXPECT_TRUE(c->esitle());
            EXPECT_EQ(bekle(c->vt().oku("SELECT hata FROM giden_kutusu")), Satirlar());
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        }
    }
    QStringList durumlar()
    {
        QStringList sonuc;
        for (const Satir &g : servis.oku("SELECT durum FROM gorevler WHERE baslik = 'Kasa sayımı' ORDER BY son_tarih"))
            sonuc << g.metin("durum");
        return sonuc;
    }
    // A repeating task leaves its finished self and one successor: "gunluk" expects bitti and
    // yapilacak, while the empty string, whose first character is the terminating zero, expects
    // bitti alone.
    const QStringList bitti = *GetParam() ? QStringList{"bitti", "yapilacak"} : QStringList("bitti");

    QString id;
};
} // namespace

TEST_P(IkiGorevli, finishTheSameTaskAndOneFollows)
{
    for (Cihaz *c : {&a, &b}) {
        const QString once = simdiStr();
        ASSERT_TRUE(olunca([&] { return simdiStr() != once; })); // not in the same second
        durumVer(*c, "bitti");
    }
    esitle();
    EXPECT_EQ(durumlar(), bitti);
}

TEST_P(IkiGorevli, finishWhatTheOtherOneHasOnlyBegun)
{
    durumVer(a, "devam");
    durumVer(b, "bitti");
    esitle();
    EXPECT_EQ(durumlar(), bitti);
}

INSTANTIATE_TEST_SUITE_P(Tekrar, IkiGorevli, testing::Values("gunluk", ""));
