// A table with a hundred lines, over the cards of the large company: how soon it is there, and what a touch takes.
#include "buyuk_defter.h"
#include "olcum.h"

#include "cihaz.h"
#include "moduller/restoran/ekran/adisyon_ekrani.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/pencere.h"
#include "ortak/bilesenler/urun_izgarasi.h"

OLCUM(adisyon)
{
    const QTemporaryDir klasor;
    const QTemporaryDir cihazKlasoru;
    DenemeServisi::Ayar ayar;
    ayar.veri = olcum::buyukSirket();
    DenemeServisi servis(klasor.path(), ayar);
    // The same books go to the service and into the device's folder, before the device is started
    // on that folder.
    olcum::indirilmisKoy(cihazKlasoru.path(), ayar.veri, servis);
    Cihaz cihaz(servis.adres(), cihazKlasoru.path());
    cihaz.girisYap();
    // The cards are loaded before anything is timed, so that the opening of the table does not
    // include them.
    bekle(stoklarSaglayici(cihaz.kap()).ilk());

    const QString masa = servis.restoranKur()["B7"];
    const QString yol = "restoran/masalar/" + masa;
    QJsonArray kalemler;
    for (int i = 0; i < 100; ++i)
        kalemler << QJsonObject{{"id", QString("k%1").arg(i)},
                                {"ad", QString("Yemek %1").arg(i)},
                                {"miktar", 2},
                                {"fiyat", "125.50"},
                                {"kdv_orani", 10},
                                {"not", "Az pişmiş"}};
    // Sent as if from another device, so the screen under test has to fetch the lines and does not
    // have them already.
    servis.baskaCihaz("POST", yol + "/kalemler", {{"kalemler", kalemler}});

    Pencere pencere(pay(sutun({}), 0));
    pencere.resize(1440, 900);
    AdisyonEkrani *ekran = nullptr;
    const double kurulus = olcum::sureMs([&] {
        ekran = new AdisyonEkrani({cihaz.kap(), KabukTuru::Masaustu, "/restoran"}, {.masaId = masa});
        static_cast<QBoxLayout *>(pencere.layout())->addWidget(ekran, 1);
        ekran->show();
    });
    // The building of the screen plus the wait until its button is there.
    olcum::yaz("adisyon_acilis_ms", kurulus + olcum::olunca([&] { return pencere.dugme("Adisyon"); }).toplam, 500);

    QAbstractScrollArea *izgara = nullptr;
    // Hidden product grids may exist too, and a click needs the one in view.
    for (auto *alan : pencere.findChildren<QAbstractScrollArea *>())
        if (alan->isVisible() && dynamic_cast<UrunKartlari *>(alan))
            izgara = alan;
    double dokunus = 0;
    for (int i = 0; i < 20; ++i)
        dokunus = std::max(dokunus, olcum::sureMs([&] {
                               // Touches five places of one row in turn, at x = 60, 220, 380, 540
                               // and 700; i = 7 gives 380. Each is touched four times.
                               QTest::mouseClick(izgara->viewport(), Qt::LeftButton, {}, {60 + i % 5 * 160, 60});
                               QCoreApplication::processEvents(); // until it is painted
                           }));
    olcum::yaz("adisyon_dokunus_ms", dokunus, 50);

    // A long evening at this table.
    delete ekran;
    // Set before the new screen is made. With 1 ms between polls, thousands of them fit into a
    // short run.
    AdisyonEkrani::yoklamaArasi = std::chrono::milliseconds(1);
    ekran = new AdisyonEkrani({cihaz.kap(), KabukTuru::Masaustu, "/restoran"}, {.masaId = masa});
    static_cast<QBoxLayout *>(pencere.layout())->addWidget(ekran, 1);
    ekran->show();
    const auto yokla = [&](int kac) {
        // The target counts from the requests the service has seen so far, so each call waits for
        // that many further polls.
        const int son = servis.istekSayisi(yol + "/adisyon") + kac;
        return olcum::olunca([&] { return servis.istekSayisi(yol + "/adisyon") >= son; }).enUzunTutma;
    };
    // A warm-up, so that what the first polls allocate is not counted as growth below.
    yokla(300);
    const double bellek = olcum::bellekMb();
    olcum::yaz("adisyon_yoklama_tutma_ms", yokla(3'000), 50);
    olcum::yaz("adisyon_yoklama_bellek_mb", olcum::bellekMb() - bellek, 10);
    // The interval is static and shared by all screens of this kind, so it is put back for
    // whatever runs after this.
    AdisyonEkrani::yoklamaArasi = std::chrono::seconds(5);
}
