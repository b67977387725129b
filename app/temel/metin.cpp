#include "metin.h"

#include <array>
#include <numeric>

QString buyukHarf(QString metin) { return metin.replace(u'i', u'\u0130').replace(u'\u0131', u'I').toUpper(); }

QString gorunenAd(const QList<std::pair<QString, QString>> &adlar, const QString &deger)
{
    for (const auto &[bilinen, ad] : adlar)
        if (bilinen == deger)
            return ad;
    return deger;
}

// People type i for ı as well, and HDMI is written with the I of other languages: all of them are one letter here. So
// are kâğıt and kağıt, which everybody types.
// Lists of many thousand rows are searched with every key, so the letters that occur are looked up.
QString aramaBicimi(QString metin)
{
    static const auto kucuk = [] {
        std::array<QChar, 0x180> harfler; // Latin with the Turkish letters
        for (int i = 0; i < int(harfler.size()); ++i)
            harfler[i] = QChar(i).toLower();
        harfler[u'\u0130'] = harfler[u'\u0131'] = u'i';
        for (const char16_t *cift : {u"âa", u"Âa", u"îi", u"Îi", u"ûu", u"Ûu"})
            harfler[cift[0]] = cift[1];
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

// The place of a letter in the alphabet, behind all signs and digits.
static char32_t harfSirasi(char32_t harf)
{
    static const auto siralar = [] {
        std::array<char16_t, 0x180> sonuc;
        std::iota(sonuc.begin(), sonuc.end(), char16_t(0));
        const QString alfabe("aâbcçdefgğhıiîjklmnoöpqrsştuüûvwxyz");
        for (qsizetype i = 0; i < alfabe.size(); ++i) {
            const auto sira = char16_t(sonuc.size() + size_t(i));
            sonuc[alfabe[i].unicode()] = sira;
            sonuc[buyukHarf(alfabe[i])[0].unicode()] = sira;
        }
        return sonuc;
    }();
    return harf < siralar.size() ? siralar[harf] : harf + 0x100;
}

QString siraBicimi(QString metin)
{
    for (QChar &c : metin)
        c = QChar(char16_t(harfSirasi(c.unicode())));
    return metin;
}

static char32_t ilkHarfiAl(std::string_view &utf8)
{
    const auto ilk = uchar(utf8.front());
    const size_t boy = std::min<size_t>(ilk < 0x80 ? 1 : ilk < 0xe0 ? 2 : ilk < 0xf0 ? 3 : 4, utf8.size());
    char32_t harf = boy == 1 ? ilk : ilk & (0xff >> (boy + 1));
    for (size_t i = 1; i < boy; ++i)
        harf = harf << 6 | (uchar(utf8[i]) & 0x3f);
    utf8.remove_prefix(boy);
    return harf;
}

int turkceKarsilastir(std::string_view a, std::string_view b)
{
    while (!a.empty() && !b.empty())
        if (const int fark = int(harfSirasi(ilkHarfiAl(a))) - int(harfSirasi(ilkHarfiAl(b))))
            return fark;
    return int(b.empty()) - int(a.empty());
}
