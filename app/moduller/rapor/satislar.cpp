/*
 * Reads the sales of goods into small records of card, account and month, and adds these up in the
 * ways the reports ask for. `satisKayitlari` reads each month apart, possibly on several
 * connections, merges the months into common lists of cards and accounts, and then has
 * `kartlariOku` fill in names and costs. `analizTopla` works on that data alone, without the
 * database. Records refer to cards and accounts by their place, so those lists must not be
 * reordered while records point into them.
 */
#include "satislar.h"

#include "cekirdek/veritabani/ikizler.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/stok/stoklar.h"
#include "ortak/silinenler.h"
#include "ortak/sorgu.h"
#include "ortak/yerler.h"

// Shared by both queries on sales; its placeholders are company, first day and end, in this order.
// The plus sign keeps SQLite from choosing an index by company.
static const QByteArray satisKosulu =
    " FROM stok_hareketleri WHERE silindi = 0 AND +sirket_id = ? AND yon = -1"
    " AND islem_turu IN ('fatura', 'irsaliye') AND tarih >= ? AND tarih < ?";

// Example: 2.5 units are 25,000 and a cost of 3.333333 is 3,333,333. Their product,
// 83,333,325,000, divided by 100,000,000 and rounded gives 833 kuruş.
qint64 SatilanStok::tutari(qint64 miktar) const
{
    // A million units at 1,000 lira make 10^19, more than 64 bits hold.
    __extension__ using Genis = __int128;
    constexpr qint64 bolen = 100'000'000; // of ten-thousandths times millionths, to hundredths
    const Genis tam = Genis(miktar) * maliyet;
    // Division cuts towards zero, so half the divisor is added away from zero: halves round up in
    // size for returns as for sales.
    return qint64((tam < 0 ? tam - bolen / 2 : tam + bolen / 2) / bolen);
}

namespace {
// What one month's reading yields. The places in its records mean something only with its own two
// lists.
struct SatisAyi {
    Yerler stoklar = {};
    Yerler cariler = {};
    QList<SatisKaydi> kayitlar = {};
};
} // namespace

// Added up here: in SQL, sorting most of a million rows by their ids would take longer than all the rest.
static SatisAyi ayiOku(VtDosyasi &d, const QString &sirketId, const Donem &donem)
{
    SatisAyi ay;
    QHash<quint64, int> yerler; // of the records, from 1 on
    d.gez("SELECT stok_id, cari_id, tarih, CAST(" + Sorgu::onbinde("miktar") + " AS INTEGER), CAST(" +
              Sorgu::kurus("tutar") + " AS INTEGER)" + satisKosulu,
          QVariantList{sirketId} + donemDegerleri(donem), [&](const Satir &s) {
              const QString alan = s[1].toString();
              const int stok = ay.stoklar.yeri(s[0].toString());
              const int cari = alan.isEmpty() ? -1 : ay.cariler.yeri(alan);
              const int sira = aySirasi(s[2].toString()); // a misspelt date may say another month
              // Packs the three numbers into one key: month in the low 17 bits, account in the
              // next 23, card above. They stay apart as long as the month is below 131,072 and
              // account plus one below 8,388,608. The one added turns -1, no account, into 0.
              int &yer = yerler[quint64(stok) << 40 | quint64(cari + 1) << 17 | quint64(sira)];
              // A new key starts as 0, which is why places count from 1 here and one is taken off
              // below.
              if (!yer) {
                  ay.kayitlar.append({stok, cari, sira, 0, 0});
                  yer = int(ay.kayitlar.size());
              }
              SatisKaydi &k = ay.kayitlar[yer - 1];
              k.miktar += s[3].toLongLong();
              k.tutar += s[4].toLongLong();
          });
    return ay;
}

SatisVerisi satisKayitlari(VtDosyasi &d, const QString &sirketId, const QList<Donem> &donemler)
{
    Ikizler ikizler(d);
    QList<Donem> aylar;
    for (const Donem &donem : donemler)
        aylar += aylara(donem);
    // One slot per month, made beforehand, so that each reader writes only to its own and no lock
    // is needed.
    std::vector<SatisAyi> okunan(size_t(aylar.size()));
    ikizler.paylas(int(aylar.size()),
                   [&](VtDosyasi &dosya, int i) { okunan[size_t(i)] = ayiOku(dosya, sirketId, aylar.at(i)); });

    SatisVerisi veri;
    Yerler stoklar;
    Yerler cariler;
    for (SatisAyi &ay : okunan) {
        // Translates the month's places into common ones: the card at place 0 in March may stand
        // at place 7 overall.
        const QList<int> stokYerleri = stoklar.yerleri(ay.stoklar);
        const QList<int> cariYerleri = cariler.yerleri(ay.cariler);
        for (const SatisKaydi &k : std::as_const(ay.kayitlar))
            veri.kayitlar.append(
                {stokYerleri.at(k.stok), k.cari < 0 ? -1 : cariYerleri.at(k.cari), k.ay, k.miktar, k.tutar});
        // Frees the month at once, so that the records are not held twice for long.
        ay = {};
    }
    // Must follow the order of the places, or the records would name other cards.
    for (const QString &id : stoklar.idler())
        veri.stoklar.append({.id = id});
    for (const QString &id : cariler.idler())
        veri.cariler.append({.id = id});
    veri.kartlariOku(d, sirketId, {}, &ikizler);
    return veri;
}

