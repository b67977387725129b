// Expenses: vouchers, those that come every month, and invoices for them.
#include "belgeler.h"

using namespace Qt::StringLiterals;
using namespace servis;

namespace {
struct MasrafTuru {
    QString ad;
    int kdv;
    QString odemeTuru;
    // Upper limit for the random vouchers; 0 for the kinds that herAyOde pays at a fixed amount.
    int enCok; // lira
    QString id = {};
};

// Holds a reference to the kind of expense, so a Fis must not outlive the call it is made for.
struct Fis {
    const MasrafTuru &tur;
    QString aciklama;
    qint64 tutar; // with VAT
    QString sablon = {};
};
} // namespace

static OrnekCari &musavir(Ornek &o) { return o.isletme(u"Denk Hesap Mali Müşavirlik"_s); }

// How it is paid, as vouchers and templates hold it.
static Alanlar odemeAlanlari(Ornek &o, const QString &odemeTuru)
{
    // Only the column that matches the way of payment gets an id; the others stay null.
    const auto yer = [&](const QString &tur, const QString &id) {
        return odemeTuru == tur ? QVariant(id) : QVariant();
    };
    return {{u"odeme_turu"_s, odemeTuru},
            {u"kasa_id"_s, yer(u"kasa"_s, o.kasa)},
            {u"banka_hesap_id"_s, yer(u"banka"_s, o.banka)},
            {u"kredi_karti_id"_s, yer(u"kredi_karti"_s, o.krediKarti)},
            {u"cari_id"_s, odemeTuru == "cari"_L1 ? QVariant(musavir(o).id) : QVariant()}};
}

static void fisYaz(Ornek &o, const Fis &f)
{
    // Takes the VAT out of the total, rounded to the nearest kuruş. 89'900 at 20 per cent gives
    // (8'990'000 + 60) / 120 = 74'917; the VAT is what is left, 14'983, so both add up to the
    // total.
    const qint64 matrah = (f.tutar * 100 + (100 + f.tur.kdv) / 2) / (100 + f.tur.kdv);
    const Sahip sahip{u"masraf"_s, o.yeniId(), o.numara("masraf_fisi"), f.aciklama, o.yeniId()};
    Alanlar alanlar{{u"id"_s, sahip.id},
                    {u"fis_no"_s, sahip.evrakNo},
                    {u"tarih"_s, o.gun()},
                    {u"masraf_turu_id"_s, f.tur.id},
                    {u"aciklama"_s, f.aciklama},
                    {u"kdv_orani"_s, Ornek::oran(f.tur.kdv)},
                    {u"matrah"_s, Ornek::tl(matrah)},
                    {u"kdv_tutar"_s, Ornek::tl(f.tutar - matrah)},
                    {u"tutar"_s, Ornek::tl(f.tutar)},
                    {u"sablon_id"_s, f.sablon.isEmpty() ? QVariant() : QVariant(f.sablon)},
                    {u"bag_id"_s, sahip.bag}};
    alanlar += odemeAlanlari(o, f.tur.odemeTuru);
    o.ekle(u"masraf_fisleri"_s, alanlar);

    // The matching movement follows the voucher and carries the same `sahip`. Anything but the
    // three named ways is owed to the accountant, with a minus because a balance counts what the
    // other side owes.
    if (f.tur.odemeTuru == "kasa"_L1)
        kasaHareketi(o, o.kasa, cikan, {f.tutar}, u"masraf_odeme"_s, sahip);
    else if (f.tur.odemeTuru == "banka"_L1)
        bankaHareketi(o, o.banka, cikan, {f.tutar}, u"masraf"_s, sahip);
    else if (f.tur.odemeTuru == "kredi_karti"_L1)
        bankaHareketi(o, {}, cikan, {f.tutar}, u"kredi_karti"_s, sahip, {{u"kredi_karti_id"_s, o.krediKarti}});
    else
        cariHareketi(o, musavir(o), {-f.tutar}, u"tahakkuk"_s, sahip);
}

