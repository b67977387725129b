/*
 * Fills a draft from the assistant's JSON. Accounts and stock cards are taken only when their id
 * leads to a row that isn't deleted. Date and account are set before the lines, since each line is
 * built from the draft as it stands by then.
 */
#include "asistan_belgesi.h"

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "ortak/json_listesi.h"
#include "yeni_satir.h"

#include <QJsonArray>

// An empty id, an unknown one and a deleted row all give an empty result.
static std::optional<Satir> canli(VtDosyasi &d, const QString &tablo, const QString &id)
{
    const auto kayit = id.isEmpty() ? std::nullopt : d.satirOku(tablo, id);
    return kayit && !kayit->bayrak("silindi") ? kayit : std::nullopt;
}

static std::optional<FaturaSatiri> satir(VtDosyasi &d, const EtAyari &et, const FaturaTaslagi &t, const QJsonObject &o)
{
    const auto stok = canli(d, "stoklar", alanMetni(o, "stok_id"));
    // A line needs a stock card or at least a name; with neither it is dropped.
    if (!stok && alanMetni(o, "ad").isEmpty())
        return {};
    FaturaSatiri s = stok ? stokSatiri(d, t, et, *stok) : FaturaSatiri("manuel", alanMetni(o, "ad"));
    if (!stok && !alanMetni(o, "birim").isEmpty())
        s.birim = alanMetni(o, "birim");
    bool okundu = false;
    // "20" replaces the rate, while an empty text or "yirmi" leaves the one the line was built
    // with.
    if (const int kdv = alanMetni(o, "kdv").toInt(&okundu); okundu)
        s.kdv = kdv;
    s.miktar = ond(o["miktar"].toVariant());
    // Without a price the line keeps its own, together with its VAT setting. A proposed price
    // includes VAT unless it is marked "haric".
    if (!o["fiyat"].isNull() && !o["fiyat"].isUndefined()) {
        s.fiyat = ond(o["fiyat"].toVariant());
        s.kdvDahil = alanMetni(o, "fiyat_turu") != "haric";
    }
    return s;
}

FaturaTaslagi asistanBelgesi(VtDosyasi &d, const EtAyari &et, FaturaTaslagi t, const QJsonObject &oneri)
{
    if (const QDate gun = QDate::fromString(alanMetni(oneri, "tarih").left(10), Qt::ISODate); gun.isValid())
        t.tarih = gun;
    if (t.tedarikciNoVar())
        t.ebelgeNo = alanMetni(oneri, "tedarikci_no");
    t.aciklama = alanMetni(oneri, "aciklama").left(100);
    if (const auto cari = canli(d, "cariler", alanMetni(oneri, "cari_id"))) {
        t.cari = *cari;
        t.vadeVer();
    }
    for (const QJsonValue &o : oneri["satirlar"].toArray())
        if (const auto s = satir(d, et, t, o.toObject()))
            t.satirlar << *s;
    return t;
}
