/*
 * Builds the watched queries behind the board and today's list, which share one order so that a
 * task stands in the same relation to others in both. Each query is tied to the tables it reads
 * and to the values it depends on, such as the company, the user or the day.
 */
#include "gorevler.h"

#include "cekirdek/saglayicilar.h"
#include "gorev_servisi.h"
#include "ortak/bugun.h"
#include "ortak/sirket.h"

const QByteArray gorevSutunlari = "g.*, c.kod AS cari_kod, c.unvan, c.ad AS cari_ad_, c.soyad";
// A comparison gives 0 or 1 in SQLite, so open tasks come before finished ones and dated tasks
// before undated ones.
const QByteArrayList gorevSirasi{"g.durum = 'bitti'", "g.son_tarih IS NULL", "g.son_tarih",
                                 "CASE g.oncelik WHEN 'yuksek' THEN 0 WHEN 'normal' THEN 1 ELSE 2 END"};

// The rowid settles ties, so that equal tasks don't change places between two readings.
static QByteArray sirali() { return " ORDER BY " + gorevSirasi.join(", ") + ", g.rowid"; }

std::unique_ptr<IzlenenSorgu> panoGorevleriniIzle(Kap &kap)
{
    auto &sirket = sirketSaglayici(kap);
    // The unary plus keeps SQLite from using an index on the company column for this condition.
    const QByteArray sql = "SELECT " + gorevSutunlari +
                           " FROM gorevler g LEFT JOIN cariler c ON c.id = g.cari_id"
                           " WHERE g.silindi = 0 AND +g.sirket_id = ? AND g.durum = ?";
    const QByteArray acik = sql + sirali() + " LIMIT 200";
    // The inner query picks the 30 finished last, and the outer one puts them into the common
    // order. ?1 and ?2 take up the two values already bound, so both statements need the same
    // list.
    const QByteArray biten = sql +
                             " AND g.id IN (SELECT id FROM gorevler WHERE silindi = 0 AND +sirket_id = ?1 AND durum = ?2"
                             " ORDER BY tamamlanma DESC, son_tarih DESC LIMIT 30)" +
                             sirali();
    auto gorevler =
        std::make_unique<IzlenenSorgu>(veritabaniSaglayici(kap), QSet<QString>{"gorevler", "cariler"}, [=, &sirket] {
            return [=, sirketId = sirket.deger()](VtDosyasi &d) {
                Satirlar hepsi;
                for (const auto &[durum, ad] : gorevDurumlari)
                    hepsi += d.oku(durum == "bitti" ? biten : acik, {sirketId, durum});
                return hepsi;
            };
        });
    gorevler->bagliOl(sirket);
    return gorevler;
}

IzlenenSorgu &bugunkuGorevlerSaglayici(Kap &kap)
{
    return kap.tek<bugunkuGorevlerSaglayici>([&] {
        auto &oturum = oturumSaglayici(kap);
        auto &bugun = bugunSaglayici(kap);
        // The window count is taken before LIMIT cuts the rows: with eight matching tasks, three
        // rows come back and each says 8.
        auto gorevler = sorguSaglayici(kap).izle(
            "SELECT g.id, g.baslik, g.son_tarih, g.durum, COUNT(*) OVER () AS sayi FROM gorevler g"
            " WHERE g.silindi = 0 AND +g.sirket_id = ? AND (g.atanan_id IS NULL OR g.atanan_id = ?)"
            " AND g.durum <> 'bitti' AND DATETIME(g.son_tarih) < ?" +
                sirali() + " LIMIT 3",
            {"gorevler"}, [&] {
                // The bound is the start of tomorrow and the comparison is strict, so a task due
                // today at 23:59 is included.
                const OturumDurumu &o = oturum.deger();
                return QVariantList{o.sirketId, o.bilgi ? o.bilgi->kullaniciId() : QString(),
                                    saklananAn(bugun.deger().addDays(1).startOfDay())};
            });
        gorevler->bagliOl(oturum).bagliOl(bugun);
        return gorevler;
    });
}
