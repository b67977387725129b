/*
 * Joins recipe lines with stock cards to tell what a product costs, what share of its price is
 * left and which cards are raw materials. The arithmetic works on rows in memory and knows nothing
 * of the database. receteliStoklar builds on it, and ilkReceteliler feeds that with just the rows
 * a first screen needs. Recipe lines are read before the cards, since only they name the raw
 * materials to load.
 */
#include "receteler.h"

#include "moduller/stok/stoklar.h"
#include "ortak/rapor_ortak.h"
#include "ortak/sorgu.h"

Ondalik satisHaric(const Satir &stok)
{
    const Ondalik fiyat = ond(stok["satis1"]);
    // A price of 120 that includes 20 percent becomes 12000 / 120 = 100. Multiplying first leaves
    // the division, and its rounding, for last.
    return stok.bayrak("satis1_dahil") ? (fiyat * 100).bol(Ondalik(100) + ond(stok["kdv_orani"])).y(6) : fiyat;
}

Ondalik receteMaliyeti(const Satirlar &recete, const QHash<QString, Satir> &stoklar)
{
    Ondalik maliyet;
    for (const Satir &r : recete)
        if (const auto hammadde = stoklar.constFind(r.metin("hammadde_id")); hammadde != stoklar.cend())
            maliyet += ond(r["miktar"]) * birimMaliyet(*hammadde);
    return maliyet;
}

std::optional<Ondalik> receteKari(const Ondalik &satis, const Ondalik &maliyet)
{
    // A price of 100 and a cost of 30 leave 70; a cost above the price gives a negative share.
    // Asking for a positive price also keeps zero from being the divisor.
    return satis.pozitif() && maliyet.pozitif() ? yuzde(satis - maliyet, satis) : std::nullopt;
}

QList<ReceteliStok> receteliStoklar(const Satirlar &stoklar, const Satirlar &receteler)
{
    // Grouping keeps the order of the lines, so they have to come sorted within a recipe for the
    // names to be in order.
    QHash<QString, Satirlar> tarifler;
    QHash<QString, Satir> hammaddeler; // an empty row for one that is no longer there
    for (const Satir &r : receteler) {
        tarifler[r.metin("stok_id")] << r;
        hammaddeler.insert(r.metin("hammadde_id"), {});
    }
    // Fills only keys that a recipe has put there, so the keys remain the set of raw materials
    // that sets the hammadde flag below. It has to be finished before the next loop, as a recipe
    // may use a card that comes later in the list.
    for (const Satir &s : stoklar)
        if (const auto yer = hammaddeler.find(s.metin("id")); yer != hammaddeler.end())
            *yer = s;

    QList<ReceteliStok> sonuc;
    sonuc.reserve(stoklar.size());
    for (const Satir &s : stoklar) {
        const QString id = s.metin("id");
        ReceteliStok satir{.stok = s, .hammadde = hammaddeler.contains(id)};
        if (const auto tarif = tarifler.constFind(id); tarif != tarifler.cend()) {
            QStringList adlar;
            for (const Satir &r : *tarif) {
                const Satir hammadde = hammaddeler.value(r.metin("hammadde_id"));
                adlar << (hammadde.bos() ? "?" : hammadde.metin("ad"));
            }
            satir.receteli = true;
            satir.hammaddeler = adlar.join(", ");
            satir.maliyet = receteMaliyeti(*tarif, hammaddeler);
        }
        sonuc << satir;
    }
    return sonuc;
}

// The cards with these ids, in their order.
static Satirlar sirali(VtDosyasi &d, const QString &sirketId, const QStringList &idler)
{
    // The hash makes the result independent of the order in which the query returns the rows. Ids
    // without a card are left out.
    QHash<QString, Satir> bulunanlar;
    for (const Satir &s : stokSorgusu(d, sirketId, {.idler = idler}))
        bulunanlar.insert(s.metin("id"), s);
    Satirlar sonuc;
    for (const QString &id : idler)
        if (const auto s = bulunanlar.constFind(id); s != bulunanlar.cend())
            sonuc << *s;
    return sonuc;
}

QList<ReceteliStok> ilkReceteliler(VtDosyasi &d, const QString &sirketId)
{
    QStringList idler;
    // The plus keeps SQLite from using an index on sirket_id for this condition. Ordering by id as
    // well settles which of several equal names falls within the first hundred. TURKCE isn't built
    // into SQLite and must be registered on the connection.
    for (const Satir &s : d.oku("SELECT id FROM stoklar WHERE silindi = 0 AND +sirket_id = ?1 AND id IN"
                                " (SELECT stok_id FROM stok_receteleri WHERE silindi = 0 AND sirket_id = ?1)"
                                " ORDER BY ad COLLATE TURKCE, id" + Sorgu::ilk(100),
                                {sirketId}))
        idler << s.metin("id");
    const Satirlar receteler = d.oku("SELECT * FROM stok_receteleri WHERE silindi = 0 AND sirket_id = ?"
                                     " AND stok_id IN (SELECT value FROM json_each(?)) ORDER BY stok_id, sira",
                                     {sirketId, Sorgu::idListesi(idler)});
    // The raw materials are loaded along with the products, or their names and costs would be
    // missing. Those without a recipe among the lines read here are removed again below.
    for (const Satir &r : receteler)
        idler << r.metin("hammadde_id");
    QList<ReceteliStok> sonuc = receteliStoklar(sirali(d, sirketId, idler), receteler);
    sonuc.removeIf([](const ReceteliStok &s) { return !s.receteli; });
    return sonuc;
}

QList<ReceteKalemi> receteOku(VtDosyasi &d, const QString &sirketId, const QString &urunId)
{
    const Satirlar recete = d.oku("SELECT hammadde_id, miktar FROM stok_receteleri WHERE silindi = 0"
                                  " AND sirket_id = ? AND stok_id = ? ORDER BY sira",
                                  {sirketId, urunId});
    QStringList idler;
    QHash<QString, Ondalik> miktarlar;
    for (const Satir &r : recete) {
        idler << r.metin("hammadde_id");
        miktarlar.insert(idler.last(), ond(r["miktar"]));
    }
    QList<ReceteKalemi> sonuc;
    // Quantities are looked up by id, not by position: a raw material without a card drops out,
    // and the lines behind it would shift.
    for (const Satir &hammadde : sirali(d, sirketId, idler))
        sonuc << ReceteKalemi{hammadde, miktarlar.value(hammadde.metin("id"))};
    return sonuc;
}
