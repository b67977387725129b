// What the restaurant has sold, at the prices of its tickets. Sales count on the day on which their ticket was closed,
// what was cancelled or given away when that was done.
#include "restoran.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

// Exact sums: amounts and quantities are stored with a fixed number of places.
static QByteArray toplam(const char *sutun, const QByteArray &kosul, int basamak)
{
    // The point is taken out of the stored text and whole numbers are summed, so no binary
    // fractions pile up. With two places, '12.50' and '3.75' become 1250 and 375, their sum 1625
    // is divided by 100.0 and printed as '16.25'. Rows that miss the condition add 0, and no rows
    // at all give 0 as well. The column must really hold `basamak` places: '12.5' would count as
    // 125.
    const QByteArray us = "1" + QByteArray(basamak, '0');
    return "printf('%." + QByteArray::number(basamak) + "f',COALESCE(SUM(iif(" + kosul + ",CAST(REPLACE(" + sutun +
           ",'.','') AS INTEGER),0)),0)/" + us + ".0)";
}
static QByteArray tutar(const QByteArray &kosul) { return toplam("tutar", kosul, 2); }
// Quantities have four places, so '1.5000' is summed as 15000 and divided by 10000.0.
static QByteArray miktar(const QByteArray &kosul) { return toplam("miktar", kosul, 4); }

// `ne` is "satis", "ikram" or "iptal"; ?1 and ?2 are the first day and the one after the last.
static const QByteArray satirlar = R"(
SELECT k.*, a.tur, a.masa, a.salon, a.masa_id, 'satis' AS ne FROM rst_kalemler k JOIN rst_hesaplar a ON a.id = k.adisyon_id
    WHERE k.durum = 'odendi' AND a.durum = 'kapandi' AND a.kapanis >= ?1 AND a.kapanis < ?2
UNION ALL
SELECT k.*, a.tur, a.masa, a.salon, a.masa_id, iif(k.durum = 'iptal', 'iptal', 'ikram') AS ne FROM rst_kalemler k
    JOIN rst_hesaplar a ON a.id = k.adisyon_id
    WHERE (k.durum = 'iptal' OR k.ikram) AND k.islem_zaman >= ?1 AND k.islem_zaman < ?2)";

