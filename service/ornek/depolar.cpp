// Transfers between warehouses, counts, and repairs at customers.
#include "belgeler.h"

using namespace Qt::StringLiterals;
using namespace servis;

// All lines of a transfer share one owner, and with it one number and one link id.
static void transferYap(Ornek &o)
{
    const Sahip sahip{u"transfer"_s, {}, o.numara("transfer_irsaliyesi"), u"Reyona sevk"_s, o.yeniId()};
    for (int n = o.arasi(1, 4); n > 0; --n) {
        OrnekStok &stok = o.biri(o.stoklar);
        // At most five units move, and no more than there are; an item with nothing left is passed
        // over.
        const qint64 miktar = std::min(qint64(5000), stok.miktar);
        if (miktar <= 0)
            continue;
        // Each item leaves the first warehouse and enters the second with the same quantity and
        // value, so the total stays as it was. Two warehouses must exist. At a cost of 1250, five
        // units are worth 6250.
        for (const Yon yon : {cikan, giren})
            stokHareketi(o, stok, o.depolar[yon == giren], yon, miktar, stok.alis * miktar / 1000, u"transfer"_s,
                         sahip);
    }
}

// A posted count writes what was missing; a draft writes nothing yet.
static void say(Ornek &o, const QString &ad, bool islendi)
{
    // A draft draws no number, because it posts no movement that would carry one.
    const Sahip sahip{u"sayim"_s, o.yeniId(), islendi ? o.numara("stok_hareketi") : QString(), u"Sayım farkı: "_s + ad};
    QJsonArray satirlar;
    for (int n = 0; n < 20; ++n) {
        // Counts 20 neighbouring items from a start that is a multiple of 20: with 45 items it
        // begins at 0 or 20.
        OrnekStok &stok = o.stoklar[(o.sec(int(o.stoklar.size()) / 20) * 20 + n) % o.stoklar.size()];
        // One unit is missing at most, and only where more than two are there, so a count never
        // empties an item.
        const qint64 eksik = stok.miktar > 2000 && o.olur(30) ? 1000 : 0;
        // The counted quantity is taken before the shortage is posted, so that it rests on the
        // stock as the count found it. Drafts record shortages as well.
        satirlar << QJsonObject{{"stok_id", stok.id},
                                {"sayilan", Ornek::miktar(stok.miktar - eksik)},
                                {"kod", stok.kod},
                                {"ad", stok.ad},
                                {"birim", stok.birim}};
        if (islendi && eksik)
            stokHareketi(o, stok, o.depolar.first(), cikan, eksik, stok.alis * eksik / 1000, u"sayim"_s, sahip);
    }
    o.ekle(u"sayim_taslaklari"_s, {{u"id"_s, sahip.id},
                                   {u"depo_id"_s, o.depolar.first()},
                                   {u"ad"_s, ad},
                                   {u"satirlar"_s, Ornek::json(satirlar)},
                                   {u"durum"_s, islendi ? u"islendi"_s : u"taslak"_s}});
}

// Writes a repair slip and, for some, the invoice that follows from it at once.
static void tamirEt(Ornek &o)
{
    static const std::tuple<QString, QString, QString, int> isler[] = { // and its price over that of a small repair
        {u"Şişe soğutucu"_s, u"Soğutmuyor"_s, u"Gaz dolumu"_s, 0},
        {u"Kıyma makinesi"_s, u"Ses yapıyor"_s, u"Rulman değişimi"_s, 85'000},
        {u"Et reyonu"_s, u"Camı buğulanıyor"_s, u"Fan motoru değişimi"_s, 160'000},
        {u"Dilimleme makinesi"_s, u"Kör kesiyor"_s, u"Bıçak bileme"_s, 0},
        {u"Derin dondurucu"_s, u"Kar yapıyor"_s, u"Kapı contası değişimi"_s, 45'000}};
    const auto &[cihaz, ariza, yapilan, fark] = o.biri(isler);
    const QJsonObject bilgi{{"cihaz", cihaz}, {"ariza", ariza}, {"yapilan", yapilan}};
    // The price is that of the second service on the list plus the extra for this job. The
    // quantity is left at its default of one unit.
    OrnekBelge fis{.tur = u"servis_fisi"_s,
                   .cari = &o.musteri(),
                   .satirlar = {{.hizmet = &o.hizmetler[1], .fiyat = o.hizmetler[1].fiyat + fark}},
                   .ek = {{u"ek_bilgi"_s, Ornek::json(bilgi)}}};
    const bool faturali = o.olur(60);
    // The id is made before either document, so the slip can name its invoice and donustur can
    // pass the same id on to it.
    if (faturali)
        fis.faturaId = o.yeniId();
    // Must be set before writing, as it decides whether the slip is stored as open or completed.
    fis.donustu = faturali;
    belgeYaz(o, fis);
    if (faturali) {
        OrnekBelge fatura = donustur(fis, u"satis_faturasi"_s);
        belgeYaz(o, fatura);
    }
}

void servis::depolariBaslat(Ornek &o)
{
    o.herGun([&o] {
        for (int n = o.gunluk(100); n > 0; --n)
            transferYap(o);
        for (int n = o.gunluk(50); n > 0; --n)
            tamirEt(o);
        for (int n = o.gunluk(40); n > 0; --n) {
            OrnekStok &stok = o.biri(o.stoklar);
            // Writes off one whole unit, so the purchase price is also the value of the movement;
            // items with less are left alone.
            if (stok.miktar >= 1000)
                stokHareketi(o, stok, o.depolar.first(), cikan, 1000, stok.alis, u"manuel"_s,
                             {u"manuel"_s, {}, o.numara("stok_hareketi"), u"Kırık, son kullanma tarihi geçmiş"_s});
        }
    });
    // The count in the middle of the year is posted, while the later one remains a draft.
    o.sonra(180, [&o] { say(o, u"Yarıyıl Sayımı"_s, true); });
    o.sonra(360, [&o] { say(o, u"Yıl Sonu Sayımı"_s, false); });
}
