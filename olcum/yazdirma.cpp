// What is printed, until its pages stand in the preview.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/stok/stoklar.h"
#include "moduller/yazdirma/ekran/yazdir.h"
#include "moduller/yazdirma/etiket_pdf.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/bilesenler/pdf_onizle.h"

using namespace olcum;

static FaturaTaslagi yuzSatirliFatura()
{
    FaturaTaslagi t;
    // Discounts run 0, 5, 10 in turn and names and prices differ from line to line, so no two
    // lines are alike.
    for (int i = 0; i < 100; ++i) {
        FaturaSatiri s("manuel", QString("Sızma Zeytinyağı, erken hasat, %1. sıkım").arg(i + 1));
        s.fiyat = Ondalik::basamakli(149'500 + i, 2);
        s.iskonto = i % 3 * 5;
        t.satirlar << s;
    }
    return t;
}

static void onizlemeyeKadar(BuyukDefter &d, const QByteArray &ad, double sinir,
                            const std::function<Gorev<>(QWidget *)> &yazdir)
{
    // The total is the best of three runs, so loading the fonts hardly matters there. The hold is
    // the worst of three, so there it does count.
    double enUzunTutma = 0;
    double enIyi = 1e9;
    for (int i = 0; i < 3; ++i) { // the first one loads the fonts as well
        // A new screen for each run: the search for the button looks below this screen only and
        // cannot find the one of an earlier preview.
        const auto ekran = d.ekranAc("/cari/ekstre");
        const auto g = yazdir(ekran.get());
        const Sure sure = olunca([&] {
            const auto dugmeler = ekran->findChildren<QAbstractButton *>();
            // The enabled save button is taken as the sign that the preview is complete; its mere
            // presence is not enough.
            return std::any_of(dugmeler.begin(), dugmeler.end(), [](const QAbstractButton *b) {
                return b->isEnabled() && b->accessibleName() == "PDF Olarak Kaydet";
            });
        });
        enIyi = std::min(enIyi, sure.toplam);
        enUzunTutma = std::max(enUzunTutma, sure.enUzunTutma);
    }
    yaz(ad + "_ms", enIyi, sinir);
    yaz(ad + "_tutma_ms", enUzunTutma, 50);
}

OLCUM(yazdirma)
{
    BuyukDefter d;
    onizlemeyeKadar(d, "yazdirma_fatura_100_satir", 300,
                    [&](QWidget *ekran) { return belgeYazdir(ekran, d.kap, yuzSatirliFatura()); });

    // Gives up to 10,000 movements to one customer, so that the statement becomes long. The rows
    // are picked by a subquery because SQLite does not accept LIMIT in an UPDATE by default. The
    // books stay changed for the steps that follow.
    const auto cari = veritabaniSaglayici(d.kap).isle([](VtDosyasi &dosya) {
        const QString id = dosya.tek("SELECT id FROM cariler LIMIT 1")->metin("id");
        dosya.yaz("UPDATE cari_hareketleri SET cari_id = ? WHERE rowid IN (SELECT rowid FROM cari_hareketleri"
                  " WHERE silindi = 0 LIMIT 10000)",
                  {id}, "cari_hareketleri");
        return id;
    });
    olunca([&] { return cari.isFinished(); });
    onizlemeyeKadar(d, "yazdirma_ekstre_10000_hareket", 3000, [&](QWidget *ekran) {
        // The period is a century wide, so that the dates of the movements do not shorten the
        // statement.
        return ekstreYazdir(ekran, d.kap, cari.result(), {2000, 1, 1}, {2100, 1, 1});
    });

    const auto stoklar = stoklarSaglayici(d.kap).ilk();
    olunca([&] { return stoklar.bitti(); });
    QList<EtiketKalemi> kalemler;
    // first(2000) requires that the large company has at least 2000 stock items.
    for (const Satir &stok : stoklarSaglayici(d.kap).deger().first(2000))
        kalemler << EtiketKalemi{stok, 1};
    for (const char *boyut : {"40x30", "a4_3x8"})
        onizlemeyeKadar(d, QByteArray("yazdirma_2000_etiket_") + boyut, 3000, [&](QWidget *ekran) {
            return pdfOnizle(ekran, etiketPdf(kalemler, YazdirmaSablonu("etiket", {}, {{"boyut", boyut}})));
        });
}
