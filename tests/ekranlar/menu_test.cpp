// Every entry of the menu and every quick action, as each of the sample company's users finds them.
#include "ekranlar/yapilacak_ekrani.h"
#include "kabuk/sekme_yoneticisi.h"
#include "moduller/isyeri.h"
#include "ortak/bilesenler/ekran_kaydi.h"

// Outside the class because a Qt message handler is a plain function pointer: its lambda can't
// capture the fixture.
static QStringList uyarilar;

namespace {
// Runs once for each user in the list at the end. Warnings and failures that nobody awaited are
// gathered in one list, which must be empty after each route.
class ButunMenu : public Isyeri, public testing::WithParamInterface<const char *> {
protected:
    ButunMenu() : Isyeri(QLatin1String(GetParam()))
    {
        gorev::sahipsizHata = [](const std::exception_ptr &hata) {
            try {
                std::rethrow_exception(hata);
            } catch (const ApiHatasi &h) {
                if (h.kod == "VAZGECILDI") // whoever asked has been closed
                    return;
            } catch (...) {
            }
            // Errors of other kinds pass the empty catch-all and land here too; as a warning they
            // reach the list below.
            qWarning("failed unseen: %s", qPrintable(hataMetni(hata)));
        };
        uyarilar.clear();
        onceki = qInstallMessageHandler([](QtMsgType tur, const QMessageLogContext &, const QString &mesaj) {
            if (tur != QtDebugMsg && tur != QtInfoMsg)
                uyarilar << mesaj;
        });
    }
    ~ButunMenu() override
    {
        // Both hooks are global and would otherwise outlive this test.
        qInstallMessageHandler(onceki);
        gorev::sahipsizHata = oncekiHata;
    }

    QStringList rotalar()
    {
        QStringList sonuc;
        for (const MenuGrubu &g : cihaz.durum().bilgi->menu())
            for (const MenuOgesi &o : g.ogeler())
                sonuc << o.rota();
        for (const HizliIslem &h : cihaz.durum().bilgi->hizliIslemler())
            sonuc << h.rota();
        // A quick action may lead to the same route as an entry of the menu.
        sonuc.removeDuplicates();
        return sonuc;
    }
    bool yapilacak() const // a screen stands for one that isn't there
    {
        return std::ranges::any_of(pencere->findChildren<QWidget *>(),
                                   [](QWidget *w) { return dynamic_cast<YapilacakEkrani *>(w); });
    }
    bool yetkisiz() const // a notice says so
    {
        return std::ranges::any_of(pencere->findChildren<QLabel *>(), [](const QLabel *y) {
            return y->isVisible() && y->text().contains("yetkiniz yok");
        });
    }

    QtMessageHandler onceki;
    // Initialised before the constructor's body runs, so it holds the handler that was there
    // before ours.
    const decltype(gorev::sahipsizHata) oncekiHata = gorev::sahipsizHata;
};
} // namespace

TEST_P(ButunMenu, everyEntryOpensWhatItNames)
{
    const EkranKaydi &kayit = ekranKaydiSaglayici(cihaz.kap());
    SekmeYoneticisi &sekmeler = sekmeSaglayici(cihaz.kap());
    for (const QString &rota : rotalar()) {
        SCOPED_TRACE(rota.toStdString());
        const bool eylem = kayit.eylem(rota);
        rotaAc(kabukta(), rota, rota);
        // Only an action has to show something: a layer, a second tab or the notice of a missing
        // right. For a screen this holds at once.
        const auto acildi = [&] {
            return !eylem || Katman::acikMi(kabukta()) || sekmeler.deger().sekmeler.size() > 1 || yetkisiz();
        };
        ASSERT_TRUE(olunca(acildi));
        QTest::qWait(60); // what it asks for comes in
        EXPECT_EQ(yapilacak(), rota == "/kargo/gonderiler");
        // Layers can lie on one another. The limit lets one that won't close fail the check below
        // instead of looping for ever.
        for (int i = 0; i < 3 && Katman::acikMi(kabukta()); ++i)
            tusla(Qt::Key_Escape);
        EXPECT_FALSE(Katman::acikMi(kabukta()));
        // Back to the first tab alone, or the next action would seem to have opened one.
        while (sekmeler.deger().sekmeler.size() > 1)
            sekmeler.kapat(1);
        EXPECT_EQ(uyarilar, QStringList());
        // Emptied so that one route's warnings aren't blamed on the next.
        uyarilar.clear();
    }
}

INSTANTIATE_TEST_SUITE_P(Kullanicilar, ButunMenu,
                         testing::Values("selin@zelmora.test", "murat@zelmora.test", "garson@zelmora.test",
                                         "izleyen@zelmora.test", "mutfak@zelmora.test"));
