#include "ebelge_gonder.h"

using namespace Qt::StringLiterals;

RozetTuru ebelgeDurumTuru(const QString &durum)
{
    static const QMap<QString, RozetTuru> turler{
        {u"gonderiliyor"_s, RozetTuru::bilgi}, {u"gonderildi"_s, RozetTuru::bilgi}, {u"gelen"_s, RozetTuru::bilgi},
        {u"basarili"_s, RozetTuru::basari},    {u"kabul"_s, RozetTuru::basari},     {u"red"_s, RozetTuru::hata},
        {u"hata"_s, RozetTuru::hata}};
    return turler.value(durum, RozetTuru::notr);
}
