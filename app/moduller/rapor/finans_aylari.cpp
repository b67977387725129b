/*
 * Builds one row of trade and cash figures for each of the last months by adding up sums that SQL
 * has made per day. The rows are created first, empty and in order; after that each query only
 * adds to them through `oku`, which finds the row from the day's date. Documents and expense slips
 * give the trade, and `para` gives the cash flow.
 */
#include "finans_aylari.h"

#include "moduller/fatura/fatura_turleri.h"
#include "ortak/rapor_ortak.h"
#include "ortak/sorgu.h"

QList<FinansAyi> finansAylari(VtDosyasi &d, const QString &sirketId, QDate bugun, int sayi)
{
    // Months are numbered as year times 12 plus month less one. In March 2025 with 12 months,
    // 24302 - 12 + 1 is 24291, which is April 2024.
    const int ilkAy = aySirasi(bugun) - sayi + 1;
    QList<FinansAyi> aylar;
    for (int i = ilkAy; i < ilkAy + sayi; ++i) {
        const QString anahtar = ayAnahtari(i);
        aylar << FinansAyi{.id = anahtar, .etiket = ayKisaltmasi(i % 12 + 1) + u' ' + anahtar.mid(2, 2)};
    }
    const Donem donem{QDate(ilkAy / 12, ilkAy % 12 + 1, 1), QDate(bugun.year(), bugun.month(), bugun.daysInMonth())};

    // By day, as the indexes hold them: in SQL, putting a million rows into months would take most of the time.
    const auto oku = [&](const QByteArray &sql, const QVariantList &degerler, auto ekle) {
        d.gez(sql, degerler + donemDegerleri(donem), [&](const Satir &s) {
            if (const int yer = aySirasi(s[0].toString()) - ilkAy; yer >= 0 && yer < sayi) // a date may be misspelt
                ekle(aylar[yer], s);
        });
    };
    const QByteArray matrah = Sorgu::toplam(Sorgu::kurus("matrah"));
    oku("SELECT tarih, " + matrah +
            ", tur FROM belgeler WHERE silindi = 0 AND iptal = 0 AND +sirket_id = ? AND tur IN " +
            turListesi(ciroTuru) + " AND tarih >= ? AND tarih < ? GROUP BY tur, tarih",
        {sirketId}, [](FinansAyi &ay, const Satir &s) {
            // The query lets in only the types of `ciroTuru`, so what is neither a sale nor an
            // expense here counts as a purchase.
            const QString tur = s[2].toString();
            (satisTuru(tur) ? ay.satis : masrafTuru(tur) ? ay.masraf : ay.alis) += Sorgu::tl(s[1]);
        });
    oku("SELECT tarih, " + matrah +
            " FROM masraf_fisleri WHERE silindi = 0 AND +sirket_id = ? AND tarih >= ? AND tarih < ? GROUP BY tarih",
        {sirketId}, [](FinansAyi &ay, const Satir &s) { ay.masraf += Sorgu::tl(s[1]); });

    // Adds up all movements of a box or account, then takes transfers and opening balances off
    // again in a second pass. Both passes must therefore read the same columns under the same
    // conditions.
    const auto para = [&](const QByteArray &yerler, const QByteArray &hareketler, const QByteArray &yer,
                          const QByteArray &giren, const QByteArray &cikan) {
        const QByteArray sutunlar = "SELECT tarih, " + Sorgu::toplam(Sorgu::kurus(giren)) + ", " +
                                    Sorgu::toplam(Sorgu::kurus(cikan)) + " FROM " + hareketler + " WHERE ";
        const QByteArray kosul = " = ? AND silindi = 0 AND tarih >= ? AND tarih < ?";
        for (const Satir &s : d.oku("SELECT id FROM " + yerler + " WHERE sirket_id = ?", {sirketId})) {
            oku(sutunlar + yer + kosul + " GROUP BY tarih", {s[0]}, [](FinansAyi &ay, const Satir &h) {
                ay.giris += Sorgu::tl(h[1]);
                ay.cikis += Sorgu::tl(h[2]);
            });
            // Few, and found by an index of their own.
            oku(sutunlar + "+" + yer + kosul + " AND islem_turu IN ('transfer', 'acilis') GROUP BY tarih", {s[0]},
                [](FinansAyi &ay, const Satir &h) {
                    ay.giris -= Sorgu::tl(h[1]);
                    ay.cikis -= Sorgu::tl(h[2]);
                });
        }
    };
    para("kasalar", "kasa_hareketleri", "kasa_id", "giris", "cikis");
    // In a bank account `borc` is what came in and `alacak` what went out.
    para("banka_hesaplari", "banka_hareketleri", "hesap_id", "borc", "alacak");
    return aylar;
}
