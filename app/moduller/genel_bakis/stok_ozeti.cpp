/*
 * Works out what the stock is worth and what its invoiced sales brought and cost, and publishes
 * this as one value. Signals only set flags and call ilerle, which starts the coroutine yurut
 * unless one is running. That one first brings the sales in `defter` up to date, then calculates
 * from them, and goes round until nothing is stale. The static functions do the heavy work in the
 * background on what they are given, without touching the members.
 */
#include "stok_ozeti.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/saglayicilar.h"
#include "cekirdek/veritabani/ikizler.h"
#include "moduller/rapor/satislar.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bugun.h"
#include "ortak/sirket.h"
#include "pano.h"
#include "temel/bicim.h"

StokOzetiKaynagi::StokOzetiKaynagi(Kap &kap) : kap(kap)
{
    bekleme.setSingleShot(true);
    bekleme.setInterval(200);
    connect(&bekleme, &QTimer::timeout, this, &StokOzetiKaynagi::ilerle);
    connect(&veritabaniSaglayici(kap), &Baglanti::degisti, this, [this](const Degisenler &d) {
        if (!d.tablolar.contains("stok_hareketleri"))
            return;
        hepsiDegisti |= d.toplu;
        dokunulanlar += d.stoklar;
        // The timer isn't restarted by further changes, so a steady stream of them can't put the
        // update off for longer than 200 ms.
        if (!bekleme.isActive())
            bekleme.start();
    });
    // With `hesaplandi` cleared, the chosen period is read on its own first again, as at the
    // start.
    const auto bastan = [this] {
        hepsiDegisti = true;
        hesaplandi = false;
        ilerle();
    };
    connect(&sirketSaglayici(kap), &DegerTemeli::degisti, this, bastan);
    connect(&bugunSaglayici(kap), &DegerTemeli::degisti, this, bastan);
    // Costs and recipes aren't part of the sales in memory, so calculating anew is enough here.
    const auto yeniden = [this] {
        hesapEski = true;
        ilerle();
    };
    connect(&stoklarSaglayici(kap), &DegerTemeli::degisti, this, yeniden);
    connect(&recetelerSaglayici(kap), &DegerTemeli::degisti, this, yeniden);
}

void StokOzetiKaynagi::donemVer(QDate ilk)
{
    // A later start is served from memory; one before `defter->ilk` makes yurut read everything
    // from there.
    donemIlk = ilk;
    hesapEski = true;
    ilerle();
}

void StokOzetiKaynagi::duraklat(bool d)
{
    durakli = d;
    ilerle();
}

void StokOzetiKaynagi::ilerle()
{
    // While yurut runs, the flags are enough, because it looks at them again after each step.
    // Pausing lets the step in progress finish and ends the loop after it.
    if (!calisiyor && !durakli && donemIlk.isValid())
        (void)yurut();
}

Gorev<> StokOzetiKaynagi::yurut()
{
    calisiyor = true;
    try {
        while (!durakli) {
            // First what the chosen period needs, then the rest of the year, before somebody asks for it.
            const QDate bugun = bugunSaglayici(kap).deger();
            QDate ilk = donemIlk;
            // With the month chosen on 14 March, the first round reads from 1 March and shows its
            // figures; the next takes 1 January, finds it earlier than what is there and reads
            // again.
            if (hesaplandi)
                ilk = std::min({ilk, donemBasi(PanoDonemi::yil, bugun), donemBasi(PanoDonemi::hafta, bugun)});
            const bool bastan = !defter || hepsiDegisti || ilk < defter->ilk;
            if (bastan || !dokunulanlar.isEmpty()) {
                // The flag and the touched cards are cleared before the wait, so that a change
                // arriving during the reading isn't lost but brings another round.
                hepsiDegisti = false;
                defter = std::make_shared<const Defter>(co_await veritabaniSaglayici(kap).okumaIsi(
                    [=, eski = bastan ? nullptr : defter, idler = std::exchange(dokunulanlar, {}),
                     sirket = sirketSaglayici(kap).deger(), birakildi = vazgecildi](VtDosyasi &d) {
                        return d.vazgecilebilir(*birakildi, [&] {
                            return eski ? yenile(d, sirket, *eski, idler) : oku(d, sirket, ilk);
                        });
                    }));
                hesapEski = true;
                continue;
            }
            const auto &stoklar = stoklarSaglayici(kap);
            const auto &receteler = recetelerSaglayici(kap);
            if (!hesapEski || !stoklar.yuklendi() || !receteler.yuklendi()) // it goes on when they are there
                break;
            // Cleared before the calculation: if it is set again meanwhile, the result rests on
            // old input and is dropped, and the loop calculates once more.
            hesapEski = false;
            const StokOzeti yeni =
                co_await arkaPlanda([defter = defter, liste = stoklar.deger(), tarifler = receteler.deger(),
                                     gun = donemIlk, bugun] { return hesapla(*defter, liste, tarifler, gun, bugun); });
            if (!hesapEski) {
                koy(yeni);
                hesaplandi = true;
            }
        }
    } catch (const std::exception &) {
        // The touched cards were already taken out of the set, so only a full reading can make up
        // for them. It waits for the next call of ilerle.
        hepsiDegisti = true;
        hataKoy(std::current_exception());
    }
    calisiyor = false;
}

