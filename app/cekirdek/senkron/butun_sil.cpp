#include "butun_sil.h"

// The column by which a record belongs to others; one that is deleted belongs to itself.
static QString bagSutunu(const QString &tablo)
{
    for (const QString &sutun : {"bag_id", "kaynak_satir_id", "fatura_id", "plan_id", "islem_id", "parti_id"})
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
