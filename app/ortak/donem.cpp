/*
 * Splits periods into months and converts months between dates, texts and a running number.
 */
#include "donem.h"

#include "temel/bicim.h"

using namespace Qt::StringLiterals;

QString donemMetni(const Donem &donem) { return Bicim::tarih(donem.ilk) + " – " + Bicim::tarih(donem.son); }

QList<Donem> aylara(const Donem &donem)
{
    QList<Donem> aylar;
    // 15 January to 10 March gives 15–31 January, all of February and 1–10 March. A period that
    // ends before it starts gives none.
    for (QDate ilk = donem.ilk; ilk <= donem.son; ilk = aylar.last().son.addDays(1))
        aylar.append({ilk, std::min(donem.son, QDate(ilk.year(), ilk.month(), ilk.daysInMonth()))});
    return aylar;
}

QVariantList donemDegerleri(const Donem &donem)
{
    // The end is the day after the last one, an exclusive bound.
    return {Bicim::sunucuTarih(donem.ilk), Bicim::sunucuTarih(donem.son.addDays(1))};
}

// March 2024 is 2024 * 12 + 2 = 24290; ayAdi and ayAnahtari reverse this.
int aySirasi(QDate gun) { return gun.year() * 12 + gun.month() - 1; }
int aySirasi(QStringView ay) { return ay.left(4).toInt() * 12 + std::clamp(ay.mid(5, 2).toInt(), 1, 12) - 1; }

QString ayKisaltmasi(int ay)
{
    static const QString adlar[] = {"Oca", "Şub", "Mar", "Nis", "May", "Haz", "Tem", "Ağu", "Eyl", "Eki", "Kas", "Ara"};
    return adlar[ay - 1];
}

QString ayAdi(int sira) { return ayKisaltmasi(sira % 12 + 1) + u' ' + QString::number(sira / 12); }
QString ayAnahtari(int sira) { return u"%1-%2"_s.arg(sira / 12, 4, 10, '0'_L1).arg(sira % 12 + 1, 2, 10, '0'_L1); }
QString donem(QDate gun) { return Bicim::sunucuTarih(gun).left(7); }
