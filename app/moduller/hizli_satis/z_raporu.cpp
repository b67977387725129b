/*
 * Adds up one day's till sales from the database and lays them out for a paper roll. zHesapla runs
 * three grouped queries over the same document filter: counts and total, payments by kind, and VAT
 * by rate. What the payments leave of the total becomes the credit row. zPdf takes the finished
 * ZVeri and does no sums of its own.
 */
#include "z_raporu.h"

#include "moduller/fatura/fatura_denetimi.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"
#include "temel/metin.h"

QString zOdemeAdi(const QString &tur)
{
    // The default is worked out before the lookup, so odemeTuru is called for these two kinds as
    // well and has to cope with "veresiye".
    static const QHash<QString, QString> adlar{{"pos", "Kredi kartı (POS)"}, {"veresiye", "Veresiye (cari)"}};
    return adlar.value(tur, odemeTuru(tur).belgedeAd);
}

// The documents `b` of the day that the till has made.
static const QByteArray gununSatislari =
    " b.sirket_id = ?1 AND b.tarih >= ?2 AND b.tarih < ?3 AND b.aciklama = 'Hızlı Satış'"
    " AND b.tur IN ('satis_fisi', 'satis_faturasi') AND b.silindi = 0";

ZVeri zHesapla(VtDosyasi &d, const QString &sirketId, QDate gun)
{
    // The day is a half-open range: for 5 March it runs from the 5th up to, but not including, the
    // 6th, so the time of day doesn't matter. The order matches ?1, ?2 and ?3.
    const QVariantList degerler{sirketId, Bicim::sunucuTarih(gun), Bicim::sunucuTarih(gun.addDays(1))};
    const auto toplam = [](const char *sutun) {
        return Sorgu::toplam(Sorgu::kurus("COALESCE(" + QByteArray(sutun) + ", 0)"));
    };
    ZVeri z;
    z.gun = gun;
    // A day without sales gives no rows and leaves the zeros of ZVeri. Cancelled documents are
    // counted, but their amount stays out of the total.
    for (const Satir &s : d.oku("SELECT b.iptal, COUNT(*) AS adet, " + toplam("b.odenecek") +
                                    " AS toplam FROM belgeler b WHERE" + gununSatislari + " GROUP BY b.iptal",
                                degerler)) {
        (s.bayrak("iptal") ? z.iptal : z.satis) = int(s.sayi("adet"));
        if (!s.bayrak("iptal"))
            z.toplam = Sorgu::tl(s["toplam"]);
    }
    QByteArrayList turler;
    // The list is used twice below: to filter the movements, and joined by spaces to sort them. In
    // "nakit pos", INSTR finds nakit at 1 and pos at 7, so the rows keep the order of
    // odemeTurleri.
    for (const OdemeTuru &odeme : odemeTurleri)
        if (belgedeOlur(odeme, true))
            turler << odeme.tur.toUtf8();
    Ondalik kalan = z.toplam;
    // In SQLite a CROSS JOIN fixes the loop order: the day's documents come first, then the
    // movements of each.
    for (const Satir &s : d.oku("SELECT h.islem_turu, " + toplam("h.alacak") +
                                    " AS tutar FROM belgeler b CROSS JOIN cari_hareketleri h ON h.kaynak_id = b.id"
                                    " AND h.kaynak_tur = 'belge' AND h.silindi = 0"
                                    " AND h.islem_turu IN ('" +
                                    turler.join("', '") + "') WHERE" + gununSatislari +
                                    " AND b.iptal = 0 GROUP BY h.islem_turu"
                                    " ORDER BY INSTR('" +
                                    turler.join(' ') + "', h.islem_turu)",
                                degerler)) {
        z.odemeler.append({s.metin("islem_turu"), Sorgu::tl(s["tutar"])});
        kalan -= z.odemeler.last().second;
    }
    // Of a total of 100 with 60 paid by card, 40 is left and goes on account. It is added last,
    // and only when it isn't zero.
    if (!kalan.sifir())
        z.odemeler.append({"veresiye", kalan});
    // Grouped by number, so that rates written as 20 and 20.00 share one row; MAX then picks one
    // of the spellings.
    for (const Satir &s :
         d.oku("SELECT MAX(s.kdv_orani) AS oran, " + toplam("s.ara_tutar") + " AS matrah, " + toplam("s.kdv_tutar") +
                   " AS kdv FROM belgeler b CROSS JOIN belge_satirlari s ON s.belge_id = b.id"
                   " AND s.silindi = 0 WHERE" +
                   gununSatislari +
                   " AND b.iptal = 0 GROUP BY CAST(s.kdv_orani AS REAL)"
                   " ORDER BY CAST(s.kdv_orani AS REAL)",
               degerler))
        z.kdvler.append({ond(s["oran"]).kes().metin(), Sorgu::tl(s["matrah"]), Sorgu::tl(s["kdv"])});
    return z;
}

BaskiBelgesi zPdf(const ZVeri &z, const FirmaBilgisi &firma)
{
    // z and firma are captured by value, so the drawing doesn't depend on the caller's objects
    // still being there.
    return ruloBelgesi("Z Raporu " + Bicim::tarih(z.gun), 80, {4, 6, 4, 6}, [z, firma](Baski &baski) {
        BaskiSutunu s(baski, {}, baski.alan().width());
        const BaskiTipi duz = baski.tip(8.5);
        const BaskiTipi kalin = baski.tip(8.5, QFont::Bold);
        const BaskiTipi baslik = baski.tip(9, QFont::Bold);
        // Centred text needs a column of its own. It starts at the height s has reached and hands
        // its end back, or the next line would be drawn over it.
        const auto ortala = [&](const QString &metin, const BaskiTipi &tip) {
            BaskiSutunu orta(baski, {0, s.y}, baski.alan().width(), Baski::ortada);
            orta.yaz(metin, tip);
            s.y = orta.y;
        };
        const auto satir = [&](const QString &ad, const QString &deger, const BaskiTipi &tip) {
            s.bosluk(1.5);
            s.ikili(ad, deger, tip);
            s.bosluk(1.5);
        };
        const auto cizgi = [&] {
            s.bosluk(4);
            s.cizgi(.5);
            s.bosluk(4);
        };
        ortala(firma.unvan, baski.tip(10, QFont::Bold));
        s.bosluk(4);
        ortala("GÜN SONU (Z) RAPORU", baski.tip(11, QFont::Bold));
        ortala(Bicim::tarih(z.gun), baski.tip(9));
        cizgi();
        satir("Satış adedi", QString::number(z.satis), duz);
        if (z.iptal)
            satir("İptal edilen", QString::number(z.iptal), duz);
        satir("Toplam satış", Bicim::tutar(z.toplam) + " TL", kalin);
        cizgi();
        s.yaz("Ödeme türleri", baslik);
        for (const auto &[tur, tutar] : z.odemeler)
            satir(zOdemeAdi(tur), Bicim::tutar(tutar), duz);
        cizgi();
        s.yaz("KDV dökümü", baslik);
        for (const ZVeri::Kdv &k : z.kdvler)
            satir(u'%' + k.oran + "  matrah " + Bicim::tutar(k.matrah), Bicim::tutar(k.kdv), duz);
        cizgi();
        ortala("Bu rapor bilgi amaçlıdır; mali (ÖKC) Z raporu yerine geçmez.", baski.tip(7));
        return s.y;
    });
}
