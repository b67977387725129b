// Fifty thousand tasks and a hundred thousand notes: their screens at first use, and a task that is finished beside
// them.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/gorev/gorev_servisi.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "ortak/sirket.h"

using namespace olcum;

// Writes the rows straight into the tables in one job, with ids counted from olcum-1, so that a
// test can pick a task whose state it knows.
static void gorevleriDoldur(Kap &kap)
{
    auto is = veritabaniSaglayici(kap).isle([sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) {
        // Accounts are given out in turn: task 999 gets the thousandth and task 1000 the first
        // again. With fewer than a thousand accounts the join would drop tasks. Due times run from
        // 700 hours ago to 99 hours ahead. By the last digit of the number, 5,000 tasks are to be
        // done, 5,000 are under way and 40,000 are finished.
        d.yaz("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 50000),"
              " c(sira, id) AS (SELECT ROW_NUMBER() OVER (ORDER BY id), id FROM cariler LIMIT 1000)"
              " INSERT INTO gorevler (id, sirket_id, baslik, cari_id, son_tarih, durum, tekrar)"
              " SELECT 'olcum-' || i, ?, 'Görev ' || i, c.id, DATETIME('now', (i % 800 - 700) || ' hours'),"
              " CASE i % 10 WHEN 0 THEN 'yapilacak' WHEN 1 THEN 'devam' ELSE 'bitti' END, 'gunluk'"
              " FROM n JOIN c ON c.sira = 1 + i % 1000",
              {sirket}, "gorevler");
        // Notes lie a minute apart, so the oldest is about 69 days old. They are spread over the
        // accounts in the same way.
        d.yaz("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100000),"
              " c(sira, id) AS (SELECT ROW_NUMBER() OVER (ORDER BY id), id FROM cariler LIMIT 1000)"
              " INSERT INTO cari_notlari (id, sirket_id, cari_id, tarih, not_metni)"
              " SELECT 'olcum-' || i, ?, c.id, DATETIME('now', -i || ' minutes'), 'Arandı ' || i"
              " FROM n JOIN c ON c.sira = 1 + i % 1000",
              {sirket}, "cari_notlari");
    });
    olunca([&] { return is.isFinished(); });
    is.waitForFinished(); // tells when it has failed
}

OLCUM(gorev)
{
    BuyukDefter d;
    gorevleriDoldur(d.kap);
    std::unique_ptr<Ekran> ekran;
    for (const char *rota : {"/gorev", "/gorev/not"}) {
        // Makes the route a part of the measurement's name: "/gorev/not" becomes "gorev_not".
        const QByteArray ad = QByteArray(rota).mid(1).replace('/', '_');
        const double kurulus = sureMs([&] { ekran = d.ekranAc(rota); });
        const auto *tablo = ekran->findChild<TabloGorunumu *>();
        const Sure ilk = olunca([&] { return tablo->satirSayisi() > 0; });
        // Goes on after the first row, because loading the rest can hold the window too. Its
        // duration isn't reported; its longest hold is.
        const Sure tumu = olunca([&] { return tablo->satirSayisi() >= 10'000; });
        yaz(ad + "_ilk_ms", kurulus + ilk.toplam, 300);
        yaz(ad + "_tutma_ms", std::max(ilk.enUzunTutma, tumu.enUzunTutma), 50);
    }

    const double kurulus = sureMs([&] { ekran = d.ekranAc("/gorev/pano"); });
    // Labels are searched afresh at each check, since the board may create them while it loads.
    const auto yaziyor = [&](const QString &metin) {
        return std::ranges::any_of(ekran->findChildren<QLabel *>(), [&](auto *l) { return l->text() == metin; });
    };
    // The text has to match exactly. The heading says 200 although 5,000 tasks are in that state,
    // so this waits for the number the board shows and not for the number in the table.
    const Sure pano = olunca([&] { return yaziyor("Yapılacak (200)"); });
    yaz("gorev_pano_ilk_ms", kurulus + pano.toplam, 300);
    yaz("gorev_pano_tutma_ms", pano.enUzunTutma, 50);

    // Number 10 ends in 0, so the task is still to be done and finishing it is a real change. The
    // row is read first because the service takes it whole. The board stays open during the save.
    const auto gorev = veritabaniSaglayici(d.kap).satirOku("gorevler", "olcum-10");
    olunca([&] { return gorev.isFinished(); });
    const auto kayit = gorevServisiSaglayici(d.kap).durum(*gorev.result(), "bitti");
    const Sure sure = olunca([&] { return kayit.bitti(); });
    yaz("gorev_bitir_ms", sure.toplam, 200);
    yaz("gorev_bitir_tutma_ms", sure.enUzunTutma, 50);
}
