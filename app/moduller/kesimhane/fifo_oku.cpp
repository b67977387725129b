/*
 * Turns the stock movements of meat cards into plain numbers for fifoHesapla, either for a whole
 * report or to price the input of one operation. fifoOku and eldeki both go through
 * hareketleriOku, which replaces cards, batches and operations by list places. A place means
 * something only beside its list, so fifoOku hands the lists of cards and batches on with the
 * result. GirdiMaliyeti does its queries in the constructor, after which tutar works from memory.
 */
#include "fifo_oku.h"

#include "ortak/sorgu.h"
#include "ortak/yerler.h"
#include "temel/bicim.h"

#include <QMutex>

namespace {
// Which batch goods came in with: by the operation that brought them out, or by the document that they were bought
// with.
struct PartiBagi {
    QStringList partiler;
    QHash<QString, int> belgeler;
    QHash<QString, int> islemler;

    PartiBagi(VtDosyasi &d, const QString &sirketId)
    {
        QHash<QString, int> yerler;
        // A deleted batch stays listed as long as a live operation refers to it, or meat already
        // worked from it would lose its origin.
        for (const Satir &p : d.oku("SELECT id, alis_belge_id FROM kesim_partileri WHERE sirket_id = ? AND (silindi = 0"
                                    " OR id IN (SELECT parti_id FROM kesim_islemleri WHERE silindi = 0)) ORDER BY id",
                                    {sirketId})) {
            const int yer = int(partiler.size());
            partiler << p[0].toString();
            yerler.insert(partiler.last(), yer);
            if (const QString belge = p[1].toString(); !belge.isEmpty())
                belgeler.insert(belge, yer);
        }
        // The goods of an invoiced dispatch note have moved with that.
        if (!belgeler.isEmpty())
            for (const Satir &i : d.oku("SELECT id, fatura_id FROM belgeler WHERE tur = 'alis_irsaliyesi'"
                                        " AND silindi = 0 AND faturalandi = 1 AND +sirket_id = ?",
                                        {sirketId}))
                if (const int parti = belgeler.value(i[1].toString(), -1); parti >= 0)
                    belgeler.insert(i[0].toString(), parti);
        // Operations without a batch are left out here; fifoHesapla works theirs out from the
        // input.
        for (const Satir &i : d.oku("SELECT id, parti_id FROM kesim_islemleri WHERE silindi = 0 AND sirket_id = ?"
                                    " AND parti_id <> ''",
                                    {sirketId}))
            if (const int parti = yerler.value(i[1].toString(), -1); parti >= 0)
                islemler.insert(i[0].toString(), parti);
    }
};

struct Okunan {
    std::vector<FifoHareketi> hareketler;
    qint64 haricOlusturma = std::numeric_limits<qint64>::max(); // when the goods of the left out operation went in
};
} // namespace

// The index of the cards finds a few movements at once. For many, which lie all over the file, it would take several
// times as long as reading the whole table.
static bool cokHareket(VtDosyasi &d, const QString &stokIdleri)
{
    // The inner LIMIT stops the count at 20,000, so that the question stays cheap for cards with
    // far more movements.
    const auto sayi = d.tek("SELECT COUNT(*) FROM (SELECT 1 FROM stok_hareketleri"
                            " WHERE stok_id IN (SELECT value FROM json_each(?)) LIMIT 20000)",
                            {stokIdleri});
    return (*sayi)[0].toInt() == 20'000;
}

