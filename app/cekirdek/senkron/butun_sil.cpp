#include "butun_sil.h"

using namespace Qt::StringLiterals;

Gorev<> butunSil(IslemKurucu &k, QString tablo, QString id)
{
    try { // it leaves its operation
        co_await k.guncelle(tablo, id, {{u"bag_id"_s, id}}, Gonderilen::ButunSatir);
    } catch (const DonemKilitliHatasi &) { // said of the deletion
    }
    co_await k.sil(tablo, id);
}
