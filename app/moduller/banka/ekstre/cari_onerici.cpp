/*
 * Suggests the account for a statement line from its text. The constructor indexes the accounts by
 * number, by IBAN and by the first word of the name; cariOner tries numbers and IBANs first and
 * turns to names only when these find nothing. Names and text both go through sadeMetin, so they
 * are compared in the same plain form. An id is given only when a single account is left.
 */
#include "cari_onerici.h"

#include "ekstre_oku.h"
#include "moduller/cari/cari_servisi.h"

#include <QRegularExpression>

using namespace banka;

// Entries have to be spelled as sadeMetin writes them, in small letters without Turkish ones. It
// turns "A.Ş." into "a s", hence the single letters.
static const QSet<QString> herAddaki{"ltd",     "sti",        "as",        "a",      "s",       "sirketi",  "sirket",
                                     "ticaret", "tic",        "sanayi",    "san",    "limited", "anonim",   "ve",
                                     "insaat",  "gida",       "pazarlama", "turizm", "tur",     "otomotiv", "nakliyat",
                                     "ithalat", "ihracat",    "ith",       "ihr",    "paz",     "ins",      "teknoloji",
                                     "yazilim", "hizmetleri", "urunleri",  "test",   "firma"};

QStringList banka::adKelimeleri(QStringList ad)
{
    ad.removeIf([](const QString &k) { // many a surname has two letters
        return k.size() < 2 || (k.size() == 2 && k.front().isDigit()) || herAddaki.contains(k);
    });
    return ad;
}

// Flat 6 isn't flat 61: the number beside a word, as in "Daire 6" or "6 nolu daire"; null when there is none.
static QString yanindakiSayi(const QStringList &kelimeler, qsizetype i)
{
    static const QSet<QString> noKelimeleri{"no", "nolu", "numara", "numarali"};
    for (const int yon : {1, -1}) {
        // The word behind is tried before the one in front, and one word such as "no" is skipped:
        // from "daire" in "daire no 6" this reaches "6". Places outside the list give an empty
        // word, which is no number.
        const qsizetype yer = i + yon + (noKelimeleri.contains(kelimeler.value(i + yon)) ? yon : 0);
        bool sayi = false;
        // Going through int makes "06" and "6" equal.
        if (const int deger = kelimeler.value(yer).toInt(&sayi); sayi && deger < 1000)
            return QString::number(deger);
    }
    return {};
}

static QString bitisik(const QString &metin) { return sadeMetin(metin).remove(u' '); }

CariOnerici::CariOnerici(const Satirlar &cariler)
{
    for (const Satir &c : cariler) {
        const QString id = c.metin("id");
        for (const char *sutun : {"vergi_no", "tc_kimlik_no"})
            if (const QString no = c.metin(sutun).trimmed(); no.size() >= 10)
                numaralar.insert(no, id);
        if (const QString iban = bitisik(c.metin("iban")); iban.size() >= 16) {
            ibanlar.insert(iban, id);
            // The lengths tell cariOner how wide a piece of the text to compare.
            ibanBoylari << iban.size();
        }
        const QStringList ad = sadeMetin(cariAdi(c)).split(u' ');
        const QStringList kelimeler = adKelimeleri(ad);
        // Too little is left to find this account by name, but its numbers and IBAN are indexed
        // already.
        if (kelimeler.isEmpty() || (kelimeler.size() == 1 && kelimeler[0].size() < 3))
            continue;
        // The neighbours are looked up in the full name, since adKelimeleri has dropped numbers
        // such as "6".
        const auto sayili = std::ranges::find_if(
            kelimeler, [&](const QString &k) { return !yanindakiSayi(ad, ad.indexOf(k)).isEmpty(); });
        const QString kelime = sayili == kelimeler.end() ? QString() : *sayili;
        const bool ikiAdli = ad.size() == 3 && sayili == kelimeler.end(); // Mehmet Ali is nobody without his surname
        adlar.insert(kelimeler[0],
                     {kelimeler.mid(1, ikiAdli ? 2 : 1), kelime, yanindakiSayi(ad, ad.indexOf(kelime)), id});
    }
}

static QString tekBasina(const QSet<QString> &idler) { return idler.size() == 1 ? *idler.begin() : QString(); }

QString CariOnerici::cariOner(const QString &aciklama) const
{
    QSet<QString> kesin;
    const auto ekle = [](QSet<QString> &idler, const QMultiHash<QString, QString> &kimler, const QString &aranan) {
        for (auto [bas, son] = kimler.equal_range(aranan); bas != son; ++bas)
            idler << *bas;
    };
    static const QRegularExpression uzunSayi("[0-9]{10,}");
    // A run of digits is compared as a whole, so a tax number inside a longer number doesn't
    // match.
    for (const auto &sayi : uzunSayi.globalMatch(aciklama))
        ekle(kesin, numaralar, sayi.captured());
    const QString sade = sadeMetin(aciklama);
    const QString hepsi = QString(sade).remove(u' ');
    // Spaces are gone, so an IBAN written in groups is found too. A stored one of 24 digits
    // without "TR" matches from the third character of the full one.
    for (const qsizetype boy : ibanBoylari)
        for (qsizetype i = 0; i + boy <= hepsi.size(); ++i) // some cards leave out the country
            ekle(kesin, ibanlar, hepsi.mid(i, boy));
    // Numbers that point to two accounts give null; the name isn't asked to decide between them.
    if (!kesin.isEmpty())
        return tekBasina(kesin);

    const QStringList kelimeler = sade.split(u' ');
    QSet<QString> ikiKelimeli;
    QSet<QString> tekKelimeli;
    for (qsizetype i = 0; i < kelimeler.size(); ++i)
        for (auto [ad, son] = adlar.equal_range(kelimeler[i]); ad != son; ++ad) {
            const QString sayi = yanindakiSayi(kelimeler, kelimeler.indexOf(ad->sayili));
            // Only a different number rules an account out: "daire 61" doesn't fit flat 6, but
            // "daire" without a number still may.
            if (!ad->sayili.isEmpty() && !sayi.isEmpty() && sayi != ad->sayi)
                continue;
            if (ad->digerleri.isEmpty())
                tekKelimeli << ad->id;
            else if (std::ranges::all_of(ad->digerleri, [&](const QString &k) { return kelimeler.contains(k); }) ||
                     kelimeler.last() == ad->digerleri[0]) // what follows was cut off
                ikiKelimeli << ad->id;
        }
    // Names matched by more than one word win over single words, even when they leave several
    // accounts and so give null.
    return tekBasina(ikiKelimeli.isEmpty() ? tekKelimeli : ikiKelimeli);
}
