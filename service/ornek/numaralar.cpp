/*
 * Builds numbers of a fixed form from a running number: each function pads or offsets it to its
 * width, and all but the phone number add check digits. The results depend on the arguments alone,
 * so equal input gives equal numbers.
 */
#include "numaralar.h"

using namespace Qt::StringLiterals;

QString servis::vergiNo(int sira)
{
    const QString no = QString::number(sira).rightJustified(9, u'0');
    int toplam = 0;
    for (int i = 0; i < 9; ++i) {
        const int t = (no[i].digitValue() + 9 - i) % 10;
        // 9 times anything leaves remainder 0 here, so a 9 is counted as 9 instead.
        toplam += t == 9 ? 9 : t * (1 << (9 - i)) % 9;
    }
    return no + QString::number((10 - toplam % 10) % 10);
}

QString servis::kimlikNo(int sira)
{
    QString no = QString::number(100'000'000 + sira);
    int tek = 0;
    int cift = 0;
    for (int i = 0; i < 9; ++i)
        (i % 2 ? cift : tek) += no[i].digitValue();
    // The difference can be negative: for 100'900'000 it is 7 * 1 - 9 = -2, and adding 10 turns
    // that into 8.
    no += QString::number(((7 * tek - cift) % 10 + 10) % 10);
    return no + QString::number((tek + cift + no[9].digitValue()) % 10);
}

QString servis::iban(QStringView banka, int hesap)
{
    const QString govde = banka.toString() + u'0' + QString::number(hesap).rightJustified(16, u'0');
    int kalan = 0;
    // The remainder is carried on digit by digit, because the whole number is too long for a
    // qint64.
    for (const QChar c : QString(govde + "292700"_L1)) // TR as digits, and two zeros for the check digits
        kalan = (kalan * 10 + c.digitValue()) % 97;
    return "TR"_L1 + QString::number(98 - kalan).rightJustified(2, u'0') + govde;
}

QString servis::barkod(int sira)
{
    const QString no = u"200"_s + QString::number(sira).rightJustified(9, u'0'); // 200 is for a shop's own use
    int toplam = 0;
    for (int i = 0; i < 12; ++i)
        toplam += no[i].digitValue() * (i % 2 ? 3 : 1);
    return no + QString::number((10 - toplam % 10) % 10);
}

QString servis::telefon(int sira)
{
    const QString no = QString::number(sira % 10'000'000).rightJustified(7, u'0');
    return u"0500 %1 %2 %3"_s.arg(no.left(3), no.mid(3, 2), no.mid(5));
}
