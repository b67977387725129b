/*
 * Reads stock cards together with the sums of their movements and works out quantities, prices and
 * costs from such rows. stokSorgusu is the one query behind lookups and card lists, so the small
 * row helpers can count on its column names and need no database. A scan or search first finds an
 * id through ilkStok, then fetches the full row with stokOku. The functions at the end hand out
 * lists shared through the Kap, save for the one of a single warehouse, which belongs to its
 * caller.
 */
#include "stoklar.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/depo/depolar.h"
#include "ortak/silinenler.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

// The sums come from an index that holds all they read. A row with an amount that can't be read counts as zero. One
// device can delete a card while another one, which doesn't know of it yet, moves its goods: they stay in view.
Satirlar stokSorgusu(VtDosyasi &d, const QString &sirketId, const StokSuzgeci &suzgec)
{
    // The place of a value in this list is its parameter number. The company is ?1; with a
    // warehouse and ids these become ?2 and ?3, with ids alone they are ?2.
    QVariantList degerler{sirketId};
    QByteArray depo;
    // Only a null id stands for all warehouses; an empty text that isn't null would be searched
    // for as an id.
    if (!suzgec.depoId.isNull()) {
        degerler << suzgec.depoId;
        depo = " AND depo_id = ?" + QByteArray::number(degerler.size());
    }
    QByteArray idler;
    if (suzgec.idler) {
        degerler << Sorgu::idListesi(*suzgec.idler);
        idler = " IN (SELECT value FROM json_each(?" + QByteArray::number(degerler.size()) + "))";
    }
    const auto yalniz = [&](const char *sutun) {
        return suzgec.idler ? QByteArray(" AND ") + sutun + idler : QByteArray();
    };
    const auto toplam = [](const char *kosul, const QByteArray &deger) {
        return Sorgu::toplam(QByteArray("CASE WHEN ") + kosul + " THEN " + deger + " ELSE 0 END");
    };
    const QByteArray miktar = Sorgu::onbinde("miktar");
    // Price and VAT flag come from separate subqueries, and both sort by id, so that with two rows
    // of the same price they still read the same one.
    const auto fiyat = [](const char *sutun, const char *tur) {
        return QByteArray("(SELECT ") + sutun + " FROM stok_fiyatlari f WHERE f.stok_id = s.id AND f.fiyat_no = 1" +
               " AND f.doviz_kod = 'TRY' AND f.silindi = 0 AND f.tur = '" + tur +
               "' ORDER BY f.id LIMIT 1)"; // two devices may have entered the same price
    };
    // The warehouse condition stands inside the subquery. Outside it would drop the cards without
    // movements there, which the LEFT JOIN now keeps with zero sums. The plus before s.sirket_id
    // keeps SQLite from choosing an index by that column.
    return d.oku("SELECT s.id, " + silinenlerleSutunlar("s", "ad") +
                     ", COALESCE(h.giris_m, 0) AS giris_m, COALESCE(h.cikis_m, 0) AS cikis_m,"
                     " COALESCE(h.mal_m, 0) AS mal_m, COALESCE(h.mal_k, 0) AS mal_k, " +
                     fiyat("fiyat", "satis") + " AS satis1, " + fiyat("kdv_dahil", "satis") + " AS satis1_dahil, " +
                     fiyat("fiyat", "alis") +
                     " AS alis1, (SELECT GROUP_CONCAT(barkod, ' ') FROM stok_barkodlari b"
                     " WHERE b.stok_id = s.id AND b.silindi = 0) AS barkodlar"
                     " FROM stoklar s LEFT JOIN (SELECT stok_id, " +
                     toplam("yon = 1", miktar) + " AS giris_m, " + toplam("yon = -1", miktar) + " AS cikis_m, " +
                     toplam("yon = 1 AND maliyete_ekle = 1", miktar) + " AS mal_m, " +
                     toplam("yon = 1 AND maliyete_ekle = 1", Sorgu::kurus("tutar")) +
                     " AS mal_k FROM stok_hareketleri WHERE silindi = 0" + depo + yalniz("stok_id") +
                     " GROUP BY stok_id) h ON h.stok_id = s.id WHERE (s.silindi = 0 OR h.stok_id IS NOT NULL)"
                     " AND +s.sirket_id = ?1" + yalniz("s.id"),
                 degerler);
}

