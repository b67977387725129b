/*
 * Reads an order from the service's JSON into a `PazaryeriSiparisi`, field by field; the carrier
 * and tracking number are joined into one text.
 */
#include "pazaryeri_siparisi.h"

#include "ortak/json_listesi.h"

static QString kargoMetni(const QJsonObject &s)
{
    QStringList parcalar{alanMetni(s, "kargo_firma"), alanMetni(s, "takip_no")};
    // Empty parts go before joining, so a lone tracking number has no stray separator and an order
    // with neither gives an empty text.
    parcalar.removeAll(QString());
    return parcalar.join(" · ");
}

PazaryeriSiparisi::PazaryeriSiparisi(const QJsonObject &s)
    : id(alanMetni(s, "id"))
    , tarih(s["tarih"].toVariant())
    , magaza(alanMetni(s, "magaza"))
    , saglayici(alanMetni(s, "saglayici"))
    , disNo(alanMetni(s, "dis_no"))
    , musteri(alanMetni(s, "musteri"))
    , tutar(ond(s["tutar"].toVariant()))
    , durum(alanMetni(s, "durum"))
    , hata(alanMetni(s, "hata"))
    , kargo(kargoMetni(s))
    , belgeId(alanMetni(s, "belge_id"))
    , belgeNo(alanMetni(s, "belge_no"))
    , faturaId(alanMetni(s, "fatura_id"))
    , faturaNo(alanMetni(s, "fatura_no"))
    , ebelgeDurum(alanMetni(s, "fatura_ebelge_durum"))
    , linkDurum(alanMetni(s, "fatura_link_durum"))
    , linkHata(alanMetni(s, "fatura_link_hata"))
{
}
