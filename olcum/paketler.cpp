// A Saturday evening with a hundred orders on their way and three hundred that have arrived: what the board takes to
// open, and how long a poll, a change and the list of what has ended hold the user up.
#include "buyuk_defter.h"
#include "olcum.h"

#include "cihaz.h"
#include "moduller/restoran/ekran/paket_ekrani.h"
#include "ortak/bilesenler/pencere.h"

using namespace std::chrono_literals;

// Creates the open orders first and the finished ones after them: with 100 and 300, p0 to p99 stay
// open and p100 to p399 are finished.
static void siparisler(DenemeServisi &servis, int acik, int biten)
{
    for (int i = 0; i < acik + biten; ++i) {
        const QString id = QString("p%1").arg(i);
        const QString yol = "restoran/paketler/" + id + "/durum";
        servis.baskaCihaz("POST", "restoran/paketler",
                          {{"id", id},
                           {"tur", i % 3 ? "paket" : "gelal"},
                           {"musteri_ad", QString("Müşteri %1").arg(i)},
                           {"telefon", "0532 000 41 18"},
                           {"adres", "Cumhuriyet Mah. Lale Sk. No: 14 D: 5, zil çalışmıyor, Bornova"},
                           {"paket_not", "Zili çalmayın, bebek uyuyor"}});
        servis.baskaCihaz(
            "POST", "restoran/adisyonlar/" + id + "/kalemler",
            {{"kalemler",
              QJsonArray{QJsonObject{
                  {"id", id + "k"}, {"ad", "Izgara Köfte"}, {"miktar", 2}, {"fiyat", "285.50"}, {"kdv_orani", 10}}}}});
        // Of the open orders the odd ones are sent on their way, 50 of 100. The even ones stay as
        // they were created, among them p0, which is changed later.
        if (i < acik && i % 2)
            servis.baskaCihaz("POST", yol, {{"durum", "yolda"}});
        if (i < acik)
            continue;
        // A finished order takes two steps: it is marked as delivered, and then its bill is closed
        // as paid.
        servis.baskaCihaz("POST", yol, {{"durum", "teslim"}});
        servis.baskaCihaz("POST", "restoran/adisyonlar/" + id + "/bosalt",
                          {{"tur", "odendi"}, {"sebep", "Yazar kasadan kaydedildi"}});
    }
}

OLCUM(paketler)
{
    const QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    siparisler(servis, 100, 300);
    Cihaz cihaz(servis.adres());
    cihaz.girisYap();

    // Static, so it is set before the screen is built. The pause of 1 ms lets a hundred polls
    // follow each other quickly.
    PaketEkrani::yoklamaArasi = 1ms;
    // Comes after the device and the service, so that the window and its screen are destroyed
    // while both still exist.
    Pencere pencere(pay(sutun({}), 0));
    pencere.resize(1440, 900);
    const double kurulus = olcum::sureMs([&] {
        auto *ekran = new PaketEkrani({cihaz.kap(), KabukTuru::Masaustu, "/restoran/paket"});
        static_cast<QBoxLayout *>(pencere.layout())->addWidget(ekran, 1);
        ekran->show();
    });
    // This button appears with the first orders drawn, so the wait ends when the board can be used
    // and not when it is merely built.
    const olcum::Sure ilk = olcum::olunca([&] { return pencere.dugme("Teslim Edildi"); });
    olcum::yaz("paketler_acilis_ms", kurulus + ilk.toplam, 500);
    // Building the board blocks in one piece, so it is compared as a hold with the longest one
    // during the wait.
    olcum::yaz("paketler_acilis_tutma_ms", std::max(kurulus, ilk.enUzunTutma), 50);

    // Waits until the service has had kac more requests than now and gives the longest hold on the
    // way, not the time it took.
    const auto yokla = [&](int kac) {
        const int son = servis.istekSayisi("restoran/paketler") + kac;
        return olcum::olunca([&] { return servis.istekSayisi("restoran/paketler") >= son; }).enUzunTutma;
    };
    olcum::yaz("paketler_yoklama_tutma_ms", yokla(100), 50);
    // Another device changes the order, so the board can learn of it only by polling. Five polls
    // leave room for the change to arrive and be drawn.
    servis.baskaCihaz("POST", "restoran/paketler/p0/durum", {{"durum", "teslim"}});
    olcum::yaz("paketler_degisim_tutma_ms", yokla(5), 50);

    olcum::yaz("paketler_bitenler_ms", olcum::sureMs([&] {
                   // Found by the beginning of its text, as what follows the colon is not fixed
                   // here. If no button matched, nothing would be opened and the figure would say
                   // little.
                   for (auto *d : pencere.findChildren<QAbstractButton *>())
                       if (d->text().startsWith("Bugün biten: "))
                           d->click();
                   QCoreApplication::processEvents(); // until it is painted
               }),
               50);
    // The same hundred polls as before, now with the list of finished orders open, to show what
    // that list adds to each.
    olcum::yaz("paketler_bitenlerle_yoklama_tutma_ms", yokla(100), 50);
    // Later measurements share the process, so the pause is set back.
    PaketEkrani::yoklamaArasi = 5s;
}