void SatisVerisi::kartlariOku(VtDosyasi &d, const QString &sirketId, const std::optional<QSet<QString>> &idler,
                              Ikizler *ikizler)
{
    const auto ara = [&](auto &kartlar, const QByteArray &sql, auto doldur) {
        QHash<QString, int> yerler;
        for (int i = 0; i < kartlar.size(); ++i)
            if (!idler || idler->contains(kartlar.at(i).id))
                yerler.insert(kartlar.at(i).id, i);
        if (yerler.isEmpty())
            return;
        // Cleared down to the id before reading. A card the query does not find thus stays marked
        // as deleted, with no name and no cost left from before.
        for (const int yer : std::as_const(yerler))
            kartlar[yer] = {.id = kartlar.at(yer).id};
        // The pointer is taken once, before the work is shared: `data()` may copy a shared list,
        // which must not happen while several threads write to it. Each row then goes to the place
        // of its own id.
        const auto oku = [&, ilk = kartlar.data()](VtDosyasi &dosya, const QStringList &bunlar) {
            for (const Satir &s : dosya.oku(sql, {sirketId, Sorgu::idListesi(bunlar)}))
                doldur(ilk[yerler.value(s[0].toString())], s);
        };
        if (ikizler)
            ikizler->paylas(yerler.keys(), oku);
        else
            oku(d, yerler.keys());
    };
    // As much of a card's figures as its average cost needs: a quarter of the time of `stokSorgusu`.
    ara(stoklar,
        "SELECT s.id, s.kod, " + silinenAdi("s", "ad") + ", s.birim, s.grup_id, g.ad AS grup, " +
            Sorgu::toplam(Sorgu::onbinde("h.miktar")) + " AS mal_m, " + Sorgu::toplam(Sorgu::kurus("h.tutar")) +
            " AS mal_k FROM stoklar s LEFT JOIN gruplar g ON g.id = s.grup_id AND g.silindi = 0 AND g.modul = 'stok'"
            " LEFT JOIN stok_hareketleri h ON h.stok_id = s.id AND h.silindi = 0 AND h.yon = 1 AND h.maliyete_ekle = 1"
            " WHERE +s.sirket_id = ?1 AND s.id IN (SELECT value FROM json_each(?2)) GROUP BY s.id",
        [](SatilanStok &stok, const Satir &s) {
            stok.silinmis = false;
            stok.kod = s.metin("kod");
            stok.ad = s.metin("ad");
            stok.birim = s.metin("birim");
            stok.grupId = s.metin("grup_id");
            stok.grup = s.metin("grup");
            // A cost of 12.5 is kept as 12,500,000.
            stok.maliyet = (ortalamaMaliyet(s) * 1'000'000).tamSayi();
        });
    ara(cariler,
        "SELECT c.id, c.kod, " + silinenAdi("c", "unvan", cariAdiSql("c")) +
            ", c.ad, c.soyad FROM cariler c WHERE +c.sirket_id = ?1 AND c.id IN (SELECT value FROM json_each(?2))",
        [](AlanCari &cari, const Satir &s) {
            cari.silinmis = false;
            cari.kod = s.metin("kod");
            cari.ad = cariAdi(s);
        });
}

// ---------------------------------------------------------------- grouped
QString analizGrubuAdi(AnalizGrubu grup)
{
    // In the order of `AnalizGrubu`, whose value is the index.
    static const QString adlar[] = {"Ürün", "Müşteri", "Ürün grubu", "Ay"};
    return adlar[int(grup)];
}

