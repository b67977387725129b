/*
 * Finds values by column name, in rows that came out of a query and in records that are about to
 * be written. A row keeps its names and its values in two lists of the same order, so a position
 * found among the names is the position of the value. The names are shared between rows through a
 * pointer that may be null, which is why the lookups and the comparison allow for a row without
 * names. Searches run from the front, and the first match wins where a name occurs twice.
 */
#include "satir.h"

// Fills both lists in one pass, so that position i of the names belongs to position i of the
// values. Such a row has a name list of its own, unlike the rows of one result.
Satir::Satir(std::initializer_list<std::pair<QString, QVariant>> alanlar)
{
    QStringList yeni;
    for (const auto &[ad, deger] : alanlar) {
        yeni << ad;
        degerler << deger;
    }
    // Wrapped when it is complete: the pointer is to a const list, which copies of the row then
    // share.
    adlar = std::make_shared<const QStringList>(std::move(yeni));
}

// One body for both kinds of text, so that a Latin-1 name is compared as it is and needs no
// QString. The comparison minds upper and lower case. Without a name list the loop ends before its
// first step and the answer is -1.
template <class Ad> static int bul(const Satir::Adlar &adlar, Ad ad)
{
    for (qsizetype i = 0; adlar && i < adlar->size(); ++i)
        if (adlar->at(i) == ad)
            return int(i);
    return -1;
}

int Satir::sira(QStringView ad) const { return bul(adlar, ad); }

int Satir::sira(QLatin1String ad) const { return bul(adlar, ad); }

// Gives the null value that `operator[]` returns when `sira` found nothing.
const QVariant &Satir::eksik([[maybe_unused]] QAnyStringView ad) const
{
    // Static, because a reference is returned and has to outlive the call. All rows hand out this
    // same object.
    static const QVariant yok;
#ifndef QT_NO_DEBUG
    // An empty row, such as a default one, is asked for its columns without a message. A row that
    // has values but lacks the name points to a misspelt column or one that was not selected.
    if (!bos())
        qCritical("a row without the column \"%s\" is asked for it; it has %s", qPrintable(ad.toString()),
                  qPrintable(sutunlar().join(u' ')));
#endif
    return yok;
}

const QStringList &Satir::sutunlar() const
{
    // Stands in for the names of a row that has none, again because a reference goes out.
    static const QStringList yok;
    return adlar ? *adlar : yok;
}

bool Satir::operator==(const Satir &o) const
{
    // Two rows of one result hold the same name pointer, so the texts are compared just for rows
    // of different origin, and after the values have turned out equal. Order counts: a=1, b=2 is
    // not equal to b=2, a=1.
    return degerler == o.degerler && (adlar == o.adlar || sutunlar() == o.sutunlar());
}

// The pointer leads into the list itself, so it holds until the list is changed; a `koy` that
// appends may move the entries.
const QVariant *Alanlar::bul(QStringView ad) const
{
    for (const auto &alan : *this)
        if (alan.first == ad)
            return &alan.second;
    return nullptr;
}

// A field that is absent and one that is stored as null look the same here; where that matters,
// `bul` tells them apart by its null pointer.
QVariant Alanlar::deger(QStringView ad) const
{
    const QVariant *d = bul(ad);
    return d ? *d : QVariant();
}

// Keeps the caller's order: with a=1, b=2, putting a=3 gives a=3, b=2, and putting c=4 adds it
// behind b. If a name was appended twice by other means, the first of them is replaced, which is
// also the one that `bul` finds.
void Alanlar::koy(const QString &ad, const QVariant &deger)
{
    for (auto &alan : *this) {
        if (alan.first == ad) {
            alan.second = deger;
            return;
        }
    }
    append({ad, deger});
}
