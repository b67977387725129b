// What the shop tells on a page of its own, in a post or about a product.
#pragma once
#include "ortak/bilesenler/alanlar.h"

inline const QString yazimYardimi =
    R"(Boş satır = yeni paragraf · "## " ile başlayan satır = başlık · "- " ile başlayan satır = madde · **kalın**. )"
    "{firma} {adres} {telefon} {eposta} {site} yazarsanız mağaza bilgilerinizle otomatik dolar.";

class UzunMetinAlani : public CokSatirAlani { // grows with the text, by ten lines at the most
public:
    UzunMetinAlani(const QString &etiket, const QString &deger, int satir, const QString &ipucu = yazimYardimi)
        : CokSatirAlani(etiket, {.deger = deger, .ipucu = ipucu, .satir = satir, .enCokSatir = satir + 10})
    {
    }
};