// With twins the table is read in pieces, which are put together in its order.
static Okunan hareketleriOku(VtDosyasi &d, const QString &sirketId, const Yerler &stoklar,
                             const QStringList &stokIdleri, QDate sonGun, const QString &haricIslem,
                             const PartiBagi *bag, Ikizler *ikizler = nullptr)
{
    const QString idler = Sorgu::idListesi(stokIdleri);
    const bool tarama = cokHareket(d, idler);
    const qint64 sonSatir = tarama ? (*d.tek("SELECT MAX(rowid) FROM stok_hareketleri"))[0].toLongLong() : 0;
    const int parcaSayisi = tarama && ikizler ? 32 : 1;
    // In SQLite a plus before a column keeps its index out of the plan. A scan thus walks the row
    // numbers and tests the card as it goes, while otherwise the index of the cards can lead.
    const QByteArray sql =
        "SELECT stok_id, tarih, olusturma, kaynak_id, yon, CAST(" + Sorgu::onbinde("miktar") + " AS INTEGER), CAST(" +
        Sorgu::kurus("tutar") +
        " AS INTEGER), kaynak_tur = 'kesim', islem_turu IN ('fatura', 'irsaliye') FROM stok_hareketleri WHERE " +
        (tarama ? "rowid > ? AND rowid <= ? AND +" : "") +
        "stok_id IN (SELECT value FROM json_each(?)) AND silindi = 0"
        " AND +sirket_id = ? AND +tarih < ? AND kaynak_tur <> 'transfer'";
    const QVariantList degerler{idler, sirketId, Bicim::sunucuTarih(sonGun.addDays(1))};

    std::vector<Okunan> parcalar{size_t(parcaSayisi)};
    Yerler islemler;
    QMutex islemKilidi;
    const auto oku = [&](VtDosyasi &dosya, int parca) {
        Okunan &sonuc = parcalar[size_t(parca)];
        // Pieces are open below and closed above, so that neighbours neither share nor miss a row:
        // with 100 rows, piece 0 takes 1 to 3, piece 1 takes 4 to 6 and piece 31 takes 97 to 100.
        const qint64 ilk = sonSatir * parca / parcaSayisi;
        const qint64 son = sonSatir * (parca + 1) / parcaSayisi;
        if (tarama) // room that stays unused costs nothing, moving a million of them does
            sonuc.hareketler.reserve(size_t(son - ilk));
        dosya.gez(sql, (tarama ? QVariantList{ilk, son} : QVariantList()) + degerler, [&](const Satir &h) {
            const QString kaynak = h[3].toString();
            const bool giris = h[4].toInt() == 1;
            const bool kesim = h[7].toBool();
            const qint64 olusturma = fifoAni(h[2].toString());
            // An operation that is being corrected must not consume or supply stock in its own
            // replay. The creation time of its input is kept, as eldeki needs it to rank movements
            // of the same moment.
            if (kesim && kaynak == haricIslem) {
                if (!giris)
                    sonuc.haricOlusturma = olusturma;
                return;
            }
            FifoHareketi hareket{.an = fifoAni(h[1].toString()),
                                 .olusturma = olusturma,
                                 .miktar = h[5].toLongLong(),
                                 .tutar = h[6].toLongLong(),
                                 .stok = stoklar.bilinenYeri(h[0].toString()),
                                 .giris = giris,
                                 .satis = !giris && !kesim && h[8].toBool()};
            if (kesim) {
                // The pieces share this table, and movements of one operation may lie in several
                // of them. The numbers depend on the order of arrival, but they serve just to tell
                // operations apart.
                const QMutexLocker kilit(&islemKilidi);
                hareket.islem = islemler.yeri(kaynak);
            }
            // -1 leaves the batch open: for an operation fifoHesapla may still derive it from the
            // input, for a purchase it stays unknown.
            if (bag && giris && !kaynak.isEmpty())
                hareket.parti = (kesim ? bag->islemler : bag->belgeler).value(kaynak, -1);
            sonuc.hareketler.push_back(hareket);
        });
    };
    if (parcaSayisi == 1) {
        oku(d, 0);
        return std::move(parcalar.front());
    }
    ikizler->paylas(parcaSayisi, oku);
    Okunan sonuc;
    size_t sayi = 0;
    for (const Okunan &p : parcalar)
        sayi += p.hareketler.size();
    sonuc.hareketler.reserve(sayi);
    for (Okunan &p : parcalar) {
        sonuc.hareketler.insert(sonuc.hareketler.end(), p.hareketler.begin(), p.hareketler.end());
        sonuc.haricOlusturma = std::min(sonuc.haricOlusturma, p.haricOlusturma);
        // Frees the piece at once, or the movements would be in memory twice by the end.
        p = {};
    }
    return sonuc;
}

