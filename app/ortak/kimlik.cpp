/*
 * Tests identity and tax numbers by recomputing their check digits from the digits before them,
 * and brings IBANs into one form.
 */
#include "kimlik.h"

#include <algorithm>

static bool rakamlar(QStringView metin, int adet)
{
    return metin.size() == adet &&
           std::all_of(metin.begin(), metin.end(), [](QChar c) { return c >= u'0' && c <= u'9'; });
}

bool Kimlik::tcknGecerli(QStringView metin)
{
    if (!rakamlar(metin, 11) || metin[0] == u'0')
        return false;
    const auto rakam = [&](int i) { return metin[i].unicode() - u'0'; };
    int tekler = 0;
    int ciftler = 0;
    for (int i = 0; i < 9; ++i)
        (i % 2 ? ciftler : tekler) += rakam(i);
    // With 2 and 17 as sums it is -3, where % keeps the minus; adding 10 makes it 7.
    const int onuncu = ((7 * tekler - ciftler) % 10 + 10) % 10; // the difference may be negative
    return rakam(9) == onuncu && rakam(10) == (tekler + ciftler + onuncu) % 10;
}

bool Kimlik::vknGecerli(QStringView metin)
{
    if (!rakamlar(metin, 10))
        return false;
    int toplam = 0;
    for (int i = 0; i < 9; ++i) {
        const int t = (metin[i].unicode() - u'0' + 9 - i) % 10;
        // A first digit 4 gives t = 3, and 3 * 512 leaves 6. A 9 would leave 0, but counts as 9.
        toplam += t == 9 ? 9 : (t << (9 - i)) % 9;
    }
    return metin[9].unicode() - u'0' == (10 - toplam % 10) % 10;
}

std::optional<QString> Kimlik::iban(QString yazilan)
{
    yazilan = yazilan.removeIf([](QChar c) { return c.isSpace(); }).toUpper();
    // Tests the form alone; empty input passes as an empty text.
    if (yazilan.isEmpty() || (yazilan.startsWith(u"TR") && rakamlar(yazilan.mid(2), 24)))
        return yazilan;
    return {};
}
