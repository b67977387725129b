/*
 * Builds the meat reports of a period: stock, waste, yields, cuttings beside their templates,
 * profit of batches and sales by part. kesimRaporlari reads the operations of the period once and
 * replays the stock movements once, and the report functions share these results, some of them
 * adding a query of their own. Weights are read as whole ten-thousandths of a kilo and amounts as
 * kuruş, which kilo and lira turn into decimals.
 */
#include "kesim_raporlari.h"

#include "kesimhane_servisi.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "ortak/silinenler.h"
#include "ortak/sorgu.h"
#include "sablon.h"
#include "temel/bicim.h"

static Ondalik kilo(qint64 onbinde) { return Ondalik::basamakli(onbinde, 4); }
static Ondalik lira(qint64 kurus) { return Ondalik::basamakli(kurus, 2); }

// Without weight there is no unit price; the empty value keeps that apart from a price of zero and
// avoids the division.
static std::optional<Ondalik> kilosu(const Ondalik &tutar, const Ondalik &kg)
{
    return kg.pozitif() ? std::optional(tutar.bol(kg)) : std::nullopt;
}
std::optional<Ondalik> ParcaVerimi::kgMaliyeti() const
{
    return maliyet.pozitif() ? kilosu(maliyet, kg) : std::nullopt;
}
std::optional<Ondalik> ParcaSatisi::ortalamaFiyat() const { return kilosu(tutar, kg); }

// What a part of the weight has of the amount, to the kuruş, halves up.
static qint64 payi(qint64 tutar, qint64 kg, qint64 hepsi)
{
    // Doubling both sides and adding the whole makes the truncating division round: 5 kuruş for 1
    // of 2 gives (10 + 2) / 4 = 3. The product is taken in 128 bits, as an amount times a weight
    // can exceed 64.
    return hepsi > 0 ? qint64((Lot::Birim(tutar) * kg * 2 + hepsi) / (Lot::Birim(hepsi) * 2)) : 0;
}

static QString adYaDaCizgi(const QString &ad) { return ad.isEmpty() ? "—" : ad; }

namespace {
struct Toplam {
    qint64 kg = 0; // ten-thousandths
    qint64 tutar = 0;
};

struct Islem { // of the period
    QString tur;
    QString sablonId;
    QString grup; // its supplier and kind of animal
    QString tedarikci;
    QString hayvan;
    qint64 girdiKg;
    qint64 maliyet;
    qint64 urunKg = 0;
    qint64 yanUrunKg = 0;
    qint64 fireKg = 0;
};

struct Islemler {
    std::vector<Islem> liste;             // by their time
    QHash<QString, Toplam> turler;        // of all outputs
    // Bone and fat from a cutting are in here too, but not its waste.
    QHash<QString, Toplam> parcalananlar; // by card, of the cuttings
};

using Adlar = QHash<QString, QString>; // of live cards
} // namespace

// ---------------------------------------------------------------- reading
static Islemler islemleriOku(VtDosyasi &d, const QString &sirketId, const Donem &donem)
{
    Islemler sonuc;
    QHash<QString, size_t> yerler;
    const QVariantList degerler = QVariantList{sirketId} + donemDegerleri(donem);
    // The left joins keep an operation that has no batch, or whose batch has no supplier. The
    // order by time is also the order in which randimanlar meets its groups.
    d.gez("SELECT i.id, i.tur, i.sablon_id, CAST(" + Sorgu::onbinde("i.girdi_kg") + " AS INTEGER), CAST(" +
              Sorgu::kurus("i.girdi_maliyet") +
              " AS INTEGER), p.cari_id, p.hayvan_turu, c.unvan, c.ad, c.soyad FROM kesim_islemleri i"
              " LEFT JOIN kesim_partileri p ON p.id = i.parti_id LEFT JOIN cariler c ON c.id = p.cari_id"
              " WHERE i.silindi = 0 AND i.sirket_id = ? AND i.tarih >= ? AND i.tarih < ? ORDER BY i.tarih, i.id",
          degerler, [&](const Satir &s) {
              yerler.insert(s[0].toString(), sonuc.liste.size());
              const QString hayvan = s[6].toString();
              // The key joins supplier and kind of animal, so that different animals of one
              // supplier are rated apart. Operations without a batch share the key that is just
              // the bar.
              sonuc.liste.push_back({.tur = s[1].toString(),
                                     .sablonId = s[2].toString(),
                                     .grup = s[5].toString() + u'|' + hayvan,
                                     .tedarikci = adYaDaCizgi(cariAdi(s)),
                                     .hayvan = hayvan,
                                     .girdiKg = s[3].toLongLong(),
                                     .maliyet = s[4].toLongLong()});
          });
    // In SQLite a CROSS JOIN fixes the order of the loops: first the operations of the period,
    // then their outputs. The conditions on the operations must match those of the query above,
    // since an id missing from yerler would give place 0 and book its weight on the first
    // operation.
    d.gez("SELECT c.islem_id, c.tur, c.stok_id, CAST(" + Sorgu::onbinde("c.kg") + " AS INTEGER), CAST(" +
              Sorgu::kurus("c.maliyet") +
              " AS INTEGER) FROM kesim_islemleri i CROSS JOIN kesim_ciktilari c ON c.islem_id = i.id"
              " WHERE i.silindi = 0 AND i.sirket_id = ? AND i.tarih >= ? AND i.tarih < ? AND c.silindi = 0",
          degerler, [&](const Satir &s) {
              Islem &islem = sonuc.liste[yerler.value(s[0].toString())];
              const QString tur = s[1].toString();
              const qint64 kg = s[3].toLongLong();
              const auto ekle = [&](Toplam &t) {
                  t.kg += kg;
                  t.tutar += s[4].toLongLong();
              };
              ekle(sonuc.turler[tur]);
              if (tur == "fire")
                  islem.fireKg += kg;
              else if (islem.tur == "parcalama")
                  ekle(sonuc.parcalananlar[s[2].toString()]);
              if (tur == "urun")
                  islem.urunKg += kg;
              else if (tur == "yan_urun")
                  islem.yanUrunKg += kg;
          });
    return sonuc;
}