static void herAyOde(Ornek &o, const QString &ad, const MasrafTuru &tur, qint64 tutar, int gun)
{
    Alanlar alanlar{{u"ad"_s, ad},
                    {u"masraf_turu_id"_s, tur.id},
                    {u"tutar"_s, Ornek::tl(tutar)},
                    {u"kdv_orani"_s, Ornek::oran(tur.kdv)},
                    {u"gun"_s, gun}};
    alanlar += odemeAlanlari(o, tur.odemeTuru);
    const QString id = o.ekle(u"masraf_sablonlari"_s, alanlar);
    // The copies matter: `ad` and `tur` belong to the caller and may be gone when the year runs.
    // Only `o` is a reference.
    o.herAy(gun, [=, &o] {
        const QString donem = o.gun().left(7);
        fisYaz(o, {tur, u"%1 (%2)"_s.arg(ad, donem), tutar, id});
        o.guncelle(u"masraf_sablonlari"_s, id, {{u"son_donem"_s, donem}});
    });
}

void servis::masraflariBaslat(Ornek &o)
{
    // Later code picks by index: the first five are drawn at random, 5 to 7 belong to the monthly
    // templates.
    QList<MasrafTuru> turler{{u"Yakıt"_s, 20, u"kredi_karti"_s, 3500}, {u"Yemek"_s, 10, u"kasa"_s, 1200},
                             {u"Kırtasiye"_s, 20, u"kasa"_s, 900},     {u"Kargo"_s, 20, u"kasa"_s, 700},
                             {u"Araç Bakım"_s, 20, u"banka"_s, 9000},  {u"Kira"_s, 20, u"banka"_s, 0},
                             {u"İnternet"_s, 20, u"kredi_karti"_s, 0}, {u"Müşavirlik"_s, 20, u"cari"_s, 0}};
    for (MasrafTuru &t : turler)
        t.id = o.ekle(u"masraf_turleri"_s,
                      {{u"ad"_s, t.ad}, {u"kdv_orani"_s, Ornek::oran(t.kdv)}, {u"odeme_turu"_s, t.odemeTuru}});

    herAyOde(o, u"Dükkân kirası"_s, turler[5], 4'800'000, 1);
    herAyOde(o, u"İnternet aboneliği"_s, turler[6], 89'900, 10);
    herAyOde(o, u"Mali müşavir"_s, turler[7], 750'000, 25);
    // The fee is booked on the 25th, so it is paid on the 5th after. A balance below zero is the
    // company's debt; without one nothing is written and no number is used up.
    o.herAy(5, [&o] { // what was asked for last month
        if (const qint64 borc = -musavir(o).bakiye; borc > 0)
            odeme(o, musavir(o), cikan, {borc}, u"dekont"_s, {},
                  {u"tahsilat"_s, {}, o.numara("cari_evrak"), u"Müşavirlik ücreti"_s});
    });
    o.herGun([&o, turler] {
        for (int n = o.gunluk(250); n > 0; --n) {
            const MasrafTuru &tur = turler[o.sec(5)];
            // From a sixth of the limit up to it, in whole lira: for 3500 that is 583 to 3500, or
            // 58'300 to 350'000 kuruş.
            fisYaz(o, {tur, tur.ad, qint64(o.arasi(tur.enCok / 6, tur.enCok)) * 100});
        }
    });
    o.herAy(18, [&o] {
        // The price is 18'000 to 42'000 lira, and the date in the document number keeps the
        // monthly invoices apart.
        OrnekBelge b{.tur = u"masraf_faturasi"_s,
                     .cari = &o.isletme(u"Kıyı Enerji Perakende Satış A.Ş."_s),
                     .satirlar = {{.hizmet = &o.hizmetler[3], .fiyat = o.arasi(180, 420) * 10'000}},
                     .aciklama = u"Elektrik tüketimi"_s,
                     .ek = {{u"ebelge_no"_s, u"ELK%1"_s.arg(o.an.date().toString(u"yyyyMMdd"))}}};
        belgeYaz(o, b);
        pesinOde(o, b, u"dekont"_s, {});
    });
}
