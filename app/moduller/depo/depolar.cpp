/*
 * Derives what lies in the warehouses from the rows of `stok_hareketleri`. `miktar` and `net` are
 * the shared pieces of SQL: one turns a quantity into ten-thousandths, the other adds what came in
 * and subtracts what went out.
 */
#include "depolar.h"

#include "ortak/silinenler.h"
#include "ortak/sirket.h"

static const QByteArray miktar = Sorgu::onbinde("h.miktar");
// With 5 in and 2 out this is 50000 - 20000 = 30000. Whatever is not 1 in `yon` counts as out.
static const QByteArray net = "SUM(CASE WHEN h.yon = 1 THEN " + miktar + " ELSE -" + miktar + " END)";

// The counts come from an index that holds all they read. A warehouse that was deleted while another device put goods
// there stays in view, as cards do.
std::unique_ptr<IzlenenSorgu> depolarOzetSaglayici(Kap &kap)
{
    // Grouped twice: first by card and warehouse for `net`, then by warehouse. Cards with a net of
    // 3, -2 and 0 give a `kalem_sayisi` of 2. A warehouse without movements has no row in `t`,
    // hence the COALESCE.
    return sirketSorgusu(kap,
                         "SELECT d.id, " + silinenlerleSutunlar("d", "ad") +
                             ", COALESCE(t.hareket_sayisi, 0) AS hareket_sayisi,"
                             " COALESCE(t.kalem_sayisi, 0) AS kalem_sayisi FROM depolar d LEFT JOIN"
                             " (SELECT depo_id, SUM(adet) AS hareket_sayisi, SUM(net <> 0) AS kalem_sayisi"
                             " FROM (SELECT h.depo_id, COUNT(*) AS adet, " +
                             net +
                             " AS net FROM stok_hareketleri h WHERE h.silindi = 0"
                             " GROUP BY h.stok_id, h.depo_id) GROUP BY depo_id) t ON t.depo_id = d.id"
                             " WHERE (d.silindi = 0 OR t.depo_id IS NOT NULL) AND d.sirket_id = ?"
                             " ORDER BY d.varsayilan DESC, d.ad COLLATE TURKCE",
                         {"depolar", "stok_hareketleri"});
}

std::unique_ptr<IzlenenSorgu> transferlerSaglayici(Kap &kap)
{
    // Counts the incoming half only. A transfer of 5 has a row of 5 out and one of 5 in, and a
    // plain sum would give 10.
    const auto gelen = [](const QByteArray &deger) {
        return Sorgu::toplam("CASE WHEN h.yon = 1 THEN " + deger + " ELSE 0 END");
    };
    // The plus before `h.sirket_id` keeps SQLite from using an index for that condition.
    // `evrak_no` stands bare beside the aggregates, so the movements of one `bag_id` must share
    // it.
    return sirketSorgusu(kap,
                         "SELECT h.bag_id, h.evrak_no, MIN(h.tarih) AS tarih, MAX(h.aciklama) AS aciklama,"
                         " MAX(CASE WHEN h.yon = -1 THEN d.ad END) AS kaynak_ad,"
                         " MAX(CASE WHEN h.yon = 1 THEN d.ad END) AS hedef_ad, SUM(h.yon = 1) AS kalem, " +
                             gelen(miktar) + " AS miktar_m, " + gelen(Sorgu::kurus("h.tutar")) +
                             " AS tutar_k FROM stok_hareketleri h LEFT JOIN depolar d ON d.id = h.depo_id"
                             " WHERE h.silindi = 0 AND +h.sirket_id = ? AND h.kaynak_tur = 'transfer'"
                             " AND h.bag_id IS NOT NULL GROUP BY h.bag_id"
                             " ORDER BY MIN(h.tarih) DESC, h.evrak_no DESC",
                         {"stok_hareketleri", "depolar"});
}

Satirlar depodakiStoklar(VtDosyasi &d, const QString &sirketId, const QString &depoId, int enCok)
{
    // The cut to thousandths comes before the test: 12345 becomes 1234, and 9 becomes 0 and drops
    // out. CROSS JOIN makes SQLite sum the movements first and then look up their cards.
    return d.oku("SELECT s.id, s.kod, s.ad, s.birim, h.miktar_b FROM (SELECT h.stok_id, CAST(" + net +
                     " / 10 AS INTEGER) AS miktar_b FROM stok_hareketleri h WHERE h.silindi = 0 AND h.depo_id = ?2"
                     " GROUP BY h.stok_id HAVING miktar_b > 0) h CROSS JOIN stoklar s ON s.id = h.stok_id"
                     " WHERE s.silindi = 0 AND s.sirket_id = ?1 ORDER BY s.ad COLLATE TURKCE, s.id LIMIT ?3",
                 {sirketId, depoId, enCok});
}

Deger<Satirlar> &depolarSaglayici(Kap &kap)
{
    // One list in `kap` for all callers, unlike the two above. It depends on `depolar` alone, so
    // stock movements do not make it read again.
    return kap.tek<depolarSaglayici>([&] {
        return sirketSorgusu(
            kap,
            "SELECT * FROM depolar WHERE silindi = 0 AND sirket_id = ? ORDER BY varsayilan DESC, ad COLLATE TURKCE",
            {"depolar"});
    });
}
