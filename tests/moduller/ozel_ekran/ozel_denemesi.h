// Descriptions of custom screens, as short as a test needs them.
#pragma once

#include "moduller/ozel_ekran/ozel_tanim.h"

#include <QJsonArray>
#include <QJsonDocument>

inline QJsonObject ozelAlan(const char *ad, const char *tur, QJsonObject ek = {})
{
    ek["ad"] = ad;
    ek["tur"] = tur;
    // A label the caller gives stays, even a null one; otherwise "a" gets "A", which the messages
    // expected in the tests rely on.
    if (!ek.contains("etiket"))
        ek["etiket"] = QString(ad).toUpper();
    return ek;
}

inline QJsonObject ozelHam(const QJsonArray &alanlar, QJsonObject tanim = {}, int surum = 1)
{
    // Set last, so an "alanlar" among the given settings gives way to this list.
    tanim["alanlar"] = alanlar;
    return {{"kod", "deneme"}, {"ad", "Deneme"}, {"surum", surum}, {"tanim", tanim}};
}
inline OzelEkranTanim ozelTanim(const QJsonArray &alanlar, const QJsonObject &tanim = {}, int surum = 1)
{
    return OzelEkranTanim(ozelHam(alanlar, tanim, surum));
}

inline QString jsonMetni(const QJsonObject &nesne)
{
    return QString::fromUtf8(QJsonDocument(nesne).toJson(QJsonDocument::Compact));
}
