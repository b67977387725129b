/*
 * Evaluates a formula in one pass without building a tree. The constructor cuts the text into
 * tokens; `hepsi` then descends from comparisons through sums, products and signs to numbers,
 * names, calls and parentheses, so the deeper method binds tighter. All of them share `sira`, the
 * index of the next token, and each leaves it behind what it has used up. What cannot be read
 * throws FormulHatasi, which ends the whole calculation.
 */
#include "formul.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {
struct Belirtec {
    enum Tur { Sayi, Ad, Isaret } tur;
    QString metin;
};

// Works the formula out while reading it. Every number is kept to ten places.
class Hesaplayan {
public:
    Hesaplayan(const QString &formul, const QVariantMap &degerler) : belirtecler(parcala(formul)), degerler(degerler) {}

    Ondalik hepsi()
    {
        const Ondalik sonuc = ifade();
        // What `ifade` left over has no place in a formula, such as the second number in "1 2".
        if (sira < belirtecler.size())
            beklenmeyen();
        return sonuc;
    }

private:
    // Parentheses and calls recurse, so their nesting is limited to spare the stack.
    static constexpr int enCokDerinlik = 200;

    static QList<Belirtec> parcala(const QString &metin);

    bool isaretMi(QStringView isaret) const
    {
        return sira < belirtecler.size() && belirtecler[sira].tur == Belirtec::Isaret &&
               belirtecler[sira].metin == isaret;
    }
    // A sign that was taken is never empty, so a null text tells the callers that none matched and
    // that `sira` hasn't moved.
    QString al(std::initializer_list<QStringView> isaretler) // the sign that is next, if it is one of these
    {
        for (const QStringView isaret : isaretler) {
            if (isaretMi(isaret))
                return belirtecler[sira++].metin;
        }
        return {};
    }
    // Needs a token at `sira`; the callers make sure of that.
    [[noreturn]] void beklenmeyen() const
    {
        throw FormulHatasi("Formülde beklenmeyen ifade: " + belirtecler[sira].metin);
    }
    void kapat()
    {
        if (al({u")"}).isNull())
            throw FormulHatasi("Formülde ')' bekleniyor.");
    }

    Ondalik ifade();
    Ondalik toplama();
    Ondalik carpma();
    Ondalik tekli();
    Ondalik birincil();
    Ondalik islev(const QString &ad);
    Ondalik deger(const QString &ad) const;

    const QList<Belirtec> belirtecler;
    // Only a reference: the map must outlive the object.
    const QVariantMap &degerler;
    qsizetype sira = 0;
    int derinlik = 0;
};

QList<Belirtec> Hesaplayan::parcala(const QString &metin)
{
    const auto rakam = [&](qsizetype i) { return i < metin.size() && metin[i] >= u'0' && metin[i] <= u'9'; };
    // The last test keeps out characters beyond ASCII whose small letter is an ASCII one, such as
    // the Kelvin sign.
    const auto harf = [&](qsizetype i) {
        return i < metin.size() && (metin[i] == u'_' || (metin[i].toLower() >= u'a' && metin[i].toLower() <= u'z')) &&
               metin[i].unicode() < 128;
    };

    QList<Belirtec> sonuc;
    for (qsizetype i = 0; i < metin.size();) {
        const qsizetype bas = i;
        if (metin[i].isSpace()) {
            ++i;
        } else if (rakam(i) || (metin[i] == u'.' && rakam(i + 1))) {
            // Takes in every dot, so that 1.2.3 is reported whole and not as two numbers.
            while (rakam(i) || (i < metin.size() && metin[i] == u'.'))
                ++i;
            const QString sayi = metin.mid(bas, i - bas);
            if (sayi.count(u'.') > 1)
                throw FormulHatasi("Geçersiz sayı: " + sayi);
            sonuc << Belirtec{Belirtec::Sayi, sayi};
        } else if (harf(i)) {
            while (harf(i) || rakam(i))
                ++i;
            sonuc << Belirtec{Belirtec::Ad, metin.mid(bas, i - bas).toLower()};
        } else {
            // Signs of two characters are tried first, or ">=" would fall apart into ">" and "=".
            // A "!" alone is an error.
            const QString ikili = metin.mid(i, 2);
            if (ikili == u">=" || ikili == u"<=" || ikili == u"!=")
                i += 2;
            else if (u"+-*/()<>=,"_s.contains(metin[i]))
                ++i;
            else
                throw FormulHatasi("Formülde geçersiz karakter: " + (metin[i].isSurrogate() ? ikili : metin.mid(i, 1)));
            sonuc << Belirtec{Belirtec::Isaret, metin.mid(bas, i - bas)};
        }
    }
    return sonuc;
}

