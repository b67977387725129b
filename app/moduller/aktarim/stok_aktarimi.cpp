// Stock cards with their barcodes, prices and opening quantities from a file.
#include "aktarim_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "moduller/depo/depo_servisi.h"
#include "moduller/stok/stoklar.h"
#include "temel/bicim.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

// Keys under which a row keeps its values. Some are also column names of the card, as stokKarti()
// passes them on unchanged.
static const QString ad = "ad";
static const QString birim = "birim";
static const QString kdvOrani = "kdv_orani";
// Not a value typed in a cell: kdvHaricleriOku() sets it for rows whose sales price is without
// VAT. If it is absent, VAT is included.
static const QString kdvHaric = "kdv_haric";
static const QString miktarAlani = "miktar";
static const QString kitapNo = "kitap_no"; // two publishers have a book of the same title

// ---------------------------------------------------------------- reading the file
namespace {
// Loaded once per file by stokOzeti(), so that checking a row needs no query. A barcode can belong
// to several cards, hence the multi-hash.
struct StokTanimlari {
    QHash<QString, QString> birimler;       // by their simple form
    QMultiHash<QString, QString> barkodlar; // with the cards that have them
};
} // namespace

// The company's own names go first, so a unit that it calls "m" is not turned into "mt". Otherwise
// "adt" leads to "adet", which must itself be defined. The result is null if neither is found.
static QString birimBul(const QHash<QString, QString> &birimler, const QString &yazilan)
{
    static const QHash<QString, QString> digerAdlar{
        {"ad", "adet"},  {"adt", "adet"}, {"adet", "adet"}, {"pcs", "adet"}, {"kilogram", "kg"}, {"kgm", "kg"},
        {"litre", "lt"}, {"ltr", "lt"},   {"metre", "mt"},  {"m", "mt"},     {"gram", "gr"},
    };
    const QString s = sade(yazilan);
    const QString bulunan = birimler.value(s);
    return bulunan.isNull() ? birimler.value(digerAdlar.value(s)) : bulunan;
}

// One cell may hold several barcodes, separated by spaces, commas or semicolons. They go through
// okunanBarkod() like the stored ones in stokOzeti(), since the two are compared as text.
static QStringList barkodParcalari(const AktarimSatiri &s)
{
    static const QRegularExpression ayrac("[\\s,;]+");
    QStringList parcalar = s.deger("barkod").split(ayrac, Qt::SkipEmptyParts);
    std::ranges::transform(parcalar, parcalar.begin(), okunanBarkod);
    return parcalar;
}

static void birimVeKdvOku(AktarimSatiri &s, const StokTanimlari &tanimlar)
{
    // A column that the file lacks changes no existing card, an empty cell does.
    const auto bos = [&](const QString &alan) { return s.deger(alan).isEmpty(); };
    // True for a new card, which needs a value in any case, and for an existing one only if the
    // file has the column.
    const auto yazilir = [&](const QString &alan) { return s.mevcutId.isNull() || s.degerler.contains(alan); };
    if (bos(birim)) {
        if (yazilir(birim))
            s.degerler.insert(birim, "Adet");
    } else if (const QString tanimli = birimBul(tanimlar.birimler, s.deger(birim)); !tanimli.isNull()) {
        // Takes the spelling of the defined unit in place of what was typed.
        s.degerler.insert(birim, tanimli);
    } else {
        s.hatalar << u"Birim tanımlı değil: \"%1\" (Ayarlar › Tanımlar › Birimler)"_s.arg(s.deger(birim));
    }

    static const QList<Ondalik> oranlar{0, 1, 8, 10, 18, 20};
    const QString yazilan = s.deger(kdvOrani).remove(u'%').trimmed();
    // An empty cell counts as 20. If the column is missing too, an existing card passes the check
    // below with this value but does not get it, because of yazilir().
    auto oran = yazilan.isEmpty() ? std::optional<Ondalik>(20) : sayiCoz(yazilan);
    if (oran && oran->pozitif() && *oran < 1) // a cell that shows "%20" holds 0.2
        oran = *oran * 100;
    // Asked after the scaling: 0.2 has become 20 and passes, while 0.5 has become 50 and is
    // refused. A value of 1 is not below 1 and stays 1. What is stored is the plain number, which
    // stokKarti() parses again.
    if (!oran || !oranlar.contains(*oran))
        s.hatalar << u"KDV oranı geçersiz: \"%1\""_s.arg(yazilan);
    else if (yazilir(kdvOrani))
        s.degerler.insert(kdvOrani, oran->metin());
}

