/*
 * Sums up the VAT of a period twice over from the same rows, by rate and by month. `ekle` runs a
 * query and spreads its rows over both maps, first for document lines and then for expense slips,
 * so both queries must give the same column names. The maps are then turned into lists, and the
 * withheld VAT is read apart.
 */
#include "kdv.h"

#include "moduller/fatura/fatura_turleri.h"
#include "ortak/sorgu.h"

KdvSonucu kdvHesapla(VtDosyasi &d, const QString &sirketId, const Donem &donem)
{
    QMap<int, KdvOrani> oranlar;
    QMap<int, KdvAyi> aylar;
    // Used by all three queries, which therefore need their placeholders in this order: company,
    // first day, end.
    const QVariantList degerler = QVariantList{sirketId} + donemDegerleri(donem);
    const auto ekle = [&](const QByteArray &sql) {
        for (const Satir &s : d.oku(sql, degerler)) {
            // Only the whole part of a rate is kept, and a rate or month seen for the first time
            // starts from zero.
            KdvOrani &oran = oranlar[int(s["oran"].toDouble())];
            KdvAyi &ay = aylar[aySirasi(s.metin("ay"))];
            const bool satis = s.bayrak("satis");
            const Ondalik kdv = Sorgu::tl(s["k"]);
            (satis ? oran.satisMatrahi : oran.alisMatrahi) += Sorgu::tl(s["m"]);
            (satis ? oran.satisKdv : oran.alisKdv) += kdv;
            (satis ? ay.hesaplanan : ay.indirilecek) += kdv;
        }
    };
    const auto toplamlar = [](const QByteArray &matrah, const QByteArray &kdv) {
        return Sorgu::toplam(Sorgu::kurus(matrah)) + " AS m, " + Sorgu::toplam(Sorgu::kurus(kdv)) + " AS k";
    };
    // In SQLite, CROSS JOIN keeps the tables in the order written: documents of the period first,
    // then their lines.
    ekle("SELECT substr(b.tarih, 1, 7) AS ay, b.tur IN " + turListesi(satisTuru) +
         " AS satis, CAST(s.kdv_orani AS REAL) AS oran, " + toplamlar("s.ara_tutar", "s.kdv_tutar") +
         " FROM belgeler b CROSS JOIN belge_satirlari s ON s.belge_id = b.id WHERE s.silindi = 0 AND b.silindi = 0"
         " AND b.iptal = 0 AND +b.sirket_id = ? AND b.tarih >= ? AND b.tarih < ?"
         " AND b.tur IN " +
         turListesi(kdvliTur) + " GROUP BY ay, satis, oran");
    // Expense slips have no sales side, so the fixed 0 books them as deductible.
    ekle("SELECT substr(tarih, 1, 7) AS ay, 0 AS satis, CAST(kdv_orani AS REAL) AS oran, " +
         toplamlar("matrah", "kdv_tutar") +
         " FROM masraf_fisleri WHERE silindi = 0 AND +sirket_id = ? AND tarih >= ? AND tarih < ? GROUP BY ay, oran");
    KdvSonucu sonuc;
    // A QMap runs by ascending key, which gives the lists their order.
    for (auto i = oranlar.begin(); i != oranlar.end(); ++i) {
        i->oran = i.key();
        sonuc.oranlar << *i;
    }
    for (auto i = aylar.begin(); i != aylar.end(); ++i) {
        i->ay = i.key();
        sonuc.aylar << *i;
    }
    // A sum without GROUP BY gives one row even when no document matches, so there is a row to
    // take.
    sonuc.tevkifat = Sorgu::tl((*d.tek("SELECT " + Sorgu::toplam(Sorgu::kurus("tevkifat_toplam")) +
                                           " FROM belgeler WHERE silindi = 0 AND iptal = 0 AND +sirket_id = ?"
                                           " AND tarih >= ? AND tarih < ? AND tur IN " +
                                           turListesi(senaryoluTur),
                                       degerler))[0]);
    return sonuc;
}
