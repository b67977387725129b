// The kitchen's wall on a busy evening: 80 open orders with 10 dishes each. It comes into view, a new order joins it,
// and a cook presses a dish and a whole order.
#include "buyuk_defter.h"
#include "cihaz.h"
#include "olcum.h"

#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/tema/tema.h"

#include <QtTest>

using namespace olcum;

static void siparisVer(DenemeServisi &servis, const QString &masa, int no)
{
    QJsonArray kalemler;
    for (int i = 0; i < 10; ++i)
        kalemler << QJsonObject{{"id", QString("k%1.%2").arg(no).arg(i)},
                                {"ad", QString("Izgara %1, yanında pilav").arg(i)},
                                {"miktar", "1"},
                                {"fiyat", "100"},
                                {"kdv_orani", 10},
                                {"not", i % 3 ? "" : "Az pişmiş, sosu ayrı"}};
    servis.baskaCihaz("POST", "restoran/masalar/" + masa + "/kalemler", {{"kalemler", kalemler}});
}

OLCUM(mutfak_ekrani)
{
    zelmoraTema(*qApp);
    const QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    const QStringList masalar = servis.restoranKur().values();
    servis.istasyonKur({{"ad", "Mutfak"}});
    // Goes round the tables, so one table gets several orders when there are fewer than 80 tables.
    for (int no = 0; no < 80; ++no)
        siparisVer(servis, masalar[no % masalar.size()], no);
    Cihaz cihaz(servis.adres());
    cihaz.girisYap();

    std::unique_ptr<Ekran> ekran;
    // Takes only a visible button with exactly this accessible name, and gives null when there is
    // none.
    const auto dugme = [&](const QString &ad) -> QAbstractButton * {
        for (auto *d : ekran->findChildren<QAbstractButton *>())
            if (d->accessibleName() == ad && d->isVisible())
                return d;
        return nullptr;
    };
    // The screen counts as up to date once a label reads exactly the expected number, such as "80
    // sipariş".
    const auto siparisler = [&](int sayi) {
        const auto yazilar = ekran->findChildren<QLabel *>();
        return std::ranges::any_of(yazilar, [&](auto *y) { return y->text() == QString("%1 sipariş").arg(sayi); });
    };
    const double kurulus = sureMs([&] {
        ekran.reset(ekranKaydiSaglayici(cihaz.kap()).olustur({cihaz.kap(), KabukTuru::Masaustu, "/restoran/mutfak"}));
        ekran->resize(1920, 1080);
        ekran->show();
    });
    const Sure ilk = olunca([&] { return siparisler(80); });
    // Waits a little over 700 ms and gives the longest hold within that time, which catches work
    // that goes on after the awaited label has appeared.
    const auto durul = [] { // until all of it stands
        QElapsedTimer saat;
        saat.start();
        return olunca([&] { return saat.elapsed() > 700; }).enUzunTutma;
    };
    yaz("mutfak_ilk_ms", kurulus + ilk.toplam, 1000);
    // Building the screen is one uninterrupted piece of work, so its whole time counts as a hold
    // beside the two waits.
    yaz("mutfak_ilk_tutma_ms", std::max({kurulus, ilk.enUzunTutma, durul()}), 50);

    // The first orders used the numbers 0 to 79, so 80 gives fresh ids. The clock starts after the
    // order has been sent.
    siparisVer(servis, masalar.first(), 80);
    const Sure yeni = olunca([&] { return siparisler(81); });
    yaz("mutfak_yeni_siparis_ms", yeni.toplam, 5000);
    yaz("mutfak_yeni_siparis_tutma_ms", std::max(yeni.enUzunTutma, durul()), 50);

    double dokunma = 0;
    double tutma = 0;
    // The order matters: each name is that of a button which the screen shows after the press
    // before it. Each is therefore looked up only when its turn comes, after durul has let the
    // last press take effect.
    for (const char *ad : {"1 × Izgara 0, yanında pilav, bekliyor", "Başla", "Hazır", "Geri al (hazırlanıyor)"}) {
        QAbstractButton *d = dugme(ad);
        // The events are handled inside the timed part, so that the repaint counts with the press.
        // Of the four presses the slowest is reported.
        dokunma = std::max(dokunma, sureMs([&] {
                               QTest::mouseClick(d, Qt::LeftButton);
                               QCoreApplication::processEvents();
                           }));
        tutma = std::max(tutma, durul());
    }
    yaz("mutfak_dokunma_ms", dokunma, 50);
    yaz("mutfak_dokunma_tutma_ms", tutma, 50);
}
