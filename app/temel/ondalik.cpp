/*
 * Calculates with decimals held as a whole number of any length and a count of places: 12.50 is
 * 1250 with 2. Sums and comparisons first scale both sides to the larger count, with powers of ten
 * from a table that all threads share. Digits are lost only where a result is rounded, cut or made
 * a double, and in divisions that don't end. Texts come in through coz, which is strict, while ond
 * turns whatever coz refuses into zero.
 */
#include "ondalik.h"

#include <algorithm>
#include <deque>
#include <mutex>

// What is longer is no amount, and would ask for gigabytes.
static constexpr int enCokUs = 60;
// Counts the digits on both sides of the point, leading zeros included.
static constexpr size_t enCokRakam = 200;

// Needs us of at least 0. The lock covers only the growth of the table: entries never change once
// added, so callers may go on using the reference without it.
const Ondalik::Tam &Ondalik::on(int us)
{
    static std::mutex kilit;
    static std::deque<Tam> usler{1}; // a deque, so that a reference stays good
    const std::scoped_lock tut(kilit);
    while (int(usler.size()) <= us)
        usler.push_back(usler.back() * 10);
    return usler[size_t(us)];
}

Ondalik Ondalik::basamakli(qint64 sayi, int ondalik) { return {Tam(sayi), ondalik}; }

std::optional<Ondalik> Ondalik::coz(QStringView metin)
{
    qsizetype i = 0;
    const auto isaret = [&] {
        const bool eksi = i < metin.size() && metin[i] == u'-';
        if (i < metin.size() && (metin[i] == u'-' || metin[i] == u'+'))
            ++i;
        return eksi;
    };
    const auto rakam = [&] { return i < metin.size() && metin[i] >= u'0' && metin[i] <= u'9'; };

    const bool eksi = isaret();
    std::string rakamlar;
    int ondalik = 0;
    for (; rakam(); ++i)
        rakamlar += char(metin[i].unicode());
    if (i < metin.size() && metin[i] == u'.') {
        for (++i; rakam(); ++i, ++ondalik)
            rakamlar += char(metin[i].unicode());
    }
    // A side of the point may be empty, as in .5 or 5., but not both.
    if (rakamlar.empty() || rakamlar.size() > enCokRakam)
        return {};

    int us = 0;
    if (i < metin.size() && (metin[i] == u'e' || metin[i] == u'E')) {
        ++i;
        const bool eksiUs = isaret();
        if (!rakam())
            return {};
        // Held at 61, one above the limit, so that an endless exponent can't overflow the int and
        // is still refused below.
        for (; rakam(); ++i)
            us = std::min(us * 10 + metin[i].digitValue(), enCokUs + 1);
        if (us > enCokUs)
            return {};
        if (eksiUs)
            us = -us;
    }
    if (i != metin.size())
        return {};

    // When all digits are 0, the search finds nothing and size - 1 keeps the last one: 000 gives
    // 0, 007 gives 7.
    rakamlar.erase(0, std::min(rakamlar.find_first_not_of('0'), rakamlar.size() - 1)); // a leading 0 means octal
    Ondalik sonuc(Tam(rakamlar), ondalik - us);
    // Places may not be negative: 1.5e3 comes as 15 with 1 - 3 = -2 places and becomes 1500 with
    // none.
    if (sonuc.ondalik < 0) {
        sonuc.sayi *= on(-sonuc.ondalik);
        sonuc.ondalik = 0;
    }
    return eksi ? -sonuc : sonuc;
}

Ondalik Ondalik::y(int n) const
{
    // Fewer places are not filled up here; m does that through olcekli.
    if (ondalik <= n)
        return *this;
    const Tam &bolen = on(ondalik - n);
    const Tam yarim = bolen / 2;
    // Half the divisor is added away from zero: -12.345 to 2 places goes from -12345 to -12350,
    // and a division by 10 gives -1235, which is -12.35.
    const Tam kaymis = sayi < 0 ? Tam(sayi - yarim) : Tam(sayi + yarim);
    return {Tam(kaymis / bolen), n}; // the division cuts toward zero
}

