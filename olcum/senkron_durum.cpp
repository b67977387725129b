// A bad day for a large company: ten thousand packages that the server has refused stand in the sync status. And the
// user saves everything to a file of their own.
#include "buyuk_defter.h"

#include "cekirdek/yerel_yedek.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "ortak/bilesenler/veri_tablosu.h"

#include <QFile>

using namespace olcum;

// Looks the table up on each call, so the conditions below ask the screen itself instead of
// keeping a pointer.
static TabloGorunumu *tablo(const std::unique_ptr<Ekran> &ekran) { return ekran->findChild<TabloGorunumu *>(); }

OLCUM(senkron_durum)
{
    BuyukDefter defter;
    auto &vt = veritabaniSaglayici(defter.kap);
    // Writes kac refused packages in one job, numbered from ilk, and returns once the job has
    // finished. The numbers go into the package ids, so calls must not overlap: the first makes p0
    // to p9999, the second p10000. Each body is an empty list padded with 4000 blanks, which gives
    // the rows some weight, about 40 MB in all.
    const auto paketEkle = [&](int ilk, int kac) {
        const auto is = vt.isle([=](VtDosyasi &d) {
            for (int i = ilk; i < ilk + kac; ++i)
                d.yaz("INSERT INTO giden_kutusu (paket_id, islemler, ozet, olusturma, durum, hata)"
                      " VALUES (?, ?, ?, ?, 'hata', ?)",
                      {QString("p%1").arg(i), QString("[%1]").arg(QString(4000, ' ')),
                       QString("Satış Faturası kesildi: SF%1 · Deniz Manav · 1.250,00").arg(i),
                       Bicim::isoAn(QDateTime::currentDateTime()),
                       R"({"kod":"CAKISMA","mesaj":"Bu kayıt başka bir cihazda değiştirildi (tutar)."})"},
                      "giden_kutusu");
        });
        olunca([&] { return is.isFinished(); });
    };
    // Written before the screen exists, so the opening meets the full list.
    paketEkle(0, 10000);

    std::unique_ptr<Ekran> ekran;
    const double kurulus = sureMs([&] { ekran = defter.ekranAc("/ayarlar/senkron"); });
    const Sure ilk = olunca([&] { return tablo(ekran)->satirSayisi() == 10000; });
    yaz("senkron_durum_acilis_ms", kurulus + ilk.toplam, 300);
    // Building the screen runs in one go and so counts as a hold of its own beside the longest one
    // during the wait.
    yaz("senkron_durum_acilis_tutma_ms", std::max(kurulus, ilk.enUzunTutma), 50);
    // One more package arrives while the screen is open, and the list has to show 10001 rows.
    paketEkle(10000, 1);
    const Sure yeni = olunca([&] { return tablo(ekran)->satirSayisi() == 10001; });
    yaz("senkron_durum_yeni_paket_tutma_ms", yeni.enUzunTutma, 50);

}

OLCUM(yerel_yedek) // of a tenth of it, since it takes minutes otherwise
{
    const QTemporaryDir klasor;
    const QString dosya = klasor.filePath("zelmora.sqlite");
    QFile::copy(ornekDosya(10), dosya);
    YerelVeritabani vt(dosya);
    // Taken after the database is open, so that only what the backup adds is counted.
    const double once = bellekMb();
    double enCok = once;
    auto yedek = YerelYedek(vt).olustur(klasor.filePath("yedek.zip"), "1", "Zelmora");
    const Sure sure = olunca([&] {
        // Memory is read at each check of the wait, and the highest reading is kept: 180 MB before
        // and 310 MB at the peak give 130.
        enCok = std::max(enCok, bellekMb());
        return yedek.isFinished();
    });
    yaz("yerel_yedek_tutma_ms", sure.enUzunTutma, 50);
    yaz("yerel_yedek_bellek_mb", enCok - once, 300);
}
