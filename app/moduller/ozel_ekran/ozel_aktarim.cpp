/*
 * Turns spreadsheet rows into checked values for a custom screen. The constructor picks the title
 * row and indexes accounts and cards; the caller then pairs fields with columns, with sutunBul's
 * help, and calls cevir for each row. cevir reads the cells through oku, then cleans and validates
 * the values, and answers with either a reason or a usable record. Nothing changes after
 * construction.
 */
#include "ozel_aktarim.h"

#include "moduller/cari/cari_servisi.h"

#include <QJsonDocument>

using namespace Qt::StringLiterals;

// Letters and digits alone: "Ürün Adı", "ÜRÜN ADI" and "ürün_adı" are one title.
static QString yalin(const QString &metin)
{
    QString sonuc;
    sonuc.reserve(metin.size());
    for (const QChar c : metin) {
        // toLower alone would leave ı as it is. This way I, İ, ı and i all become i, and "KAPI"
        // meets "kapı".
        const QChar k = c == u'İ' || c == u'ı' ? u'i' : c.toLower();
        if ((k >= u'a' && k <= u'z') || (k >= u'0' && k <= u'9') || u"çğöşü"_s.contains(k))
            sonuc += k;
    }
    return sonuc;
}

// ---------------------------------------------------------------- accounts and cards
static QString kodBicimi(const QString &kod) { return kod.trimmed().toUpper(); }

OzelKayitBulucu::OzelKayitBulucu(const Satirlar &kayitlar, QString (*ad)(const Satir &))
{
    // Empty keys are never stored, so a code or name without letters and digits can't catch an
    // empty cell.
    const auto koy = [](QHash<QString, QString> &nereye, const QString &metin, const QString &id) {
        if (!metin.isEmpty() && !nereye.contains(metin)) // the first one has it
            nereye.insert(metin, id);
    };
    for (const Satir &s : kayitlar) {
        if (s.bayrak("silindi")) // its code may belong to another one by now
            continue;
        const QString id = s.metin("id");
        const QString kod = s.metin("kod");
        koy(kodlar, kodBicimi(kod), id);
        koy(yalinKodlar, yalin(kod), id);
        koy(adlar, yalin(ad(s)), id);
    }
}

QString OzelKayitBulucu::bul(const TabloHucresi &hucre) const
{
    QString metin = hucre.metin;
    if (hucre.sayi) // 120.01 was taken for a number
        metin.replace(u',', u'.');
    const QString duz = yalin(metin);
    // The order matters: "120-01" is no exact code, but as "12001" it finds the code "120.01"
    // before names are tried.
    for (const auto &[nerede, aranan] : {std::pair(&kodlar, kodBicimi(metin)), {&yalinKodlar, duz}, {&adlar, duz}})
        if (const auto id = nerede->constFind(aranan); id != nerede->cend())
            return *id;
    return {};
}

// ---------------------------------------------------------------- rows
static QList<OzelAlan> aktarilanlar(const OzelEkranTanim &tanim)
{
    QList<OzelAlan> sonuc = tanim.gorunur();
    // Formula fields are calculated, so a column for them would have no use.
    sonuc.removeIf([](const OzelAlan &a) { return a.tur == OzelTur::formul; });
    return sonuc;
}

static int sutunBul(const QList<TabloHucresi> &basliklar, const OzelAlan &alan)
{
    const QString etiket = yalin(alan.etiket);
    const QString ad = yalin(alan.ad);
    // The leftmost matching column wins. Untitled columns are skipped, or they would match a label
    // that has no letters or digits.
    for (int i = 0; i < basliklar.size(); ++i)
        if (const QString baslik = yalin(basliklar[i].metin); !baslik.isEmpty() && (baslik == etiket || baslik == ad))
            return i;
    return OzelAktarim::bos;
}

// Other programs write the company and the date above the titles.
static int baslikBul(const Tablo &tablo, const QList<OzelAlan> &alanlar)
{
    constexpr qsizetype enCokUstYazi = 20;
    int baslik = 0;
    // Starting at 1 means a row needs two known titles to take the place of the first row, and on
    // a tie the upper row stays. With a company name in row 0 and three known titles in row 2, the
    // answer is 2.
    qsizetype enCok = 1;
    for (int i = 0; i < std::min(tablo.size(), enCokUstYazi); ++i) {
        const auto taninan = std::ranges::count_if(
            alanlar, [&](const OzelAlan &a) { return sutunBul(tablo[i], a) != OzelAktarim::bos; });
        if (taninan > enCok) {
            enCok = taninan;
            baslik = i;
        }
    }
    return baslik;
}

// `baslik` is worked out from the member `alanlar`, so that one must stay declared before it in
// the class. The methods that read the title row need a table with at least one row.
OzelAktarim::OzelAktarim(const OzelEkranTanim &tanim, const Tablo &tablo, const Satirlar &cariler,
                         const Satirlar &stoklar)
    : tanim(tanim)
    , alanlar(aktarilanlar(tanim))
    , tablo(tablo)
    , baslik(baslikBul(tablo, alanlar))
    , cariler(cariler, cariAdi)
    , stoklar(stoklar, [](const Satir &s) { return s.metin("ad"); })
{
}

QStringList OzelAktarim::basliklar() const
{
    QStringList sonuc;
    for (const TabloHucresi &h : tablo[baslik])
        sonuc << h.metin.trimmed();
    return sonuc;
}

int OzelAktarim::sutunBul(const OzelAlan &alan) const { return ::sutunBul(tablo[baslik], alan); }

// A null id means not found and becomes undefined, which cevir takes as an unreadable cell.
static QJsonValue idDegeri(const QString &id) { return id.isNull() ? QJsonValue(QJsonValue::Undefined) : id; }

