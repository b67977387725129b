/*
 * Builds new document lines from stock and service cards. A shared helper copies the fields that
 * both kinds have; the price then comes from the price lists or from the service itself, and lira
 * are converted when the document is in another currency. The same price lookup runs again when
 * the account changes, to find the lines that still follow the former list.
 */
#include "yeni_satir.h"

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "fatura_turleri.h"

// In the document's currency; nothing as long as nobody has given its rate.
static std::optional<Ondalik> liradan(const FaturaTaslagi &t, const Ondalik &lira)
{
    // The rate is tested before the division: 325 lira at a rate of 32.5 become 10, while a
    // missing or zero rate gives nothing.
    if (!t.dovizli())
        return lira;
    return t.dovizSatis && t.dovizSatis->pozitif() ? std::optional(lira.bol(*t.dovizSatis).y(4)) : std::nullopt;
}

// The account's price list in the document's currency, else the first one; in a foreign currency the lira price at
// last.
static void fiyatVer(VtDosyasi &d, const FaturaTaslagi &t, const QString &stokId, FaturaSatiri &s)
{
    const bool satis = satisYonu(t.tur);
    const int fiyatNo = satis && !t.cari.bos() ? std::max(1, int(t.cari.sayi("fiyat_no"))) : 1;
    // For list 3 in a USD document the tries are (3, USD), (1, USD), (1, TRY). The first row found
    // ends the search, even if a missing rate then leaves the line's price untouched.
    for (const auto &[no, doviz] : {std::pair(fiyatNo, t.dovizKod), {1, t.dovizKod}, {1, "TRY"}}) {
        const auto fiyat = d.tek("SELECT fiyat, kdv_dahil FROM stok_fiyatlari WHERE stok_id = ? AND silindi = 0"
                                 " AND tur = ? AND fiyat_no = ? AND doviz_kod = ? ORDER BY id LIMIT 1",
                                 {stokId, satis ? "satis" : "alis", no, doviz});
        if (!fiyat)
            continue;
        const Ondalik tutar = ond((*fiyat)["fiyat"]);
        if (const auto birim = doviz == t.dovizKod ? tutar : liradan(t, tutar)) {
            s.fiyat = *birim;
            s.kdvDahil = fiyat->bayrak("kdv_dahil");
        }
        return;
    }
}

static FaturaSatiri karttan(const QString &tip, const Satir &kart)
{
    FaturaSatiri s(tip, kart.metin("ad"));
    s.kod = kart.metin("kod");
    s.birim = kart.metin("birim");
    s.kdv = int(ond(kart["kdv_orani"]).tamSayi());
    return s;
}

FaturaSatiri stokSatiri(VtDosyasi &d, const FaturaTaslagi &t, const EtAyari &et, const Satir &stok)
{
    FaturaSatiri s = karttan("stok", stok);
    s.stokId = et.kart(stok.metin("id"));
    fiyatVer(d, t, stok.metin("id"), s); // a part has prices of its own
    return s;
}

QList<FaturaSatiri> yeniCarininFiyatlari(VtDosyasi &d, const FaturaTaslagi &t, const Satir &eskiCari)
{
    FaturaTaslagi eski = t;
    eski.cari = eskiCari;
    // Price and tax flag are cleared first, so that a card without a listed price compares as 0
    // and not as what the line held.
    const auto fiyati = [&](const FaturaTaslagi &kiminle, FaturaSatiri s) {
        s.fiyat = 0;
        s.kdvDahil = false;
        fiyatVer(d, kiminle, s.stokId, s);
        return s;
    };
    QList<FaturaSatiri> sonuc;
    // Only a line that equals its own repricing for the former account is taken; one with a
    // differing price or a source line stays as it is.
    for (const FaturaSatiri &s : t.satirlar)
        if (s.tip == "stok" && s.kaynakSatirId.isEmpty() && fiyati(eski, s) == s)
            if (const FaturaSatiri yeni = fiyati(t, s); yeni != s)
                sonuc << yeni;
    return sonuc;
}

FaturaSatiri hizmetSatiri(const FaturaTaslagi &t, const Satir &hizmet)
{
    FaturaSatiri s = karttan("hizmet", hizmet);
    s.hizmetId = hizmet.metin("id");
    s.fiyat = liradan(t, ond(hizmet["fiyat"])).value_or(0);
    return s;
}