// Takes one comparison at most: in "1 < 2 < 3" the second sign is left for the caller, who refuses
// it. Without a comparison the sum itself is the result.
Ondalik Hesaplayan::ifade()
{
    const Ondalik sol = toplama();
    const QString isaret = al({u">=", u"<=", u"!=", u">", u"<", u"="});
    if (isaret.isNull())
        return sol;
    const auto fark = sol <=> toplama();
    return isaret == u">="   ? fark >= 0
           : isaret == u"<=" ? fark <= 0
           : isaret == u"!=" ? fark != 0
           : isaret == u">"  ? fark > 0
           : isaret == u"<"  ? fark < 0
                             : fark == 0;
}

Ondalik Hesaplayan::toplama()
{
    // The loop makes it run from left to right: 10 - 3 - 2 is 5.
    Ondalik sonuc = carpma();
    for (QString isaret; !(isaret = al({u"+", u"-"})).isNull();) {
        const Ondalik sag = carpma();
        sonuc = isaret == u"+" ? sonuc + sag : sonuc - sag;
    }
    return sonuc;
}

Ondalik Hesaplayan::carpma()
{
    Ondalik sonuc = tekli();
    for (QString isaret; !(isaret = al({u"*", u"/"})).isNull();) {
        const Ondalik sag = tekli();
        // Each step is rounded, not just the end: 2 / 3 becomes 0.6666666667, and times 3 that is
        // 2.0000000001.
        if (isaret == u"*")
            sonuc = (sonuc * sag).y(10);
        else
            sonuc = sag.sifir() ? Ondalik() : sonuc.bol(sag, 14).y(10);
    }
    return sonuc;
}

Ondalik Hesaplayan::tekli()
{
    // Every minus turns the sign round, so --5 is 5. Being a loop, a long row of signs needs no
    // recursion.
    bool eksi = false;
    for (QString isaret; !(isaret = al({u"+", u"-"})).isNull();)
        eksi ^= isaret == u"-";
    const Ondalik sonuc = birincil();
    return eksi ? -sonuc : sonuc;
}

Ondalik Hesaplayan::birincil()
{
    if (sira == belirtecler.size())
        throw FormulHatasi("Formül eksik bitiyor.");
    const Belirtec &b = belirtecler[sira];
    // Numbers and names are stepped over, so that the test for "(" sees what follows a name. A
    // sign stays where it is, for that test or for the error message.
    if (b.tur != Belirtec::Isaret)
        ++sira;
    if (b.tur == Belirtec::Sayi)
        return ond(b.metin).y(10);
    const bool parantez = isaretMi(u"("); // of a call, or on its own
    if (b.tur == Belirtec::Ad && !parantez)
        return deger(b.metin);
    // Refuses a sign that cannot begin a value, and one level of nesting too many; `sira` is at
    // the offending token in both cases.
    if (!parantez || derinlik == enCokDerinlik)
        beklenmeyen();

    ++derinlik;
    Ondalik sonuc;
    if (b.tur == Belirtec::Ad) {
        sonuc = islev(b.metin);
    } else {
        ++sira;
        sonuc = ifade();
        kapat();
    }
    --derinlik;
    return sonuc;
}

Ondalik Hesaplayan::islev(const QString &ad)
{
    // The number of arguments that each function takes.
    static const QHash<QString, int> islevler{{"yuvarla", 2}, {"abs", 1}, {"eger", 3}, {"min", 0}, {"max", 0}};
    const auto tanim = islevler.find(ad);
    if (tanim == islevler.end())
        throw FormulHatasi("Bilinmeyen işlev: " + ad);

    al({u"("});
    QList<Ondalik> d;
    // "()" leaves the list empty, which the count below then refuses.
    if (al({u")"}).isNull()) {
        do
            d << ifade();
        while (!al({u","}).isNull());
        kapat();
    }
    if (*tanim ? d.size() != *tanim : d.isEmpty()) // 0: one or more
        throw FormulHatasi(ad + "() işlevinin bağımsız değişken sayısı yanlış.");

    // Both branches have been worked out by now, so an error in the one not chosen still counts.
    if (ad == u"eger")
        return d[0].sifir() ? d[2] : d[1];
    if (ad == u"abs")
        return d[0].mutlak();
    // Limited before it becomes an int: 50 places count as 10, and -2 as 0.
    if (ad == u"yuvarla")
        return d[0].y(int(std::clamp<Ondalik>(d[1], 0, 10).tamSayi()));
    return ad == u"min" ? *std::min_element(d.begin(), d.end()) : *std::max_element(d.begin(), d.end());
}

Ondalik Hesaplayan::deger(const QString &ad) const
{
    const QVariant deger = degerler.value(ad);
    if (deger.typeId() == QMetaType::Bool)
        return deger.toBool();
    const QString metin = deger.toString().trimmed();
    // Only plain digits with a decimal point are a number; "1e3" and "1.234,50" count as 0.
    static const QRegularExpression sayi("\\A-?[0-9]+(\\.[0-9]+)?\\z");
    return sayi.match(metin).hasMatch() ? ond(metin).y(10) : Ondalik();
}
} // namespace

Ondalik Formul::hesapla(const QString &formul, const QVariantMap &degerler)
{
    return Hesaplayan(formul, degerler).hepsi();
}