// A deleted card with live movements is found too, so a row that isn't empty doesn't prove that
// the card is live.
Satir stokOku(VtDosyasi &d, const QString &sirketId, const QString &id)
{
    return stokSorgusu(d, sirketId, {.idler = QStringList{id}}).value(0);
}

Ondalik stokMiktar(const Satir &stok) { return Sorgu::adet(stok["giris_m"]) - Sorgu::adet(stok["cikis_m"]); }

QString miktarMetni(const Satir &stok) { return Bicim::miktar(stokMiktar(stok)) + ' ' + stok.metin("birim"); }

QString stokAramaMetni(const Satir &stok)
{
    return stok.metin("kod") + ' ' + stok.metin("ad") + ' ' + stok.metin("barkodlar");
}

SatisFiyati stokSatisFiyati(const Satir &stok)
{
    const QVariant dahil = stok["satis1_dahil"];
    return {ond(stok["satis1"]), dahil.isNull() || dahil.toInt() != 0};
}

// A price of 50 without VAT at a rate of 20 gives 50 * 120 / 100 = 60.
Ondalik kdvliSatisFiyati(const Satir &stok) { return stokSatisFiyati(stok).kdvli(ond(stok["kdv_orani"])); }

Ondalik etiketFiyati(const Satir &stok)
{
    return SatisFiyati{ond(stok["satis1"]), stok.bayrak("satis1_dahil")}.kdvli(ond(stok["kdv_orani"])).y(2);
}

Ondalik ortalamaMaliyet(const Satir &stok)
{
    // mal_m = 100000 and mal_k = 2500 mean 10 units for 25 lira, thus 2.5 each. Without a positive
    // quantity the cost is zero, which also avoids a division by zero.
    const Ondalik miktar = Sorgu::adet(stok["mal_m"]);
    return miktar.pozitif() ? Sorgu::tl(stok["mal_k"]).bol(miktar).y(6) : Ondalik();
}

// An average of zero counts as unknown, so goods booked in without an amount take the purchase
// price.
Ondalik birimMaliyet(const Satir &stok)
{
    const Ondalik ortalama = ortalamaMaliyet(stok);
    return ortalama.pozitif() ? ortalama : ond(stok["alis1"]);
}

bool kitapBarkodu(const QString &yazilan)
{
    // 978 or 979 and ten more digits, each with at most one hyphen before it: 978-0-12-345678-9
    // fits. The check digit isn't verified.
    static const QRegularExpression kitap("^97[89](-?\\d){10}$");
    return kitap.match(yazilan).hasMatch();
}

QString okunanBarkod(const QString &yazilan) { return kitapBarkodu(yazilan) ? QString(yazilan).remove(u'-') : yazilan; }

QStringList barkodlariAyir(const QString &yazilan)
{
    static const QRegularExpression ayrac("[\\s,;]+");
    QStringList sonuc = yazilan.split(ayrac, Qt::SkipEmptyParts);
    // Hyphens go before the duplicates do, so that a book typed both as 978-0-12-345678-9 and as
    // 9780123456789 is kept once.
    std::ranges::transform(sonuc, sonuc.begin(), okunanBarkod);
    sonuc.removeDuplicates();
    return sonuc;
}

// Of the cards for which the condition holds, the first by name, one in use before all others; `?2` stands for what is
// searched.
static Satir ilkStok(VtDosyasi &d, const QString &sirketId, const QByteArray &kosul, const QString &aranan)
{
    // The condition is set in brackets, or its OR would let in deleted cards and other companies.
    // It becomes part of the SQL, so it has to be fixed text; what the user typed goes in as ?2.
    // aktif = 0 is 0 for a card in use, which therefore sorts first.
    const auto bulunan = d.tek("SELECT id FROM stoklar WHERE silindi = 0 AND +sirket_id = ?1 AND (" + kosul +
                                   ") ORDER BY aktif = 0, ad COLLATE TURKCE, id LIMIT 1",
                               {sirketId, aranan});
    return bulunan ? stokOku(d, sirketId, bulunan->metin("id")) : Satir();
}

static const QByteArray koduyla =
    "kod = ?2 OR id IN (SELECT stok_id FROM stok_barkodlari WHERE barkod = ?2 AND silindi = 0)";

