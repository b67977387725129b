// A hundred thousand expense vouchers: their list and report at first use, and one more that is saved beside them.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/masraf/masraf_servisi.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "ortak/sirket.h"

using namespace olcum;

// Adds the vouchers straight to the table in one statement, as saving them one by one would take
// far longer than what is measured.
static void doldur(Kap &kap)
{
    // The company is read here and copied into the job, which therefore needs nothing from kap
    // while it runs.
    auto is = veritabaniSaglayici(kap).isle([sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) {
        // Whole-number division puts 60 vouchers on a day: 1 to 59 fall on today and number
        // 100,000 lies 1,666 days back. The types are numbered from 1, so 1 + i % count joins each
        // voucher to exactly one type and the number of rows stays 100,000.
        d.yaz("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100000),"
              " t(sira, id) AS (SELECT ROW_NUMBER() OVER (ORDER BY id), id FROM masraf_turleri)"
              " INSERT INTO masraf_fisleri (id, sirket_id, fis_no, tarih, masraf_turu_id, aciklama, matrah, kdv_tutar,"
              " tutar, odeme_turu, kasa_id, bag_id) SELECT 'olcum-' || i, ?, 'OL' || i, DATE('now', -(i / 60) || ' "
              "days'),"
              " t.id, 'Gider ' || i, i % 997 || '.00', i % 199 || '.40', i % 997 + i % 199 || '.40', 'kasa',"
              " (SELECT id FROM kasalar), 'bag-' || i FROM n JOIN t ON t.sira = 1 + i % (SELECT COUNT(*) FROM t)",
              {sirket}, "masraf_fisleri");
    });
    olunca([&] { return is.isFinished(); });
    is.waitForFinished(); // tells when it has failed
}

OLCUM(masraf)
{
    BuyukDefter d;
    doldur(d.kap);
    std::unique_ptr<Ekran> ekran;
    const TabloGorunumu *tablo = nullptr;
    // The list comes last on purpose: its screen and table stay open after the loop, and the save
    // below is looked for there.
    for (const char *rota : {"/masraf/rapor", "/masraf"}) {
        // Makes the figure's name from the route, so /masraf/rapor gives masraf_rapor.
        const QByteArray ad = QByteArray(rota).mid(1).replace('/', '_');
        const double kurulus = sureMs([&] { ekran = d.ekranAc(rota); });
        tablo = ekran->findChild<TabloGorunumu *>();
        // Building the screen and waiting for its first rows are added up, since the user waits
        // through both.
        yaz(ad + "_ilk_ms", kurulus + olunca([&] { return tablo->satirSayisi() > 0; }).toplam, 300);

        // All of them in the place of this month's.
        auto *ilkGun = static_cast<TarihAlani *>(ekran->findChild<AlanCercevesi *>());
        ilkGun->setDeger({});
        emit ilkGun->degisti();
        // At least, not exactly, because the sample company may have vouchers of its own.
        const Sure tumu = olunca([&] { return tablo->satirSayisi() >= 100'000; });
        yaz(ad + "_tumu_ms", tumu.toplam, 1000);
        yaz(ad + "_tutma_ms", tumu.enUzunTutma, 50);
    }

    // The cash box is in the first column and the expense type in the second, which is the order
    // the draft below reads them in.
    const auto yer = veritabaniSaglayici(d.kap).oku(
        "SELECT k.id, t.id FROM kasalar k, masraf_turleri t WHERE k.doviz_kod = 'TRY' AND k.silindi = 0 LIMIT 1");
    olunca([&] { return yer.isFinished(); });
    // Taken before the save, so that the new row can be told by the count alone. The start date
    // was emptied above, so no lower limit hides it.
    const int once = tablo->satirSayisi();
    const auto kayit = masrafServisiSaglayici(d.kap).fisKaydet({.turId = yer.result().first()[1].toString(),
                                                                .tarih = QDate::currentDate(),
                                                                .tutar = 100,
                                                                .odeme = {"kasa", yer.result().first()[0].toString()}});
    const Sure sure = olunca([&] { return kayit.bitti(); });
    yaz("masraf_kayit_ms", sure.toplam, 200);
    yaz("masraf_kayit_tutma_ms", sure.enUzunTutma, 50);
    // Timed from the end of the save, not from its start.
    yaz("masraf_kayit_listede_ms", olunca([&] { return tablo->satirSayisi() == once + 1; }).toplam, 300);
}
