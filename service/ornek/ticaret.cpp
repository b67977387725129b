// A working day: sales, purchases, collections and payments.
#include "belgeler.h"

using namespace Qt::StringLiterals;
using namespace servis;

// Meat is asked for more often than anything else.
static OrnekStok &satilan(Ornek &o) { return o.olur(15) ? o.stoklar[o.sec(5)] : o.biri(o.stoklar); }

// Picks up to enCokSatir products with amounts in thousandths of a unit. The result may be shorter
// or even empty, so callers check it before they write a document. The lines point into o.stoklar,
// which must not grow while they are in use.
static QList<OrnekSatir> satilanlar(Ornek &o, int enCokSatir, int enCokMiktar)
{
    QList<OrnekSatir> satirlar;
    for (int n = o.arasi(1, enCokSatir); n > 0; --n) {
        OrnekStok &stok = satilan(o);
        // Each line is held to the stock on its own, so the same product twice could sell more
        // than there is. A repeat is dropped and not drawn again.
        if (std::ranges::find(satirlar, &stok, &OrnekSatir::stok) != satirlar.end())
            continue;
        // Goods by weight get any amount from half a kilo up, the rest whole pieces. With
        // enCokMiktar = 4 that is at most 3.2 kg or 4 pieces.
        const int istenen = stok.kilolu ? o.arasi(500, 800 * enCokMiktar) : o.arasi(1, enCokMiktar) * 1000;
        // Sells no more than what is in stock; a product that has run out gives no line.
        if (const qint64 miktar = std::min(qint64(istenen), stok.miktar); miktar > 0)
            satirlar << OrnekSatir{
                .stok = &stok, .miktar = miktar, .fiyat = stok.satis, .kdv = stok.kdv, .iskonto = o.olur(15) ? 5 : 0};
    }
    return satirlar;
}

// Each document of the way is made from the one before. Not every deal gets to its end.
static OrnekBelge zincir(Ornek &o, OrnekCari &cari, const QList<OrnekSatir> &satirlar, const QStringList &yol)
{
    // The number of documents to write, at least one. The shorter draw can also hit the full
    // length, so a way of two steps is completed in about 92 of 100 cases.
    const qsizetype son = o.olur(85) ? yol.size() : 1 + o.sec(int(yol.size()));
    OrnekBelge b{.tur = yol.first(), .cari = &cari, .satirlar = satirlar};
    for (qsizetype i = 0; i < son; ++i) {
        const bool sonuncu = i + 1 == son;
        // The delivery note is written before its invoice, so the invoice's id is set aside now. A
        // note that ends the way gets none.
        if (!sonuncu && b.tur.endsWith("irsaliyesi"_L1))
            b.faturaId = o.yeniId();
        // Set before writing, so that the document is stored as converted from the start.
        b.donustu = !sonuncu;
        belgeYaz(o, b);
        // Leaves before yol[i + 1] would reach past the end, and keeps b as the last document
        // written.
        if (sonuncu)
            break;
        b = donustur(b, yol[i + 1]);
    }
    return b;
}

static void sat(Ornek &o)
{
    const QList<OrnekSatir> satirlar = satilanlar(o, 6, 60);
    if (satirlar.isEmpty())
        return;
    // Built from the end to the front. The longest way is offer, order, delivery note, invoice; an
    // offer only comes before an order.
    QStringList yol{u"satis_faturasi"_s};
    if (o.olur(25))
        yol.prepend(u"satis_irsaliyesi"_s);
    if (o.olur(20))
        yol.prepend(u"alinan_siparis"_s);
    if (yol.first() == "alinan_siparis"_L1 && o.olur(30))
        yol.prepend(u"verilen_teklif"_s);
    const OrnekBelge b = zincir(o, o.musteri(), satirlar, yol);
    // A deal that stopped early has no invoice yet, so there is nothing to pay on the spot.
    if (b.tur == "satis_faturasi"_L1 && o.olur(15))
        pesinOde(o, b, o.olur(50) ? u"nakit"_s : u"pos"_s, o.kasa);
}

