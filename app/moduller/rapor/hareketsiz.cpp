/*
 * Finds stock that no longer sells and customers who no longer buy, each by first narrowing down
 * the ids with a cheap query over the movements or documents and then reading the cards of those
 * that are left. For goods the second step is shared among connections, which put their finds into
 * one list under a lock. For customers one query makes the rows and a second fills them in, after
 * which rows it did not fill are dropped.
 */
#include "hareketsiz.h"

#include "cekirdek/veritabani/ikizler.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/stok/stoklar.h"
#include "ortak/silinenler.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

#include <QMutex>

QList<HareketsizUrun> hareketsizUrunler(VtDosyasi &d, const QString &sirketId, QDate bugun, int gun)
{
    Ikizler ikizler(d); // before anything is read
    // The sales since that day name the cards that go on selling; only what is left over is looked at closely.
    QSet<QString> satilanlar;
    // Today is one of the days: with 30 days the search starts 29 days ago, so a sale exactly 30
    // days back no longer keeps a card out of the list.
    d.gez("SELECT stok_id FROM stok_hareketleri WHERE silindi = 0 AND +sirket_id = ? AND yon = -1"
          " AND islem_turu IN ('fatura', 'irsaliye') AND tarih >= ?",
          {sirketId, Bicim::sunucuTarih(bugun.addDays(1 - gun))},
          [&](const Satir &s) { satilanlar.insert(s[0].toString()); });
    QStringList kalanlar;
    for (const Satir &s : d.oku("SELECT id FROM stoklar WHERE silindi = 0 AND aktif = 1 AND sirket_id = ?", {sirketId}))
        if (const QString id = s[0].toString(); !satilanlar.contains(id))
            kalanlar << id;

    QList<HareketsizUrun> urunler;
    QMutex kilit;
    // This may run on several threads at once. Each share has its own `sonSatislar` and its own
    // connection; only `urunler` is common to them, and `kilit` guards it.
    ikizler.paylas(kalanlar, [&](VtDosyasi &dosya, const QStringList &idler) {
        QHash<QString, QDate> sonSatislar;
        for (const Satir &s : dosya.oku("SELECT stok_id, MAX(tarih) FROM stok_hareketleri WHERE silindi = 0 AND yon = -1"
                                        " AND islem_turu IN ('fatura', 'irsaliye')"
                                        " AND stok_id IN (SELECT value FROM json_each(?)) GROUP BY stok_id",
                                        {Sorgu::idListesi(idler)}))
            sonSatislar.insert(s[0].toString(), Bicim::tarihCoz(s[1]).date());
        for (const Satir &s : stokSorgusu(dosya, sirketId, {.idler = idler})) {
            // Cards with nothing on the shelf, or with a balance below zero, are left out.
            const Ondalik miktar = stokMiktar(s);
            if (!miktar.pozitif())
                continue;
            const QMutexLocker tek(&kilit);
            urunler << HareketsizUrun{s.metin("id"),
                                      s.metin("kod"),
                                      s.metin("ad"),
                                      s.metin("birim"),
                                      miktar,
                                      (miktar * ortalamaMaliyet(s)).y(2),
                                      sonSatislar.value(s.metin("id"))};
        }
    });
    // The two sides swap `deger` but not `id`, so value falls while ids rise. As the shares finish
    // in no fixed order, the id is also what gives cards of equal value the same order each time.
    std::ranges::sort(urunler, [](const HareketsizUrun &a, const HareketsizUrun &b) {
        return std::tie(b.deger, a.id) < std::tie(a.deger, b.id); // the most money first, then the older card
    });
    return urunler;
}

QList<KayipMusteri> kayipMusteriler(VtDosyasi &d, const QString &sirketId, QDate bugun, int gun)
{
    QList<KayipMusteri> musteriler;
    // Where each account stands in `musteriler`, for the second query to fill in its row. The
    // places hold only until something is removed, so that comes last. A last purchase exactly
    // `gun` days ago already counts as lost; the query compares the first ten characters, so that
    // a time of day behind the date makes no difference.
    QHash<QString, int> yerler;
    // A dispatch note that was invoiced is a visit, but what was bought stands on the invoice.
    d.gez("SELECT cari_id, MAX(tarih) AS son, " +
              Sorgu::toplam("CASE WHEN tarih >= ?1 AND NOT (tur = 'satis_irsaliyesi' AND faturalandi = 1) THEN " +
                            Sorgu::kurus("genel_toplam") + " ELSE 0 END") +
              " FROM belgeler WHERE silindi = 0 AND iptal = 0 AND +sirket_id = ?2 AND cari_id IS NOT NULL"
              " AND tur IN " +
              turListesi([](const QString &tur) { return satisYonu(tur) && !hareketsizTur(tur); }) +
              " GROUP BY cari_id HAVING substr(son, 1, 10) <= ?3",
          {Bicim::sunucuTarih(bugun.addDays(-365)), sirketId, Bicim::sunucuTarih(bugun.addDays(-gun))},
          [&](const Satir &s) {
              yerler.insert(s[0].toString(), int(musteriler.size()));
              musteriler << KayipMusteri{.id = s[0].toString(),
                                         .kod = {},
                                         .ad = {},
                                         .telefon = {},
                                         .sonAlis = Bicim::tarihCoz(s[1]).date(),
                                         .yilAlisi = Sorgu::tl(s[2]),
                                         .bakiye = {}};
          });
    // The accounts that the second query gives back. A deleted account comes back only if its
    // balance is not zero, since money is still open there; without a balance it has nothing to
    // show and its row goes.
    QSet<QString> duranlar;
    for (const Satir &s :
         d.oku("SELECT c.id, c.kod, " + silinenAdi("c", "unvan", cariAdiSql("c")) +
                   ", c.ad, c.soyad, c.cep, c.tel1, h.k FROM cariler c LEFT JOIN (SELECT cari_id, " +
                   Sorgu::toplam(Sorgu::kurus("borc") + " - " + Sorgu::kurus("alacak")) +
                   " AS k FROM cari_hareketleri WHERE silindi = 0 AND cari_id IN (SELECT value FROM json_each(?2))"
                   " GROUP BY cari_id) h ON h.cari_id = c.id WHERE (c.silindi = 0 OR h.k <> 0) AND +c.sirket_id = ?1"
                   " AND c.id IN (SELECT value FROM json_each(?2))",
               {sirketId, Sorgu::idListesi(yerler.keys())})) {
        // The query is limited to the keys of `yerler`, so the id is found. An unknown one would
        // give 0 and overwrite the first customer.
        KayipMusteri &m = musteriler[yerler.value(s.metin("id"))];
        m.kod = s.metin("kod");
        m.ad = cariAdi(s);
        m.telefon = s.metin("cep").isEmpty() ? s.metin("tel1") : s.metin("cep");
        m.bakiye = Sorgu::tl(s["k"]);
        duranlar.insert(m.id);
    }
    musteriler.removeIf([&](const KayipMusteri &m) { return !duranlar.contains(m.id); });
    // Customers with equal purchases stay in the order in which the first query gave them.
    std::ranges::stable_sort(musteriler, std::greater(), &KayipMusteri::yilAlisi);
    return musteriler;
}
