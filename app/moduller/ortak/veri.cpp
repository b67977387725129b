/*
 * Builds the shared lists as watched queries, each kept in Kap under its own provider function
 * and, where it takes an argument, under that argument as well. Lists of a company start from
 * sirketSaglayici, which copies the company id out of the session: they read the id whenever their
 * arguments are collected and are bound to it with bagliOl. Provinces, districts and exchange
 * rates don't depend on the company, so they watch their tables alone.
 */
#include "veri.h"

std::unique_ptr<IzlenenSorgu> sirketSorgusu(Kap &kap, const QByteArray &sql, const QSet<QString> &tablolar,
                                            const QVariantList &digerleri)
{
    // The arguments come from a function and not from a fixed list, so that a later run binds the
    // company of that moment. What is in digerleri follows the id: for the groups of a module, the
    // first ? is the company and the second the module, and the SQL has to keep that order.
    auto &sirket = sirketSaglayici(kap);
    auto liste = sorguSaglayici(kap).izle(sql, tablolar,
                                          [&sirket, digerleri] { return QVariantList{sirket.deger()} + digerleri; });
    // Watching the tables alone wouldn't be enough: choosing another company changes no table, yet
    // the rows must be read again.
    liste->bagliOl(sirket);
    return liste;
}

// Keeps the order of the query and doesn't remove duplicates.
static QStringList adlar(const Satirlar &satirlar)
{
    QStringList sonuc;
    for (const Satir &s : satirlar)
        sonuc << s.metin("ad");
    return sonuc;
}

Deger<QString> &sirketSaglayici(Kap &kap)
{
    return kap.tek<sirketSaglayici>([&] {
        // The value lives on the heap, so the bare pointer taken for the watcher stays good when
        // the unique_ptr is handed over to Kap. It also names the value as the owner of that
        // watch.
        auto sirket = std::make_unique<Deger<QString>>(QString());
        oturumSaglayici(kap).izle(sirket.get(), [s = sirket.get()](const OturumDurumu &d) { s->koy(d.sirketId); });
        return sirket;
    });
}

Sorgu &sorguSaglayici(Kap &kap)
{
    return kap.tek<sorguSaglayici>([&] { return std::make_unique<Sorgu>(veritabaniSaglayici(kap)); });
}

Deger<Satirlar> &kasalarSaglayici(Kap &kap)
{
    return kap.tek<kasalarSaglayici>([&] {
        // The balance is incoming less outgoing over the movements that aren't deleted: 100.00 in
        // and 30.50 out give 6950. COALESCE turns the missing sum of a cash box without movements
        // into 0. Both tables are watched, because a new movement changes the balance without
        // touching kasalar.
        return sirketSorgusu(kap,
                             "SELECT k.*, COALESCE((SELECT " +
                                 Sorgu::toplam(Sorgu::kurus("h.giris") + " - " + Sorgu::kurus("h.cikis")) +
                                 " FROM kasa_hareketleri h"
                                 " WHERE h.kasa_id = k.id AND h.silindi = 0), 0) AS bakiye_k"
                                 " FROM kasalar k WHERE k.silindi = 0 AND k.sirket_id = ? ORDER BY k.ad COLLATE TURKCE",
                             {"kasalar", "kasa_hareketleri"});
    });
}

Deger<Satirlar> &gruplarSaglayici(Kap &kap, const QString &modul)
{
    // The module is part of the key, so each module has a list of its own, and it also goes to the
    // query as the second argument.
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
        // The join to the parent row limits the provinces to those directly under Türkiye; the
        // other rows of konumlar stay out.
        return std::make_unique<IzlenenSorgu>(veritabaniSaglayici(kap), QSet<QString>{"konumlar"}, [] {
            return [](VtDosyasi &d) {
                return d.oku("SELECT i.id, i.ad FROM konumlar i JOIN konumlar u ON u.id = i.ust_id"
                             " WHERE i.tur = 'il' AND i.silindi = 0 AND u.ad = 'Türkiye' ORDER BY i.ad COLLATE TURKCE");
            };
        });
    });
}