// ---------------------------------------------------------------- sales by card and day
void StokOzetiKaynagi::ekle(VtDosyasi &d, Defter &defter, const QByteArray &kosul, const QVariantList &degerler)
{
    // Starts empty and so doesn't know the sales already in `defter`: whoever adds to a filled one
    // must first remove those that will be read again.
    QHash<quint64, int> yerler; // of a card's day, from 1 on
    d.gez("SELECT stok_id, tarih, CAST(" + Sorgu::onbinde("miktar") + " AS INTEGER), CAST(" + Sorgu::kurus("tutar") +
              " AS INTEGER) FROM stok_hareketleri WHERE silindi = 0 AND yon = -1 AND islem_turu = 'fatura'"
              " AND islem_turu IN ('fatura', 'irsaliye') AND " +
              kosul,
          degerler, [&](const Satir &s) {
              const QString gun = s[1].toString();
              // The fixed positions below need ten characters, as in 2025-01-31; a shorter date is
              // skipped.
              if (gun.size() < 10)
                  return;
              const int stok = defter.stoklar.yeri(s[0].toString());
              const int sira = int(QDate(QStringView(gun).first(4).toInt(), QStringView(gun).sliced(5, 2).toInt(),
                                         QStringView(gun).sliced(8, 2).toInt())
                                       .toJulianDay());
              // The card's place fills the upper 32 bits and the day the lower: place 3 on 1
              // January 2025 is 3 << 32 | 2460677. Going through quint32 keeps a negative day from
              // spilling into the upper half.
              int &yer = yerler[quint64(stok) << 32 | quint64(quint32(sira))];
              if (!yer) {
                  defter.satislar.append({stok, sira, 0, 0});
                  yer = int(defter.satislar.size());
              }
              // Taken only after the append, which may move the list in memory.
              Satis &satis = defter.satislar[yer - 1];
              satis.miktar += s[2].toLongLong();
              satis.tutar += s[3].toLongLong();
          });
}

// Month by month, on several connections: no day belongs to two of them.
StokOzetiKaynagi::Defter StokOzetiKaynagi::oku(VtDosyasi &d, const QString &sirketId, QDate ilk)
{
    // The transaction only serves reading, so it is rolled back on every way out, also after an
    // exception.
    const auto bitis = qScopeGuard([&d] { d.geriAl(); });
    d.komut("BEGIN");
    Ikizler ikizler(d);
    QList<Donem> aylar = aylara({ilk, std::max(ilk, QDate::currentDate())});
    aylar.last().son = QDate(9999, 12, 30); // an invoice can be dated ahead
    // Every month fills an element of its own, so the connections need no lock between them.
    std::vector<Defter> okunan(size_t(aylar.size()));
    ikizler.paylas(int(aylar.size()), [&](VtDosyasi &dosya, int i) {
        ekle(dosya, okunan[size_t(i)], "+sirket_id = ? AND tarih >= ? AND tarih < ?",
             QVariantList{sirketId} + donemDegerleri(aylar.at(i)));
    });

    Defter yeni{.ilk = ilk};
    for (Defter &ay : okunan) {
        // Each month numbered its cards for itself, so the same card can be 0 in one and 7 in
        // another; the places are translated to the common list before the sales are joined.
        const QList<int> yerler = yeni.stoklar.yerleri(ay.stoklar);
        for (Satis &satis : ay.satislar)
            satis.stok = yerler.at(satis.stok);
        yeni.satislar += ay.satislar;
        ay = {};
    }
    return yeni;
}

StokOzetiKaynagi::Defter StokOzetiKaynagi::yenile(VtDosyasi &d, const QString &sirketId, const Defter &eski,
                                                  const QSet<QString> &idler)
{
    Defter yeni = eski;
    // Places stay valid in the copy because ids are only added to it. What is removed here must be
    // just what the query below reads, or sales would be missing or counted twice.
    yeni.satislar.removeIf([&](const Satis &s) { return idler.contains(eski.stoklar.idler().at(s.stok)); });
    ekle(d, yeni, "+sirket_id = ? AND +tarih >= ? AND stok_id IN (SELECT value FROM json_each(?))",
         {sirketId, Bicim::sunucuTarih(eski.ilk), Sorgu::idListesi(idler.values())});
    return yeni;
}

StokOzeti StokOzetiKaynagi::hesapla(const Defter &defter, const Satirlar &stoklar, const Satirlar &receteler, QDate ilk,
                                    QDate son)
{
    QSet<QString> receteliler; // nobody buys a dish: what it is made of leaves the stock
    for (const Satir &r : receteler)
        receteliler.insert(r.metin("stok_id"));
    QList<SatilanStok> kartlar(defter.stoklar.idler().size()); // one that is gone has no cost
    StokOzeti ozet;
    for (const Satir &s : stoklar) {
        const Ondalik miktar = stokMiktar(s);
        const Ondalik maliyet = ortalamaMaliyet(s);
        ozet.envanter += (miktar * maliyet).y(2);
        if (miktar.negatif() && !receteliler.contains(s[0].toString()))
            ozet.eksiler << s;
        // Only cards with sales in memory have a place. The cost becomes a whole number of
        // millionths, so 12.5 is kept as 12500000.
        if (const int yer = defter.stoklar.bilinenYeri(s[0].toString()); yer >= 0)
            kartlar[yer].maliyet = (maliyet * 1'000'000).tamSayi();
    }
    qint64 ciro = 0;
    qint64 maliyet = 0;
    const qint64 ilkGun = ilk.toJulianDay();
    const qint64 sonGun = son.toJulianDay();
    for (const Satis &s : defter.satislar) {
        // The sales in memory usually begin before the chosen period, so the start has to be
        // checked as well.
        if (s.gun < ilkGun || s.gun > sonGun) // an invoice can be dated ahead
            continue;
        ciro += s.tutar;
        maliyet += kartlar.at(s.stok).tutari(s.miktar);
    }
    ozet.ciro = Ondalik::basamakli(ciro, 2);
    ozet.maliyet = Ondalik::basamakli(maliyet, 2);
    return ozet;
}