static Adlar adlariOku(VtDosyasi &d, const QString &sirketId, const QSet<QString> &idler)
{
    Adlar adlar;
    // A card of another company gets no name, and stoklar then leaves it out.
    for (const Satir &s : d.oku("SELECT s.id, " + silinenAdi("s", "ad") +
                                    " FROM stoklar s WHERE s.id IN (SELECT value FROM json_each(?))"
                                    " AND +s.sirket_id = ?",
                                {Sorgu::idListesi(idler.values()), sirketId}))
        adlar.insert(s[0].toString(), s[1].toString());
    return adlar;
}

// ---------------------------------------------------------------- stock and waste
static QList<EtStoku> stoklar(const FifoSonucu &fifo, const QSet<QString> &et, const Adlar &adlar, QDate gun)
{
    QList<EtStoku> sonuc;
    for (const QString &id : et) {
        const StokLotlari &stok = fifo.stok(id);
        const Ondalik kg = stok.kalanKg();
        if (kg.sifir() || !adlar.contains(id))
            continue;
        const Ondalik deger = stok.kalanDeger();
        EtStoku s{id, adlar[id], kg, deger, kilosu(deger, kg), {}, 0};
        QSet<int> partiler;
        for (const Lot &lot : stok.lotlar) {
            if (!lot.kalan)
                continue;
            // Lots stand oldest first, so the first one with anything left gives the age. The
            // replay runs to the end of the period, which may lie after today: a lot dated two
            // days ahead gives -2 and counts as 0.
            if (!s.yas)
                s.yas = std::max(0, int(lot.tarih().daysTo(gun)));
            if (lot.parti >= 0)
                partiler << lot.parti;
        }
        s.parti = int(partiler.size());
        sonuc << s;
    }
    // The cards come out of a hash set in no fixed order, so name and id settle equal values.
    std::ranges::sort(sonuc, [](const EtStoku &a, const EtStoku &b) {
        return a.deger != b.deger ? a.deger > b.deger : std::tie(a.ad, a.id) < std::tie(b.ad, b.id);
    });
    return sonuc;
}

