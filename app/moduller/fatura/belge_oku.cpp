/*
 * Turns stored rows back into a draft that can be edited, and answers questions about documents
 * before they are saved, converted or deleted. taslakOku() is the centre: it reads the document's
 * row first, then the lines and payments, whose columns depend on the kind and currency in that
 * row, and last keeps a copy of the result for later comparison. kaynakAyni() reads the source
 * again in the same way to see what has changed. The searches for doubles compare quantities per
 * stock card, or totals. Nothing here writes to the database.
 */
#include "belge_oku.h"

#include "belge_durumu.h"
#include "cekirdek/hatalar.h"
#include "fatura_turleri.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

#include <QJsonDocument>
#include <QJsonObject>

// The two left joins find the kind of the document that a line was made from; it is null for a
// line without a source. Neither join looks at `silindi` of the source, so a deleted one still
// gives its kind.
static constexpr char satirSorgusu[] =
    "SELECT s.*, b.tur AS kaynak_turu FROM belge_satirlari s LEFT JOIN belge_satirlari k ON k.id = s.kaynak_satir_id"
    " LEFT JOIN belgeler b ON b.id = k.belge_id WHERE s.belge_id = ? AND s.silindi = 0 ORDER BY s.sira, s.id";

static Satirlar hareketler(VtDosyasi &d, const QByteArray &tablo, const QString &belgeId)
{
    // SQL can't bind a table name as a parameter, hence the concatenation: `tablo` must be a fixed
    // name from the code.
    return d.oku("SELECT * FROM " + tablo +
                     " WHERE kaynak_id = ? AND kaynak_tur = 'belge' AND silindi = 0 ORDER BY rowid",
                 {belgeId});
}

BelgeDefteri belgeDefteri(VtDosyasi &d, const QString &id)
{
    const auto belge = d.satirOku("belgeler", id);
    if (!belge)
        return {};
    return {*belge,
            d.oku("SELECT * FROM belge_satirlari WHERE belge_id = ? AND silindi = 0 ORDER BY sira, id", {id}),
            hareketler(d, "stok_hareketleri", id),
            hareketler(d, "cari_hareketleri", id),
            hareketler(d, "kasa_hareketleri", id),
            hareketler(d, "banka_hareketleri", id)};
}

Ondalik sonradanOdenen(VtDosyasi &d, const QString &belgeId, const QString &cariId)
{
    // An aggregate without GROUP BY gives a row even when nothing matches, so the result is
    // dereferenced without a test. Both sides are added, which makes it work for sales and
    // purchases alike.
    return Sorgu::tl((*d.tek("SELECT " + Sorgu::toplam(Sorgu::kurus("(borc + alacak)")) +
                                 " FROM cari_hareketleri WHERE kaynak_id = ? AND kaynak_tur = 'tahsilat'"
                                 " AND cari_id = ? AND silindi = 0",
                             {belgeId, cariId}))[0]);
}

bool belgeninKendiHareketi(const Satir &h)
{
    const QString tur = h.metin("islem_turu");
    return tur == "fatura" || tur == "irsaliye";
}

// A sales note looks at the credit side, a purchase note at the debit side. So for a sales note a
// row with `alacak` 100 counts, and one with `borc` 100 does not.
bool borcuGeriAlan(const QString &irsaliyeTuru, const Satir &h)
{
    return h.metin("islem_turu") == "irsaliye" && ond(h[satisYonu(irsaliyeTuru) ? "alacak" : "borc"]).pozitif();
}

// Keeps an unknown rate apart from a rate of 0: BelgeKarti fills in a rate that arrives late only
// where there is none.
static std::optional<Ondalik> sayiYaDaYok(const QVariant &deger)
{
    return deger.isNull() ? std::nullopt : std::optional(ond(deger));
}

static QDate gun(const QVariant &deger) { return Bicim::tarihCoz(deger).date(); }

