/*
 * Supplies groups, places, units and series as watched queries, each naming the table it reads.
 * The lists behind kap.tek are kept in the Kap and handed out by reference, while konumlariIzle
 * gives each caller a watch of its own, which ends when the caller drops it. Groups, units and
 * series are those of one company; places have no company.
 */
#include "tanimlar.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/sirket.h"

static QStringList adlar(const Satirlar &satirlar)
{
    QStringList sonuc;
    for (const Satir &s : satirlar)
        sonuc << s.metin("ad");
    return sonuc;
}

Deger<Satirlar> &gruplarSaglayici(Kap &kap, const QString &modul)
{
    // The module is part of the key, so each one has a list of its own, and it fills the second
    // placeholder of the query.
    return kap.tek<gruplarSaglayici>(modul, [&] {
        return sirketSorgusu(kap,
                             "SELECT * FROM gruplar WHERE silindi = 0 AND sirket_id = ? AND modul = ?"
                             " ORDER BY ad COLLATE TURKCE",
                             {"gruplar"}, {modul});
    });
}

Deger<Satirlar> &illerSaglayici(Kap &kap)
{
    return kap.tek<illerSaglayici>([&] {
        return std::make_unique<IzlenenSorgu>(veritabaniSaglayici(kap), QSet<QString>{"konumlar"}, [] {
            return [](VtDosyasi &d) {
                // Countries, provinces and districts share one table and point to their parent by
                // ust_id. The join finds the country by name and keeps provinces of other
                // countries out.
                return d.oku("SELECT i.id, i.ad FROM konumlar i JOIN konumlar u ON u.id = i.ust_id"
                             " WHERE i.tur = 'il' AND i.silindi = 0 AND u.ad = 'Türkiye' ORDER BY i.ad COLLATE TURKCE");
            };
        });
    });
}

Deger<QStringList> &ilcelerSaglayici(Kap &kap, const QString &il)
{
    return kap.tek<ilcelerSaglayici>(il, [&] {
        return std::make_unique<Izlenen<QStringList>>(veritabaniSaglayici(kap), QSet<QString>{"konumlar"}, [il] {
            return [il](VtDosyasi &d) {
                // The province is given by name, as the address fields hold it. The condition on
                // i.tur keeps a place of another kind with the same name from matching. The name
                // is copied into both lambdas because they run after this function has returned.
                return adlar(d.oku("SELECT c.ad FROM konumlar c JOIN konumlar i ON i.id = c.ust_id"
                                   " WHERE c.tur = 'ilce' AND c.silindi = 0 AND i.tur = 'il' AND i.ad = ?"
                                   " ORDER BY c.ad COLLATE TURKCE",
                                   {il}));
            };
        });
    });
}

Deger<QStringList> &birimAdlariSaglayici(Kap &kap)
{
    return kap.tek<birimAdlariSaglayici>([&] {
        auto &sirket = sirketSaglayici(kap);
        auto liste =
            std::make_unique<Izlenen<QStringList>>(veritabaniSaglayici(kap), QSet<QString>{"birimler"}, [&sirket] {
                // The outer lambda reads the current company each time a query is made; the inner
                // one carries a copy of the value and needs nothing of sirket while it reads.
                return [id = sirket.deger()](VtDosyasi &d) {
                    return adlar(
                        d.oku("SELECT ad FROM birimler WHERE silindi = 0 AND sirket_id = ? ORDER BY ad COLLATE TURKCE",
                              {id}));
                };
            });
        // The table alone doesn't tell of a change of company; this ties the list to it, so that
        // it doesn't stay with the units of the one before.
        liste->bagliOl(sirket);
        return liste;
    });
}

Deger<Satirlar> &birimlerSaglayici(Kap &kap)
{
    return kap.tek<birimlerSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT * FROM birimler WHERE silindi = 0 AND sirket_id = ? ORDER BY ad COLLATE TURKCE",
                             {"birimler"});
    });
}

Deger<Satirlar> &serilerSaglayici(Kap &kap)
{
    return kap.tek<serilerSaglayici>([&] {
        return sirketSorgusu(kap, "SELECT * FROM belge_serileri WHERE silindi = 0 AND sirket_id = ? ORDER BY belge_tur",
                             {"belge_serileri"});
    });
}

std::unique_ptr<Deger<Satirlar>> konumlariIzle(Kap &kap, const QString &ustId)
{
    // In SQL nothing equals NULL, so the countries need a condition of their own. It has no
    // placeholder, which is why the values below are empty in that case.
    const QByteArray ust = ustId.isEmpty() ? "ust_id IS NULL" : "ust_id = ?";
    return sorguSaglayici(kap).izle(
        "SELECT id, ad FROM konumlar WHERE silindi = 0 AND " + ust + " ORDER BY ad COLLATE TURKCE", {"konumlar"},
        [ustId] { return ustId.isEmpty() ? QVariantList() : QVariantList{ustId}; });
}