// Turns the two days of the request into one pair of bounds, then runs each query of the report
// with it: the totals from the lines, the counts from the closed tickets, and four lists.
static Cevap rapor(const Is &is)
{
    const auto gun = [&](const char *ad) {
        // A day that is missing or malformed gives an invalid date, and the request is refused
        // before any query runs.
        const QDate gun = QDate::fromString(is.c.istek.sorgu.queryItemValue(QLatin1String(ad)), Qt::ISODate);
        if (!gun.isValid())
            throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Dönem eksik ya da hatalı."_s);
        return gun;
    };
    // The last day moves on by one because the queries compare with `< ?2`: for a period up to 5
    // May the bound is 6 May, and a ticket closed late on the 5th still counts.
    const QVariantList donem{gun("bas").toString(Qt::ISODate), gun("bit").addDays(1).toString(Qt::ISODate)};
    // Binds the same two days each time, so whatever is given as `kaynak` has to use ?1 and ?2.
    const auto liste = [&](const QByteArray &sutunlar, const QByteArray &kaynak) {
        return dizi(is.vt, sutunlar, kaynak, donem);
    };
    // One line may come up in both halves of the union, each with its own moment. A line that was
    // given away and then cancelled comes up in the second half as 'iptal'.
    const QByteArray hepsi = "(" + satirlar + ")";
    // These conditions are pieces of SQL that are 1 or 0 for a row; summing one, as for
    // iptal_adet, counts its rows.
    const QByteArray satis = "ne = 'satis'";
    const QByteArray ikram = "ne = 'ikram'";
    const QByteArray iptal = "ne = 'iptal'";

    // One row for each ticket that was closed with a sale.
    const QByteArray adisyonlar = "(SELECT *, CAST(ROUND((julianday(kapanis) - julianday(acilis)) * 1440) AS INTEGER)"
                                  " AS sure FROM rst_hesaplar WHERE durum = 'kapandi' AND odenen <> '0.00'"
                                  " AND kapanis >= ?1 AND kapanis < ?2)";
    // An aggregate without GROUP BY gives one row even for an empty period, so first() has
    // something to take.
    QJsonObject ozet = liste(tutar(satis) + " AS ciro, " + tutar(ikram) + " AS ikram, " + tutar(iptal) +
                                 " AS iptal, COALESCE(SUM(" + iptal + "),0) AS iptal_adet",
                             hepsi)
                           .first()
                           .toObject();
    // `sure` is in minutes: a difference of 0.0625 days times 1440 is 90. AVG passes over NULL, so
    // only tables enter the average time; without any it is null.
    const QJsonObject sayilar = liste("COUNT(*) AS adisyon, CAST(AVG(iif(tur = 'masa',sure,NULL)) AS INTEGER) AS"
                                      " ortalama_sure, COALESCE(SUM(tur = 'masa'),0) AS masa,"
                                      " COALESCE(SUM(tur = 'paket'),0) AS paket, COALESCE(SUM(tur = 'gelal'),0) AS"
                                      " gelal",
                                      adisyonlar)
                                    .first()
                                    .toObject();
    const int adisyon = sayilar["adisyon"].toInt();
    ozet["adisyon"] = adisyon;
    ozet["ortalama_sure"] = sayilar["ortalama_sure"];
    // The divisor is at least 1, so a period without tickets does not divide by zero. 250.00 over
    // 4 tickets gives 62.50.
    ozet["ortalama_adisyon"] = ond(ozet["ciro"].toVariant()).bol(std::max(1, adisyon)).m(2);
    ozet["turler"] = QJsonObject{{"masa", sayilar["masa"]}, {"paket", sayilar["paket"]}, {"gelal", sayilar["gelal"]}};

    // Staff are grouped by name and by whether there is a waiter's id, so a user who shares a
    // waiter's name keeps a row of his own, marked "(kasa)". COUNT(DISTINCT) skips NULL, so only
    // tickets with a sold line of theirs count. Products are grouped by the code, name and unit on
    // the line too: after a renaming the old and new names stand apart. Tables go by id, so equal
    // names in two halls do not mix.
    return QJsonObject{
        {"ozet", ozet},
        {"garsonlar", liste("garson || iif(COALESCE(garson_id,'') = '',' (kasa)','') AS ad, COUNT(DISTINCT iif(" +
                                satis + ",adisyon_id,NULL)) AS adisyon, " + miktar(satis) + " AS miktar, " +
                                tutar(satis) + " AS tutar, " + tutar(ikram) + " AS ikram, COALESCE(SUM(" + iptal +
                                "),0) AS iptal_adet, " + tutar(iptal) + " AS iptal",
                            hepsi + " GROUP BY garson, COALESCE(garson_id, '') = '' ORDER BY garson")},
        {"urunler", liste("kod, ad, birim, " + miktar(satis) + " AS miktar, " + tutar(satis) + " AS tutar, " +
                              miktar(ikram) + " AS ikram_miktar, " + miktar(iptal) + " AS iptal_miktar",
                          hepsi + " GROUP BY stok_id, kod, ad, birim ORDER BY ad")},
        {"islemler", liste("islem_zaman AS zaman, ne AS tur, iif(tur = 'masa',salon || ' · ' || masa,masa) AS yer, ad,"
                           " miktar, tutar, islem_sebep AS sebep, islem_yapan AS yapan, garson",
                           hepsi + " WHERE ne <> 'satis' ORDER BY islem_zaman DESC")},
        {"masalar", liste("salon, masa AS ad, COUNT(*) AS adisyon, CAST(AVG(sure) AS INTEGER) AS ortalama_sure, " +
                              toplam("odenen", "1", 2) +
                              " AS tutar, printf('%.2f',SUM(odenen) / COUNT(*)) AS"
                              " ortalama_tutar",
                          adisyonlar + " WHERE tur = 'masa' GROUP BY masa_id ORDER BY salon, masa")},
    };
}

// `::rapor` is the function above, Gerek::rapor the right that it needs.
QList<Uc> restoran::satisRaporuUclari() { return {{"GET", u"restoran/rapor"_s, Uc::sirkete, uc<Gerek::rapor, ::rapor>}}; }