// Names a row after the first record that falls into it. Sales without an account, and cards
// without a group, get "-" as their id.
static AnalizSatiri baslik(const SatisVerisi &veri, AnalizGrubu grup, const SatisKaydi &k)
{
    const SatilanStok &stok = veri.stoklar.at(k.stok);
    switch (grup) {
    case AnalizGrubu::urun:
        return {stok.id, stok.silinmis ? "(silinmiş ürün)" : stok.ad, stok.kod, stok.birim};
    case AnalizGrubu::musteri: {
        if (k.cari < 0)
            return {"-", "(carisiz satış)", {}, {}};
        const AlanCari &cari = veri.cariler.at(k.cari);
        return {cari.id, cari.silinmis ? "(silinmiş cari)" : cari.ad, cari.kod, {}};
    }
    case AnalizGrubu::grup:
        // A card whose group is gone keeps the group's id, so several rows can be called
        // "(grupsuz)".
        return {stok.grupId.isEmpty() ? "-" : stok.grupId, stok.grup.isEmpty() ? "(grupsuz)" : stok.grup, {}, {}};
    default:
        return {ayAnahtari(k.ay), ayAdi(k.ay), ayAnahtari(k.ay), {}};
    }
}

QList<AnalizSatiri> analizTopla(const SatisVerisi &veri, AnalizGrubu grup, int ilkAy, int sonAy)
{
    QList<int> grupSirasi; // of each card
    if (grup == AnalizGrubu::grup) {
        QHash<QString, int> gruplar;
        for (const SatilanStok &s : veri.stoklar) {
            // The entry is made before the size is read, so the first group gets 1 and the next 2,
            // while 0 means not yet numbered.
            int &sira = gruplar[s.grupId];
            if (!sira)
                sira = int(gruplar.size());
            grupSirasi << sira;
        }
    }
    // A number from zero up for each group, used as an index into `yerler`. Sales without an
    // account take 0, which moves the accounts up by one.
    const auto sirasi = [&](const SatisKaydi &k) {
        return grup == AnalizGrubu::urun      ? k.stok
               : grup == AnalizGrubu::musteri ? k.cari + 1
               : grup == AnalizGrubu::grup    ? grupSirasi.at(k.stok)
                                              : k.ay;
    };
    struct Toplam {
        qint64 miktar = 0;
        qint64 satis = 0;
        qint64 maliyet = 0;
    };
    QList<AnalizSatiri> satirlar;
    std::vector<Toplam> toplamlar;
    std::vector<int> yerler;
    for (const SatisKaydi &k : veri.kayitlar) {
        if (k.ay < ilkAy || k.ay >= sonAy)
            continue;
        const size_t sira = size_t(sirasi(k));
        // Grown before the reference below is taken, as growing can move the elements. Places
        // without a row hold -1.
        if (sira >= yerler.size())
            yerler.resize(sira + 1, -1);
        int &yer = yerler[sira];
        // `toplamlar` and `satirlar` grow together, so one index serves both.
        if (yer < 0) {
            yer = int(toplamlar.size());
            toplamlar.emplace_back();
            satirlar << baslik(veri, grup, k);
        }
        Toplam &t = toplamlar[size_t(yer)];
        t.miktar += k.miktar;
        t.satis += k.tutar;
        // Rounded to the kuruş for each record: three records with a cost of 0.333333 each add up
        // to 0.99.
        t.maliyet += veri.stoklar.at(k.stok).tutari(k.miktar);
    }
    for (int i = 0; i < satirlar.size(); ++i) {
        const Toplam &t = toplamlar[size_t(i)];
        satirlar[i].miktar = Ondalik::basamakli(t.miktar, 4);
        satirlar[i].satis = Ondalik::basamakli(t.satis, 2);
        satirlar[i].maliyet = Ondalik::basamakli(t.maliyet, 2);
    }
    return satirlar;
}

// Months without sales stay zero. With 2024 as the first year, March 2025 is 24302 - 24288 = 14,
// the fifteenth entry; a date whose month falls outside the 24 is passed over.
QList<qint64> aylikSatislar(VtDosyasi &d, const QString &sirketId, int ilkYil)
{
    QList<qint64> aylar(24);
    const Donem ikiYil{QDate(ilkYil, 1, 1), QDate(ilkYil + 1, 12, 31)};
    for (const Satir &s : d.oku("SELECT substr(tarih, 1, 7) AS ay, " + Sorgu::toplam(Sorgu::kurus("tutar")) + " AS k" +
                                    satisKosulu + " GROUP BY ay",
                                QVariantList{sirketId} + donemDegerleri(ikiYil)))
        if (const int ay = aySirasi(s.metin("ay")) - ilkYil * 12; ay >= 0 && ay < aylar.size())
            aylar[ay] += s.sayi("k");
    return aylar;
}
