/*
 * Works out the amounts of lines and documents, with each rounding at a fixed step. cekirdek
 * computes a line in the currency of its price, satir converts the result to lira if there is a
 * rate, and toplam adds up the lines. The sums are taken from amounts that are already rounded, so
 * they match the lines that someone sees.
 */
#include "fatura_hesap.h"

#include <map>

static Ondalik oranTutari(const Ondalik &tutar, const Ondalik &oran) { return (tutar * oran.bol(100)).y(2); }

SatirSonucu FaturaHesap::cekirdek(const SatirGirdisi &g)
{
    const Ondalik oran = Ondalik(g.kdv).bol(100);
    SatirSonucu s;
    std::optional<Ondalik> icindeki; // VAT that the price holds
    if (g.kdvDahil && g.kdv > 0) {
        s.netFiyat = g.fiyat.bol(1 + oran).y(4);
        s.brut = (g.miktar * s.netFiyat).y(2);
        // For 1000 pieces at 100 with 20% included, the net price is 83.3333 and the gross
        // 83333.30. The VAT becomes 100000 − 83333.30 = 16666.70, where 20% of the gross would
        // give 16666.66 and a total of 99999.96.
        icindeki = (g.miktar * g.fiyat).y(2) - s.brut; // the total stays what the customer was told
    } else {
        s.netFiyat = g.fiyat.y(6);
        s.brut = (g.miktar * g.fiyat).y(2);
    }
    s.iskontoTutar = oranTutari(s.brut, g.iskonto);
    s.matrah = s.brut - s.iskontoTutar;
    // After a discount the remainder no longer belongs to the base, so the VAT is computed from
    // the rate.
    s.kdvTutar = icindeki && !g.iskonto.pozitif() ? *icindeki : (s.matrah * oran).y(2);
    s.toplam = s.matrah + s.kdvTutar;
    return s;
}

SatirHesabi FaturaHesap::satir(const SatirGirdisi &g, const std::optional<Ondalik> &kur)
{
    const SatirSonucu s = cekirdek(g);
    if (!kur)
        return {g.fiyat, s, oranTutari(s.kdvTutar, g.tevkifatOrani), {}, {}};

    const auto tl = [&](const Ondalik &doviz, int basamak = 2) { return (doviz * *kur).y(basamak); };
    SatirSonucu t{tl(s.netFiyat, 4), tl(s.brut), tl(s.iskontoTutar), tl(s.matrah), tl(s.kdvTutar), {}};
    // The total is added up, not converted. At a rate of 30.0022, a base of 10 and VAT of 2 give
    // 300.02 + 60.00 = 360.02, while converting 12 would give 360.03 and disagree with its parts.
    t.toplam = t.matrah + t.kdvTutar;
    return {tl(g.fiyat, 4), t, oranTutari(t.kdvTutar, g.tevkifatOrani), s, oranTutari(s.kdvTutar, g.tevkifatOrani)};
}

BelgeToplami FaturaHesap::toplam(const QList<SatirGirdisi> &satirlar, const std::optional<Ondalik> &kur,
                                 const Kesintiler &kesintiler)
{
    BelgeToplami t;
    Ondalik dovizToplam;
    Ondalik dovizMatrah;
    Ondalik dovizTevkifat;
    std::map<int, KdvSatiri> kdvler;
    for (const SatirGirdisi &g : satirlar) {
        const SatirHesabi h = satir(g, kur);
        t.araToplam += h.tl.brut;
        t.iskontoToplam += h.tl.iskontoTutar;
        t.matrah += h.tl.matrah;
        t.kdvToplam += h.tl.kdvTutar;
        t.tevkifatToplam += h.tevkifatTutar;
        t.miktarToplam += g.miktar;
        if (h.doviz) {
            dovizToplam += h.doviz->toplam;
            dovizMatrah += h.doviz->matrah;
            dovizTevkifat += h.dovizTevkifat;
        }
        // The map creates the entry at the first line of a rate and keeps the rates in ascending
        // order, which is the order of kdvSatirlari.
        KdvSatiri &kdv = kdvler[g.kdv];
        kdv.oran = g.kdv;
        kdv.matrah += h.tl.matrah;
        kdv.kdvTutar += h.tl.kdvTutar;
        kdv.tevkifatTutar += h.tevkifatTutar;
    }
    t.miktarToplam = t.miktarToplam.y(4);
    t.stopajTutar = oranTutari(t.matrah, kesintiler.stopaj);
    t.sgkTutar = oranTutari(t.matrah, kesintiler.sgk);
    t.genelToplam = t.matrah + t.kdvToplam;
    t.odenecek = t.genelToplam - t.tevkifatToplam - t.stopajTutar - t.sgkTutar;
    if (kur) {
        t.dovizGenelToplam = dovizToplam;
        // Deductions in the foreign currency are taken from its own sums; converting the lira
        // amounts back would bring in their roundings.
        t.dovizOdenecek = dovizToplam - dovizTevkifat - oranTutari(dovizMatrah, kesintiler.stopaj) -
                          oranTutari(dovizMatrah, kesintiler.sgk);
    }
    for (const auto &[oran, kdv] : kdvler)
        t.kdvSatirlari << kdv;
    return t;
}
