// The till of the large company: ready for the first scan, each scan after that, the search for a product, and a sale of
// the customer without a name, who has more movements than anybody else.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/hizli_satis/hizli_satis_servisi.h"
#include "moduller/hizli_satis/pos_ayari.h"
#include "moduller/hizli_satis/sepet.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/barkod_okuyucu.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/sirket.h"

using namespace olcum;

// The accessible name of the total serves as a mark: a scan has arrived when it reads differently.
// With no such widget the result is empty.
static QString toplam(const Ekran &ekran)
{
    for (const QWidget *w : ekran.findChildren<QWidget *>())
        if (w->accessibleName().startsWith("Toplam "))
            return w->accessibleName();
    return {};
}

OLCUM(hizli_satis)
{
    BuyukDefter d;
    // Runs a reading job on the database and waits with the event loop turning; the result has
    // whatever type the job returns.
    const auto oku = [&](auto is) {
        const auto okuma = veritabaniSaglayici(d.kap).okumaIsi(is);
        olunca([&] { return okuma.isFinished(); });
        return okuma.result();
    };
    // Cards with a sale price, so that a scan can change the total that okut waits for. Eleven are
    // scanned, one first and ten after it, each a different card; the query must find at least
    // that many.
    const Satirlar kodlar = oku([](VtDosyasi &v) {
        return v.oku("SELECT s.kod FROM stoklar s JOIN stok_fiyatlari f ON f.stok_id = s.id AND f.tur = 'satis'"
                     " AND f.fiyat_no = 1 AND f.silindi = 0 WHERE s.aktif = 1 AND s.silindi = 0 LIMIT 20");
    });
    std::unique_ptr<Ekran> ekran;
    int sira = 0;
    const auto okut = [&] {
        // Read before the signal is sent, since the total may change while it is being handled.
        const QString once = toplam(*ekran);
        emit ekran->findChild<BarkodOkuyucu *>()->okundu(kodlar[sira++].metin("kod"));
        return olunca([&] { return toplam(*ekran) != once; });
    };
    const double kurulus = sureMs([&] { ekran = d.ekranAc("/hizli-satis"); });
    const Sure ilk = okut();
    // From nothing to the first product in the basket: building the screen and the first scan
    // together.
    yaz("hizli_satis_ilk_okutma_ms", kurulus + ilk.toplam, 1000);
    double enUzun = 0;
    // The slowest of the ten counts, not their average.
    for (int i = 0; i < 10; ++i)
        enUzun = std::max(enUzun, okut().toplam);
    yaz("hizli_satis_okutma_ms", enUzun, 50);

    const KayitListesi &stoklar = stoklarSaglayici(d.kap);
    const Sure liste = olunca([&] { return stoklar.yuklendi(); });
    yaz("hizli_satis_liste_tutma_ms", liste.enUzunTutma, 50);
    QElapsedTimer saat; // until the texts are ready that are searched
    saat.start();
    olunca([&] { return saat.elapsed() > 2000; });
    AramaKutusu *ara = ekran->findChildren<AramaKutusu *>().last();
    double arama = 0;
    // What is timed is the call that sets the text, with the work done inside it. The slowest key
    // is reported; "x" replaces the whole word, and the empty text ends the search.
    for (const char *metin : {"z", "ze", "zey", "zeyt", "zeyti", "x", ""})
        arama = std::max(arama, sureMs([&] { ara->setText(metin); }));
    yaz("hizli_satis_arama_ms", arama, 50);

    const QString sirket = sirketSaglayici(d.kap).deger();
    // The company's id is read here and copied into the job, which then needs nothing from the
    // providers.
    const PosAyari ayar = oku([sirket](VtDosyasi &v) { return posAyariOku(v, sirket); });
    Sepet sepet;
    // The first five cards of the loaded list make the basket that each of the five sales is
    // drafted from.
    for (int i = 0; i < 5; ++i)
        sepet.ekle(stoklar.deger()[i], {});
    double satis = 0;
    for (int i = 0; i < 5; ++i) {
        sepet.iskontoDegistir(); // another sale
        const auto kayit = hizliSatisServisiSaglayici(d.kap).kaydet(sepet.taslak("satis_fisi", ayar.perakende));
        // The clock starts when the service has returned its task, and runs until that is done.
        // Again the slowest counts.
        satis = std::max(satis, olunca([&] { return kayit.bitti(); }).toplam);
    }
    yaz("hizli_satis_kayit_ms", satis, 200);
}
