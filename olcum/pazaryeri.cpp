// A seller with 50,000 cards and 5,000 orders: what the screens take once the answer is there, how long they hold the
// user up, and a key in the search.
#include "buyuk_defter.h"
#include "olcum.h"

#include "cihaz.h"
#include "magaza/magaza.h"
#include "moduller/pazaryeri/ekran/pazaryeri_siparisleri_ekrani.h"
#include "moduller/pazaryeri/ekran/urun_esleme_ekrani.h"
#include "ortak/bilesenler/pencere.h"

// Every table is filled from the temporary table n, which holds the numbers 1 to 50000, so one
// number ties a card to its rows elsewhere: stok-7 has fiyat-7 and barkod-7. The condition i % 3
// leaves out each third card, so 1 and 2 are matched with the shop and 3 is not, which makes 33334
// matched cards. Orders are a minute apart, and each ninth one is "yeni", the others "teslim".
static QString saticininDosyasi(const QString &klasor)
{
    const QString dosya = klasor + "/satici.sqlite";
    QFile::copy(olcum::ornekDosya(0), dosya);
    VtDosyasi vt(dosya, false);
    servis::magaza::pazaryeriTablolari(vt);
    vt.komut(R"(
CREATE TEMP TABLE n AS WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 50000) SELECT i FROM n;
INSERT INTO stoklar (id, sirket_id, kod, ad, birim, senkron_sira) SELECT 'stok-' || i, (SELECT id FROM sirketler), 'PZ' || i,
    'Ayvalık Sızma Zeytinyağı Özel Seri ' || i, 'Adet', 1000000 + i FROM n;
INSERT INTO stok_fiyatlari (id, sirket_id, stok_id, tur, fiyat, senkron_sira) SELECT 'fiyat-' || i,
    (SELECT id FROM sirketler), 'stok-' || i, 'satis', i % 900 || '.500000', 2000000 + i FROM n;
INSERT INTO stok_barkodlari (id, sirket_id, stok_id, barkod, senkron_sira) SELECT 'barkod-' || i,
    (SELECT id FROM sirketler), 'stok-' || i, 8690000000000 + i, 3000000 + i FROM n;
INSERT INTO pzr_magazalar (id, saglayici, ad, fiyat_tipi, fiyat_deger, guvenlik_stoku, aktif)
    VALUES ('m', 'sanal', 'Deneme', 'yuzde', '10', '0', 1);
INSERT INTO pzr_eslemeler (magaza_id, stok_id, barkod, aktif, an, son_gonderim, son_stok) SELECT 'm', 'stok-' || i,
    8690000000000 + i, 1, 0, '2026-09-14T11:18:00', '12' FROM n WHERE i % 3;
INSERT INTO pzr_siparisler (id, magaza_id, magaza, saglayici, dis_no, tarih, musteri, tutar, durum, kargo_firma,
    takip_no, belge_no) SELECT 's' || i, 'm', 'Deneme', 'sanal', 700000000 + i,
    datetime('2026-01-01', i || ' minutes'), 'Müşteri Adı ' || i, i || '.90', iif(i % 9, 'teslim', 'yeni'),
    'Yurtiçi Kargo', 33000000 + i, 'AS2026' || (100000000 + i) FROM n WHERE i <= 5000;)");
    return dosya;
}

// The first screen of its kind has been opened before.
template <class E> static void ekranOlc(Cihaz &cihaz, const QByteArray &ad, const QString &yol, int satir, double sinir)
{
    // The window starts with an empty column, into which each round puts its screen.
    Pencere pencere(pay(sutun({}), 0));
    pencere.resize(1440, 900);
    double enIyi = 1e9;
    double tutma = 1e9;
    E *ekran = nullptr;
    TabloGorunumu *tablo = nullptr;
    // Three rounds are run and the best of each figure is kept. The screen and table of the last
    // round stay alive, because the search below types into them.
    for (int i = 0; i < 3; ++i) {
        // The bare request is timed on its own, so that the wait for the answer can be taken off
        // the time of the screen.
        const double yanit = olcum::enIyi(
            [&] {
                const auto istek = cihaz.api().getHam(yol);
                olcum::olunca([&] { return istek.bitti(); });
            },
            3);
        // The previous screen goes before the clock starts, so its teardown is not counted. In the
        // first round the pointer is null and nothing happens.
        delete ekran;
        const double kurulus = olcum::sureMs([&] {
            ekran = new E({cihaz.kap(), KabukTuru::Masaustu, ""});
            // The cast is unchecked and relies on the window having a box layout.
            static_cast<QBoxLayout *>(pencere.layout())->addWidget(ekran, 1);
            ekran->show();
        });
        tablo = ekran->template findChild<TabloGorunumu *>();
        const olcum::Sure s = olcum::olunca([&] { return tablo->satirSayisi() >= satir; });
        const double cizim = olcum::sureMs([&] { tablo->grab(); });
        // With 40 ms to build, 120 ms to list, 15 ms to draw and 90 ms for the answer, 85 ms
        // remain. The two requests vary, so a negative difference counts as zero.
        enIyi = std::min(enIyi, std::max(0., kurulus + s.toplam + cizim - yanit));
        tutma = std::min(tutma, std::max({kurulus, s.enUzunTutma, cizim}));
    }
    olcum::yaz((ad + "_yanittan_sonra_ms").constData(), enIyi, sinir);
    olcum::yaz((ad + "_tutma_ms").constData(), tutma, 50);

    auto *ara = ekran->template findChild<AramaKutusu *>();
    ara->setFocus();
    for (const QString &yazilan : {"4", "49", "499", "4999"}) { // the texts are prepared with the first one
        int gelen = 0;
        // The handler writes to a counter that lives for one pass of the loop, so it is
        // disconnected before the pass ends.
        const auto bag = QObject::connect(tablo, &TabloGorunumu::listelendi, [&] { ++gelen; });
        const double tus = olcum::sureMs([&] { ara->setText(yazilan); });
        const olcum::Sure s = olcum::olunca([&] { return gelen > 0; });
        QObject::disconnect(bag);
        if (yazilan == "4999")
            olcum::yaz((ad + "_arama_ms").constData(), tus + s.toplam, 50);
    }
}

OLCUM(pazaryeri)
{
    // Declared first and so destroyed last, after the service and the device that keep their files
    // in it.
    const QTemporaryDir klasor;
    const QString dosya = saticininDosyasi(klasor.path());
    DenemeServisi servis(klasor.filePath("servis"), {.veri = dosya});
    olcum::indirilmisKoy(klasor.path(), dosya, servis);
    Cihaz cihaz(servis.adres(), klasor.path());
    cihaz.girisYap();
    // The row counts waited for are those that saticininDosyasi inserts; with fewer rows the wait
    // would not be met.
    ekranOlc<PazaryeriSiparisleriEkrani>(cihaz, "pazaryeri_siparisler", "pazaryeri/siparisler", 5000, 300);
    ekranOlc<UrunEslemeEkrani>(cihaz, "pazaryeri_esleme", "pazaryeri/hesaplar/m/urunler", 50'000, 1000);
}