static void fisKes(Ornek &o)
{
    // Counter sales all go to the first customer, the one acilisYap leaves without an opening
    // balance.
    OrnekBelge b{.tur = u"satis_fisi"_s,
                 .cari = &o.musteriler.first(),
                 .satirlar = satilanlar(o, 3, 4),
                 .aciklama = u"Hızlı Satış"_s};
    if (b.satirlar.isEmpty())
        return;
    belgeYaz(o, b);
    pesinOde(o, b, o.olur(45) ? u"nakit"_s : u"pos"_s, o.magazaKasa);
}

// Small money over the counter, booked as income.
static void tezgahSat(Ornek &o)
{
    // Whole lira, from 40 up to 900. Only money is booked here, with no customer and no stock.
    const Tutar tutar{qint64(o.arasi(40, 900)) * 100};
    if (o.olur(75)) {
        kasaHareketi(o, o.magazaKasa, giren, tutar, u"gelir"_s, {u"manuel"_s, {}, o.numara("kasa"), u"Tezgâh satışı"_s},
                     {{u"kategori"_s, u"Perakende satış"_s}});
    } else {
        // Card money goes straight to the bank account, and the commission is booked for the same
        // amount.
        bankaHareketi(o, o.banka, giren, tutar, u"diger"_s,
                      {u"manuel"_s, {}, o.numara("banka"), u"Tezgâh satışı, kartla"_s});
        posKomisyonu(o, tutar.kurus);
    }
}

static void alisYap(Ornek &o)
{
    QList<OrnekSatir> satirlar;
    for (int n = o.arasi(3, 9); n > 0; --n) {
        OrnekStok &stok = o.biri(o.stoklar);
        // A product may come twice, since nothing limits a purchase. These amounts refill the
        // stock that satilanlar sells from.
        satirlar << OrnekSatir{
            .stok = &stok, .miktar = qint64(o.arasi(40, 130)) * 1000, .fiyat = stok.alis, .kdv = stok.kdv};
    }
    QStringList yol{u"alis_faturasi"_s};
    if (o.olur(20))
        yol.prepend(u"alis_irsaliyesi"_s);
    if (o.olur(25))
        yol.prepend(u"verilen_siparis"_s);
    if (yol.first() == "verilen_siparis"_L1 && o.olur(30))
        yol.prepend(u"alinan_teklif"_s);
    zincir(o, o.tedarikci(), satirlar, yol);
}