Gorev<Satir> stokBul(Kap &kap, QString barkodYaDaKod)
{
    co_return co_await veritabaniSaglayici(kap).kisaOkuma(
        [sirket = sirketSaglayici(kap).deger(), aranan = barkodYaDaKod.trimmed()](VtDosyasi &d) {
            return ilkStok(d, sirket, koduyla, aranan);
        });
}

Gorev<Satir> stokAra(Kap &kap, QString metin)
{
    co_return co_await veritabaniSaglayici(kap).okumaIsi(
        [sirket = sirketSaglayici(kap).deger(), aranan = metin.trimmed()](VtDosyasi &d) {
            // An exact code or barcode wins, so a card whose name merely holds the text can't come
            // before the one that carries it.
            const Satir stok = ilkStok(d, sirket, koduyla, aranan);
            return stok.bos() ? ilkStok(d, sirket, "eslesir(?2, ad)", aranan) : stok;
        });
}

QString varsayilanDepo(Kap &kap, const Satir &stok)
{
    const auto &depolar = depolarSaglayici(kap);
    QString ilk;
    if (depolar.yuklendi()) {
        for (const Satir &depo : depolar.deger()) {
            if (!depo.bayrak("aktif"))
                continue;
            if (depo.metin("id") == stok.metin("varsayilan_depo_id"))
                return depo.metin("id");
            if (ilk.isEmpty())
                ilk = depo.metin("id");
        }
    }
    return ilk;
}

QString varsayilanDepo(VtDosyasi &d, const QString &sirketId, const Satir &stok)
{
    // id = ? is 1 for the card's own warehouse, so DESC puts it first if it is in use; then come
    // those marked varsayilan, then the names.
    const auto depo = d.tek("SELECT id FROM depolar WHERE sirket_id = ? AND silindi = 0 AND aktif = 1"
                            " ORDER BY id = ? DESC, varsayilan DESC, ad COLLATE TURKCE LIMIT 1",
                            {sirketId, stok.metin("varsayilan_depo_id")});
    return depo ? depo->metin("id") : QString();
}

std::unique_ptr<KayitListesi> depoStoklariSaglayici(Kap &kap, const QString &depoId)
{
    const auto oku = [depoId](VtDosyasi &d, const QString &sirketId, const KayitListesi::Idler &idler) {
        return stokSorgusu(d, sirketId, {.depoId = depoId, .idler = idler});
    };
    return std::make_unique<KayitListesi>(
        veritabaniSaglayici(kap), sirketSaglayici(kap),
        KayitListesi::Tanim{.oku = oku,
                            .ad = [](const Satir &stok) { return stok.metin("ad"); },
                            .tablo = "stoklar",
                            .sira = "ad COLLATE TURKCE",
                            .dokunulan = &Degisenler::stoklar});
}

KayitListesi &stoklarSaglayici(Kap &kap)
{
    return kap.tek<stoklarSaglayici>([&] { return depoStoklariSaglayici(kap, {}); }); // of all warehouses
}

IzlenenSorgu &hizmetlerSaglayici(Kap &kap)
{
    return kap.tek<hizmetlerSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT * FROM hizmetler WHERE silindi = 0 AND sirket_id = ? ORDER BY ad COLLATE TURKCE",
                             {"hizmetler"});
    });
}

Deger<Satirlar> &stokModelleriSaglayici(Kap &kap)
{
    return kap.tek<stokModelleriSaglayici>([&] {
        // stoklar is named too, since the count changes with the cards while the model's row stays
        // the same.
        return sirketSorgusu(kap,
                             "SELECT m.*, COALESCE(s.adet, 0) AS varyant_sayisi FROM stok_modelleri m"
                             " LEFT JOIN (SELECT model_id, COUNT(*) AS adet FROM stoklar"
                             " WHERE silindi = 0 AND model_id IS NOT NULL GROUP BY model_id) s ON s.model_id = m.id"
                             " WHERE m.silindi = 0 AND m.sirket_id = ? ORDER BY m.ad COLLATE TURKCE",
                             {"stok_modelleri", "stoklar"});
    });
}

Deger<Satirlar> &recetelerSaglayici(Kap &kap)
{
    return kap.tek<recetelerSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT * FROM stok_receteleri WHERE silindi = 0 AND sirket_id = ? ORDER BY stok_id, sira",
                             {"stok_receteleri"});
    });
}