// Needs the rows of satirSorgusu, as `kaynak_turu` comes from its join. The line's id becomes
// `anahtar`, by which kaynakAyni() finds the draft lines that were made from it.
static FaturaSatiri satirCoz(const Satir &s, bool dovizli)
{
    FaturaSatiri f(s.metin("satir_tipi"), s.metin("ad"));
    f.anahtar = s.metin("id");
    f.miktar = ond(s["miktar"]);
    f.fiyat = ond(s[dovizli ? "doviz_girilen_fiyat" : "girilen_fiyat"]);
    f.kdvDahil = s.metin("fiyat_turu") == "dahil";
    f.kdv = int(ond(s["kdv_orani"]).tamSayi());
    f.iskonto = ond(s["iskonto_orani"]);
    f.tevkifatOrani = ond(s["tevkifat_orani"]);
    f.stokId = s.metin("stok_id");
    f.hizmetId = s.metin("hizmet_id");
    f.depoId = s.metin("depo_id");
    f.kod = s.metin("kod");
    f.birim = s.metin("birim");
    f.istisnaKodu = s.metin("istisna_kodu");
    f.tevkifatKodu = s.metin("tevkifat_kodu");
    f.aciklama = s.metin("aciklama");
    f.kaynakSatirId = s.metin("kaynak_satir_id");
    f.irsaliyeden = irsaliyeTuru(s.metin("kaynak_turu"));
    return f;
}

std::optional<FaturaTaslagi> taslakOku(VtDosyasi &d, const QString &id)
{
    const auto b = d.satirOku("belgeler", id);
    if (!b)
        return {};
    FaturaTaslagi t(b->metin("tur"));
    t.id = id;
    t.belgeNo = b->metin("belge_no");
    t.ebelgeNo = b->metin("ebelge_no");
    t.cari = d.satirOku("cariler", b->metin("cari_id")).value_or(Satir());
    t.tarih = gun((*b)["tarih"]);
    t.vade = gun((*b)["vade"]);
    t.depoId = b->metin("depo_id");
    t.senaryo = b->metin("senaryo");
    t.kesintiler = {ond((*b)["stopaj_orani"]), ond((*b)["sgk_orani"])};
    // An empty code leaves the currency that the draft was constructed with. This must come before
    // the lines, which ask dovizli() for the column of their price.
    if (const QString kod = b->metin("doviz_kod"); !kod.isEmpty())
        t.dovizKod = kod;
    t.dovizAlis = sayiYaDaYok((*b)["doviz_alis"]);
    t.dovizSatis = sayiYaDaYok((*b)["doviz_satis"]);
    t.aciklama = b->metin("aciklama");
    t.faturalandi = b->bayrak("faturalandi");
    t.faturaId = b->metin("fatura_id");
    t.arsiv = b->bayrak("arsiv");
    t.iptal = b->bayrak("iptal");
    t.teslimTarihi = gun((*b)["teslim_tarihi"]);
    t.gecerlilikTarihi = gun((*b)["gecerlilik_tarihi"]);
    if (!(*b)["durum_kod"].isNull())
        t.durumKod = int(b->sayi("durum_kod"));
    const QJsonObject ek = QJsonDocument::fromJson(b->metin("ek_bilgi").toUtf8()).object();
    for (auto e = ek.begin(); e != ek.end(); ++e)
        t.ekBilgi.insert(e.key(), e->toVariant().toString());

    for (const Satir &s : d.oku(satirSorgusu, {id}))
        t.satirlar << satirCoz(s, t.dovizli());
    // What the document posted to the account besides its own debt is a payment. That of a sale
    // stands on the credit side, that of a purchase on the debit side.
    for (const Satir &h : hareketler(d, "cari_hareketleri", id))
        if (!belgeninKendiHareketi(h))
            t.odemeler << FaturaOdemesi{.yer = paraYeriOku(h),
                                        .tutar = ond(h[satisYonu(t.tur) ? "alacak" : "borc"]),
                                        .bagId = h.metin("bag_id")};
    // Must stay last, so that the copy has the lines and payments too. ayniMalinIrsaliyeleri()
    // compares an edited draft with it.
    t.yuklenen = std::make_shared<const FaturaTaslagi>(t);
    return t;
}

