/*
 * Turns the stored JSON of a custom screen's records into rows, and shows, filters and groups
 * these. A list shares one reader with its database reads: the first read hands out up to a
 * hundred rows ahead, then each read takes the live records, reuses those whose text is the same
 * as before, puts in names and search text, and sorts. Rows are addressed by the places that the
 * screen's description gives its fields, so the reader's columns must follow the same numbering.
 * Numbers lie in a row as scaled integers or as text, and the helpers here know both forms.
 */
#include "ozel_kayitlar.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cariler.h"
#include "ortak/donem.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"
#include "temel/metin.h"

#include <QJsonDocument>

using namespace Qt::StringLiterals;

static const QString yokMetni = "—";

// ---------------------------------------------------------------- values in a row
// A number of the usual length is held as a whole number of its last place: lists add up and sort thousands of them.
static QVariant sayiDegeri(const QString &metin, int ondalik)
{
    constexpr int enCokRakam = 13; // a million of them fit into a sum
    // With two places "-12.5" becomes -1250: the digits give 125, `kesir` ends at 1, and the last
    // loop multiplies by ten once more. Text that doesn't fit this form goes back untouched, for
    // `ond` to read later.
    qint64 tam = 0;
    int rakam = 0;
    int kesir = -1; // digits after the point
    const bool eksi = metin.startsWith(u'-');
    for (const QChar c : QStringView(metin).mid(eksi)) {
        if (c >= u'0' && c <= u'9') {
            tam = tam * 10 + (c.unicode() - u'0');
            // Checked at each digit, long before `tam` could overflow. The places that are still
            // to be filled with zeros count too.
            if (++rakam + ondalik - std::max(kesir, 0) > enCokRakam + 1)
                return metin;
            kesir += kesir >= 0;
        } else if (c == u'.' && kesir < 0) {
            kesir = 0;
        } else {
            return metin;
        }
    }
    // "1.234" in a field of two places would lose a digit, so it stays text. So does text without
    // any digit, such as "-" or ".".
    if (!rakam || kesir > ondalik)
        return metin;
    for (int i = std::max(kesir, 0); i < ondalik; ++i)
        tam *= 10;
    return eksi ? -tam : tam;
}

// The type is the only mark of a scaled number. A qint64 put into a row for anything else would be
// read as one.
static bool tamSayili(const QVariant &deger) { return deger.typeId() == QMetaType::LongLong; }

// 1250 is 12.50 only with the `ondalik` that the row was read with. An empty field gives no value,
// which is not the same as 0.
std::optional<Ondalik> ozelSayi(const OzelAlan &alan, const Satir &kayit)
{
    const QVariant &deger = kayit[alan.yer];
    if (deger.isNull())
        return {};
    return tamSayili(deger) ? Ondalik::basamakli(deger.toLongLong(), alan.ondalik) : ond(deger);
}

// Scaled numbers are summed as integers and the ones kept as text as `Ondalik`; `deger()` joins
// the two sums. Empty fields add nothing.
void OzelToplam::ekle(const Satir &kayit)
{
    const QVariant &deger = kayit[yer];
    if (tamSayili(deger))
        tam += deger.toLongLong();
    else if (!deger.isNull())
        digerleri += ond(deger);
}

static QString gunMetni(const QString &deger)
{
    const auto rakam = [&](int i) { return deger[i] >= u'0' && deger[i] <= u'9'; };
    // "2024-03-05" becomes "05.03.2024" just by moving its parts. The length comes first, since
    // the later tests index into the text. A year that isn't a number is 0 for toInt, which QDate
    // refuses, so that text takes the general way below.
    if (deger.size() == 10 && deger[4] == u'-' && deger[7] == u'-' && rakam(5) && rakam(6) && rakam(8) && rakam(9) &&
        QDate(QStringView(deger).left(4).toInt(), QStringView(deger).mid(5, 2).toInt(),
              QStringView(deger).mid(8).toInt())
            .isValid())
        return deger.mid(8) + u'.' + deger.mid(5, 2) + u'.' + deger.left(4);
    return Bicim::tarih(deger);
}

