/*
 * Lists chosen stock cards for weighing and works out how a weighed quantity departs from the
 * recorded one. Names come from a plain query, sums through a KayitListesi, and the figures build
 * on one another: recorded quantity, difference, loss in money.
 */
#include "tartim.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/stok/sayim/sayim_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/sirket.h"
#include "ortak/sorgu.h"

Satirlar tartilacakAdlar(VtDosyasi &d, const QStringList &stokIdleri)
{
    return d.oku("SELECT id, kod, ad, birim FROM stoklar WHERE id IN (SELECT value FROM json_each(?)) AND silindi = 0"
                 " ORDER BY ad COLLATE TURKCE, id",
                 {Sorgu::idListesi(stokIdleri)});
}

std::unique_ptr<KayitListesi> tartilacaklarSaglayici(Kap &kap, const QStringList &stokIdleri, const QString &depoId)
{
    const QSet<QString> et(stokIdleri.begin(), stokIdleri.end());
    const auto oku = [=](VtDosyasi &d, const QString &sirketId, const KayitListesi::Idler &idler) {
        QStringList okunacaklar = idler.value_or(stokIdleri);
        // The ids asked for may include cards outside the chosen ones, so these are removed, and
        // nothing is read when none remain.
        okunacaklar.removeIf([&](const QString &id) { return !et.contains(id); });
        return okunacaklar.isEmpty() ? Satirlar() : sayimStoklari(d, sirketId, depoId, okunacaklar);
    };
    return std::make_unique<KayitListesi>(veritabaniSaglayici(kap), sirketSaglayici(kap),
                                          KayitListesi::Tanim{.oku = oku,
                                                              .ad = [](const Satir &stok) { return stok.metin("ad"); },
                                                              .tablo = "stoklar",
                                                              .sira = "ad COLLATE TURKCE",
                                                              .dokunulan = &Degisenler::stoklar});
}

std::optional<Ondalik> sistemdekiKg(const Satir &stok)
{
    // Rows of tartilacakAdlar don't select `giris_m`, so they give no quantity instead of a
    // misleading zero.
    return stok.var("giris_m") ? std::optional(stokMiktar(stok)) : std::nullopt;
}

std::optional<Ondalik> tartimFarki(const Satir &stok, const std::optional<Ondalik> &tartilan)
{
    const auto sistemdeki = sistemdekiKg(stok);
    return tartilan && sistemdeki ? std::optional(*tartilan - *sistemdeki) : std::nullopt;
}

std::optional<Ondalik> tartimFiresi(const Satir &stok, const std::optional<Ondalik> &tartilan)
{
    const auto fark = tartimFarki(stok, tartilan);
    // Only a shortage has a loss: 10 recorded and 9.5 weighed at an average cost of 200 give 0.5 ×
    // 200 = 100; a surplus gives none.
    return fark && fark->negatif() ? std::optional((fark->mutlak() * ortalamaMaliyet(stok)).y(2)) : std::nullopt;
}
