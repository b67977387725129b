// A web shop with five thousand products and a picture of each: what it takes to read the service's answer, and how
// long the opening, a letter in the search, a filter and a turn of the wheel hold the window.
#include "buyuk_defter.h"
#include "olcum.h"

#include "cihaz.h"
#include "moduller/eticaret/ekran/urunler_ekrani.h"
#include "ortak/bilesenler/pencere.h"

#include <QBuffer>

using namespace std::chrono_literals;

// Publishes every card that isn't deleted, through another device of the service, and then gives
// each product of the shop the same picture. The products are asked for after publishing, as the
// pictures are sent under the references in that answer.
static void resimliUrunler(DenemeServisi &servis)
{
    QJsonArray idler;
    for (const Satir &s : servis.oku("SELECT id FROM stoklar WHERE silindi = 0"))
        idler << s.metin("id");
    servis.baskaCihaz("POST", "eticaret/urun/yayin", {{"stok_idler", idler}, {"yayin", true}});
    QImage resim(140, 140, QImage::Format_RGB32);
    for (int y = 0; y < resim.height(); ++y) // as large a file as that of a photograph
        for (int x = 0; x < resim.width(); ++x)
            resim.setPixel(x, y, qRgb(x + (x * y) % 23, y + (x * 5) % 19, 120 + (x / 12 + y / 12) % 2 * 60));
    // Noise in red and green, and blue squares of 12 pixels alternating between 120 and 180, keep
    // JPEG from packing the picture too small. Red reaches 161 at most and green 157, so no
    // channel leaves its range.
    QByteArray dosya;
    QBuffer tampon(&dosya);
    resim.save(&tampon, "JPEG", 85);
    for (const QJsonValue u : servis.baskaCihaz("GET", "eticaret/urun")["urunler"].toArray())
        servis.baskaCihaz("POST", "eticaret/urun/" + u["ref"].toString() + "/gorsel",
                          {{"veri", QString::fromLatin1(dosya.toBase64())}});
}

OLCUM(eticaret_urunler)
{
    const QTemporaryDir klasor;
    const QTemporaryDir cihazKlasoru;
    const QString dosya = olcum::ornekDosya(10);
    DenemeServisi servis(klasor.path(), {.veri = dosya});
    olcum::indirilmisKoy(cihazKlasoru.path(), dosya, servis);
    resimliUrunler(servis);
    Cihaz cihaz(servis.adres(), cihazKlasoru.path());
    cihaz.girisYap();

    // An empty column, which each opening below fills anew.
    Pencere pencere(pay(sutun({}), 0));
    pencere.resize(1440, 900);
    const auto ac = [&] {
        // The old screen goes before the new one is built; otherwise its "Düzenle" button would
        // end the wait at once. Deleting a layout item doesn't delete its widget, so both are
        // deleted.
        while (QLayoutItem *eski = pencere.layout()->takeAt(0)) {
            delete eski->widget();
            delete eski;
        }
        auto *ekran = new EticaretUrunlerEkrani({cihaz.kap(), KabukTuru::Masaustu, "/eticaret/urunler"});
        static_cast<QBoxLayout *>(pencere.layout())->addWidget(ekran, 1);
        ekran->show();
        // The wait starts after the screen has been built, so its longest hold covers what the
        // event loop does from then on, up to the first product that can be edited.
        return olcum::olunca([&] { return pencere.dugme("Düzenle"); });
    };
    // A first opening that isn't reported; the one measured below comes after it.
    ac();
    const QByteArray yanit = bekle(cihaz.api().getHam("eticaret/urun"));
    olcum::yaz("eticaret_urunler_cozme_ms", olcum::enIyi([&] { magazaUrunleri(yanit); }), 250); // on another thread
    const olcum::Sure acilis = ac();
    olcum::yaz("eticaret_urunler_acilis_tutma_ms", acilis.enUzunTutma, 50);

    // Taken with the screen open and its products listed, so that the difference at the end is
    // what searching and scrolling have added.
    const double bellek = olcum::bellekMb();
    // An action can hold the window itself or through work that it leaves to the event loop, so
    // both are watched, the latter for 300 ms. An action of 12 ms followed by a pass of 30 gives
    // 30.
    const auto tutma = [&](const char *ad, const std::function<void()> &eylem) {
        double enUzun = olcum::sureMs(eylem);
        QElapsedTimer t;
        t.start();
        enUzun = std::max(enUzun, olcum::olunca([&] { return t.elapsed() > 300; }).enUzunTutma);
        olcum::yaz(ad, enUzun, 50);
    };
    auto *ara = pencere.findChild<AramaKutusu *>();
    for (const char *aranan : {"k", "ka", "kaş", ""})
        tutma("eticaret_urunler_arama_tutma_ms", [&] { ara->setText(aranan); });
    tutma("eticaret_urunler_suzgec_tutma_ms", [&] { pencere.bas("Görseli yok"); });
    tutma("eticaret_urunler_tumu_tutma_ms", [&] { pencere.bas("Tümü"); });
    auto *liste = pencere.findChild<SatirAlani *>();
    // Goes down in 200 steps and handles events after each, so that the rows on the way are shown.
    // With a maximum of 10,000 a step is 50 and the last one stands at 9,950. The maximum is asked
    // anew each time, as it may change on the way.
    for (int i = 0; i < 200; ++i) {
        liste->verticalScrollBar()->setValue(liste->verticalScrollBar()->maximum() * i / 200);
        QCoreApplication::processEvents();
    }
    // The jump from the bottom back to the top is the move that is measured.
    tutma("eticaret_urunler_kaydirma_tutma_ms", [&] { liste->verticalScrollBar()->setValue(0); });
    olcum::yaz("eticaret_urunler_bellek_artisi_mb", olcum::bellekMb() - bellek, 60); // after many pictures were seen
}