FifoSonucu fifoOku(VtDosyasi &d, const QString &sirketId, const QStringList &stokIdleri, QDate sonGun,
                   const QString &haricIslem, Ikizler *ikizler)
{
    // The list of batches stays empty too in this case, which callers have to expect.
    if (stokIdleri.isEmpty())
        return {};
    const PartiBagi bag(d, sirketId);
    const Yerler stoklar(stokIdleri);
    FifoSonucu sonuc =
        fifoHesapla(hareketleriOku(d, sirketId, stoklar, stokIdleri, sonGun, haricIslem, &bag, ikizler).hareketler);
    sonuc.partiler = bag.partiler;
    sonuc.stoklar = stoklar.hepsi();
    return sonuc;
}

// ---------------------------------------------------------------- the input of an operation
// Sales that followed on its day don't make it dearer when it is saved again.
static StokLotlari eldeki(VtDosyasi &d, const QString &sirketId, const IslemTaslagi &t)
{
    const Yerler stoklar({t.girdiStokId});
    Okunan okunan = hareketleriOku(d, sirketId, stoklar, {t.girdiStokId}, t.tarih.date(), t.id, nullptr);
    // A new operation has the greatest creation time here, so what went out at the same moment
    // counts as before it. For a saved one at 10:00, created at 10:05, a sale at 10:00 that was
    // created at 11:00 is dropped, and one at 09:30 stays.
    const std::pair sira(fifoAni(t.an()), okunan.haricOlusturma);
    std::erase_if(okunan.hareketler, [&](const FifoHareketi &h) {
        return !h.giris && h.an >= fifoGunu(t.tarih.date()) && std::pair(h.an, h.olusturma) > sira;
    });
    FifoSonucu sonuc = fifoHesapla(std::move(okunan.hareketler));
    if (sonuc.lotlar.empty())
        return {};
    StokLotlari stok = std::move(sonuc.lotlar.front());
    // The emptied lots go, but sonBirim stays, since onizleme needs it for weight beyond the
    // stock.
    std::erase_if(stok.lotlar, [](const Lot &lot) { return !lot.kalan; });
    return stok;
}

// A batch without a weight can't be shared out: its first slaughter bears all of it.
static bool ilkKesimi(VtDosyasi &d, const IslemTaslagi &t)
{
    const auto kendisi = t.id.isEmpty() ? std::nullopt : d.satirOku("kesim_islemleri", t.id);
    const QByteArray baskasi = "SELECT 1 FROM kesim_islemleri WHERE parti_id = ? AND silindi = 0 AND tur = 'kesim'";
    // A new operation comes after the saved ones, so one live slaughter of the batch is enough to
    // say no.
    if (!kendisi)
        return !d.tek(baskasi + " LIMIT 1", {t.partiId});
    // Creation time decides, then the id, so that two slaughters created together don't both count
    // as the first.
    return !d.tek(baskasi + " AND id <> ? AND (olusturma, id) < (?, ?) LIMIT 1",
                  {t.partiId, t.id, (*kendisi)["olusturma"], t.id});
}

GirdiMaliyeti::GirdiMaliyeti(VtDosyasi &d, const QString &sirketId, const IslemTaslagi &t)
{
    if (!t.girdiStokId.isEmpty())
        stok = eldeki(d, sirketId, t);
    const auto parti = t.partiId.isEmpty() ? std::nullopt : d.satirOku("kesim_partileri", t.partiId);
    // Chilling or cutting an input card takes its cost from the lots alone. The batch is added for
    // a slaughter, or where no input card is given.
    if (!parti || (!t.girdiStokId.isEmpty() && !t.kesim()))
        return;
    partiTutari = ond((*parti)["ek_maliyet"]);
    if (!stok.sonBirim) // bought without a document, or with one that is entered or dated later
        partiTutari += ond((*parti)["alis_tutar"]);
    partiKg = ond((*parti)["kg"]);
    if (!partiKg.pozitif() && !ilkKesimi(d, t))
        partiTutari = {};
}

Ondalik GirdiMaliyeti::tutar(const Ondalik &girdiKg) const
{
    if (!girdiKg.pozitif())
        return {};
    // With a batch of 10,000 lira and 500 kg, an input of 200 kg bears 4,000. Multiplying first
    // leaves the division as the last step before rounding.
    const Ondalik parti = partiKg.pozitif() ? (partiTutari * girdiKg).bol(partiKg) : partiTutari;
    return stok.onizleme(girdiKg) + parti.y(2);
}