QString ozelDegerMetni(const OzelAlan &alan, const Satir &kayit)
{
    const QVariant &deger = kayit[alan.yer];
    if (deger.isNull())
        return {};
    switch (alan.tur) {
    case OzelTur::tarih:
        return gunMetni(deger.toString());
    case OzelTur::cari:
    case OzelTur::stok:
        // The row itself holds only the id at `yer`. The name is there once `adlariKoy` has been
        // over the row.
        return kayit[alan.adYeri].toString();
    case OzelTur::evetHayir:
        return deger.toBool() ? "Evet" : "Hayır";
    case OzelTur::sayi:
    case OzelTur::formul:
        return Bicim::tutar(*ozelSayi(alan, kayit), alan.ondalik);
    default:
        return deger.toString();
    }
}

// The way back from a row to JSON: 1250 leaves as 12.50 again in a field of two places. Empty
// fields get no key, and names and search text stay out because only the fields' own places are
// visited.
QJsonObject ozelDegerler(const OzelEkranTanim &tanim, const Satir &kayit)
{
    QJsonObject sonuc;
    for (const OzelAlan &a : tanim.alanlar) {
        const QVariant &deger = kayit[a.yer];
        if (!deger.isNull())
            sonuc.insert(a.ad, tamSayili(deger) ? ozelSayi(a, kayit)->m(a.ondalik) : QJsonValue::fromVariant(deger));
    }
    return sonuc;
}

// ---------------------------------------------------------------- reading
// Used by one read at a time, on whatever thread that runs.
class OzelKayitOkuyucu {
public:
    explicit OzelKayitOkuyucu(const OzelEkranTanim &tanim) : tanim(tanim)
    {
        // Must follow the numbering in the constructor of OzelEkranTanim: the id at 0, then all
        // fields, then one name for each field with `kayittan()`, in the same order. The search
        // text has to stay last, as `ozelAramaMetni` takes the last value.
        QStringList adlar{"id"};
        for (const OzelAlan &a : tanim.alanlar)
            adlar << a.ad;
        for (const OzelAlan &a : tanim.alanlar)
            if (a.kayittan())
                adlar << a.ad;
        adlar << "arama";
        sutunlar = std::make_shared<const QStringList>(adlar);
        ilkSatirlar.start();
    }

    Satirlar oku(VtDosyasi &d, const QString &sirketId);

    const OzelEkranTanim tanim;
    QPromise<Satirlar> ilkSatirlar; // kept by the first read
    bool ilklerVerildi = false;

private:
    struct Bilinen {
        size_t ozet; // of the stored text
        Satir satir;
    };
    Satirlar ilkler(VtDosyasi &d, const QString &sirketId);
    std::optional<QVariantList> coz(const QString &id, const QByteArray &veri);
    QVariant deger(const OzelAlan &a, const QJsonValue &deger);
    void adlariKoy(VtDosyasi &d, const QString &sirketId, std::vector<Bilinen> &kayitlar) const;
    void sirala(Satirlar &kayitlar) const;

    Satir::Adlar sutunlar;
    QHash<QString, Bilinen> bilinenler; // by record
    QSet<QString> metinler;             // most values occur many times, and are held once
};

QVariant OzelKayitOkuyucu::deger(const OzelAlan &a, const QJsonValue &deger)
{
    if (deger.isUndefined() || deger.isNull())
        return {};
    // Before the conversion to text, so that false stays a value and doesn't depend on how it is
    // written. A value that isn't a JSON boolean counts as false.
    if (a.tur == OzelTur::evetHayir)
        return deger.toBool();
    const QString metin = ozelMetin(deger);
    if (metin.isEmpty())
        return {};
    if (a.sayisal())
        return sayiDegeri(metin, a.ondalik);
    // `insert` gives the element already in the set if there is one, so equal values share one
    // string. The set lives as long as the reader; long texts stay out of it and go with their
    // rows.
    return a.tur == OzelTur::uzunMetin ? metin : *metinler.insert(metin);
}