static QList<FireSatiri> fireler(VtDosyasi &d, const QString &sirketId, const Donem &donem, const QSet<QString> &et,
                                 const Islemler &islemler)
{
    QList<FireSatiri> sonuc;
    qint64 parcalanan = 0;
    // Cutting has to stay last, because parcalanan keeps the input of the last round for the bone
    // and fat lines below.
    for (const auto &[tur, ad] :
         {std::pair("kesim", "Kesim firesi"), {"soguma", "Soğuma firesi"}, {"parcalama", "İşleme firesi"}}) {
        Toplam fire;
        qint64 girdi = 0;
        for (const Islem &i : islemler.liste) {
            if (i.tur != tur)
                continue;
            girdi += i.girdiKg;
            fire.kg += i.fireKg;
            // The outputs bear the whole cost, so waste is valued by its share of the input
            // weight: 10 kg lost of 200 kg that cost 1,000 lira make 50 lira.
            fire.tutar += payi(i.maliyet, i.fireKg, i.girdiKg);
        }
        sonuc << FireSatiri{ad, kilo(fire.kg), kilo(girdi), lira(fire.tutar), true};
        parcalanan = girdi;
    }
    for (const auto &[tur, ad] : {std::pair("kemik", "Kemik (parçalamada)"), {"yag", "Yağ (parçalamada)"}}) {
        const Toplam t = islemler.turler.value(tur);
        sonuc << FireSatiri{ad, kilo(t.kg), kilo(parcalanan), lira(t.tutar), false};
    }
    // Losses found by stock counts come from the movements, not from operations. The test against
    // invoices and dispatch notes already follows from the one for counts and changes no row.
    const auto sayim =
        d.tek("SELECT " + Sorgu::toplam(Sorgu::onbinde("miktar")) + ", " + Sorgu::toplam(Sorgu::kurus("tutar")) +
                  " FROM stok_hareketleri WHERE islem_turu NOT IN ('fatura', 'irsaliye')"
                  " AND islem_turu = 'sayim' AND tarih >= ? AND tarih < ? AND yon = -1 AND silindi = 0"
                  " AND +sirket_id = ? AND +stok_id IN (SELECT value FROM json_each(?))",
              donemDegerleri(donem) + QVariantList{sirketId, Sorgu::idListesi(et.values())});
    sonuc << FireSatiri{"Sayım / tartım firesi", Sorgu::adet((*sayim)[0]), {}, Sorgu::tl((*sayim)[1]), true};
    return sonuc;
}

// ---------------------------------------------------------------- yields
static QList<RandimanSatiri> randimanlar(const Islemler &islemler)
{
    QList<RandimanSatiri> sonuc;
    QHash<QString, qsizetype> yerler;
    for (const Islem &i : islemler.liste) {
        if (i.tur != "kesim")
            continue;
        // A group gets its line with its first slaughter, so the lines follow the time order of
        // the list.
        if (!yerler.contains(i.grup)) {
            yerler.insert(i.grup, sonuc.size());
            sonuc << RandimanSatiri{.id = i.grup, .tedarikci = i.tedarikci, .hayvan = i.hayvan};
        }
        RandimanSatiri &r = sonuc[yerler[i.grup]];
        ++r.kesim;
        r.canliKg += kilo(i.girdiKg);
        r.karkasKg += kilo(i.urunKg);
        r.yanUrunKg += kilo(i.yanUrunKg);
        r.fireKg += kilo(i.fireKg);
    }
    // This takes a second pass, since a chilling may stand before the first slaughter of its group
    // in the period. Groups without a slaughter there have no line to add to and are left out.
    for (const Islem &i : islemler.liste)
        if (const auto yer = yerler.constFind(i.grup); i.tur == "soguma" && yer != yerler.constEnd()) {
            sonuc[*yer].sicakKg += kilo(i.girdiKg);
            sonuc[*yer].sogumaFiresiKg += kilo(i.fireKg);
        }
    return sonuc;
}

namespace {
struct Beklenen {                   // by the templates of the cuttings that had one
    QHash<QString, Ondalik> yuzKat; // kilos times a hundred, by card
    Ondalik toplam = {};
    Ondalik girdiKg = {};

    // An average of the templates, weighted by input: 20 percent of 100 kg and 30 percent of 300
    // kg give 2,000 + 9,000, which over 400 kg is 27.5 percent.
    std::optional<Ondalik> oran(const Ondalik &kgYuzKat) const
    {
        return girdiKg.pozitif() ? std::optional(kgYuzKat.bol(girdiKg).y(1)) : std::nullopt;
    }
};
} // namespace

static Beklenen sablonlaraGore(VtDosyasi &d, const QString &sirketId, const Islemler &islemler)
{
    QHash<QString, qint64> girdiler; // by template
    // Input that was cut without a template would pull the expected percentages down, so it isn't
    // counted.
    for (const Islem &i : islemler.liste)
        if (i.tur == "parcalama" && !i.sablonId.isEmpty())
            girdiler[i.sablonId] += i.girdiKg;
    Beklenen sonuc;
    for (const Satir &sablon :
         d.oku("SELECT id, satirlar FROM kesim_sablonlari WHERE silindi = 0 AND sirket_id = ?", {sirketId})) {
        const Ondalik girdi = kilo(girdiler.value(sablon[0].toString()));
        sonuc.girdiKg += girdi;
        for (const SablonSatiri &s : sablonSatirlari(sablon[1].toString())) {
            // A card gets an entry only when a template that names it was used. Otherwise
            // parcalariKoy could show an expectation of zero where there is none.
            if (girdi.pozitif())
                sonuc.yuzKat[s.stokId] += s.beklenenOran * girdi;
            sonuc.toplam += s.beklenenOran * girdi;
        }
    }
    return sonuc;
}

