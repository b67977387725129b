#include "kesim_hesap.h"

#include <algorithm>

using Birim = Lot::Birim;

static constexpr Birim on12 = 1'000'000'000'000;

// Beyond these nothing is meat any more; a mistyped amount must not overflow the sums.
static constexpr qint64 enCokMiktar = 10'000'000'000'000;   // a million tons
static constexpr qint64 enCokTutar = 1'000'000'000'000'000; // ten thousand milliard lira
static constexpr Birim enCokBirim = on12 * 1'000'000'000;

// Ten-thousandths of a kilo times a unit cost, in kuruş, halves up.
static qint64 kurusa(Birim carpim)
{
    constexpr Birim bolen = on12 * 100;
    return qint64(std::min<Birim>((carpim + bolen / 2) / bolen, enCokTutar));
}

static Birim birimMaliyet(qint64 tutar, qint64 miktar)
{
    return std::min(Birim(tutar) * on12 * 100 / miktar, enCokBirim);
}

qint64 fifoAni(QStringView tarih)
{
    qint64 an = 0;
    int basamak = 0;
    for (const QChar c : tarih) {
        if (basamak == 17) // down to milliseconds
            break;
        if (c >= u'0' && c <= u'9') {
            an = an * 10 + (c.unicode() - u'0');
            ++basamak;
        }
    }
    const bool saatli = basamak > 8;
    for (; basamak < 17; ++basamak)
        an *= 10;
    return an * 2 + saatli;
}

