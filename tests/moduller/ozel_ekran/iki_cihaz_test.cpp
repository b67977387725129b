// Two devices save one record of a custom screen before either knows of the other.
#include "cihaz.h"
#include "deneme.h"

#include "moduller/ozel_ekran/ozel_kayit_servisi.h"

#include <QJsonDocument>

namespace {
// The record is created on a and sent before b logs in, so both devices start from the same
// version. After that, nothing passes between them until a test calls esitle.
class OzelIkiCihaz : public testing::Test {
protected:
    OzelIkiCihaz()
    {
        a.girisYap();
        kayit = kaydet(a, {{"tarih", "2026-03-01"}, {"plaka", "35 İKİ 1"}, {"iscilik", "100"}, {"notlar", "eski"}});
        EXPECT_TRUE(a.esitle());
        b.girisYap();
    }
    // Passes the shared kayit as the id: empty for the first save, which creates the record and
    // returns its id, and filled for later saves, which change that record. Only the changed
    // fields are given.
    QString kaydet(Cihaz &c, const QJsonObject &degisenler)
    {
        const auto tanim = ozelEkranSaglayici(c.kap(), "arac_bakim").deger();
        return bekle(ozelKayitServisiSaglayici(c.kap()).kaydet(*tanim, degisenler, kayit));
    }
    // The order decides who is refused: a sends first, so b meets a's change at the service. The
    // second turn of a brings it what b has sent.
    void esitle()
    {
        for (Cihaz *c : {&a, &b, &a})
            EXPECT_TRUE(c->esitle());
    }
    static int reddedilen(Cihaz &c) { return c.motor().durum.deger().hatali; }
    QString veri(Cihaz &c) { return bekle(c.vt().satirOku("ozel_kayitlar", kayit))->metin("veri"); }

    // Members are built in this order and destroyed in reverse: the service needs the folder, and
    // the devices need the address of the service.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Cihaz a{servis.adres()};
    Cihaz b{servis.adres()};
    QString kayit;
};
} // namespace

TEST_F(OzelIkiCihaz, theChangesOfBothStand)
{
    kaydet(a, {{"iscilik", "200"}, {"plaka", "35 İKİ 2"}});
    kaydet(b, {{"parca", "70"}, {"plaka", "35 İKİ 2"}});
    kaydet(b, {{"parca", "75"}, {"notlar", QJsonValue()}}); // builds on the one before
    esitle();
    // Different fields are merged, the same new plaka on both sides is no conflict, and the null
    // removes notlar. The total must come from the merged values, 200 + 75 = 275; a alone had 200
    // and b alone 175.
    EXPECT_EQ(veri(a), R"({"iscilik":"200.00","parca":"75.00","plaka":"35 İKİ 2","tarih":"2026-03-01",)"
                       R"("toplam":"275.00"})");
    EXPECT_EQ(reddedilen(a) + reddedilen(b), 0);
    for (Cihaz *c : {&a, &b})
        EXPECT_EQ(farklar(c->vt(), servis), QStringList());
}

TEST_F(OzelIkiCihaz, ofACorrectionAndADeletionTheSecondIsTold)
{
    const auto sil = [&](Cihaz &c) {
        const auto tanim = ozelEkranSaglayici(c.kap(), "arac_bakim").deger();
        bekle(ozelKayitServisiSaglayici(c.kap()).sil(*tanim, kayit));
    };
    // Expects one refusal on b, then gives up whatever waits in its outbox, after which b must
    // hold what the service holds.
    const auto vazgec = [&] {
        EXPECT_EQ(reddedilen(b), 1);
        for (const Satir &paket : bekle(b.vt().oku("SELECT sira FROM giden_kutusu")))
            bekle(b.motor().vazgec(paket.sayi("sira")));
        EXPECT_EQ(farklar(b.vt(), servis), QStringList());
    };
    kaydet(a, {{"parca", "70"}}); // a field that had no value
    sil(b);
    esitle();
    vazgec();
    // The correction reached the service first, so giving up the deletion brings the record back
    // to b with a's value.
    EXPECT_TRUE(veri(b).contains("70.00"));

    // The same clash the other way round: now the deletion arrives first and the correction is
    // refused.
    sil(a);
    kaydet(b, {{"notlar", "yeni"}});
    esitle();
    vazgec();

    // The old record is deleted; with its id still in kayit, the next kaydet would address it
    // instead of creating one.
    kayit.clear();
    kayit = kaydet(a, {{"tarih", "2026-03-02"}, {"plaka", "35 İKİ 3"}});
    esitle();
    sil(a);
    sil(b);
    esitle();
    EXPECT_EQ(reddedilen(b), 0) << "two deletions are one";
}

TEST_F(OzelIkiCihaz, whatBothSayOfOneFieldIsForTheUserToDecide)
{
    kaydet(a, {{"iscilik", "200"}});
    kaydet(b, {{"iscilik", "300"}, {"parca", "1"}});
    esitle();
    EXPECT_EQ(reddedilen(b), 1);
    EXPECT_TRUE(veri(b).contains("300.00")) << "it is kept until then";
    // Giving up replaces the refused 300.00, and the whole record then reads as it does on a, not
    // just the disputed field.
    bekle(b.motor().vazgec(bekle(b.vt().oku("SELECT sira FROM giden_kutusu"))[0].sayi("sira")));
    EXPECT_EQ(veri(b), veri(a));
    EXPECT_EQ(farklar(b.vt(), servis), QStringList());
}