static void parcalariKoy(KesimRaporlari &r, const Islemler &islemler, const Beklenen &beklenen, const Adlar &adlar)
{
    qint64 girdi = 0;
    qint64 fire = 0;
    for (const Islem &i : islemler.liste) {
        if (i.tur != "parcalama")
            continue;
        ++r.parcalamaSayisi;
        girdi += i.girdiKg;
        fire += i.fireKg;
    }
    if (!r.parcalamaSayisi)
        return;
    r.parcalananKg = kilo(girdi);
    // Parts that a template expects but no cutting brought out get no line, though they count in
    // the expected total.
    for (const auto &[id, t] : islemler.parcalananlar.asKeyValueRange()) {
        const auto oran = yuzde(kilo(t.kg), r.parcalananKg);
        const auto beklenenKg = beklenen.yuzKat.constFind(id);
        const auto beklenenOran = beklenenKg == beklenen.yuzKat.constEnd() ? std::nullopt : beklenen.oran(*beklenenKg);
        r.parcalar << ParcaVerimi{id,
                                  adYaDaCizgi(adlar.value(id)),
                                  kilo(t.kg),
                                  lira(t.tutar),
                                  oran,
                                  beklenenOran,
                                  oran && beklenenOran ? std::optional(*oran - *beklenenOran) : std::nullopt};
    }
    // What the templates leave of 100 is the waste they expect: parts that add up to 95 percent
    // leave 5.
    const auto beklenenToplam = beklenen.oran(beklenen.toplam);
    r.parcalar << ParcaVerimi{"_fire",
                              "İşleme firesi",
                              kilo(fire),
                              {},
                              yuzde(kilo(fire), r.parcalananKg),
                              beklenenToplam ? std::optional(Ondalik(100) - *beklenenToplam) : std::nullopt,
                              {}};
    std::ranges::sort(r.parcalar, [](const ParcaVerimi &a, const ParcaVerimi &b) {
        return a.kg != b.kg ? a.kg > b.kg : std::tie(a.ad, a.id) < std::tie(b.ad, b.id);
    });
}

// ---------------------------------------------------------------- what it earned
static QList<PartiKari> partiler(VtDosyasi &d, const QString &sirketId, const Donem &donem, const FifoSonucu &fifo)
{
    std::vector<Toplam> satislar(size_t(fifo.partiler.size()));
    std::vector<qint64> kalanlar(satislar.size());
    for (const Parca &p : fifo.parcalar) {
        const Tuketim &t = fifo.tuketimler[size_t(p.tuketim)];
        // The input of an operation isn't a sale, and weight that no lot has covered has no batch,
        // so both are passed over.
        const int parti = t.satis && p.lot >= 0 ? fifo.lotlar[size_t(t.stok)].lotlar[size_t(p.lot)].parti : -1;
        if (parti < 0)
            continue;
        satislar[size_t(parti)].kg += p.kg;
        // A sale taken from several lots is split by weight: 20 kg out of 50 kg sold for 1,000
        // lira bring their batch 400.
        satislar[size_t(parti)].tutar += payi(t.tutar, p.kg, t.miktar);
    }
    // Lots are rounded to the kuruş one by one, as kalanDeger does, so that batches and cards add
    // up the same values.
    for (const StokLotlari &stok : fifo.lotlar)
        for (const Lot &lot : stok.lotlar)
            if (lot.kalan && lot.parti >= 0)
                kalanlar[size_t(lot.parti)] += (lot.deger() * 100).tamSayi();

    QHash<QString, size_t> yerler;
    for (qsizetype i = 0; i < fifo.partiler.size(); ++i)
        yerler.insert(fifo.partiler[i], size_t(i));
    QList<PartiKari> sonuc;
    // Takes in deleted batches with live operations, as PartiBagi does, but just those dated in
    // the period. Their sales count up to its end, since the replay isn't limited to the period.
    for (const Satir &s :
         d.oku("SELECT p.id, " + silinenAdi("p", "parti_no") +
                   ", p.tarih, p.kupe_nolar, p.alis_tutar, p.ek_maliyet, c.unvan, c.ad, c.soyad"
                   " FROM kesim_partileri p LEFT JOIN cariler c ON c.id = p.cari_id WHERE (p.silindi = 0"
                   " OR p.id IN (SELECT parti_id FROM kesim_islemleri WHERE silindi = 0)) AND p.sirket_id = ?"
                   " AND p.tarih >= ? AND p.tarih < ? ORDER BY p.tarih DESC, p.parti_no DESC, p.id",
               QVariantList{sirketId} + donemDegerleri(donem))) {
        const QString id = s[0].toString();
        // Without meat cards fifoOku returns before it lists batches. The batch is then shown with
        // its cost and with zeros for sales and stock.
        const auto yer = yerler.constFind(id);
        const Toplam satis = yer == yerler.constEnd() ? Toplam() : satislar[*yer];
        sonuc << PartiKari{id,
                           s[1].toString(),
                           Bicim::tarihCoz(s[2]).date(),
                           adYaDaCizgi(cariAdi(s)),
                           s[3].toString(),
                           ond(s[4]) + ond(s[5]),
                           kilo(satis.kg),
                           lira(satis.tutar),
                           lira(yer == yerler.constEnd() ? 0 : kalanlar[*yer])};
    }
    return sonuc;
}

