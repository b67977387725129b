/*
 * Changes case by the Turkish rules, whatever the system's language, and builds searching and
 * sorting on that: both compare texts in the form that `aramaBicimi` gives.
 */
#include "metin.h"

#include <array>

QString buyukHarf(QString metin) { return metin.replace(u'i', u'\u0130').replace(u'\u0131', u'I').toUpper(); }

// Lists of many thousand rows are searched with every key, so the letters that occur are looked up.
QString aramaBicimi(QString metin)
{
    static const auto kucuk = [] {
        std::array<QChar, 0x180> harfler; // Latin with the Turkish letters
        for (int i = 0; i < int(harfler.size()); ++i)
            harfler[i] = QChar(i).toLower();
        harfler[u'I'] = u'\u0131';
        harfler[u'\u0130'] = u'i';
        return harfler;
    }();
    for (QChar &c : metin)
        c = c.unicode() < kucuk.size() ? kucuk[c.unicode()] : c.toLower();
    return metin;
}

bool eslesir(const QString &metin, const QString &aranan)
{
    return aranan.isEmpty() || aramaBicimi(metin).contains(aramaBicimi(aranan));
}

int turkceKarsilastir(const QString &a, const QString &b)
{
    static const QString alfabe("aâbcçdefgğhıiîjklmnoöprsştuüûvyz");
    const auto yer = [](QChar c) {
        const auto sira = int(alfabe.indexOf(c));
        // What is not in the alphabet goes behind it by its code: "1" gets 1049.
        return sira < 0 ? 1000 + c.unicode() : sira;
    };
    const QString x = aramaBicimi(a);
    const QString y = aramaBicimi(b);
    for (qsizetype i = 0; i < std::min(x.size(), y.size()); ++i) {
        if (const int fark = yer(x[i]) - yer(y[i]))
            return fark;
    }
    // With an equal beginning the shorter text comes first.
    return int(x.size() - y.size());
}
