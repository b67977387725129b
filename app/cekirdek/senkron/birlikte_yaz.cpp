/*
 * Turns a change of rows that belong together into writes that the service can compare as a whole.
 * A caller describes each table by the rows it has and the rows it should have, and `birlikteYaz`
 * then updates, deletes and adds until they match, or sends nothing. The remaining functions
 * prepare a single row by writing a mark, or the whole row again, before the change that follows.
 */
#include "birlikte_yaz.h"

#include "kayit_kurallari.h"
#include "turev_kimlik.h"

Satir TabloHali::eski(const QString &sutun, const QString &deger) const
{
    const auto s = std::ranges::find_if(eskiler, [&](const Satir &e) { return e.metin(sutun) == deger; });
    return s == eskiler.end() ? Satir() : *s;
}

QString TabloHali::ekle(const Satir &eskisi, const Alanlar &alanlar)
{
    // An empty old row means a new line and uses up one of `yeniIdler`, so that list must hold at
    // least as many ids as there are new lines.
    const QString id = eskisi.bos() ? yeniIdler.takeFirst() : eskisi.metin("id");
    olmasiGerekenler.append({id, alanlar});
    return id;
}

static const Alanlar *olmasiGereken(const TabloHali &t, const QString &id)
{
    const auto bulunan = std::ranges::find(t.olmasiGerekenler, id, &std::pair<QString, Alanlar>::first);
    return bulunan == t.olmasiGerekenler.end() ? nullptr : &bulunan->second;
}

static bool farkli(const TabloHali &t)
{
    // Equal sizes are enough to notice additions: with A and B there and A and C wanted, B is
    // missing from the wanted ones. Only the fields that a wanted row names are compared.
    return t.eskiler.size() != t.olmasiGerekenler.size() || std::ranges::any_of(t.eskiler, [&](const Satir &eski) {
               const Alanlar *yeni = olmasiGereken(t, eski.metin("id"));
               return !yeni || std::ranges::any_of(*yeni, [&](const auto &alan) {
                   return !kayit::ayniDeger(eski[alan.first], alan.second);
               });
           });
}

bool farkli(const QList<TabloHali> &tablolar)
{
    return std::ranges::any_of(tablolar, [](const TabloHali &t) { return farkli(t); });
}

Gorev<bool> birlikteYaz(IslemKurucu &k, QList<TabloHali> tablolar)
{
    if (!farkli(tablolar))
        co_return false;
    for (const TabloHali &t : tablolar) {
        // The ids already dealt with. With A and B there and A and C wanted, A is updated, B
        // deleted, and C, not being in this set, added.
        QSet<QString> duranlar;
        for (const Satir &eski : t.eskiler) {
            const QString id = eski.metin("id");
            duranlar.insert(id);
            if (const Alanlar *yeni = olmasiGereken(t, id))
                co_await k.guncelle(t.tablo, id, *yeni, Gonderilen::ButunSatir);
            else
                co_await butunSil(k, t.tablo, id);
        }
        for (const auto &[id, alanlar] : t.olmasiGerekenler)
            if (!duranlar.contains(id))
                co_await k.ekle(t.tablo, alanlar, id);
    }
    co_return true;
}

// The column by which a record belongs to others, or else one that says what it is worth. One that is deleted belongs
// to itself, or has none.
static QString izSutunu(const QString &tablo)
{
    // The first column found wins, so the order counts: those that name an owner come before those
    // that hold a value.
    for (const QString &sutun : {"bag_id", "kaynak_satir_id", "fatura_id", "plan_id", "islem_id", "parti_id", "durum",
                                 "fiyat", "barkod", "miktar"})
        if (sema::tablo(tablo)->sira(sutun) >= 0)
            return sutun;
    return {};
}

static Gorev<> izBirak(IslemKurucu &k, QString tablo, QString id, Alanlar iz, Gonderilen gonderilen)
{
    try {
        co_await k.guncelle(tablo, id, iz, gonderilen);
    } catch (const DonemKilitliHatasi &) { // said of what follows
    }
}

Gorev<> butunSil(IslemKurucu &k, QString tablo, QString id)
{
    // An owner column gets the row's own id, any other becomes empty. Both are the same on every
    // device, so two deletions agree. The mark goes first, while the row still stands.
    const QString sutun = izSutunu(tablo);
    co_await izBirak(k, tablo, id, {{sutun, sutun.endsWith("_id") ? id : QString()}}, Gonderilen::ButunSatir);
    co_await k.sil(tablo, id);
}

Gorev<> ilkOlmali(IslemKurucu &k, QString tablo, QString id, Alanlar iz)
{
    // A fresh id each time, unlike the mark of a deletion, so that two devices never agree on it.
    if (iz.isEmpty())
        iz = {{izSutunu(tablo), YerelYazici::yeniId()}};
    co_await izBirak(k, tablo, id, iz, Gonderilen::Degisenler);
}

Gorev<> silinmisOlmali(IslemKurucu &k, QString tablo, Satir kaynak, QString ayrim)
{
    // Walks the derived ids from attempt 0 to the first that is unused or still live, and keeps
    // the last deleted one with unsent changes. If 0 and 1 are deleted, only 0 is pending and 2 is
    // unused, it returns the id of 0.
    const QString silinen = co_await k.veritabani.isle([=](VtDosyasi &d) {
        QString bekleyen;
        for (int deneme = 0;; ++deneme) {
            const QString id = turevKimlik(kaynak, tablo, ayrim, deneme);
            if (const auto eski = d.satirOku(tablo, id); !eski || !eski->bayrak("silindi"))
                return bekleyen;
            if (d.tek("SELECT 1 FROM bekleyen_kayitlar WHERE tablo = ? AND kayit_id = ? LIMIT 1", {tablo, id}))
                bekleyen = id;
        }
    });
    if (!silinen.isEmpty())
        co_await k.guncelle(tablo, silinen, {}, Gonderilen::ButunSatir);
}
