/*
 * Holds the id of the current company, which follows the session, and ties watched queries to it
 * so that they follow a change of company.
 */
#include "sirket.h"

#include "cekirdek/saglayicilar.h"

Deger<QString> &sirketSaglayici(Kap &kap)
{
    return kap.tek<sirketSaglayici>([&] {
        auto sirket = std::make_unique<Deger<QString>>(QString());
        oturumSaglayici(kap).izle(sirket.get(), [s = sirket.get()](const OturumDurumu &d) { s->koy(d.sirketId); });
        return sirket;
    });
}

Sorgu &sorguSaglayici(Kap &kap)
{
    return kap.tek<sorguSaglayici>([&] { return std::make_unique<Sorgu>(veritabaniSaglayici(kap)); });
}

std::unique_ptr<IzlenenSorgu> sirketSorgusu(Kap &kap, const QByteArray &sql, const QSet<QString> &tablolar,
                                            const QVariantList &digerleri)
{
    auto &sirket = sirketSaglayici(kap);
    // The company's id is read inside the function, at each call, while `digerleri` is a copy that
    // stays as it was.
    auto liste = sorguSaglayici(kap).izle(sql, tablolar,
                                          [&sirket, digerleri] { return QVariantList{sirket.deger()} + digerleri; });
    liste->bagliOl(sirket);
    return liste;
}