bool belgeKapali(VtDosyasi &d, const Satir &belge)
{
    // An order is closed by its state, or as soon as any line was delivered or cancelled even in
    // part: 1 of 10 delivered is enough. Invoices and dispatch notes are never closed in this
    // sense.
    switch (BelgeGrubu::turden(belge.metin("tur"))) {
    case BelgeGrubu::teklif:
        return durumuBitmis(belge);
    case BelgeGrubu::servis:
        return durumuBitmis(belge) || belge.bayrak("faturalandi");
    case BelgeGrubu::siparis:
        return belge.sayi("durum_kod") == 3 ||
               d.tek("SELECT 1 FROM belge_satirlari WHERE belge_id = ? AND silindi = 0"
                     " AND (CAST(teslim_miktar AS REAL) > 0 OR CAST(iptal_miktar AS REAL) > 0)",
                     {belge["id"]});
    default:
        return false;
    }
}

QString kismenIptalNedeni(VtDosyasi &d, const QString &id)
{
    // Something was cancelled, nothing delivered, and something is left. Of 10 ordered with 4
    // cancelled, 6 are left and the reason is given; if 1 was delivered as well, or all 10 were
    // cancelled, there is none. IS NOT also lets a null state pass, which <> would not.
    const bool kismen = d.tek("SELECT 1 FROM belgeler b JOIN belge_satirlari s ON s.belge_id = b.id AND s.silindi = 0"
                              " WHERE b.id = ? AND b.durum_kod IS NOT 3 GROUP BY b.id"
                              " HAVING SUM(CAST(s.iptal_miktar AS REAL)) > 0 AND SUM(CAST(s.teslim_miktar AS REAL)) = 0"
                              " AND SUM(CAST(s.miktar AS REAL) - CAST(s.iptal_miktar AS REAL)) > 0",
                              {id})
                            .has_value();
    return kismen ? "Siparişin bir kısmı iptal edilmiş; kalanının faturasını elle kesin." : QString();
}

// It may have another account: many an order is invoiced to the customer's company.
std::optional<Satir> belgeninDevami(VtDosyasi &d, const QString &id)
{
    // The IN test gives 1 for a dispatch note and 0 for other kinds, so the note sorts last and
    // LIMIT 1 takes it only when there is nothing else. In SQLite, CROSS JOIN also fixes the order
    // of the loops: lines first, then their documents.
    const auto devam = d.tek("SELECT b.* FROM belge_satirlari s CROSS JOIN belgeler b ON b.id = s.belge_id"
                             " WHERE b.silindi = 0 AND b.iptal = 0 AND s.silindi = 0"
                             " AND s.kaynak_satir_id IN (SELECT id FROM belge_satirlari WHERE belge_id = ?)"
                             " ORDER BY b.tur IN " +
                                 turListesi(irsaliyeTuru) + " LIMIT 1",
                             {id});
    // An invoice whose lines point to the note, and not to this document, isn't found by the query
    // above, so it is reached through the note.
    if (devam && irsaliyeTuru(devam->metin("tur")) && devam->bayrak("faturalandi"))
        return d.satirOku("belgeler", devam->metin("fatura_id"));
    return devam;
}

