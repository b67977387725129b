#include "birlikte_yaz.h"

#include "kayit_kurallari.h"

static const Alanlar *olmasiGereken(const TabloHali &t, const QString &id)
{
    const auto bulunan = std::ranges::find(t.olmasiGerekenler, id, &std::pair<QString, Alanlar>::first);
    return bulunan == t.olmasiGerekenler.end() ? nullptr : &bulunan->second;
}

static bool farkli(const TabloHali &t)
{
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
        QSet<QString> duranlar;
        for (const Satir &eski : t.eskiler) {
            const QString id = eski.metin("id");
            duranlar.insert(id);
            const Alanlar *yeni = olmasiGereken(t, id);
            co_await k.guncelle(t.tablo, id, yeni ? *yeni : Alanlar{t.ayrilis}, Gonderilen::ButunSatir);
            if (!yeni)
                co_await k.sil(t.tablo, id);
        }
        for (const auto &[id, alanlar] : t.olmasiGerekenler)
            if (!duranlar.contains(id))
                co_await k.ekle(t.tablo, alanlar, id);
    }
    co_return true;
}