Deger<QStringList> &ilcelerSaglayici(Kap &kap, const QString &il)
{
    return kap.tek<ilcelerSaglayici>(il, [&] {
        // The name is captured by value at both levels, since the reading runs again on later
        // changes, long after the caller's string may be gone. A name that no province bears gives
        // an empty list.
        return std::make_unique<Izlenen<QStringList>>(veritabaniSaglayici(kap), QSet<QString>{"konumlar"}, [il] {
            return [il](VtDosyasi &d) {
                return adlar(d.oku("SELECT c.ad FROM konumlar c JOIN konumlar i ON i.id = c.ust_id"
                                   " WHERE c.tur = 'ilce' AND c.silindi = 0 AND i.tur = 'il' AND i.ad = ?"
                                   " ORDER BY c.ad COLLATE TURKCE",
                                   {il}));
            };
        });
    });
}

Deger<QMap<QString, DovizKuru>> &sonKurSaglayici(Kap &kap)
{
    using Kurlar = QMap<QString, DovizKuru>;
    return kap.tek<sonKurSaglayici>([&] {
        // GROUP BY leaves one row for each kod, so no entry of the map is overwritten by an older
        // rate.
        return std::make_unique<Izlenen<Kurlar>>(veritabaniSaglayici(kap), QSet<QString>{"doviz_kurlari"}, [] {
            return [](VtDosyasi &d) {
                Kurlar kurlar;
                // With MAX, SQLite takes the other columns from the row that holds it.
                for (const Satir &s :
                     d.oku("SELECT kod, alis, satis, MAX(tarih) AS tarih FROM doviz_kurlari GROUP BY kod"))
                    kurlar[s.metin("kod")] = {ond(s["alis"]), ond(s["satis"]), s.metin("tarih")};
                return kurlar;
            };
        });
    });
}

Deger<Satirlar> &kredikartlariSaglayici(Kap &kap)
{
    return kap.tek<kredikartlariSaglayici>([&] {
        // A card that is made passive drops out of this list, though its row stays in the table.
        return sirketSorgusu(kap,
                             "SELECT * FROM kredi_kartlari WHERE silindi = 0 AND aktif = 1 AND sirket_id = ? ORDER BY "
                             "tanim COLLATE TURKCE",
                             {"kredi_kartlari"});
    });
}

Deger<Satirlar> &poslarSaglayici(Kap &kap)
{
    return kap.tek<poslarSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT * FROM banka_poslari WHERE silindi = 0 AND aktif = 1 AND sirket_id = ? ORDER BY "
                             "tanim COLLATE TURKCE",
                             {"banka_poslari"});
    });
}

Deger<Satirlar> &bankaHesaplariSaglayici(Kap &kap)
{
    return kap.tek<bankaHesaplariSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT * FROM banka_hesaplari WHERE silindi = 0 AND aktif = 1 AND sirket_id = ?"
                             " ORDER BY banka_adi COLLATE TURKCE, tanim COLLATE TURKCE",
                             {"banka_hesaplari"});
    });
}

Deger<Satirlar> &depolarSaglayici(Kap &kap)
{
    return kap.tek<depolarSaglayici>([&] {
        return sirketSorgusu(
            kap,
            "SELECT * FROM depolar WHERE silindi = 0 AND sirket_id = ? ORDER BY varsayilan DESC, ad COLLATE TURKCE",
            {"depolar"});
    });
}

Deger<QStringList> &birimAdlariSaglayici(Kap &kap)
{
    return kap.tek<birimAdlariSaglayici>([&] {
        auto &sirket = sirketSaglayici(kap);
        // Gives names instead of rows, so it can't go through sirketSorgusu and repeats its two
        // steps here: taking the company id for each run and binding to the company.
        auto liste =
            std::make_unique<Izlenen<QStringList>>(veritabaniSaglayici(kap), QSet<QString>{"birimler"}, [&sirket] {
                // The id is copied when the reading is set up; the inner function then works
                // without touching the shared company value.
                return [id = sirket.deger()](VtDosyasi &d) {
                    return adlar(
                        d.oku("SELECT ad FROM birimler WHERE silindi = 0 AND sirket_id = ? ORDER BY ad COLLATE TURKCE",
                              {id}));
                };
            });
        // Without this the units of the previous company would stay until something changed in
        // birimler.
        liste->bagliOl(sirket);
        return liste;
    });
}
