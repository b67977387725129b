// Money, quantities, rates and prices: decimals of any length, exact.
#pragma once

#include <boost/multiprecision/cpp_int.hpp>

#include <QString>
#include <QVariant>

#include <compare>
#include <optional>

class Ondalik {
public:
    Ondalik() = default;
    Ondalik(qint64 tam) : sayi(tam) {}
    Ondalik(int tam) : sayi(tam) {}
    Ondalik(double) = delete;                           // a binary fraction is no amount
    static Ondalik basamakli(qint64 sayi, int ondalik); // 1234 with 2 places is 12.34

    // Reads a point decimal: sign, digits, fraction, exponent. Nothing for any other text.
    static std::optional<Ondalik> coz(QStringView metin);

    Ondalik y(int n) const; // rounded to n places, halves away from zero
    QString m(int n) const; // the same as text with exactly n places: how columns and JSON hold it
    Ondalik bol(const Ondalik &bolen, int basamak = 12) const; // exact where it ends, else cut after that many places
    Ondalik kes() const;                                       // without its fraction
    Ondalik mutlak() const { return negatif() ? -*this : *this; }
    bool pozitif() const { return sayi > 0; }
    bool negatif() const { return sayi < 0; }
    bool sifir() const { return sayi == 0; }
    int ondalikSayisi() const; // places that it needs

    QString metin() const;   // shortest form: 12.50 gives 12.5
    double yaklasik() const; // for charts only
    qint64 tamSayi() const { return kes().sayi.convert_to<qint64>(); }

    operator QVariant() const { return metin(); } // what a statement binds

    Ondalik operator-() const { return {-sayi, ondalik}; }
    friend Ondalik operator+(const Ondalik &a, const Ondalik &b);
    friend Ondalik operator-(const Ondalik &a, const Ondalik &b);
    friend Ondalik operator*(const Ondalik &a, const Ondalik &b) { return {a.sayi * b.sayi, a.ondalik + b.ondalik}; }
    Ondalik &operator+=(const Ondalik &o);
    Ondalik &operator-=(const Ondalik &o) { return *this = *this - o; }

    friend std::strong_ordering operator<=>(const Ondalik &a, const Ondalik &b);
    friend bool operator==(const Ondalik &a, const Ondalik &b) { return (a <=> b) == std::strong_ordering::equal; }

private:
    using Tam = boost::multiprecision::cpp_int;
    Ondalik(Tam sayi, int ondalik) : sayi(std::move(sayi)), ondalik(ondalik) {}
    static const Tam &on(int us); // 10^us
    Tam olcekli(int n) const { return n == ondalik ? sayi : Tam(sayi * on(n - ondalik)); }

    Tam sayi = 0;
    int ondalik = 0; // places after the point, never negative
};

// Any stored value as a decimal, zero when it cannot be read. Display texts are read by Bicim::ondalikCoz.
Ondalik ond(const QVariant &deger);
inline Ondalik ond(QStringView metin) { return Ondalik::coz(metin.trimmed()).value_or(Ondalik()); }
inline Ondalik ond(const QString &metin) { return ond(QStringView(metin)); }