std::optional<QVariantList> OzelKayitOkuyucu::coz(const QString &id, const QByteArray &veri)
{
    const QJsonDocument belge = QJsonDocument::fromJson(veri);
    if (!belge.isObject())
        return {}; // costs this one, not the list
    const QJsonObject degerler = belge.object();
    QVariantList satir;
    satir.reserve(sutunlar->size());
    satir << id;
    for (const OzelAlan &a : tanim.alanlar)
        satir << deger(a, degerler.value(a.ad));
    // Fills the places of the names and the search text with null. By the null search text
    // `adlariKoy` knows a row that it hasn't finished yet.
    satir.resize(sutunlar->size());
    return satir;
}

static QHash<QString, QString> adlariOku(VtDosyasi &d, const QByteArray &sql, const QString &sirketId,
                                         const QSet<QString> &idler)
{
    // `sql` must already have its WHERE, as the conditions are appended with AND. The ids travel
    // as one JSON list, so their number doesn't change the statement. Deleted accounts and cards
    // are missing from the result.
    QHash<QString, QString> sonuc;
    if (!idler.isEmpty())
        d.gez(sql + " AND sirket_id = ?1 AND silindi = 0 AND id IN (SELECT value FROM json_each(?2))",
              {sirketId, Sorgu::idListesi(idler.values())},
              [&](const Satir &s) { sonuc.insert(s[0].toString(), s[1].toString()); });
    return sonuc;
}

void OzelKayitOkuyucu::adlariKoy(VtDosyasi &d, const QString &sirketId, std::vector<Bilinen> &kayitlar) const
{
    // Collects the ids of all rows first, so that one query for accounts and one for cards is
    // enough, however many records there are.
    QSet<QString> cariler;
    QSet<QString> stoklar;
    QList<OzelAlan> kayittanlar = tanim.alanlar;
    kayittanlar.removeIf([](const OzelAlan &a) { return !a.kayittan(); });
    const QList<OzelAlan> gorunenler = tanim.gorunur();
    for (const Bilinen &b : kayitlar)
        for (const OzelAlan &a : std::as_const(kayittanlar))
            if (const QVariant &id = b.satir[a.yer]; !id.isNull())
                (a.tur == OzelTur::cari ? cariler : stoklar).insert(id.toString());
    const auto cariAdlari =
        adlariOku(d, "SELECT id, " + cariAdiSql("cariler") + " FROM cariler WHERE 1", sirketId, cariler);
    const auto stokAdlari = adlariOku(d, "SELECT id, ad FROM stoklar WHERE 1", sirketId, stoklar);

    for (Bilinen &b : kayitlar) {
        // A row is left alone if it has its search text and no name differs. Reused rows come
        // through here too: an account can be renamed while the record's own text stays the same.
        bool ayni = !ozelAramaMetni(b.satir).isNull();
        QVariantList yeni;
        for (const OzelAlan &a : std::as_const(kayittanlar)) {
            const QVariant &id = b.satir[a.yer];
            if (id.isNull())
                continue;
            const QString ad = (a.tur == OzelTur::cari ? cariAdlari : stokAdlari).value(id.toString(), yokMetni);
            if (b.satir[a.adYeri].toString() == ad)
                continue;
            // The values are copied at the first difference only; most reads change few names, and
            // the other rows stay shared with the last read.
            if (yeni.isEmpty())
                yeni = b.satir.hepsi();
            yeni[a.adYeri] = ad;
            ayni = false;
        }
        if (ayni)
            continue;
        if (yeni.isEmpty())
            yeni = b.satir.hepsi();
        // The search text is built from a row that has the new names, since `ozelDegerMetni` reads
        // them from there. Hidden fields don't go in, so a search can't find a record by them.
        const Satir adli(sutunlar, yeni);
        QString arama;
        for (const OzelAlan &a : gorunenler)
            arama += ozelDegerMetni(a, adli) + u' ';
        arama.chop(1);
        yeni.last() = arama;
        b.satir = Satir(sutunlar, std::move(yeni));
    }
}