// Needs mevcutId, so the rows must have been matched before. For a new card a barcode with any
// owner is an error, for an existing one only if the card is not among the owners. dosyada is
// shared by the rows of the file: of two with the same barcode, the later one is marked.
static void barkodDenetle(AktarimSatiri &s, const StokTanimlari &tanimlar, QSet<QString> &dosyada)
{
    const QStringList parcalar = barkodParcalari(s);
    for (const QString &barkod : parcalar) {
        if (dosyada.contains(barkod))
            s.hatalar << "Barkod dosyada tekrar ediyor: " + barkod;
        else if (tanimlar.barkodlar.contains(barkod) &&
                 (s.mevcutId.isNull() || !tanimlar.barkodlar.contains(barkod, s.mevcutId)))
            s.hatalar << "Barkod başka stokta kullanılıyor: " + barkod;
        dosyada.insert(barkod);
    }
}

static void sayilariDenetle(AktarimSatiri &s)
{
    static const QList<std::pair<QString, QString>> sayilar{{"alis", "Alış fiyatı"},
                                                            {"satis", "Satış fiyatı"},
                                                            {"kritik", "Kritik seviye"},
                                                            {miktarAlani, "Miktar"},
                                                            {"maliyet", "Maliyet"}};
    // Empty cells pass, as none of these numbers is required here. A quantity is compared with
    // itself at three places: 1.5 stays the same, 1.2345 does not and is refused.
    for (const auto &[alan, etiket] : sayilar) {
        const QString metin = s.deger(alan);
        const auto sayi = aktarilanSayi(metin);
        if (!metin.isEmpty() && (!sayi || sayi->negatif()))
            s.hatalar << u"%1 geçersiz: \"%2\""_s.arg(etiket, metin);
        else if (alan == miktarAlani && sayi && sayi->y(3) != *sayi)
            s.hatalar << "Miktar en çok 3 ondalık olmalı";
    }
}

// Sales prices include VAT, unless a column says otherwise.
static void kdvHaricleriOku(AktarimOzeti &ozet, const Tablo &tablo)
{
    static const QStringList haricler{"hayir", "h", "haric", "0"};
    const qsizetype sutun = sutunBul(tablo, {"kdvdahil", "kdvdahilharic", "kdvdurumu"});
    // satirNo counts from 1 and the table from 0, so row 5 is found at index 4. This holds for the
    // table that satirlariOku() was given, which is why stokOzeti() passes the same one. Without
    // such a column no row is marked.
    for (AktarimSatiri &s : ozet.satirlar)
        if (sutun >= 0 && haricler.contains(sade(tablo[s.satirNo - 1].value(sutun).metin)))
            s.degerler.insert(kdvHaric, "1");
}

