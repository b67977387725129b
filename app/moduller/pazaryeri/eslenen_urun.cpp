/*
 * Turns a product from the service's JSON into an `EslenenUrun`, with two small readers for the
 * parts that may be absent, the price and the match.
 */
#include "eslenen_urun.h"

#include "cekirdek/json.h"
#include "ortak/json_listesi.h"

static std::optional<Ondalik> sayi(const QJsonValue &deger)
{
    // Null or missing means no price, which differs from a price of 0.
    return deger.isNull() || deger.isUndefined() ? std::nullopt : Ondalik::coz(deger.toVariant().toString());
}

static std::optional<PazaryeriEslemesi> esleme(const QJsonValue &deger)
{
    // No object means the product is unmatched.
    if (!deger.isObject())
        return {};
    const QJsonObject e = deger.toObject();
    return PazaryeriEslemesi{.barkod = alanMetni(e, "barkod"),
                             .ozelFiyat = sayi(e["ozel_fiyat"]),
                             .aktif = json::bayrak(e["aktif"]),
                             .sonGonderim = e["son_gonderim"].toVariant(),
                             .sonStok = ond(e["son_stok"].toVariant()),
                             .sonHata = alanMetni(e, "son_hata")};
}

// `::esleme` needs its colons, since the member of that name hides the function.
EslenenUrun::EslenenUrun(const QJsonObject &u)
    : stokId(alanMetni(u, "stok_id"))
    , kod(alanMetni(u, "kod"))
    , ad(alanMetni(u, "ad"))
    , barkod(alanMetni(u, "barkod"))
    , satilabilir(ond(u["satilabilir"].toVariant()))
    , fiyat(sayi(u["fiyat"]))
    , esleme(::esleme(u["eslesme"]))
{
}