// The goods of a dispatch note moved as it says now, not as it did when its invoice was begun. Its texts stay behind.
bool kaynakAyni(VtDosyasi &d, const FaturaTaslagi &t)
{
    // What must agree between two states of the source. The date is not compared either.
    const auto gecen = [](const FaturaTaslagi &k) {
        return std::make_tuple(k.cari.metin("id"), k.depoId, k.dovizKod, k.dovizAlis, k.dovizSatis, k.satirlar);
    };
    // A draft without a source passes, and so does one whose source has no row any more.
    const auto simdiki = t.kaynakHali ? taslakOku(d, t.kaynak) : std::nullopt;
    if (!simdiki || gecen(*simdiki) == gecen(*t.kaynakHali))
        return true;
    FaturaTaslagi duzeltilen = *t.kaynakHali; // with the draft's quantities
    // A source line may be split over several draft lines, so their quantities are added up; one
    // that the draft dropped comes to 0 and is removed below. If the note said 10, the draft has 8
    // and the note now says 8, the two agree and the answer is false; if the note now says 7, it
    // throws.
    for (FaturaSatiri &kaynak : duzeltilen.satirlar) {
        kaynak.miktar = 0;
        for (const FaturaSatiri &s : t.satirlar)
            if (s.kaynakSatirId == kaynak.anahtar)
                kaynak.miktar += s.miktar;
    }
    duzeltilen.satirlar.removeIf([](const FaturaSatiri &s) { return s.miktar.sifir(); });
    if (gecen(*simdiki) != gecen(duzeltilen))
        throw KuralHatasi("Kaynak belge bu arada değiştirildi. Bu sayfayı kapatıp belgeyi yeniden dönüştürün.");
    return false;
}

using Mallar = QMap<QString, Ondalik>; // the quantity of each card

// Regular customers buy the same quantity of something again and again, but seldom of most that was on a dispatch note.
// `eksik`: the share that may have come back meanwhile, such as bread.
static qsizetype cogununAynisi(const Mallar &irsaliyedeki, const Mallar &belgedeki, const Ondalik &eksik = 0)
{
    // Counts the cards of the note that were entered in the same quantity, and gives 0 unless they
    // are more than half: 2 of 3 give 2, but 1 of 2 gives 0. With `eksik` at 0.1, 92 entered for
    // 100 on the note still match, as 8 are within 10; 105 never match, because the difference is
    // negative.
    const QStringList stoklar = irsaliyedeki.keys();
    const qsizetype ayni = std::ranges::count_if(stoklar, [&](const QString &s) {
        const Ondalik donen = irsaliyedeki[s] - belgedeki.value(s);
        return !donen.negatif() && donen <= irsaliyedeki[s] * eksik;
    });
    return 2 * ayni > stoklar.size() ? ayni : 0;
}

// What the account has had in the same quantity, without a dispatch note, since that one was written: somebody has
// answered for it, or load after load is sold in both ways.
static QStringList yineAlinanlar(VtDosyasi &d, const FaturaTaslagi &t, const Mallar &mallar, const Satir &irsaliye)
{
    // Card and quantity are joined into one text, so that the pair must match and not each half on
    // its own: with 5 of card A and 3 of card B, a movement of 3 of card A is not found.
    QStringList miktarlilar;
    for (auto m = mallar.begin(); m != mallar.end(); ++m)
        miktarlilar << m.key() + ' ' + m->m(4);
    QStringList sonuc;
    for (const Satir &h :
         d.oku("SELECT DISTINCT stok_id FROM stok_hareketleri WHERE stok_id IN (SELECT value FROM json_each(?))"
               " AND stok_id || ' ' || miktar IN (SELECT value FROM json_each(?)) AND cari_id = ?"
               " AND islem_turu = 'fatura' AND silindi = 0 AND kaynak_id IS NOT ? AND olusturma > ?",
               {Sorgu::idListesi(mallar.keys()), Sorgu::idListesi(miktarlilar), t.cari["id"], t.id,
                irsaliye["olusturma"]}))
        sonuc << h.metin("stok_id");
    return sonuc;
}

