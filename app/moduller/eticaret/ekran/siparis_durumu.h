// How the states of a web order look. Their names come with each answer of the service, which may know more of them.
#pragma once

#include "ortak/json_listesi.h"
#include "ortak/tema/cizim.h"

inline QString siparisDurumAdi(const QJsonObject &adlar, const QString &kod) { return adlar[kod].toString(kod); }

inline RozetTuru siparisDurumTuru(const QString &kod)
{
    static const QHash<QString, RozetTuru> turler{{"yeni", RozetTuru::uyari},
                                                  {"hazirlaniyor", RozetTuru::bilgi},
                                                  {"kargoda", RozetTuru::bilgi},
                                                  {"teslim", RozetTuru::basari},
                                                  {"iptal", RozetTuru::hata}};
    return turler.value(kod, RozetTuru::notr);
}
