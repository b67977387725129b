/*
 * Turns typed text into a search form and, where it looks like a telephone number, bare digits.
 */
#include "aranan.h"

#include "temel/metin.h"

#include <QRegularExpression>

Aranan::Aranan(const QString &yazilan) : metin(aramaBicimi(yazilan))
{
    static const QRegularExpression telefon("^\\s*\\+?[\\d\\s()-]+$");
    // +90 (555) 000 00 00 and 0555 0000000 both end as 5550000000.
    static const QRegularExpression basi("^(90|0)+");
    const QString rakamlar = telefon.match(yazilan).hasMatch() ? rakamlari(yazilan).remove(basi) : QString();
    if (rakamlar.size() >= 7 && rakamlar != metin)
        numara = rakamlar;
}

QString rakamlari(const QString &telefon)
{
    static const QRegularExpression digerleri("[^0-9]");
    return QString(telefon).remove(digerleri);
}