// Numbers by their value, everything else by its text; equal ones keep their order.
void OzelKayitOkuyucu::sirala(Satirlar &kayitlar) const
{
    const OzelAlan *a = tanim.siralama();
    if (!a)
        return;
    const auto uygula = [&](auto anahtar) {
        // The keys are worked out once for each row, not again in each comparison, and the index
        // leads back to the row.
        std::vector<std::pair<decltype(anahtar(kayitlar.first())), qsizetype>> sira;
        sira.reserve(size_t(kayitlar.size()));
        for (qsizetype i = 0; i < kayitlar.size(); ++i)
            sira.emplace_back(anahtar(kayitlar[i]), i);
        std::stable_sort(sira.begin(), sira.end(), [azalan = tanim.azalan()](const auto &x, const auto &y) {
            // Descending order swaps the two sides instead of negating the result. With a negation
            // equal keys would each come before the other, which std::stable_sort doesn't allow.
            return azalan ? y.first < x.first : x.first < y.first;
        });
        Satirlar sonuc;
        sonuc.reserve(kayitlar.size());
        for (const auto &[deger, i] : sira)
            sonuc << kayitlar[i];
        kayitlar = sonuc;
    };
    if (kayitlar.isEmpty())
        return;
    if (a->sayisal())
        uygula([a](const Satir &s) { return ozelSayi(*a, s).value_or(Ondalik()); });
    else
        uygula([a](const Satir &s) { return s[a->yer].toString(); });
}

static const QByteArray kayitSorgusu =
    "SELECT id, CAST(veri AS BLOB) FROM ozel_kayitlar WHERE sirket_id = ?1 AND ekran_kod = ?2 AND silindi = 0";

Satirlar OzelKayitOkuyucu::oku(VtDosyasi &d, const QString &sirketId)
{
    if (!std::exchange(ilklerVerildi, true)) { // on a connection of its own it would only slow down the rest
        try {
            ilkSatirlar.addResult(ilkler(d, sirketId));
        } catch (const VeritabaniHatasi &) { // a field whose name the database can't look for
        }
        // Also after a failed query, or those who wait would never be told. The future can
        // therefore finish without a result in it.
        ilkSatirlar.finish();
    }
    std::vector<Bilinen> kayitlar;
    kayitlar.reserve(size_t(bilinenler.size()));
    d.gez(kayitSorgusu, {sirketId, tanim.kod}, [&](const Satir &s) {
        const QString id = s[0].toString();
        const QByteArray veri = s[1].toByteArray();
        // Only the hash of the stored bytes is kept for the comparison, not the text. An unchanged
        // record costs no JSON decoding.
        const size_t ozet = qHash(veri);
        if (const auto b = bilinenler.constFind(id); b != bilinenler.cend() && b->ozet == ozet)
            kayitlar.push_back(*b);
        else if (auto satir = coz(id, veri))
            kayitlar.push_back({ozet, Satir(sutunlar, std::move(*satir))});
    });
    adlariKoy(d, sirketId, kayitlar);

    // Built anew from what this read found, so that deleted records don't stay in memory. Records
    // that couldn't be decoded aren't in it and are tried again by the next read.
    bilinenler.clear();
    bilinenler.reserve(qsizetype(kayitlar.size()));
    Satirlar sonuc;
    sonuc.reserve(qsizetype(kayitlar.size()));
    for (const Bilinen &b : kayitlar) {
        bilinenler.insert(b.satir[0].toString(), b);
        sonuc << b.satir;
    }
    sirala(sonuc);
    return sonuc;
}

