// Instalment plans and subscriptions.
#include "belgeler.h"

using namespace Qt::StringLiterals;
using namespace servis;

// Sells on instalments and rents by subscription, with most of the work put off to later days.
// planYap invoices a sale, splits the amount and books a call of taksitOde for the due dates;
// aboneYap books a monthly invoice. The postponed calls hold references to customers and services
// inside Ornek, so those lists must not move their entries once this has started.
static void taksitOde(Ornek &o, OrnekCari &cari, const QString &taksit, qint64 tutar)
{
    odeme(o, cari, giren, {tutar}, u"nakit"_s, o.kasa,
          {u"tahsilat"_s, taksit, o.numara("cari_evrak"), u"Taksit tahsilatı"_s});
    o.guncelle(u"taksitler"_s, taksit, {{u"odenen"_s, Ornek::tl(tutar)}, {u"odeme_tarihi"_s, o.gun()}});
}

// A fridge for the customer's shop, paid month by month. One in eight instalments stays open.
static void planYap(Ornek &o)
{
    OrnekCari &cari = o.musteri();
    OrnekBelge b{.tur = u"satis_faturasi"_s,
                 .cari = &cari,
                 .satirlar = {{.hizmet = &o.hizmetler[1], .fiyat = o.arasi(12, 45) * 100'000}},
                 .aciklama = u"Vitrin dolabı kurulumu"_s};
    // Has to run before the plan, which reads the amount to pay and the document's id from b.
    belgeYaz(o, b);
    const int sayi = o.arasi(3, 9);
    // A fifth, cut to whole lira. For 1'234'567 kuruş the down payment is 246'900.
    const qint64 pesinat = b.odenecek / 5 / 100 * 100;
    const qint64 taksit = (b.odenecek - pesinat) / sayi;
    const QString plan = o.ekle(u"taksit_planlari"_s, {{u"cari_id"_s, cari.id},
                                                       {u"belge_id"_s, b.id},
                                                       {u"tarih"_s, o.gun()},
                                                       {u"toplam"_s, Ornek::tl(b.odenecek)},
                                                       {u"pesinat"_s, Ornek::tl(pesinat)},
                                                       {u"taksit_sayisi"_s, sayi},
                                                       {u"aciklama"_s, b.aciklama}});
    odeme(o, cari, giren, {pesinat}, u"nakit"_s, o.kasa, {u"tahsilat"_s, {}, o.numara("cari_evrak"), u"Peşinat"_s});
    for (int n = 1; n <= sayi; ++n) {
        // The last instalment takes what the division left over. With 987'667 still open and four
        // instalments, three are 246'916 and the last is 246'919, so the plan adds up exactly.
        const qint64 tutar = n < sayi ? taksit : b.odenecek - pesinat - taksit * (sayi - 1);
        // Counted from the day of sale and not from the previous due date, so a sale on 31 January
        // is due at the end of February and on 31 March again.
        const QDate vade = o.an.date().addMonths(n);
        const QString id = o.ekle(
            u"taksitler"_s,
            {{u"plan_id"_s, plan}, {u"sira"_s, n}, {u"vade"_s, Ornek::gunMetni(vade)}, {u"tutar"_s, Ornek::tl(tutar)}});
        if (!o.olur(12))
            o.sonra(int(o.an.date().daysTo(vade)), [&o, &cari, id, tutar] { taksitOde(o, cari, id, tutar); });
    }
}

static void aboneYap(Ornek &o, int gun)
{
    OrnekCari &cari = o.musteri();
    const OrnekHizmet &hizmet = o.hizmetler[0];
    const QString id = o.ekle(u"abonelikler"_s, {{u"cari_id"_s, cari.id},
                                                 {u"ad"_s, hizmet.ad},
                                                 {u"hizmet_id"_s, hizmet.id},
                                                 {u"tutar"_s, Ornek::tl(hizmet.fiyat)},
                                                 {u"baslangic"_s, o.gun()},
                                                 {u"gun"_s, gun}});
    o.herAy(gun, [&o, &cari, &hizmet, id] {
        OrnekBelge b{.tur = u"satis_faturasi"_s,
                     .cari = &cari,
                     .satirlar = {{.hizmet = &hizmet, .fiyat = hizmet.fiyat}},
                     .aciklama = hizmet.ad};
        belgeYaz(o, b);
        // Keeps the first seven characters of the day, which is year and month in an ISO date.
        o.guncelle(u"abonelikler"_s, id, {{u"son_donem"_s, o.gun().left(7)}});
    });
}

void servis::taksitleriBaslat(Ornek &o)
{
    // Days up to 28 occur in every month, so no invoice is skipped in February.
    for (int n = o.adet(6); n > 0; --n)
        aboneYap(o, o.arasi(1, 28));
    o.herGun([&o] {
        for (int n = o.gunluk(20); n > 0; --n)
            planYap(o);
    });
}
