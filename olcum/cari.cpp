// The account list, its search, and a save while it is open, on the large company.
#include "olcum.h"

#include "cekirdek/saglayicilar.h"
#include "ekranlar/ekran_kaydi.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "ortak/tema/tema.h"

#include <QFile>
#include <QTemporaryDir>

namespace {

// Runs the event loop until the condition holds; gives the time that it took, and the longest that the loop was held.
struct Sure {
    double toplam;
    double enUzunTutma;
};
Sure olunca(const std::function<bool()> &kosul)
{
    QElapsedTimer toplam;
    toplam.start();
    double enUzun = 0;
    while (!kosul())
        enUzun = std::max(enUzun, olcum::sureMs([] { QCoreApplication::processEvents(QEventLoop::AllEvents, 1); }));
    return {double(toplam.nsecsElapsed()) / 1e6, enUzun};
}

// The company's books with a session over them; no server answers.
class Defter {
public:
    explicit Defter(const QString &kaynak)
    {
        const QString dosya = klasor.filePath("zelmora.sqlite");
        QFile::copy(kaynak, dosya);
        veritabaniBagla(kap, std::make_unique<YerelVeritabani>(dosya));
        apiSaglayici(kap).adres = "http://127.0.0.1:1";
        auto &oturum = oturumSaglayici(kap);
        olunca([&] { return oturum.deger().asama != OturumAsamasi::yukleniyor; });
        const auto sirket = veritabaniSaglayici(kap).oku("SELECT sirket_id FROM cariler LIMIT 1");
        olunca([&] { return sirket.isFinished(); });
        const OturumBilgisi bilgi(QJsonObject{{"kullanici", QJsonObject{{"id", "k"}, {"ana_kullanici", true}}}});
        oturum.koy({.asama = OturumAsamasi::hazir,
                    .bilgi = bilgi,
                    .sirketId = sirket.result().first()[0].toString(),
                    .cihazId = "c"});
    }

    QTemporaryDir klasor;
    Kap kap;
};

} // namespace

OLCUM(cari_listesi)
{
    zelmoraTema(*qApp);
    Defter d(olcum::buyukSirket());
    const auto &cariler = carilerSaglayici(d.kap);
    const auto ac = [&](const QString &rota = "/cari") {
        auto ekran = std::unique_ptr<Ekran>(ekranKaydiSaglayici(d.kap).olustur({d.kap, KabukTuru::Masaustu, rota}));
        ekran->resize(1200, 800);
        ekran->show();
        ekran->grab();
        return ekran;
    };

    QElapsedTimer t;
    t.start();
    auto ekran = ac();
    olunca([&] { return cariler.yuklendi(); });
    ekran->grab();
    olcum::yaz("cari_listesi_ilk_acilis_ms", double(t.elapsed()), 1000);
    ekran.reset();
    olcum::yaz("cari_listesi_acilis_ms", olcum::enIyi([&] { ekran = ac(); }), 300);

    t.restart();
    olunca([&] { return t.elapsed() > 200; }); // nobody types sooner
    auto *ara = ekran->findChild<AramaKutusu *>();
    for (const char *aranan : {"g", "gü", "gül", "gül k", ""})
        olcum::yaz("cari_arama_tusu_ms", olcum::sureMs([&] {
                       ara->setText(aranan);
                       ekran->grab();
                   }),
                   50);

    const auto once = cariler.deger();
    const CariIslem islem{.cariId = once[777].metin("id"),
                          .islemTuru = "tahakkuk",
                          .tarih = QDate::currentDate(),
                          .evrakNo = "1",
                          .tutar = 100};
    const auto g = cariServisiSaglayici(d.kap).islemKaydet(islem);
    const Sure kayit = olunca([&] { return g.bitti(); });
    const Sure liste = olunca([&] { return cariler.deger()[777].sayi("alacak_k") != once[777].sayi("alacak_k"); });
    olcum::yaz("cari_kayit_ms", kayit.toplam, 200);
    olcum::yaz("cari_liste_yenileme_ms", liste.toplam, 300);
    olcum::yaz("cari_arayuz_tutma_ms", std::max(kayit.enUzunTutma, liste.enUzunTutma), 50);

    for (const auto &[ad, rota] : {std::pair("cari_ekstre_ms", "/cari/ekstre?id=" + islem.cariId),
                                   std::pair("cari_hareketler_ms", QString("/cari/hareket"))}) {
        ekran = ac(rota);
        const auto *tablo = ekran->findChild<TabloGorunumu *>();
        olcum::yaz(ad, olunca([&] { return tablo->satirSayisi() > 0; }).toplam, 300);
    }
}