QJsonValue OzelAktarim::oku(const OzelAlan &alan, const TabloHucresi &hucre) const
{
    const QString metin = hucre.metin.trimmed();
    switch (alan.tur) {
    case OzelTur::sayi: {
        // An ambiguous number is refused, not guessed; a readable one is kept as text with the
        // field's own decimals.
        const auto sayi = hucre.belirsiz ? std::nullopt : sayiCoz(metin);
        return sayi ? QJsonValue(sayi->m(alan.ondalik)) : QJsonValue::Undefined;
    }
    case OzelTur::tarih:
        return idDegeri(tarihCoz(hucre));
    case OzelTur::secim: {
        // The exact text goes first, because "A+" and "A-" are both "a" once simplified. The
        // looser search returns the option's own spelling, not the cell's.
        if (alan.secenekler.contains(metin))
            return metin;
        const QString duz = yalin(metin);
        const auto s = std::find_if(alan.secenekler.begin(), alan.secenekler.end(),
                                    [&](const QString &secenek) { return !duz.isEmpty() && yalin(secenek) == duz; });
        return s == alan.secenekler.end() ? QJsonValue(QJsonValue::Undefined) : *s;
    }
    case OzelTur::cari:
        return idDegeri(cariler.bul(hucre));
    case OzelTur::stok:
        return idDegeri(stoklar.bul(hucre));
    case OzelTur::evetHayir: {
        // The words must be written as yalin leaves them: "hayır" is looked up as "hayir" and
        // "yanlış" as "yanliş".
        static const QSet<QString> evetler{"evet", "e", "1", "true", "x", "var", "yes", "doğru"};
        static const QSet<QString> hayirlar{"hayir", "h", "0", "false", "yok", "no", "yanliş"};
        const bool evet = evetler.contains(yalin(metin));
        // yalin makes nothing of "-", so it is compared as written and counts as no.
        return evet || hayirlar.contains(yalin(metin)) || metin == "-" ? evet : QJsonValue(QJsonValue::Undefined);
    }
    default:
        if (kisaltilmisSayi(hucre) || formulHatasi(hucre) || bozukHarfli(hucre))
            return QJsonValue::Undefined;
        // Only long text keeps its line breaks; elsewhere runs of blanks become one space.
        return alan.tur == OzelTur::uzunMetin ? metin : metin.simplified();
    }
}

static QString okunmadi(OzelTur tur, const TabloHucresi &hucre)
{
    switch (tur) {
    case OzelTur::sayi:
        return hucre.belirsiz ? "belirsiz (binlik mi, ondalık mı?)" : "sayı değil";
    case OzelTur::tarih:
        return "tarih değil";
    case OzelTur::cari:
        return "carisi bulunamadı";
    case OzelTur::stok:
        return "stoğu bulunamadı";
    case OzelTur::secim:
        return "seçeneklerde yok";
    case OzelTur::evetHayir:
        return "evet ya da hayır değil";
    default:
        return "metin değil";
    }
}

QByteArray OzelAktarim::alinan(const QJsonObject &degerler, const QList<int> &sutunlar) const
{
    QJsonObject sonuc;
    // A chosen column whose cell was empty adds no key, as inserting undefined leaves none. Keys
    // are kept sorted, so equal values give equal bytes.
    for (int i = 0; i < alanlar.size(); ++i)
        if (sutunlar[i] != bos)
            sonuc.insert(alanlar[i].ad, degerler.value(alanlar[i].ad));
    return QJsonDocument(sonuc).toJson(QJsonDocument::Compact);
}

OzelAktarim::Kayit OzelAktarim::cevir(int satir, const QList<int> &sutunlar) const
{
    // Row 0 is the first one below the titles: with titles in row 2 it is tablo[3], which satirNo
    // calls 4.
    const QList<TabloHucresi> &hucreler = tablo[baslik + 1 + satir];
    if (const QString neden = satirKusuru(tablo[baslik], hucreler); !neden.isNull())
        return {{}, neden};
    // value() gives an empty cell when the row is shorter than the title row.
    const auto hucresi = [&](int i) { return sutunlar[i] == bos ? TabloHucresi() : hucreler.value(sutunlar[i]); };
    QStringList metinler;
    for (int i = 0; i < alanlar.size(); ++i)
        if (const QString metin = hucresi(i).metin.trimmed(); !alanlar[i].sayisal() && !metin.isEmpty())
            metinler << metin;
    // Checked before the cells are read, so that a total row gets this reason and not a complaint
    // about one of its cells.
    if (toplamSatiri(metinler))
        return {{}, "Toplam satırı, aktarılmaz"};
    QJsonObject degerler;
    for (int i = 0; i < alanlar.size(); ++i) {
        const OzelAlan &a = alanlar[i];
        const TabloHucresi hucre = hucresi(i);
        if (!hucre.dolu())
            continue;
        const QJsonValue deger = oku(a, hucre);
        // One unreadable cell rejects the whole row, so no record is made with a value silently
        // left out.
        if (deger.isUndefined())
            return {{}, u"%1: \"%2\" %3"_s.arg(a.etiket, hucre.metin.trimmed(), okunmadi(a.tur, hucre))};
        degerler.insert(a.ad, deger);
    }
    try {
        const QJsonObject temiz = tanim.temizle(degerler);
        const QString hata = tanim.dogrula(temiz);
        // Looks at `degerler`, which holds only what came from the file. A complaint from dogrula
        // goes before this message.
        return {temiz, hata.isNull() && degerler.isEmpty() ? "Eşlenen sütunlarda değer yok" : hata};
    } catch (const MesajliHata &h) { // a formula that can't be read
        return {{}, h.mesaj};
    }
}