// In the order of `sirala`, which the database finds without decoding all of them.
static QByteArray ilkSirasi(const OzelEkranTanim &tanim)
{
    const OzelAlan *a = tanim.siralama();
    if (!a)
        return " LIMIT 100";
    // json_extract raises an error on malformed JSON, which would end the whole query; json_valid
    // turns such a record's key into null.
    const QByteArray deger = "CASE WHEN json_valid(veri) THEN json_extract(veri, ?3) END";
    // Numbers may be stored as text, where "10" comes before "9"; the cast compares them by value.
    return " ORDER BY " + (a->sayisal() ? "CAST(COALESCE(" + deger + ", 0) AS REAL)" : deger) +
           (tanim.azalan() ? " DESC" : "") + ", rowid LIMIT 100";
}

Satirlar OzelKayitOkuyucu::ilkler(VtDosyasi &d, const QString &sirketId)
{
    QVariantList degerler{sirketId, tanim.kod};
    // `?3` is in the statement only when there is a field to sort by, so both must ask the same
    // question. The quotes keep a name with a dot or a space one key.
    if (const OzelAlan *a = tanim.siralama())
        degerler << u"$.\"%1\""_s.arg(a->ad);
    std::vector<Bilinen> kayitlar;
    d.gez(kayitSorgusu + ilkSirasi(tanim), degerler, [&](const Satir &s) {
        // The hash stays 0 and the row never reaches `bilinenler`; the full read that follows
        // decodes it again.
        if (auto satir = coz(s[0].toString(), s[1].toByteArray()))
            kayitlar.push_back({0, Satir(sutunlar, std::move(*satir))});
    });
    adlariKoy(d, sirketId, kayitlar);
    Satirlar sonuc;
    for (const Bilinen &b : kayitlar)
        sonuc << b.satir;
    return sonuc;
}

// ---------------------------------------------------------------- the list
static QSet<QString> okunanTablolar(const OzelEkranTanim &tanim)
{
    // Rows contain names from other tables, so a change there makes the list out of date as well.
    QSet<QString> sonuc{"ozel_kayitlar"};
    for (const OzelAlan &a : tanim.alanlar)
        if (a.kayittan())
            sonuc << (a.tur == OzelTur::cari ? "cariler" : "stoklar");
    return sonuc;
}

OzelKayitListesi::OzelKayitListesi(Kap &kap, const OzelEkranTanim &tanim)
    : OzelKayitListesi(kap, std::make_shared<OzelKayitOkuyucu>(tanim))
{
}

OzelKayitListesi::OzelKayitListesi(Kap &kap, std::shared_ptr<OzelKayitOkuyucu> o)
    : Izlenen<Satirlar>(veritabaniSaglayici(kap), okunanTablolar(o->tanim),
                        [&sirket = sirketSaglayici(kap), o] {
                            // The company's id is taken here and carried along as a value, so the
                            // read itself doesn't touch the provider from its thread. The captured
                            // `o` keeps the reader alive for as long as a read needs it.
                            return [o, sirketId = sirket.deger()](VtDosyasi &d) { return o->oku(d, sirketId); };
                        })
    , okuyucu(std::move(o))
{
    bagliOl(sirketSaglayici(kap));
}

OzelKayitListesi::~OzelKayitListesi()
{
    if (yuklendi())
        arkaPlandaBirak(deger());
    if (QFuture<Satirlar> ilkler = ilkSatirlar(); !ilkler.isFinished()) { // at the program's end nobody can be told
        // Canceled first, so that a read still under way can't add its rows afterwards.
        ilkler.cancel();
        okuyucu->ilkSatirlar.finish();
    }
    // Last, because the steps above still need the promise inside the reader.
    arkaPlandaBirak(std::move(okuyucu));
}

QFuture<Satirlar> OzelKayitListesi::ilkSatirlar() const { return okuyucu->ilkSatirlar.future(); }

std::unique_ptr<OzelKayitListesi> ozelKayitlarSaglayici(Kap &kap, const OzelEkranTanim &tanim)
{
    return std::make_unique<OzelKayitListesi>(kap, tanim);
}