// One of them, or the newest ones together: a week's deliveries are often invoiced in one sum. A single card comes to
// the quantity of some of them by chance, but not to that of all.
static QStringList benzerIrsaliyeler(VtDosyasi &d, const FaturaTaslagi &t)
{
    // Lines that come from a dispatch note are left out, and several lines of one card are added
    // up.
    Mallar mallar;
    for (const FaturaSatiri &s : t.satirlar)
        if (s.tip == "stok" && !s.irsaliyeden)
            mallar[s.stokId] += s.miktar;
    if (mallar.isEmpty() || !ciroTuru(t.tur))
        return {};
    const QStringList turler = BelgeGrubu(BelgeGrubu::irsaliye).turler();
    // Newest first, with the id as the last key so that the rows of one note stay together, on
    // which the loop below relies. The unary plus keeps SQLite from using an index for that
    // condition. find() picks the dispatch type of the same direction as the draft, which the list
    // must contain.
    const Satirlar satirlar =
        d.oku("SELECT b.id, b.belge_no, b.olusturma, s.stok_id, s.miktar FROM belgeler b CROSS JOIN belge_satirlari s"
              " ON s.belge_id = b.id WHERE b.id IN (SELECT kaynak_id FROM cari_hareketleri"
              " WHERE islem_turu = 'irsaliye' AND silindi = 0) AND +b.cari_id = ? AND +b.tur = ? AND b.silindi = 0"
              " AND b.iptal = 0 AND b.faturalandi = 0 AND b.id IS NOT ? AND s.silindi = 0 AND s.satir_tipi = 'stok'"
              " ORDER BY b.tarih DESC, b.olusturma DESC, b.id",
              {t.cari["id"], *std::ranges::find(turler, satisYonu(t.tur), satisYonu), t.kaynak});
    if (satirlar.isEmpty())
        return {};
    // last() belongs to the oldest note. A card that is removed here still counts among the cards
    // of a note, but as one that doesn't match.
    for (const QString &stokId : yineAlinanlar(d, t, mallar, satirlar.last()))
        mallar.remove(stokId);

    QStringList nolar;
    Mallar hepsi;
    // Each round takes one note, and the inner loop moves `s` on to the next. `biri` holds that
    // note alone, `hepsi` the sum of all so far.
    for (auto s = satirlar.begin(); s != satirlar.end();) {
        Mallar biri;
        nolar << s->metin("belge_no");
        for (const QString id = s->metin("id"); s != satirlar.end() && s->metin("id") == id; ++s) {
            biri[s->metin("stok_id")] += ond((*s)["miktar"]);
            hepsi[s->metin("stok_id")] += ond((*s)["miktar"]);
        }
        if (cogununAynisi(biri, mallar))
            return {nolar.last()};
        const bool sonuncu = s == satirlar.end();
        // While older notes remain, `> !sonuncu` asks for at least two matching cards; once all
        // are summed, one is enough. Only that full sum of two or more notes gets the tolerance.
        if (cogununAynisi(hepsi, mallar, sonuncu && nolar.size() > 1 ? Ondalik::basamakli(1, 1) : 0) > !sonuncu)
            return nolar;
    }
    return {};
}

QStringList ayniMalinIrsaliyeleri(VtDosyasi &d, const FaturaTaslagi &t)
{
    // For a new draft the test below ends at yeni(), before it touches `yuklenen`, which a saved
    // one must have.
    const QStringList nolar = benzerIrsaliyeler(d, t);
    return t.yeni() || nolar != benzerIrsaliyeler(d, *t.yuklenen) ? nolar : QStringList(); // else it is answered for
}

Satir numarasizIkizi(VtDosyasi &d, const FaturaTaslagi &t)
{
    if (!t.yeni() || !t.tedarikciNoVar() || !t.ebelgeNo.trimmed().isEmpty() || !t.kaynak.isEmpty() ||
        !t.odemeler.isEmpty())
        return {};
    const BelgeToplami toplam = t.toplam();
    // The totals are bound with 2 and 4 decimals, and both must match. The row that is found has
    // just the three selected fields; an empty one means that there is no twin.
    return d
        .tek("SELECT belge_no, tarih, genel_toplam FROM belgeler WHERE +cari_id = ? AND tur = ? AND tarih = ?"
             " AND genel_toplam = ? AND miktar_toplam = ? AND silindi = 0 AND iptal = 0 LIMIT 1",
             {t.cari["id"], t.tur, Bicim::sunucuTarih(t.tarih), toplam.genelToplam.m(2), toplam.miktarToplam.m(4)})
        .value_or(Satir());
}
