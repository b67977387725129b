// Months as charts and tables name them.
#pragma once

#include <QString>

inline QString ayKisaltmasi(int ay) // 1 to 12
{
    static const QString adlar[] = {"Oca", "Şub", "Mar", "Nis", "May", "Haz", "Tem", "Ağu", "Eyl", "Eki", "Kas", "Ara"};
    return adlar[ay - 1];
}