// ---------------------------------------------------------------- filters and reports
bool OzelSuzgec::operator()(const Satir &kayit) const
{
    // Place 0 is the record's id, so it can stand for "no date field". Days are compared as text,
    // which works as year, month and day stand in this order; both ends belong to the period.
    if (tarihYeri && (ilk.isValid() || son.isValid())) {
        const QString gun = kayit[tarihYeri].toString();
        if ((ilk.isValid() && gun < Bicim::sunucuTarih(ilk)) || (son.isValid() && gun > Bicim::sunucuTarih(son)))
            return false;
    }
    // All choices must match, and none at all lets every record through. An account is compared by
    // its id, not by its name.
    return std::all_of(secilenler.begin(), secilenler.end(),
                       [&](const auto &secilen) { return kayit[secilen.first] == secilen.second; });
}

QList<OzelAlan> toplananAlanlar(const OzelEkranTanim &tanim, const OzelRapor &rapor)
{
    // Names without a field are skipped. `ozelGrupla` uses this same list, so a group's totals
    // stand in its order.
    QList<OzelAlan> sonuc;
    for (const QString &ad : rapor.toplamlar)
        if (const OzelAlan *a = tanim.alan(ad))
            sonuc << *a;
    return sonuc;
}

static QString ayAdi(const QString &anahtar)
{
    // "2024-03" survives the way to a month number and back and gets its name. A key that doesn't,
    // such as the dash of records without a day, is shown as it is.
    const int ay = aySirasi(anahtar);
    return ayAnahtari(ay) == anahtar ? ayAdi(ay) : anahtar;
}

QList<OzelGrup> ozelGrupla(const OzelEkranTanim &tanim, const OzelRapor &rapor, const Satirlar &kayitlar,
                           const OzelSuzgec &suzgec, const QString &aranan)
{
    // By month the first visible date field decides, and "2024-03-15" falls under "2024-03".
    // Otherwise the shown text is the key, so two accounts with the same name make one group.
    const OzelAlan *alan = rapor.ayAy() ? tanim.tarihAlani() : tanim.alan(rapor.grupla);
    const auto anahtar = [&](const Satir &s) {
        if (!alan)
            return yokMetni;
        if (rapor.ayAy()) {
            const QString gun = s[alan->yer].toString();
            return gun.size() < 7 ? yokMetni : gun.left(7);
        }
        const QString metin = ozelDegerMetni(*alan, s);
        return metin.isEmpty() ? "(boş)" : metin;
    };
    struct Sayilan {
        int sayi = 0;
        QList<OzelToplam> toplamlar;
    };
    QList<OzelToplam> bos;
    for (const OzelAlan &a : toplananAlanlar(tanim, rapor))
        bos << OzelToplam(a);

    QHash<QString, Sayilan> gruplar;
    const QString aramada = aramaBicimi(aranan);
    for (const Satir &s : kayitlar) {
        if (!suzgec(s) || (!aramada.isEmpty() && !aramaBicimi(ozelAramaMetni(s).toString()).contains(aramada)))
            continue;
        Sayilan &g = gruplar[anahtar(s)];
        // A count of 0 means that the group has just been created by the access above; it then
        // gets its own copy of the empty totals.
        if (!g.sayi++)
            g.toplamlar = bos;
        for (OzelToplam &t : g.toplamlar)
            t.ekle(s);
    }
    QStringList anahtarlar = gruplar.keys();
    // The hash has no order of its own. Month keys come out in the order of time, as the year
    // stands first.
    std::sort(anahtarlar.begin(), anahtarlar.end());
    QList<OzelGrup> sonuc;
    for (const QString &id : std::as_const(anahtarlar)) {
        const Sayilan &g = gruplar[id];
        sonuc << OzelGrup{.id = id, .ad = rapor.ayAy() ? ayAdi(id) : id, .sayi = g.sayi};
        for (const OzelToplam &t : g.toplamlar)
            sonuc.last().toplamlar << t.deger();
    }
    return sonuc;
}
