// A hall of three hundred tables on a Saturday evening: what the map, a poll and another hall take, and whether ten
// thousand polls leave the memory as it was.
#include "buyuk_defter.h"
#include "olcum.h"

#include "cihaz.h"
#include "moduller/restoran/ekran/masalar_ekrani.h"
#include "ortak/bilesenler/pencere.h"

using namespace std::chrono_literals;

static void aksamiKur(DenemeServisi &servis) // two halls of three hundred tables, most of them taken
{
    for (const char *salon : {"Bahçe", "Teras"}) {
        // The new hall's id is needed at once, as its tables are created under it in three
        // requests: 1 to 100, 101 to 200 and 201 to 300.
        const QString id = servis.baskaCihaz("POST", "restoran/salonlar", {{"ad", salon}})["id"].toString();
        for (int i = 0; i < 300; i += 100)
            servis.baskaCihaz("POST", "restoran/masalar",
                              {{"salon_id", id}, {"onek", salon}, {"baslangic", i + 1}, {"bitis", i + 100}});
    }
    // Counts from 1 over the tables of both halls and skips each fourth, so 450 of 600 get an
    // order. The count also keeps the line ids apart.
    int i = 0;
    for (const QJsonValue &masa : servis.baskaCihaz("GET", "restoran/tanimlar")["masalar"].toArray())
        if (++i % 4)
            servis.baskaCihaz("POST", "restoran/masalar/" + masa["id"].toString() + "/kalemler",
                              {{"kalemler", QJsonArray{QJsonObject{{"id", QString("k%1").arg(i)},
                                                                   {"ad", "Izgara Köfte"},
                                                                   {"miktar", 1 + i % 3},
                                                                   {"fiyat", "285.50"},
                                                                   {"kdv_orani", 10}}}}});
}

OLCUM(masalar)
{
    const QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    aksamiKur(servis);
    Cihaz cihaz(servis.adres());
    cihaz.girisYap();

    // Static, so it holds for the whole class and is set before the screen exists. With a pause of
    // 1 ms thousands of polls fit into one run.
    MasalarEkrani::yoklamaArasi = 1ms;
    // Declared after the device and the service, so the window and the screen inside it are
    // destroyed before them.
    Pencere pencere(pay(sutun({}), 0));
    pencere.resize(1440, 900);
    const double kurulus = olcum::sureMs([&] {
        auto *ekran = new MasalarEkrani({cihaz.kap(), KabukTuru::Masaustu, "/restoran"});
        // The layout hands the screen to the window, which then owns it and deletes it.
        static_cast<QBoxLayout *>(pencere.layout())->addWidget(ekran, 1);
        ekran->show();
    });
    // The first table can be shown as taken only when the answer of the service has arrived, so
    // this wait covers the request and the drawing.
    const olcum::Sure ilk = olcum::olunca([&] { return pencere.dugme("Bahçe 1, Dolu"); });
    olcum::yaz("masalar_acilis_ms", kurulus + ilk.toplam, 500);

    // The slowest of six changes counts, not the best. They begin with Teras because Bahçe is the
    // hall shown at first, so each press really changes the map.
    double salon = 0;
    for (int i = 0; i < 6; ++i)
        salon = std::max(salon, olcum::sureMs([&] {
                             pencere.bas(i % 2 ? "Bahçe" : "Teras");
                             QCoreApplication::processEvents(); // until it is painted
                         }));
    olcum::yaz("masalar_salon_ms", salon, 50);

    // Counts from the requests that the service has already had: at 40, a call with 500 waits for
    // the 540th. The result is the longest hold, not the duration.
    const auto yokla = [&](int kac) {
        const int son = servis.istekSayisi("restoran/durum") + kac;
        return olcum::olunca([&] { return servis.istekSayisi("restoran/durum") >= son; }).enUzunTutma;
    };
    // Lets the memory settle before it is read, so that what the first polls allocate once is not
    // taken for growth.
    yokla(500);
    const double bellek = olcum::bellekMb();
    olcum::yaz("masalar_yoklama_tutma_ms", yokla(10'000), 50);
    olcum::yaz("masalar_yoklama_bellek_mb", olcum::bellekMb() - bellek, 10);
    // Sets the pause back for measurements that run later in the same process.
    MasalarEkrani::yoklamaArasi = 4s;
}
