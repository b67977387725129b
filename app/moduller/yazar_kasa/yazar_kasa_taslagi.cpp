/*
 * Turns a basket into the JSON request for the register's service, and a sale that comes back from
 * there into a document draft. On the way out the basket is adjusted and checked, then its lines
 * are written twice: priced for the receipt, and as entered for the stored draft. On the way back
 * the lines come from that draft and the payments from what the register reported. Both halves
 * have to agree on the keys.
 */
#include "yazar_kasa_taslagi.h"

#include "cekirdek/hatalar.h"
#include "cekirdek/senkron/yerel_yazici.h"
#include "moduller/fatura/fatura_denetimi.h"
#include "temel/bicim.h"

#include <QJsonArray>

using namespace Qt::StringLiterals;

// An empty text goes out as JSON null instead of "". Read back with `toString()`, it is an empty
// text again.
static QJsonValue metinYaDaYok(const QString &metin) { return metin.isEmpty() ? QJsonValue() : QJsonValue(metin); }

// ---------------------------------------------------------------- to the register
static QJsonObject fisSatiri(const FaturaSatiri &s)
{
    return {{"ad", s.ad.trimmed()},
            {"miktar", s.miktar.m(4)},
            {"birim", s.birim},
            {"kdv_orani", s.kdv},
            {"toplam", FaturaHesap::satir(s).tl.toplam.m(2)}};
}

// `belgeSatiri` reads these same keys back, so a field added here is lost unless it is added there
// too.
static QJsonObject taslakSatiri(const FaturaSatiri &s)
{
    return {{"tip", s.tip},
            {"stok_id", metinYaDaYok(s.stokId)},
            {"hizmet_id", metinYaDaYok(s.hizmetId)},
            {"kod", s.kod},
            {"ad", s.ad},
            {"birim", s.birim},
            {"miktar", s.miktar.metin()},
            {"fiyat", s.fiyat.metin()},
            {"fiyat_turu", s.kdvDahil ? "dahil" : "haric"},
            {"kdv", s.kdv},
            {"iskonto", s.iskonto.metin()}};
}

QJsonObject yazarKasaIstegi(const QJsonObject &cihaz, FaturaTaslagi taslak, const YazarKasaOdemesi &odeme)
{
    taslak.turuneUydur(); // the receipt comes to what its document will come to
    faturaDenetle(taslak);
    QJsonArray fis;
    QJsonArray satirlar;
    for (const FaturaSatiri &s : taslak.satirlar) {
        fis << fisSatiri(s);
        satirlar << taslakSatiri(s);
    }
    // The basket has just a date, so the time of day is that of the request. `yazarKasaTaslagi`
    // takes only the date back.
    const QDateTime an(taslak.tarih, QTime::currentTime());
    // Each call makes a new sale with a new document. To repeat a request, send the same JSON
    // again, not the result of another call.
    return {{"id", YerelYazici::yeniId()},
            {"belge_id", YerelYazici::yeniId()},
            {"cihaz_id", cihaz["id"]},
            {"tutar", taslak.toplam().odenecek.m(2)},
            {"nakit", odeme.nakit.m(2)},
            {"kart", odeme.kart.m(2)},
            {"satirlar", fis},
            {"taslak",
             QJsonObject{{"tur", taslak.tur},
                         {"cari_id", taslak.cari.metin("id")},
                         {"tarih", Bicim::isoAn(an)},
                         {"aciklama", taslak.aciklama},
                         {"kasa_id", metinYaDaYok(odeme.kasaId)},
                         {"pos_id", metinYaDaYok(odeme.posId.isEmpty() ? cihaz["pos_id"].toString() : odeme.posId)},
                         {"satirlar", satirlar}}}};
}

// ---------------------------------------------------------------- into the books
static FaturaSatiri belgeSatiri(const QJsonValue &s)
{
    FaturaSatiri satir(s["tip"].toString(), s["ad"].toString());
    satir.stokId = s["stok_id"].toString();
    satir.hizmetId = s["hizmet_id"].toString();
    satir.kod = s["kod"].toString();
    satir.birim = s["birim"].toString();
    satir.miktar = ond(s["miktar"].toVariant());
    satir.fiyat = ond(s["fiyat"].toVariant());
    satir.kdvDahil = s["fiyat_turu"].toString() == "dahil";
    satir.kdv = s["kdv"].toInt();
    satir.iskonto = ond(s["iskonto"].toVariant());
    return satir;
}

// Whatever isn't "nakit" counts as paid by card. A missing account throws, so that no document is
// made without a payment that was taken.
static FaturaOdemesi belgeOdemesi(const QJsonValue &odeme, const QJsonValue &taslak)
{
    const Ondalik tutar = ond(odeme["tutar"].toVariant());
    if (odeme["tur"].toString() == "nakit") {
        const QString kasa = taslak["kasa_id"].toString();
        if (kasa.isEmpty())
            throw KuralHatasi(u"Nakit tahsilat için kasa tanımlı değil. Kasa tanımlayıp satışı Yazar Kasa Fişleri "
                              u"ekranından kaydedin."_s);
        return {.yer = {"nakit", kasa}, .tutar = tutar};
    }
    const QString pos = taslak["pos_id"].toString();
    if (pos.isEmpty())
        throw KuralHatasi("Kart tahsilatı için POS tanımlı değil. Yazar kasa cihazına POS seçin.");
    return {.yer = {"pos", pos}, .tutar = tutar};
}

FaturaTaslagi yazarKasaTaslagi(const QJsonObject &satis, const Satir &cari)
{
    const QJsonValue taslak = satis["taslak"];
    FaturaTaslagi t(taslak["tur"].toString());
    t.id = satis["belge_id"].toString();
    t.cari = cari;
    t.tarih = Bicim::tarihCoz(taslak["tarih"].toVariant()).date();
    t.aciklama = taslak["aciklama"].toString();
    for (const QJsonValue &s : taslak["satirlar"].toArray())
        t.satirlar << belgeSatiri(s);
    // With 100 in cash and 0 by card there is one payment, and the missing POS of the unused card
    // stops nothing, because the amount is tested first.
    for (const QJsonValue &o : satis["odemeler"].toArray())
        if (ond(o["tutar"].toVariant()).pozitif()) // registers also name what wasn't used
            t.odemeler << belgeOdemesi(o, taslak);
    // The same adjustment as before the request, once the lines are in, so that the document comes
    // to the sum on the receipt.
    t.turuneUydur();
    return t;
}