// What would be sold for too little: a raised list makes cards cheaper whose prices were kept without VAT, and where a
// comma was lost they cost a tenth.
static void fiyatlariKarsilastir(VtDosyasi &d, AktarimOzeti &ozet)
{
    struct Fiyat {
        Ondalik tutar;
        bool kdvDahil;
    };
    QHash<QString, Fiyat> eskiler;
    // Compares with the first sales price in lira. Prices of zero are left out, since a first real
    // price would look like a huge jump.
    d.gez("SELECT stok_id, fiyat, kdv_dahil FROM stok_fiyatlari WHERE tur = 'satis' AND fiyat_no = 1 AND silindi = 0"
          " AND doviz_kod = 'TRY' AND CAST(fiyat AS REAL) > 0",
          {}, [&](const Satir &f) { eskiler.insert(f.metin("stok_id"), {ond(f["fiyat"]), f.bayrak("kdv_dahil")}); });
    int kdvsizler = 0;
    for (const AktarimSatiri &s : std::as_const(ozet.satirlar)) {
        const auto eski = eskiler.constFind(s.mevcutId);
        const auto yeni = aktarilanSayi(s.deger("satis"));
        if (eski == eskiler.constEnd() || !yeni || !s.hatalar.isEmpty())
            continue;
        // Counts cards whose stored price is without VAT while the row does not say so: the same
        // figure would then mean less income.
        kdvsizler += !eski->kdvDahil && s.deger(kdvHaric).isEmpty();
        constexpr int katiOlmaz = 5;
        // With an old price of 100, new ones above 500 or below 20 are reported. Multiplying on
        // both sides avoids a division. They are put in front because the question before the run
        // lists just the first few changes.
        if (*yeni > eski->tutar * katiOlmaz || *yeni * katiOlmaz < eski->tutar)
            ozet.degisenler.prepend(
                u"%1 fiyatı: %2 → %3"_s.arg(s.deger(ad), Bicim::tutar(eski->tutar), Bicim::tutar(*yeni)));
    }
    if (kdvsizler)
        ozet.degisenler.prepend(
            u"%1 stokun KDV hariç fiyatı KDV dahil olur. Dosyadaki fiyatlar da KDV hariçse \"KDV Dahil\" sütunu "
            "ekleyip Hayır yazın."_s.arg(kdvsizler));
}

// Declared here because stokOzeti() counts the cards without a cost by the same rule by which
// stokYaz() writes it.
static Ondalik devirMaliyeti(const AktarimSatiri &s, const Satirlar &eskiler);

// The order of the steps matters. Barcodes are loaded before the cards that carry them, and rows
// are matched to cards before the checks that ask for mevcutId. The prices and the missing costs
// come last, when the errors of the rows are known.
static AktarimOzeti stokOzeti(VtDosyasi &d, const QString &sirketId, const QString &depoId, const Tablo &dosya)
{
    const Tablo tablo = basliktanItibaren(dosya, stokAktarimAlanlari());
    AktarimOzeti ozet = satirlariOku(tablo, stokAktarimAlanlari());
    for (AktarimSatiri &s : ozet.satirlar)
        if (s.deger(ad).isEmpty())
            s.hatalar << "Stok adı boş";

    ozet.sonKayit = (*d.tek("SELECT COALESCE(MAX(rowid), 0) FROM stoklar"))[0].toLongLong();
    StokTanimlari tanimlar;
    d.gez("SELECT ad FROM birimler WHERE sirket_id = ? AND silindi = 0", {sirketId},
          [&](const Satir &b) { tanimlar.birimler.insert(sade(b.metin("ad")), b.metin("ad")); });
    QMultiHash<QString, QString> kitaplar; // by card
    // The join leaves out barcodes whose card is deleted, so that these can be used again.
    d.gez("SELECT b.barkod, b.stok_id FROM stok_barkodlari b JOIN stoklar s ON s.id = b.stok_id AND s.silindi = 0"
          " WHERE b.sirket_id = ? AND b.silindi = 0",
          {sirketId}, [&](const Satir &b) {
              const QString barkod = okunanBarkod(b.metin("barkod"));
              tanimlar.barkodlar.insert(barkod, b.metin("stok_id"));
              if (kitapBarkodu(barkod))
                  kitaplar.insert(b.metin("stok_id"), barkod);
          });
    QList<KayitliKart> kartlar;
    d.gez("SELECT id, kod, ad FROM stoklar WHERE sirket_id = ? AND silindi = 0", {sirketId}, [&](const Satir &s) {
        kartlar << KayitliKart{s.metin("id"), s.metin("kod"), s.metin("ad").simplified(),
                               kitaplar.values(s.metin("id"))};
    });

    // Has to be done before the matching, which is told to use this field. Only the first barcode
    // of the cell is looked at.
    for (AktarimSatiri &s : ozet.satirlar)
        if (const QString barkod = barkodParcalari(s).value(0); kitapBarkodu(barkod))
            s.degerler.insert(kitapNo, barkod);
    kartlariEsle(ozet.satirlar, kartlar, ad, kitapNo);
    QSet<QString> barkodlar;
    for (AktarimSatiri &s : ozet.satirlar) {
        birimVeKdvOku(s, tanimlar);
        barkodDenetle(s, tanimlar, barkodlar);
    }
    kdvHaricleriOku(ozet, tablo);
    // Drops a negative quantity of an existing card while openings are not to be written, so that
    // sayilariDenetle() below does not refuse the whole row for it. On a new card, -3 remains and
    // becomes an error.
    for (AktarimSatiri &s : ozet.satirlar) // goods may have gone below zero since they were opened
        if (!ozet.acilislarDa && !s.mevcutId.isNull() && aktarilanSayi(s.deger(miktarAlani)).value_or(0).negatif())
            s.degerler.remove(miktarAlani);
    // The openings compared are those of the given depot, so the summary is valid for that depot
    // alone.
    degisenleriBul(d, ozet, kartlar,
                   {.tablo = "stok_hareketleri",
                    .kart = "stok_id",
                    .tutar = "(yon * miktar)",
                    .acilis = "islem_turu = 'devir' AND evrak_no = 'DEVIR' AND depo_id = ?2",
                    .degerler = {depoId},
                    .adAlani = ad,
                    .oku = [](AktarimSatiri s) { return aktarilanSayi(s.deger(miktarAlani)); },
                    .yazi = Bicim::miktar});
    for (AktarimSatiri &s : ozet.satirlar)
        sayilariDenetle(s);
    fiyatlariKarsilastir(d, ozet);
    // New cards have no earlier opening whose cost could be kept, hence the empty list. Those
    // without a quantity are not counted, as no opening is written for them.
    ozet.bedelsiz = int(std::ranges::count_if(ozet.satirlar, [](const AktarimSatiri &s) {
        return s.durum() == SatirDurumu::yeni && aktarilanSayi(s.deger(miktarAlani)).value_or(0).pozitif() &&
               devirMaliyeti(s, {}).sifir();
    }));
    return ozet;
}