static void tahsilEt(Ornek &o)
{
    OrnekCari &cari = o.musteri();
    if (cari.bakiye < 50'000)
        return;
    // Usually one to four tenths, cut to steps of 50 lira: three tenths of 1'234'500 give 370'000
    // kuruş. The limit of 50'000 above makes sure that even one tenth leaves a step of 5'000.
    const qint64 tutar = o.olur(10) ? cari.bakiye : cari.bakiye * o.arasi(1, 4) / 50'000 * 5000;
    const QString sekil = o.olur(40) ? u"nakit"_s : o.olur(60) ? u"dekont"_s : u"pos"_s;
    odeme(o, cari, giren, {tutar}, sekil, o.kasa, {u"tahsilat"_s, {}, o.numara("cari_evrak"), u"Tahsilat"_s});
}

static void tediyeYap(Ornek &o)
{
    OrnekCari &cari = o.tedarikci();
    const bool dovizli = !cari.doviz.isEmpty(); // who is paid less often, and in parts
    // What we owe a supplier is a negative balance, so this returns while the debt is below 1'000
    // lira, or 60'000 for one paid in foreign currency.
    if (cari.bakiye > (dovizli ? -6'000'000 : -100'000))
        return;
    const int pay = o.arasi(4, dovizli ? 7 : 10);
    Tutar tutar{-cari.bakiye * pay / 10};
    if (dovizli) { // at the rate of its invoices, so that both balances fall alike
        tutar.doviz = cari.doviz;
        tutar.dovizTutar = -cari.dovizBakiye * pay / 10;
        // The rate has four decimals, held as a whole number. For 4'500'000 kuruş against 105'000
        // cents it is 428'571. The lira amount is then worked out again from it, rounded to the
        // nearest kuruş, and becomes 4'499'996, so that amount and rate agree.
        tutar.kur = tutar.kurus * 10'000 / tutar.dovizTutar;
        tutar.kurus = (tutar.dovizTutar * tutar.kur + 5000) / 10'000;
    }
    // Cash is used only if the box holds more than the amount; otherwise the credit card pays.
    const bool kasadaVar = o.kasaBakiyeleri.value(o.kasa) > tutar.kurus;
    const QString sekil = dovizli || o.olur(80) ? u"dekont"_s : kasadaVar ? u"nakit"_s : u"kredi_karti"_s;
    odeme(o, cari, cikan, tutar, sekil, o.kasa, {u"tahsilat"_s, {}, o.numara("cari_evrak"), u"Tediye"_s});
}

// A customer who is owed by a supplier of ours.
static void virmanYap(Ornek &o)
{
    OrnekCari &tedarikci = o.tedarikci();
    OrnekCari &musteri = o.musteri();
    // Half of the smaller debt, so neither balance crosses zero. With 80'000 owed to the supplier
    // and 50'000 by the customer, 25'000 is moved and 55'000 and 25'000 remain.
    const qint64 tutar = std::min(-tedarikci.bakiye, musteri.bakiye) / 2;
    if (tutar <= 0 || !tedarikci.doviz.isEmpty())
        return;
    // Both entries share this number and id, which marks them as the two sides of one transfer.
    const Sahip sahip{u"virman"_s, {}, o.numara("cari_evrak"), u"Mahsup"_s, o.yeniId()};
    cariHareketi(o, tedarikci, {tutar}, u"virman"_s, sahip);
    cariHareketi(o, musteri, {-tutar}, u"virman"_s, sahip);
}

// Most of what lies in a cash box, in whole hundreds.
static qint64 fazla(const Ornek &o, const QString &kasa)
{
    // Four fifths, cut to 100 lira: 123'456 kuruş give 90'000. An overdrawn box gives 0, which the
    // caller takes as nothing to move.
    return std::max(qint64(0), o.kasaBakiyeleri.value(kasa) * 8 / 10 / 10'000 * 10'000);
}

static void kartiOde(Ornek &o)
{
    if (o.kartBorcu <= 0)
        return;
    // Taken once, so that both sides carry the same amount whatever the first booking does to
    // o.kartBorcu.
    const Tutar borc{o.kartBorcu};
    const Sahip sahip{u"transfer"_s, {}, o.numara("banka"), u"Kart ekstresi ödemesi"_s, o.yeniId()};
    bankaHareketi(o, o.banka, cikan, borc, u"transfer"_s, sahip);
    bankaHareketi(o, {}, giren, borc, u"transfer"_s, sahip, {{u"kredi_karti_id"_s, o.krediKarti}});
}

static void acilisYap(Ornek &o)
{
    const Sahip devir{u"manuel"_s, {}, u"DEVIR"_s, u"Açılış bakiyesi"_s};
    // Grows in whole steps with the size of the example: 250 percent gives 2, and anything under
    // 200 gives 1.
    const qint64 kat = std::max(1, o.yuzde / 100);
    kasaHareketi(o, o.kasa, giren, {2'500'000 * kat}, u"acilis"_s, devir);
    bankaHareketi(o, o.banka, giren, {180'000'000 * kat}, u"acilis"_s, devir);
    const qint64 euro = 8'000'000 * kat;
    // Foreign money is booked with its value in lira beside it; the division by 10'000 takes out
    // the four decimals of the rate.
    bankaHareketi(o, o.euroBanka, giren, {euro * o.kur(u"EUR") / 10'000, u"EUR"_s, o.kur(u"EUR"), euro}, u"acilis"_s,
                  devir);
    const qint64 kasadaki = 125'000 * kat;
    kasaHareketi(o, o.euroKasa, giren, {kasadaki * o.kur(u"EUR") / 10'000, u"EUR"_s, o.kur(u"EUR"), kasadaki},
                 u"acilis"_s, devir);
    // Sales are held to the stock, so without this opening amount nothing could be sold before the
    // first purchase. The value is at cost: 250 pieces at 14'500 make 3'625'000 kuruş.
    for (OrnekStok &stok : o.stoklar) {
        const qint64 miktar = qint64(o.arasi(100, 400)) * 1000;
        stokHareketi(o, stok, o.depolar.first(), giren, miktar, stok.alis * miktar / 1000, u"devir"_s,
                     {u"manuel"_s, {}, u"DEVIR"_s, u"Açılış stoğu"_s}, {{u"maliyete_ekle"_s, 1}});
    }
    for (OrnekCari &cari : o.musteriler)
        if (&cari != &o.musteriler.first() && o.olur(30))
            cariHareketi(o, cari, {qint64(o.arasi(10, 300)) * 10'000}, u"acilis"_s, devir);
}

namespace {
struct Is {
    void (*yap)(Ornek &);
    int yilda; // in a small business
};
} // namespace
static constexpr Is isler[] = {{alisYap, 300},   {sat, 1500},      {fisKes, 1800}, {tezgahSat, 10'000},
                               {tahsilEt, 5000}, {tediyeYap, 900}, {virmanYap, 30}};

// Everything that comes up on one day, in any order over the working hours.
static void gunuYaz(Ornek &o)
{
    QList<const Is *> bugun;
    // Puts a job in the list as many times as it falls on this day, which may be none.
    for (const Is &is : isler)
        bugun.insert(bugun.size(), o.gunluk(is.yilda), &is);
    // Shuffles by swapping each place with one at or before it, so that sales and purchases mix
    // instead of running job by job.
    for (qsizetype i = bugun.size() - 1; i > 0; --i)
        bugun.swapItemsAt(i, o.sec(int(i) + 1));

    const QDateTime sabah = o.an;
    const qint64 sure = o.an.date() == o.ayar.gun ? 1800 : 34'000; // seconds; today has only begun
    for (qsizetype i = 0; i < bugun.size(); ++i) {
        // Reckoned from the morning and not from the last job, so the steps do not add up. Four
        // jobs on a full day start after 0, 8'500, 17'000 and 25'500 seconds. An empty day never
        // gets to the division.
        o.an = sabah.addSecs(sure * i / bugun.size());
        bugun[i]->yap(o);
    }
}

static void haftayiKapat(Ornek &o) // the takings go to the bank
{
    // The shop's box is emptied into the main one first, so its takings are part of what then goes
    // to the bank.
    if (const qint64 tutar = fazla(o, o.magazaKasa))
        aktar(o, o.magazaKasa, o.kasa, {}, tutar);
    if (const qint64 tutar = fazla(o, o.kasa))
        aktar(o, o.kasa, {}, o.banka, tutar);
}

void servis::ticaretiBaslat(Ornek &o)
{
    // Runs at once, while the rest is only registered for later days. Products, customers and
    // accounts must exist by now.
    acilisYap(o);
    o.herGun([&o] {
        gunuYaz(o);
        if (o.an.date().dayOfWeek() == Qt::Friday)
            haftayiKapat(o);
    });
    o.herAy(15, [&o] { kartiOde(o); });
    o.herAy(28, [&o] {
        // Draws a new number at each call, so the entries of the day do not share one.
        const auto sahip = [&](const char *seri, const QString &aciklama) {
            return Sahip{u"manuel"_s, {}, o.numara(seri), aciklama};
        };
        kasaHareketi(o, o.kasa, giren, {o.arasi(5, 25) * 10'000}, u"gelir"_s, sahip("kasa", u"Hurda karton satışı"_s),
                     {{u"kategori"_s, u"Diğer gelir"_s}});
        kasaHareketi(o, o.kasa, cikan, {o.arasi(3, 12) * 10'000}, u"gider"_s, sahip("kasa", u"Pazar yeri kirası"_s),
                     {{u"kategori"_s, u"Diğer gider"_s}});
        const qint64 euro = qint64(o.arasi(4, 30)) * 1000;
        kasaHareketi(o, o.euroKasa, giren, {euro * o.kur(u"EUR") / 10'000, u"EUR"_s, o.kur(u"EUR"), euro}, u"gelir"_s,
                     sahip("kasa", u"Turist grubuna satış"_s), {{u"kategori"_s, u"Perakende satış"_s}});
        bankaHareketi(o, o.banka, cikan, {o.arasi(100, 900) * 100}, u"masraf"_s,
                      sahip("banka", u"Hesap işletim ücreti"_s));
        bankaHareketi(o, o.banka, giren, {o.arasi(10, 400) * 100}, u"faiz"_s, sahip("banka", u"Vadesiz faiz"_s));
    });
}
