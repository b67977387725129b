#include "butun_sil.h"

using namespace Qt::StringLiterals;

// The column by which a record belongs to others; one that is deleted belongs to itself.
static QString bagSutunu(const QString &tablo)
{
    for (const QString &sutun : {u"bag_id"_s, u"kaynak_satir_id"_s, u"fatura_id"_s, u"plan_id"_s, u"islem_id"_s, u"parti_id"_s})
        if (sema::tablo(tablo)->sira(sutun) >= 0)
            return sutun;
    return {};
}

Gorev<> butunSil(IslemKurucu &k, QString tablo, QString id)
{
    try {
        co_await k.guncelle(tablo, id, {{bagSutunu(tablo), id}}, Gonderilen::ButunSatir);
    } catch (const DonemKilitliHatasi &) { // said of the deletion
    }
    co_await k.sil(tablo, id);
}