Gorev<AktarimOzeti> AktarimServisi::stokHazirla(Tablo tablo, QString depoId)
{
    // The lambda copies table and depot, so it does not depend on the parameters of this call.
    return hazirla([=](VtDosyasi &d, const QString &sirketId) { return stokOzeti(d, sirketId, depoId, tablo); });
}

// ---------------------------------------------------------------- writing
static StokKarti stokKarti(const AktarimSatiri &s, const Satir &eski)
{
    // Holds just what is to be written; what the row does not give is left out. Code and active
    // flag are set for a new card alone, so an import neither renames the code of an existing card
    // nor activates it again.
    StokKarti kart{.alanlar = {{ad, s.deger(ad)}}};
    if (const QString barkodlar = s.deger("barkod"); !barkodlar.isEmpty())
        kart.barkodlar = barkodlar;
    if (eski.bos())
        kart.alanlar += Alanlar{{"kod", s.kod()}, {"aktif", 1}};
    if (const QString b = s.deger(birim); !b.isEmpty())
        kart.alanlar.append({birim, b});
    if (const auto oran = sayiCoz(s.deger(kdvOrani)))
        kart.alanlar.append({kdvOrani, oran->m(2)});
    // The card form stores more places, which is no other number.
    if (const auto kritik = aktarilanSayi(s.deger("kritik"));
        kritik && (eski.bos() || eski["kritik_seviye"].isNull() || ond(eski["kritik_seviye"]) != kritik->y(3)))
        kart.alanlar.append({"kritik_seviye", kritik->m(3)});
    // A price that is empty or can't be read adds no entry. Purchase prices are passed as without
    // VAT, whatever the VAT column says.
    for (const QString &tur : {"alis", "satis"})
        if (const auto fiyat = aktarilanSayi(s.deger(tur)))
            kart.fiyatlar << StokFiyati{
                .tur = tur, .fiyat = fiyat, .kdvDahil = tur == "satis" && s.deger(kdvHaric).isEmpty()};
    return kart;
}