QString Ondalik::m(int n) const
{
    const Tam tam = y(n).olcekli(n);
    std::string rakamlar = Tam(abs(tam)).str();
    if (n > 0) {
        // Zeros make sure of a digit before the point: 0.05 with 2 places is 5, then 005, then
        // 0.05. The sign stays out of the digits, since it would be counted as one.
        if (int(rakamlar.size()) <= n)
            rakamlar.insert(0, size_t(n) + 1 - rakamlar.size(), '0');
        rakamlar.insert(rakamlar.size() - size_t(n), 1, '.');
    }
    return QString::fromLatin1(tam < 0 ? "-" + rakamlar : rakamlar);
}

Ondalik Ondalik::bol(const Ondalik &bolen, int basamak) const
{
    if (bolen.sifir())
        throw std::domain_error("division by zero");
    // Both sides become whole numbers: 1.5 / 0.25 is 1500 / 250, and after reduction 6 / 1.
    Tam pay = sayi * on(bolen.ondalik);
    Tam payda = bolen.sayi * on(ondalik);
    // The denominator must be positive, or the rest below would end at -1 and an exact quotient
    // would pass for an endless one.
    if (payda < 0) {
        pay = -pay;
        payda = -payda;
    }
    // Without the reduction, 3 / 6 would keep its factor 3 and look endless, though it is 0.5.
    const Tam ortak = gcd(abs(pay), payda);
    pay /= ortak;
    payda /= ortak;

    int ikiler = 0;
    int besler = 0;
    Tam kalan = payda;
    for (; kalan % 2 == 0; ++ikiler)
        kalan /= 2;
    for (; kalan % 5 == 0; ++besler)
        kalan /= 5;
    // 1 / 8 has three twos and gives 0.125, whatever basamak says, even if more places are needed.
    // 2 / 3 leaves 3 and is cut after basamak places.
    const int n = kalan == 1 ? std::max(ikiler, besler) : basamak; // it ends only when 2 and 5 are all there is
    return {Tam(pay * on(n) / payda), n};
}

// Cuts toward zero: -1.9 gives -1.
Ondalik Ondalik::kes() const { return {Tam(sayi / on(ondalik)), 0}; }

int Ondalik::ondalikSayisi() const
{
    int n = ondalik;
    // Stops at the point, so zeros of the whole part stay: 12.50 needs 1 place, 100 needs none.
    for (Tam s = sayi; n > 0 && s % 10 == 0; --n)
        s /= 10;
    return n;
}

QString Ondalik::metin() const { return m(ondalikSayisi()); }

double Ondalik::yaklasik() const { return sayi.convert_to<double>() / on(ondalik).convert_to<double>(); }

// Lists add up a hundred thousand amounts while someone types, and these have the same places.
Ondalik operator+(const Ondalik &a, const Ondalik &b)
{
    if (a.ondalik == b.ondalik)
        return {Ondalik::Tam(a.sayi + b.sayi), a.ondalik};
    const int n = std::max(a.ondalik, b.ondalik);
    return {Ondalik::Tam(a.olcekli(n) + b.olcekli(n)), n};
}

Ondalik operator-(const Ondalik &a, const Ondalik &b)
{
    return a.ondalik == b.ondalik ? Ondalik(Ondalik::Tam(a.sayi - b.sayi), a.ondalik) : a + -b;
}

Ondalik &Ondalik::operator+=(const Ondalik &o)
{
    if (ondalik != o.ondalik)
        return *this = *this + o;
    sayi += o.sayi;
    return *this;
}

std::strong_ordering operator<=>(const Ondalik &a, const Ondalik &b)
{
    const int n = std::max(a.ondalik, b.ondalik);
    // Compares at equal scale, so 1.5 and 1.50 are equal although they are held differently.
    const int sonuc = a.olcekli(n).compare(b.olcekli(n));
    return sonuc <=> 0;
}

Ondalik ond(const QVariant &deger)
{
    switch (deger.typeId()) {
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
        return deger.toLongLong();
    case QMetaType::Bool: // "true" is no number
        return {};
    default:
        // A double also comes through its text, so 0.1 arrives as 0.1 and not as its binary
        // fraction. Null gives an empty text and thus zero.
        return ond(QStringView(deger.toString()));
    }
}