// A part keeps its own code and name on the line, whose stock is the main card.
static QList<ParcaSatisi> parcaSatislari(VtDosyasi &d, const QString &sirketId, const Donem &donem,
                                         const QSet<QString> &anaKartlar, const Adlar &adlar)
{
    QList<ParcaSatisi> sonuc;
    if (anaKartlar.isEmpty())
        return sonuc;
    // Each code and name sold under a main card makes a row of its own. The 5 in the order is the
    // amount, so what sold for most comes first.
    for (const Satir &s :
         d.oku("SELECT s.stok_id, s.kod, s.ad, " + Sorgu::toplam(Sorgu::onbinde("s.miktar")) + ", " +
                   Sorgu::toplam(Sorgu::kurus("s.ara_tutar")) +
                   " FROM belgeler b CROSS JOIN belge_satirlari s ON s.belge_id = b.id"
                   " WHERE b.tur IN " +
                   turListesi(satisTuru) +
                   " AND b.tarih >= ? AND b.tarih < ?"
                   " AND b.silindi = 0 AND b.iptal = 0 AND +b.sirket_id = ? AND s.silindi = 0"
                   " AND s.stok_id IN (SELECT value FROM json_each(?)) GROUP BY s.stok_id, s.kod, s.ad"
                   " ORDER BY 5 DESC, s.ad, s.kod, s.stok_id",
               donemDegerleri(donem) + QVariantList{sirketId, Sorgu::idListesi(anaKartlar.values())})) {
        const QString stokId = s[0].toString();
        const QString kod = s[1].toString();
        const QString ad = s[2].toString();
        // The card alone wouldn't tell the rows apart, so the id is built from what they are
        // grouped by.
        sonuc << ParcaSatisi{stokId + u'|' + kod + u'|' + ad,
                             kod,
                             ad,
                             adYaDaCizgi(adlar.value(stokId)),
                             Sorgu::adet(s[3]),
                             Sorgu::tl(s[4])};
    }
    return sonuc;
}

// ---------------------------------------------------------------- together
KesimRaporlari kesimRaporlari(VtDosyasi &d, const QString &sirketId, const Donem &donem, QDate bugun)
{
    Ikizler ikizler(d); // before anything is read
    const EtAyari ayar = etAyariOku(d, sirketId);
    const QSet<QString> et = etStoklari(d, sirketId, ayar);
    const auto baglar = ayar.baglar.values();
    const QSet<QString> anaKartlar(baglar.begin(), baglar.end());
    const Adlar adlar = adlariOku(d, sirketId, et + anaKartlar);
    const Islemler islemler = islemleriOku(d, sirketId, donem);
    // Places in this list take part in the sorting of the replay, while a hash set can give its
    // values in another order on each run.
    QStringList sirali = et.values(); // the same on every device
    sirali.sort();
    // Reads from the first movement on, not from the start of the period, since what is left and
    // its cost depend on what came before.
    const FifoSonucu fifo = fifoOku(d, sirketId, sirali, donem.son, {}, &ikizler);

    KesimRaporlari r{.donem = donem};
    // In a period that is still running, the age is counted to today.
    r.stoklar = stoklar(fifo, et, adlar, std::min(donem.son, bugun));
    r.fireler = fireler(d, sirketId, donem, et, islemler);
    r.randimanlar = randimanlar(islemler);
    parcalariKoy(r, islemler, sablonlaraGore(d, sirketId, islemler), adlar);
    r.partiler = partiler(d, sirketId, donem, fifo);
    r.satislar = parcaSatislari(d, sirketId, donem, anaKartlar, adlar);
    return r;
}
