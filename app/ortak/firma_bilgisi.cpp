#include "firma_bilgisi.h"

#include "ortak/sirket.h"

Gorev<FirmaBilgisi> firmaBilgisi(Kap &kap)
{
    const auto sirket = co_await sorguSaglayici(kap).tek("SELECT unvan, ad FROM sirketler WHERE id = ?",
                                                         {sirketSaglayici(kap).deger()});
    if (!sirket)
        co_return {};
    const QString unvan = sirket->metin("unvan").trimmed();
    co_return {unvan.isEmpty() ? sirket->metin("ad").trimmed() : unvan};
}
