/*
 * Generates sample companies and checks with SQL that their books agree. One test writes a company
 * straight into a file, another lets the trial service fill its own with a working restaurant, and
 * both pass through the same ledger checks. The last compares digests of whole databases to show
 * that seed and day alone decide the content.
 */
#include "deneme.h"

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "deneme_servisi.h"
#include "ornek/ornek_sirket.h"

#include <QTemporaryDir>

using namespace Qt::StringLiterals;

static const servis::OrnekAyari ayar{.olcek = 1, .tohum = 7, .gun = QDate(2024, 3, 29)};

struct OrnekSirket : testing::Test {
    QTemporaryDir klasor;
    QString dosya = klasor.filePath(u"a.sqlite"_s);

    // Rows that break a promise, the first few of them.
    QStringList aykirilar(const QByteArray &sql)
    {
        QStringList sonuc;
        // The file is opened anew for each query, so a test can point dosya at another database
        // first. The limit is appended to the text, so a query must not bring its own.
        for (const Satir &s : VtDosyasi(dosya, true).oku(sql + " LIMIT 3"))
            for (const QVariant &v : s.hepsi())
                sonuc << v.toString();
        return sonuc;
    }
};

// Each query selects the rows that break a rule, so an empty list is success and a failure shows
// the first offenders. Sums are compared with a small tolerance because SQLite may add them as
// binary fractions.
static void defterlerTutar(OrnekSirket &o)
{
    const auto aykirilar = [&o](const QByteArray &sql) { return o.aykirilar(sql); };
    const QStringList yok;
    // A document is the sum of its lines, and stands in the account with what has to be paid.
    EXPECT_EQ(
        aykirilar(
            "SELECT b.belge_no FROM belgeler b JOIN belge_satirlari s ON s.belge_id = b.id GROUP BY b.id"
            " HAVING ABS(SUM(s.toplam) - b.genel_toplam) > 0.001 OR ABS(SUM(s.kdv_tutar) - b.kdv_toplam) > 0.001"),
        yok);
    // The outer join keeps invoices without a posting, which then count 0 and are reported like
    // those with two. Adding borc and alacak covers sales and purchases alike.
    EXPECT_EQ(
        aykirilar(
            "SELECT b.belge_no FROM belgeler b LEFT JOIN cari_hareketleri h ON h.kaynak_id = b.id AND h.silindi = 0"
            " AND h.islem_turu IN ('fatura', 'irsaliye') WHERE b.tur LIKE '%faturasi' GROUP BY b.id"
            " HAVING COUNT(h.id) <> 1 OR ABS(h.borc + h.alacak - b.odenecek) > 0.001"),
        yok);
    // Goods leave once, with the dispatch note or with the invoice.
    EXPECT_EQ(
        aykirilar("SELECT s.id FROM belge_satirlari s JOIN belgeler b ON b.id = s.belge_id AND b.tur = 'satis_faturasi'"
                  " LEFT JOIN stok_hareketleri f ON f.kaynak_satir_id = s.id"
                  " LEFT JOIN stok_hareketleri i ON i.kaynak_satir_id = s.kaynak_satir_id WHERE s.stok_id IS NOT NULL"
                  " AND ((f.id IS NULL) = (i.id IS NULL) OR COALESCE(f.miktar, i.miktar) <> s.miktar)"),
        yok);
    // Money that an account paid or got is in the cash box or the bank under the same link.
    EXPECT_EQ(aykirilar("SELECT c.evrak_no FROM cari_hareketleri c LEFT JOIN (SELECT bag_id, giris - cikis AS t FROM "
                        "kasa_hareketleri"
                        " UNION ALL SELECT bag_id, borc - alacak FROM banka_hareketleri) p ON p.bag_id = c.bag_id"
                        " WHERE COALESCE(c.kasa_id, c.banka_hesap_id, c.kredi_karti_id) IS NOT NULL"
                        " AND (p.t IS NULL OR ABS(p.t - (c.alacak - c.borc)) > 0.001)"),
              yok);
    // The sign in yon turns quantities into arrivals and departures. Stock is summed for each
    // depot, so a surplus in one cannot hide a shortage in another.
    EXPECT_EQ(
        aykirilar("SELECT stok_id FROM stok_hareketleri GROUP BY stok_id, depo_id HAVING SUM(yon * miktar) < -0.0001"),
        yok);
}

TEST_F(OrnekSirket, ledgersAgree)
{
    servis::ornekSirketYaz(dosya, ayar);
    // Each table that is not local must have at least one row, so a newly added table fails here
    // until the sample fills it.
    for (const TabloTanimi &t : sema::tablolar())
        EXPECT_TRUE(t.yerel || !aykirilar("SELECT 1 FROM " + t.ad.toUtf8()).isEmpty()) << t.ad.toStdString();
    defterlerTutar(*this);
    EXPECT_EQ(aykirilar("SELECT MAX(tarih) FROM belgeler"), QStringList{u"2024-03-29"_s});
}

TEST_F(OrnekSirket, aFirstLookFindsTheRestaurantAtWorkAndItsSalesInTheBooks)
{
    DenemeServisi servis(klasor.path(), {.olcek = 1});
    for (int acilis = 0; acilis < 2; ++acilis) { // the second one finds it done
        servis::ornekRestoranKur(servis);
        servis::ornekPazaryeriKur(servis);
        servis::ornekGunuYaz(servis, klasor.path());
    }
    // The service keeps its company in this file, so the path must change before the checks run.
    dosya = klasor.filePath(u"sirket1.sqlite"_s);
    defterlerTutar(*this);
    // Rows are flattened into one list. Two states use two of the three rows allowed, so an
    // unexpected third would show up.
    EXPECT_EQ(aykirilar("SELECT durum, COUNT(*) FROM rst_adisyonlar GROUP BY durum"),
              QStringList({u"acik"_s, u"8"_s, u"kapandi"_s, u"9"_s}));
    // What was paid at each table is on a receipt.
    EXPECT_EQ(aykirilar("SELECT b.id, SUM(k.tutar) FROM rst_kalemler k LEFT JOIN belgeler b ON b.id = k.belge_id"
                        " AND b.tur = 'satis_fisi' WHERE k.durum = 'odendi' GROUP BY k.adisyon_id"
                        " HAVING b.id IS NULL OR ABS(SUM(k.tutar) - b.odenecek) > 0.001"),
              QStringList());
}

TEST_F(OrnekSirket, theSameSeedAndDayGiveTheSameCompany)
{
    const auto ozet = [&](quint32 tohum) {
        servis::ikinciSirketYaz(dosya, {ayar.olcek, tohum, ayar.gun});
        VtDosyasi vt(dosya, true);
        QCryptographicHash ozet(QCryptographicHash::Sha256);
        // Rows are taken in rowid order, so the order of insertion must repeat too. The line break
        // after each value keeps "ab", "c" apart from "a", "bc".
        for (const TabloTanimi &t : sema::tablolar())
            for (const Satir &s : vt.oku("SELECT * FROM " + t.ad.toUtf8() + " ORDER BY rowid"))
                for (const QVariant &v : s.hepsi())
                    ozet.addData(v.toString().toUtf8() + '\n');
        return ozet.result();
    };
    EXPECT_EQ(ozet(7), ozet(7));
    // Without this check, a generator that ignores its seed would pass as well.
    EXPECT_NE(ozet(7), ozet(8));
}