qint64 fifoGunu(QDate gun) { return (gun.year() * 10000LL + gun.month() * 100 + gun.day()) * 2'000'000'000; }

// ---------------------------------------------------------------- what is left
Ondalik Lot::deger() const { return Ondalik::basamakli(kurusa(birim * kalan), 2); }

Ondalik StokLotlari::kalanKg() const
{
    qint64 toplam = 0;
    for (const Lot &lot : lotlar)
        toplam += lot.kalan;
    return Ondalik::basamakli(toplam, 4);
}

Ondalik StokLotlari::kalanDeger() const
{
    Ondalik toplam;
    for (const Lot &lot : lotlar)
        if (lot.kalan)
            toplam += lot.deger();
    return toplam;
}

Ondalik StokLotlari::onizleme(const Ondalik &kg) const
{
    const Ondalik sinirli = std::clamp(kg, Ondalik(), Ondalik::basamakli(enCokMiktar, 4));
    qint64 istenen = (sinirli.y(4) * Ondalik(10'000)).tamSayi();
    Birim toplam = 0;
    for (const Lot &lot : lotlar) {
        if (istenen <= 0)
            break;
        const qint64 al = std::min(lot.kalan, istenen);
        toplam += lot.birim * al;
        istenen -= al;
    }
    if (istenen > 0)
        toplam += sonBirim * istenen;
    return Ondalik::basamakli(kurusa(toplam), 2);
}

const StokLotlari &FifoSonucu::stok(const QString &id) const
{
    static const StokLotlari yok;
    const auto yer = stoklar.constFind(id);
    return yer == stoklar.constEnd() || size_t(*yer) >= lotlar.size() ? yok : lotlar[size_t(*yer)];
}

// ---------------------------------------------------------------- the replay
namespace {
struct AcikCikis { // goods that went out before they came in
    int parca;
    int islem;
    Birim birim;
};

struct StokDurumu {
    size_t ilkLot = 0;  // the oldest one of which something is left
    Birim sonBirim = 0; // the last one above zero
    std::vector<AcikCikis> acik;
    size_t ilkAcik = 0;
};

// An operation of which nobody has said which batch it belongs to.
struct Islem {
    std::vector<std::pair<int, int>> ciktilar;   // card and lot
    std::vector<std::pair<Parca, int>> girdiler; // what its input was taken from, with the card
    int parti = -1;
};

class Oynatici {
public:
    FifoSonucu oynat(std::vector<FifoHareketi> hareketler)
    {
        int stok = -1;
        int islem = -1;
        for (FifoHareketi &h : hareketler) {
            h.miktar = std::min(h.miktar, enCokMiktar);
            h.tutar = std::clamp<qint64>(h.tutar, 0, enCokTutar);
            stok = std::max(stok, h.stok);
            islem = std::max(islem, h.islem);
        }
        std::erase_if(hareketler, [](const FifoHareketi &h) { return h.miktar <= 0; });
        // Where two are of one moment, their contents decide, so that every device replays in the same order.
        std::ranges::sort(hareketler, {}, [](const FifoHareketi &h) {
            return std::tuple(h.an, !h.giris, h.olusturma, h.stok, h.miktar, h.tutar, h.parti);
        });
        // Some are taken from two lots. Lists that grow would copy a million of them several times.
        const auto cikis = size_t(std::ranges::count(hareketler, false, &FifoHareketi::giris));
        sonuc.tuketimler.reserve(cikis);
        sonuc.parcalar.reserve(cikis + cikis / 4);
        sonuc.lotlar.resize(size_t(stok + 1));
        stoklar.resize(size_t(stok + 1));
        islemler.resize(size_t(islem + 1));
        for (const FifoHareketi &h : hareketler)
            h.giris ? gir(h) : cik(h);
        for (size_t i = 0; i < stoklar.size(); ++i) // an input that never came in
            for (size_t lot = stoklar[i].ilkLot; lot < sonuc.lotlar[i].lotlar.size(); ++lot)
                acikKapat(int(i), int(lot));
        partileriBul();
        std::erase_if(sonuc.parcalar, [](const Parca &p) { return !p.kg; });
        return std::move(sonuc);
    }

private:
    void gir(const FifoHareketi &h)
    {
        StokDurumu &durum = stoklar[size_t(h.stok)];
        StokLotlari &stok = sonuc.lotlar[size_t(h.stok)];
        Birim birim = birimMaliyet(h.tutar, h.miktar);
        if (!birim)
            birim = durum.sonBirim;
        else
            durum.sonBirim = birim;
        const int lot = int(stok.lotlar.size());
        stok.lotlar.push_back(
            {.birim = birim, .kalan = h.miktar, .gun = int(h.an / 2'000'000'000), .parti = h.parti, .islem = h.islem});
        stok.sonBirim = birim;
        if (h.parti < 0 && h.islem >= 0)
            islemler[size_t(h.islem)].ciktilar.emplace_back(h.stok, lot);

        acikKapat(h.stok, lot);
    }

    // What went out before it came in is taken from these goods.
    void acikKapat(int stok, int lotSirasi)
    {
        StokDurumu &durum = stoklar[size_t(stok)];
        const Lot &lot = sonuc.lotlar[size_t(stok)].lotlar[size_t(lotSirasi)];
        for (; durum.ilkAcik < durum.acik.size() && lot.kalan; ++durum.ilkAcik) {
            const AcikCikis acik = durum.acik[durum.ilkAcik];
            Parca &eksik = sonuc.parcalar[size_t(acik.parca)];
            const qint64 al = std::min(eksik.kg, lot.kalan);
            eksik.kg -= al;
            eksik.maliyet = kurusa(acik.birim * eksik.kg);
            const bool kapandi = !eksik.kg;
            parcala(stok, eksik.tuketim, acik.islem, lotSirasi, al);
            if (!kapandi)
                break;
        }
    }

    void cik(const FifoHareketi &h)
    {
        StokDurumu &durum = stoklar[size_t(h.stok)];
        std::vector<Lot> &lotlar = sonuc.lotlar[size_t(h.stok)].lotlar;
        const int tuketim = int(sonuc.tuketimler.size());
        sonuc.tuketimler.push_back({h.stok, h.miktar, h.tutar, h.satis});
        if (h.islem >= 0 && islemler[size_t(h.islem)].girdiler.empty())
            sirali.push_back(h.islem);
        qint64 kalan = h.miktar;
        for (size_t lot = durum.ilkLot; kalan && lot < lotlar.size(); ++lot) {
            if (h.islem >= 0 && lotlar[lot].islem == h.islem) // a carcass isn't chilled from its own cold weight
                continue;
            const qint64 al = std::min(kalan, lotlar[lot].kalan);
            if (al)
                parcala(h.stok, tuketim, h.islem, int(lot), al);
            kalan -= al;
        }
        while (durum.ilkLot < lotlar.size() && !lotlar[durum.ilkLot].kalan)
            ++durum.ilkLot;
        if (!kalan)
            return;
        durum.acik.push_back({int(sonuc.parcalar.size()), h.islem, durum.sonBirim});
        sonuc.parcalar.push_back({tuketim, -1, kalan, kurusa(durum.sonBirim * kalan)});
    }

    void parcala(int stok, int tuketim, int islem, int lotSirasi, qint64 al)
    {
        Lot &lot = sonuc.lotlar[size_t(stok)].lotlar[size_t(lotSirasi)];
        lot.kalan -= al;
        const Parca parca{tuketim, lotSirasi, al, kurusa(lot.birim * al)};
        sonuc.parcalar.push_back(parca);
        if (islem >= 0)
            islemler[size_t(islem)].girdiler.emplace_back(parca, stok);
    }

    // In the order of time, so that meat which is chilled and then cut keeps its batch all the way. Goods that were
    // entered late may have given an earlier operation its batch, which then goes on to later ones.
    void partileriBul()
    {
        bool degisti = true;
        for (int tur = 0; degisti && tur < 10; ++tur) {
            degisti = false;
            for (const int sira : sirali) {
                Islem &islem = islemler[size_t(sira)];
                const int parti = islem.ciktilar.empty() ? -1 : cogununPartisi(islem, sira);
                if (parti < 0 || parti == islem.parti)
                    continue;
                islem.parti = parti;
                degisti = true;
                for (const auto &[stok, lot] : islem.ciktilar)
                    sonuc.lotlar[size_t(stok)].lotlar[size_t(lot)].parti = parti;
            }
        }
    }

    int cogununPartisi(const Islem &islem, int sira) const
    {
        std::vector<std::pair<int, qint64>> partiler; // in the order in which they were met
        for (const auto &[parca, stok] : islem.girdiler) {
            const Lot &lot = sonuc.lotlar[size_t(stok)].lotlar[size_t(parca.lot)];
            if (lot.parti < 0 || lot.islem == sira)
                continue;
            const auto bulunan = std::ranges::find(partiler, lot.parti, &std::pair<int, qint64>::first);
            if (bulunan == partiler.end())
                partiler.emplace_back(lot.parti, parca.kg);
            else
                bulunan->second += parca.kg;
        }
        const auto enCok = std::ranges::max_element(partiler, {}, &std::pair<int, qint64>::second);
        return enCok == partiler.end() ? -1 : enCok->first;
    }

    FifoSonucu sonuc;
    std::vector<StokDurumu> stoklar;
    std::vector<Islem> islemler;
    std::vector<int> sirali; // operations by the time of their input
};
} // namespace

FifoSonucu fifoHesapla(std::vector<FifoHareketi> hareketler) { return Oynatici().oynat(std::move(hareketler)); }

// ---------------------------------------------------------------- sharing
QList<Ondalik> maliyetDagit(const Ondalik &maliyet, const QList<MaliyetSatiri> &satirlar)
{
    QList<Ondalik> paylar(satirlar.size());
    QList<Ondalik> agirliklar;
    Ondalik toplam;
    qsizetype son = -1;
    for (const MaliyetSatiri &s : satirlar) {
        agirliklar << (s.fire ? Ondalik() : s.kg * s.katsayi);
        toplam += agirliklar.last();
        if (agirliklar.last().pozitif())
            son = agirliklar.size() - 1;
    }
    if (!toplam.pozitif())
        return paylar;
    Ondalik kalan = maliyet;
    for (qsizetype i = 0; i < son; ++i) {
        if (!agirliklar[i].pozitif())
            continue;
        paylar[i] = (maliyet * agirliklar[i]).bol(toplam).y(2);
        kalan -= paylar[i];
    }
    paylar[son] = kalan.y(2);
    return paylar;
}
