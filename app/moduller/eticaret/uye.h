// Members of the web shop and their groups, as the service sends them.
#pragma once

#include "ortak/json_listesi.h"
#include "temel/bicim.h"

inline QString kisiAdi(const QJsonObject &uye)
{
    return (alanMetni(uye, "ad") + ' ' + alanMetni(uye, "soyad")).trimmed();
}

// By which people know a member: the company, or the person where there is none.
inline QString uyeAdi(const QJsonObject &uye)
{
    const QString unvan = alanMetni(uye, "unvan");
    return unvan.isEmpty() ? kisiAdi(uye) : unvan;
}

inline QString indirimOrani(const QJsonObject &grup) // "%12,50", or nothing where there is no discount
{
    const Ondalik oran = Bicim::ondalikCoz(grup["indirim"].toVariant()).value_or(Ondalik());
    return oran.pozitif() ? '%' + Bicim::tutar(oran, oran == oran.kes() ? 0 : 2) : QString();
}
