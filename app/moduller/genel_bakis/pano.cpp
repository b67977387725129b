/*
 * Reads daily totals of documents and of money movements, and the overdue sales invoices, as
 * watched values; the figures of a period are then added up from the daily totals without the
 * database. The two daily readings share izle, which ties them to the company and the present day,
 * while gecikenleriIzle also follows the list of accounts. Amounts travel as whole kuruş and
 * become Ondalik only when they are added up. Days are compared as text, which works because the
 * year comes first, then month and day.
 */
#include "pano.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cariler.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/kasa/para_yeri.h"
#include "ortak/bugun.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

static const QString masrafFisi = "masraf_fisi";

QString panoDonemiAdi(PanoDonemi donem)
{
    static const QString adlar[] = {"Bugün", "Bu hafta", "Bu ay", "Bu yıl"};
    // The names stand in the order of the enum, whose value is the index; a new period needs its
    // name at the same place.
    return adlar[int(donem)];
}

QDate donemBasi(PanoDonemi donem, QDate bugun)
{
    switch (donem) {
    case PanoDonemi::bugun:
        return bugun;
    case PanoDonemi::hafta:
        // dayOfWeek is 1 on Monday and 7 on Sunday: a Wednesday goes back 2 days, a Sunday 6, and
        // a Monday stays.
        return bugun.addDays(1 - bugun.dayOfWeek());
    case PanoDonemi::ay:
        return {bugun.year(), bugun.month(), 1};
    default:
        return {bugun.year(), 1, 1};
    }
}

// `oku` gets the company and the present day.
template <class T, class F> static std::unique_ptr<Izlenen<T>> izle(Kap &kap, const QSet<QString> &tablolar, F oku)
{
    auto &sirket = sirketSaglayici(kap);
    auto &bugun = bugunSaglayici(kap);
    // The providers are captured by reference, so every call of the outer lambda takes their
    // present values. The inner one carries copies, and the reading itself doesn't touch the
    // providers.
    auto izlenen = std::make_unique<Izlenen<T>>(veritabaniSaglayici(kap), tablolar, [=, &sirket, &bugun] {
        return [=, sirketId = sirket.deger(), gun = bugun.deger()](VtDosyasi &d) { return oku(d, sirketId, gun); };
    });
    izlenen->bagliOl(sirket);
    izlenen->bagliOl(bugun);
    return izlenen;
}

// Grouped in the order of the index that holds all they read.
std::unique_ptr<Izlenen<QList<BelgeGunu>>> belgeGunleriniIzle(Kap &kap)
{
    return izle<QList<BelgeGunu>>(
        kap, {"belgeler", "masraf_fisleri"}, [](VtDosyasi &d, const QString &sirketId, QDate bugun) {
            QList<BelgeGunu> gunler;
            // Reaching back to last January lets aylikSatislar fill the whole of last year as well
            // as this one.
            const QString ilk = Bicim::sunucuTarih({bugun.year() - 1, 1, 1});
            const auto toplamlar = [](const QByteArray &tutar, const QByteArray &kdv) {
                return Sorgu::toplam(Sorgu::kurus(tutar)) + ", " + Sorgu::toplam(Sorgu::kurus(kdv));
            };
            const auto ekle = [&](const Satir &s) {
                // The columns go into BelgeGunu by position, so both queries below must select
                // kind, day, cancelled, amount and VAT in this order.
                gunler.append({s[0].toString(), s[1].toString(), s[2].toBool(), s[3].toLongLong(), s[4].toLongLong()});
            };
            // Cancelled documents are grouped apart, because panoTutarlari leaves their VAT out.
            // The plus before sirket_id keeps SQLite from choosing an index by that column.
            d.gez("SELECT tur, tarih, iptal, " + toplamlar("genel_toplam", "kdv_toplam") +
                      " FROM belgeler WHERE silindi = 0 AND +sirket_id = ? AND tur IN " + turListesi(ciroTuru) +
                      " AND tarih >= ? GROUP BY tur, tarih, iptal",
                  {sirketId, ilk}, ekle);
            d.gez("SELECT '" + masrafFisi.toUtf8() + "', tarih, 0, " + toplamlar("tutar", "kdv_tutar") +
                      " FROM masraf_fisleri WHERE silindi = 0 AND +sirket_id = ? AND tarih >= ? GROUP BY tarih",
                  {sirketId, ilk}, ekle);
            return gunler;
        });
}

std::unique_ptr<Izlenen<QList<ParaGunu>>> paraGunleriniIzle(Kap &kap)
{
    return izle<QList<ParaGunu>>(
        kap, {"cari_hareketleri"}, [](VtDosyasi &d, const QString &sirketId, QDate bugun) {
            QList<ParaGunu> gunler;
            // In the first days of January the week can begin in the old year: on Thursday 1
            // January 2026 it began on 29 December 2025, and reading starts there.
            const QDate ilk = std::min(donemBasi(PanoDonemi::yil, bugun), donemBasi(PanoDonemi::hafta, bugun));
            d.gez("SELECT tarih, " + Sorgu::toplam(Sorgu::kurus("alacak")) + ", " +
                      Sorgu::toplam(Sorgu::kurus("borc")) +
                      " FROM cari_hareketleri WHERE silindi = 0 AND +sirket_id = ? AND tarih >= ? AND islem_turu IN " +
                      paraTurleri() + " GROUP BY tarih",
                  {sirketId, Bicim::sunucuTarih(ilk)}, [&](const Satir &s) {
                      gunler.append({s[0].toString(), s[1].toLongLong(), s[2].toLongLong()});
                  });
            return gunler;
        });
}

