/*
 * Checks how routes become screens. A registry in the fixture falls back to the placeholder, and a
 * registered builder writes its arguments into the object name, where they are read back. The home
 * page is tried against the program's own registry, while the session's rights change under an
 * open page.
 */
#include "program.h"

#include "ekranlar/yapilacak_ekrani.h"

using namespace Qt::StringLiterals;

namespace {
class EkranKaydiDeneme : public Program {
protected:
    EkranKaydiDeneme()
    {
        kayit.bulunmayan = [](const EkranBaglami &b, const Parametreler &) { return new YapilacakEkrani(b); };
    }

    // What the route builds: the placeholder, or the screen that was registered with its arguments.
    QString acilan(const QString &rota)
    {
        // Owned here, so the screen is deleted on return; the name is copied out first.
        const std::unique_ptr<Ekran> e(kayit.olustur({kap, KabukTuru::Masaustu, rota}));
        return dynamic_cast<YapilacakEkrani *>(e.get()) ? u"yok"_s : e->objectName();
    }

    EkranKaydi kayit;
};
} // namespace

TEST_F(EkranKaydiDeneme, routesNameScreensByPathAndActionsByAll)
{
    auto yap = [](const QString &ad) {
        return [ad](const EkranBaglami &b, const Parametreler &p) {
            auto *e = new DefterEkrani(b);
            e->setObjectName(ad + p.value(u"id"_s) + b.rota);
            return e;
        };
    };
    kayit.ekran(u"/cari"_s, yap(u"A"_s));
    // The slash at the end takes in what lies below: /ozel/arac reaches B, but /cari doesn't take
    // /cari/yok.
    kayit.ekran(u"/ozel/"_s, yap(u"B"_s));
    kayit.eylem(u"/cari/yeni"_s, [](QWidget *, const EkranBaglami &) {});

    EXPECT_EQ(acilan(u"/cari?id=a%26b&x=1"_s), "Aa&b/cari?id=a%26b&x=1");
    EXPECT_EQ(acilan(u"/ozel/arac"_s), "B/ozel/arac");
    EXPECT_EQ(acilan(u"/cari/yok"_s), "yok");
    EXPECT_TRUE(kayit.eylem(u"/cari/yeni"_s));
    // An action is matched by the whole route, so a query makes it unknown; it is no screen
    // either, hence the placeholder.
    EXPECT_FALSE(kayit.eylem(u"/cari/yeni?x=1"_s));
    EXPECT_EQ(acilan(u"/cari/yeni?x=1"_s), "yok");
}

TEST_F(EkranKaydiDeneme, theHomePageFollowsTheRights)
{
    for (const char *yol : {"/", "/restoran", "/restoran/mutfak"})
        ekranKaydiSaglayici(kap).ekran(QString::fromLatin1(yol), [yol](const EkranBaglami &b, const Parametreler &) {
            auto *e = new DefterEkrani(b);
            e->yazi.setPlaceholderText(QString::fromLatin1(yol));
            return e;
        });
    const std::pair<const char *, const char *> durumlar[] = {{"genel_bakis.goruntule", "/"},
                                                              {"restoran.goruntule", "/restoran"},
                                                              {"restoran.mutfak", "/restoran/mutfak"},
                                                              {"cari", "/"}};
    // Made once and kept through the loop: each new session state has to change the page by
    // itself. The right "cari" opens none of the three and ends at "/".
    const std::unique_ptr<Ekran> ana(ekranKaydiSaglayici(kap).olustur({kap, KabukTuru::Masaustu, u"/"_s}));
    for (const auto &[yetki, yol] : durumlar) {
        OturumDurumu d = cihaz.durum();
        d.bilgi = OturumBilgisi({{"yetkiler", QJsonArray{yetki}}});
        cihaz.oturum().koy(d);
        EXPECT_EQ(DefterEkrani::sonuncu->yazi.placeholderText(), yol) << yetki;
    }
}

TEST(YapilacakEkrani, namesThePhaseOfAScreen)
{
    // A path counts up to a slash: /kargo/x shares the 8 of /kargo, while /kargox and /kargo?x=1
    // get 3.
    const std::pair<const char *, int> rotalar[] = {{"/kargo", 8},     {"/kargo/x", 8},   {"/kargox", 3},
                                                    {"/kargo?x=1", 3}, {"/rapor/kdv", 3}, {"/banka/ekstre", 6}};
    for (const auto &[rota, faz] : rotalar)
        EXPECT_EQ(YapilacakEkrani::faz(rota), faz) << rota;
}