// Of one piece. A list of quantities alone says nothing of what they cost.
static Ondalik devirMaliyeti(const AktarimSatiri &s, const Satirlar &eskiler)
{
    const QString maliyet = "maliyet";
    const QString alis = "alis";
    // With neither column in the file, the cost of the earlier opening is kept. Otherwise the cost
    // cell counts, then the purchase price, then zero: an empty cost beside a purchase price of
    // 12.5 gives 12.5.
    if (!s.degerler.contains(maliyet) && !s.degerler.contains(alis) && !eskiler.isEmpty())
        return ond(eskiler.first()["birim_fiyat"]);
    const auto yazilan = aktarilanSayi(s.deger(maliyet));
    return (yazilan ? yazilan : aktarilanSayi(s.deger(alis))).value_or(Ondalik()).y(6);
}

static Alanlar devirSatiri(const QString &stokId, const QString &depoId, const Ondalik &miktar, const Ondalik &maliyet,
                           QDate acilis)
{
    // The values "devir" and "DEVIR" are what stokYaz() and stokOzeti() search for. If they were
    // changed here alone, a repeated import would no longer find its own opening.
    return {{"stok_id", stokId},
            {"depo_id", depoId},
            {"tarih", Bicim::sunucuTarih(acilis) + " 00:00:00"},
            {"yon", 1},
            {"islem_turu", "devir"},
            {"miktar", miktar.m(4)},
            {"birim_fiyat", maliyet.m(6)},
            {"tutar", (miktar * maliyet).m(2)},
            {"maliyete_ekle", 1},
            {"evrak_no", "DEVIR"},
            {"aciklama", "Açılış (Excel aktarımı)"},
            {"ozel_kod", QString()},
            {"kaynak_tur", "manuel"}};
}

Gorev<> AktarimServisi::stokYaz(IslemKurucu &k, AktarimSatiri satir, QDate acilis, QString depoId)
{
    const Satir eski = satir.mevcutId.isNull() ? Satir() : co_await canliStok(k, satir.mevcutId);
    const QString stokId = co_await stoklar.kartKaydet(stokKarti(satir, eski), eski);
    const auto miktar = aktarilanSayi(satir.deger(miktarAlani));
    // Without a quantity the opening is left untouched. Zero ends here for a new card, but for an
    // existing one it goes on, with the old openings listed and none wanted in their place.
    if (!miktar || (eski.bos() && !miktar->pozitif()))
        co_return;

    co_await canliDepo(k, depoId);
    TabloHali devir{.tablo = "stok_hareketleri"};
    if (!eski.bos())
        devir.eskiler = co_await k.veritabani.oku("SELECT * FROM stok_hareketleri WHERE stok_id = ? AND depo_id = ?"
                                                  " AND islem_turu = 'devir' AND evrak_no = 'DEVIR' AND silindi = 0"
                                                  " ORDER BY id",
                                                  {stokId, depoId});
    if (miktar->pozitif()) {
        // An existing opening keeps its id, so that importing the file again changes that row
        // instead of adding one. If an existing card has none in this depot, the id is derived
        // from card and depot.
        QString id; // of a new card's, any
        if (!devir.eskiler.isEmpty()) {
            id = devir.eskiler.first().metin("id");
        } else if (!eski.bos()) {
            const QString ayrim = co_await acilisAyrimi(k, devir.tablo, eski, "devir " + depoId,
                                                        {{"stok_id", stokId}, {"depo_id", depoId}});
            id = co_await k.turevId(devir.tablo, eski, ayrim);
        }
        // Gets the old openings too, so that a file with quantities alone does not set their cost
        // to zero.
        const Ondalik maliyet = devirMaliyeti(satir, devir.eskiler);
        devir.olmasiGerekenler.append({id, devirSatiri(stokId, depoId, *miktar, maliyet, acilis)});
    }
    co_await birlikteYaz(k, {devir});
}

// Supplies the names of the stock tables and the writing of one row; the shared aktar() does the
// rest. The summary is held by shared pointer, as the screen may let go of its own meanwhile.
Gorev<int> AktarimServisi::stokAktar(std::shared_ptr<AktarimOzeti> ozet, QDate acilis, QString depoId, Ilerleme ilerle)
{
    co_return co_await aktar(
        ozet, {"stok", "stoklar", "stok_kod", ad, [](const Satir &s) { return s.metin("ad"); }},
        [=, this](IslemKurucu &k, AktarimSatiri satir) { return stokYaz(k, satir, acilis, depoId); }, ilerle);
}