// Of its own accord SQLite goes by the kind, and looks at every document. While a company is downloaded for the first
// time there are no such indexes.
static QByteArray vadeDizini(VtDosyasi &d)
{
    const QByteArray ad = "yx_belgeler_vade";
    // SQLite refuses a statement whose INDEXED BY names an index that doesn't exist, so the clause
    // is added only after looking it up.
    return d.tek("SELECT 1 FROM sqlite_master WHERE name = ?", {ad}) ? " INDEXED BY " + ad : QByteArray();
}

// Who owes is known already, so only the dues of these accounts are looked at.
std::unique_ptr<Izlenen<Gecikenler>> gecikenleriIzle(Kap &kap)
{
    auto &cariler = carilerSaglayici(kap);
    const auto borclular = [&cariler] {
        QStringList idler;
        // Until the accounts are loaded the list is empty and nothing counts as overdue; the tie
        // to `cariler` below has it read again. A balance of exactly zero doesn't count as owing.
        if (cariler.yuklendi())
            for (const Satir &c : cariler.deger())
                if (c.sayi("borc_k") > c.sayi("alacak_k"))
                    idler << c[0].toString();
        return Sorgu::idListesi(idler);
    };
    auto &sirket = sirketSaglayici(kap);
    auto &bugun = bugunSaglayici(kap);
    auto izlenen = std::make_unique<Izlenen<Gecikenler>>(
        veritabaniSaglayici(kap), QSet<QString>{"belgeler"}, [=, &sirket, &bugun] {
            return [sirketId = sirket.deger(), gun = Bicim::sunucuTarih(bugun.deger()),
                    borclular = borclular()](VtDosyasi &d) {
                // Both queries use this condition, and `degerler` must follow the order of its
                // three question marks. An invoice without a due date is left out, and so is one
                // due today: on 10 March the latest due date that counts is 9 March.
                const QByteArray kosul = " FROM belgeler" + vadeDizini(d) + " WHERE tur IN " + turListesi(satisTuru) +
                                         " AND vade > '' AND vade < ? AND silindi = 0 AND iptal = 0 AND +sirket_id = ?"
                                         " AND cari_id IN (SELECT value FROM json_each(?))";
                const QVariantList degerler{gun, sirketId, borclular};
                // COUNT always returns a row, so the result can be dereferenced. The inner query
                // picks the four oldest by rowid, and the outer one sorts again because IN keeps
                // no order.
                return Gecikenler{(*d.tek("SELECT COUNT(*)" + kosul, degerler))[0].toInt(),
                                  d.oku("SELECT id, tur, belge_no, vade, cari_unvan, genel_toplam FROM belgeler WHERE"
                                        " rowid IN (SELECT rowid" +
                                            kosul + " ORDER BY vade, rowid LIMIT 4) ORDER BY vade, rowid",
                                        degerler)};
            };
        });
    izlenen->bagliOl(sirket);
    izlenen->bagliOl(bugun);
    izlenen->bagliOl(cariler);
    return izlenen;
}

PanoTutarlari panoTutarlari(const QList<BelgeGunu> &belgeler, const QList<ParaGunu> &para, PanoDonemi donem,
                            QDate bugun)
{
    const QString ilk = Bicim::sunucuTarih(donemBasi(donem, bugun));
    const QString son = Bicim::sunucuTarih(bugun);
    PanoTutarlari t;
    for (const BelgeGunu &b : belgeler) {
        // Both ends belong to the period; what is dated after today is left out.
        if (b.gun < ilk || b.gun > son)
            continue;
        const Ondalik tutar = Ondalik::basamakli(b.tutar, 2);
        const Ondalik kdv = Ondalik::basamakli(b.iptal ? 0 : b.kdv, 2);
        // The order of the cases matters: what is neither a sale nor an expense counts as a
        // purchase, and its VAT only if the kind carries any. A purchase of 12000 kuruş with 2000
        // of VAT adds 120.00 to `alis` and 20.00 to `gelenKdv`.
        if (satisTuru(b.tur)) {
            t.satis += tutar;
            t.satisKdv += kdv;
        } else if (b.tur == masrafFisi || masrafTuru(b.tur)) {
            t.masraf += tutar;
            t.gelenKdv += kdv;
        } else {
            t.alis += tutar;
            if (kdvliTur(b.tur))
                t.gelenKdv += kdv;
        }
    }
    for (const ParaGunu &p : para) {
        if (p.gun < ilk || p.gun > son)
            continue;
        t.tahsilat += Ondalik::basamakli(p.tahsilat, 2);
        t.tediye += Ondalik::basamakli(p.tediye, 2);
        // Every period ends today, so these two come out the same whichever is chosen.
        if (p.gun == son) {
            t.bugunTahsilat += Ondalik::basamakli(p.tahsilat, 2);
            t.bugunTediye += Ondalik::basamakli(p.tediye, 2);
        }
    }
    return t;
}

QList<Ondalik> aylikSatislar(const QList<BelgeGunu> &belgeler, int yil)
{
    QList<Ondalik> aylar(12);
    // From "2025-03-14" the month is read as 3 and goes to index 2. Text that is no number gives
    // 0, which the range check keeps away from the index.
    for (const BelgeGunu &b : belgeler)
        if (const int ay = b.gun.mid(5, 2).toInt(); satisTuru(b.tur) && b.gun.left(4).toInt() == yil && ay >= 1 && ay <= 12)
            aylar[ay - 1] += Ondalik::basamakli(b.tutar, 2);
    return aylar;
}
