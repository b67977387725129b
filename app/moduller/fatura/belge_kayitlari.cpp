/*
 * Translates a draft into the fields of its database rows: the document, its lines, the stock
 * movements and the account movement. Nothing is written here, and the ids that link the rows are
 * handed in. Amounts become text with a fixed number of decimals, and most optional values become
 * null when they are absent. Lines and stock movements take their figures from the same
 * calculation of the draft, while the account movement is built from the document's row.
 */
#include "belge_kayitlari.h"

#include "cekirdek/json.h"
#include "fatura_turleri.h"
#include "moduller/cari/cari_servisi.h"
#include "temel/bicim.h"

// Stands on the side of an account movement that gets no amount, in the same form as the amounts.
static const QString sifir = "0.00";

// An invalid QVariant stands for null, so that a missing reference isn't stored as an empty id.
static QVariant metinYaDaYok(const QString &metin) { return metin.isEmpty() ? QVariant() : QVariant(metin); }
static QVariant gunYaDaYok(QDate gun) { return gun.isValid() ? QVariant(Bicim::sunucuTarih(gun)) : QVariant(); }
static QVariant sayiYaDaYok(const std::optional<Ondalik> &sayi, int basamak)
{
    return sayi ? QVariant(sayi->m(basamak)) : QVariant();
}

Alanlar belgeKayitlari::baslik(const FaturaTaslagi &t, const BelgeToplami &b)
{
    // Both kinds of number share one column: the tax number goes first, and the identity number
    // steps in where it is empty.
    const QString vergiNo = t.cari.metin("vergi_no");
    const std::optional<Ondalik> satis = t.kur();
    // The account's name, tax data and address are written beside its id, so the row carries them
    // itself. The buying rate falls back to the selling rate: 34.5 without a buying rate puts
    // 34.500000 into both columns, and without a selling rate both are null.
    Alanlar a{{"tur", t.tur},
              {"tarih", Bicim::sunucuTarih(t.tarih)},
              {"vade", gunYaDaYok(t.vade)},
              {"cari_id", t.cari["id"]},
              {"cari_unvan", cariAdi(t.cari)},
              {"cari_vergi_dairesi", t.cari.metin("vergi_dairesi")},
              {"cari_vergi_no", vergiNo.isEmpty() ? t.cari.metin("tc_kimlik_no") : vergiNo},
              {"cari_adres", t.cari.metin("adres")},
              {"cari_il", t.cari.metin("il")},
              {"cari_ilce", t.cari.metin("ilce")},
              {"depo_id", metinYaDaYok(t.depoId)},
              {"senaryo", t.senaryo},
              {"doviz_kod", t.dovizli() ? QVariant(t.dovizKod) : QVariant()},
              {"doviz_alis", sayiYaDaYok(satis && t.dovizAlis ? t.dovizAlis : satis, 6)},
              {"doviz_satis", sayiYaDaYok(satis, 6)},
              {"ara_toplam", b.araToplam.m(2)},
              {"iskonto_toplam", b.iskontoToplam.m(2)},
              {"matrah", b.matrah.m(2)},
              {"kdv_toplam", b.kdvToplam.m(2)},
              {"tevkifat_toplam", b.tevkifatToplam.m(2)},
              {"genel_toplam", b.genelToplam.m(2)},
              {"odenecek", b.odenecek.m(2)},
              {"stopaj_orani", t.kesintiler.stopaj.m(2)},
              {"stopaj_tutar", b.stopajTutar.m(2)},
              {"sgk_orani", t.kesintiler.sgk.m(2)},
              {"sgk_tutar", b.sgkTutar.m(2)},
              {"doviz_genel_toplam", sayiYaDaYok(b.dovizGenelToplam, 2)},
              {"miktar_toplam", b.miktarToplam.m(4)},
              {"aciklama", t.aciklama},
              {"teslim_tarihi", gunYaDaYok(t.teslimTarihi)},
              {"gecerlilik_tarihi", gunYaDaYok(t.gecerlilikTarihi)}};
    // Typed as " abc12 ", the number is stored as "ABC12". For other documents the key is left out
    // altogether instead of being set to null.
    if (t.tedarikciNoVar()) // otherwise it is the e-document's, which only the server knows
        a.append({"ebelge_no", metinYaDaYok(t.ebelgeNo.trimmed().toUpper())});

    Alanlar ek;
    for (auto e = t.ekBilgi.begin(); e != t.ekBilgi.end(); ++e)
        ek.append({e.key(), e.value()});
    const bool dolu = std::ranges::any_of(t.ekBilgi, [](const QString &m) { return !m.trimmed().isEmpty(); });
    // A new document gets the column only if some text is filled in; a saved one whenever the
    // texts differ from the loaded ones, so clearing them is stored too. If they are unchanged the
    // key stays out and the column is not replaced. `yuklenen` is read only for a draft that isn't
    // new.
    if (t.yeni() ? dolu : t.ekBilgi != t.yuklenen->ekBilgi) // others keep more in it than texts
        a.append({"ek_bilgi", QString::fromUtf8(json::nesne(ek))});
    return a;
}

Alanlar belgeKayitlari::satir(const FaturaTaslagi &t, const FaturaSatiri &s, int sira, const QString &belgeId)
{
    const SatirHesabi h = t.hesap(s);
    // Takes a pointer to the member, so that one check serves three columns: each is null when the
    // line has no result in foreign currency.
    const auto doviz = [&](Ondalik SatirSonucu::*alan) {
        return h.doviz ? QVariant(((*h.doviz).*alan).m(2)) : QVariant();
    };
    // Stock and service ids are written only for the line type they belong to, so an id left from
    // another type doesn't reach the row. The VAT rate is a whole number and gets its decimals as
    // text: 20 becomes "20.00". The price typed in the draft goes to the currency column, the
    // calculated one to `girilen_fiyat`.
    return {{"belge_id", belgeId},
            {"sira", sira},
            {"satir_tipi", s.tip},
            {"stok_id", s.tip == "stok" ? metinYaDaYok(s.stokId) : QVariant()},
            {"hizmet_id", s.tip == "hizmet" ? metinYaDaYok(s.hizmetId) : QVariant()},
            {"kod", s.kod},
            {"ad", s.ad.trimmed()},
            {"birim", s.birim},
            {"depo_id", metinYaDaYok(s.depoId)},
            {"miktar", s.miktar.m(4)},
            {"fiyat_turu", s.kdvDahil ? "dahil" : "haric"},
            {"girilen_fiyat", h.fiyat.m(6)},
            {"net_fiyat", h.tl.netFiyat.m(6)},
            {"iskonto_orani", s.iskonto.m(4)},
            {"iskonto_tutar", h.tl.iskontoTutar.m(2)},
            {"ara_tutar", h.tl.matrah.m(2)},
            {"kdv_orani", QString::number(s.kdv) + ".00"},
            {"kdv_tutar", h.tl.kdvTutar.m(2)},
            {"toplam", h.tl.toplam.m(2)},
            {"doviz_girilen_fiyat", h.doviz ? QVariant(s.fiyat.m(6)) : QVariant()},
            {"doviz_ara_tutar", doviz(&SatirSonucu::matrah)},
            {"doviz_kdv_tutar", doviz(&SatirSonucu::kdvTutar)},
            {"doviz_toplam", doviz(&SatirSonucu::toplam)},
            {"istisna_kodu", s.istisnaKodu},
            {"tevkifat_kodu", s.tevkifatKodu},
            {"tevkifat_orani", s.tevkifatOrani.m(4)},
            {"aciklama", s.aciklama},
            {"kaynak_satir_id", metinYaDaYok(s.kaynakSatirId)}};
}

// The quantity must not be zero, because the unit price is the line's net amount divided by it.
Alanlar belgeKayitlari::stokHareketi(const FaturaTaslagi &t, const FaturaSatiri &s, const QString &satirId,
                                     const QString &belgeId, const QString &saat)
{
    const bool satis = satisYonu(t.tur);
    const SatirHesabi h = t.hesap(s);
    // The quantity keeps its sign and `yon` alone tells the direction: -1 for a sale, 1 for a
    // purchase, and only the purchase counts towards the cost. Four pieces with a net amount of
    // 90.00 give a unit price of 22.500000 and an amount of 90.00.
    return {{"stok_id", s.stokId},
            {"depo_id", s.depoId},
            {"tarih", Bicim::sunucuTarih(t.tarih) + u' ' + saat},
            {"yon", satis ? -1 : 1},
            {"islem_turu", irsaliyeTuru(t.tur) ? "irsaliye" : "fatura"},
            {"miktar", s.miktar.m(4)},
            {"birim_fiyat", h.tl.matrah.bol(s.miktar).m(6)}, // what it cost after discount, without VAT
            {"tutar", h.tl.matrah.m(2)},
            {"maliyete_ekle", int(!satis)},
            {"doviz_kod", t.dovizli() ? QVariant(t.dovizKod) : QVariant()},
            {"doviz_kuru", sayiYaDaYok(t.kur(), 6)},
            {"doviz_fiyat", t.dovizli() ? QVariant(s.fiyat.m(6)) : QVariant()},
            {"evrak_no", t.belgeNo},
            {"aciklama", faturaTurAdi(t.tur)},
            {"cari_id", t.cari["id"]},
            {"kaynak_tur", "belge"},
            {"kaynak_id", belgeId},
            {"kaynak_satir_id", satirId}};
}

// The payable amount in foreign currency is handed in, because baslik() stores only the currency
// total in the row.
Alanlar belgeKayitlari::cariHareketi(const Satir &belge, const std::optional<Ondalik> &dovizOdenecek)
{
    const QString tur = belge.metin("tur");
    const bool satis = satisYonu(tur);
    const QString tutar = ond(belge["odenecek"]).m(2);
    // A missing amount becomes "0.00", so both currency columns hold a number for documents in TL
    // as well.
    const QString doviz = dovizOdenecek.value_or(Ondalik()).m(2);
    // A sale with 120.00 to pay puts that into `borc` and "0.00" into `alacak`; a purchase does
    // the reverse. Without a due date the document's own date is taken, so the entry is due at
    // once.
    return {{"cari_id", belge["cari_id"]},
            {"tarih", belge["tarih"]},
            {"vade", belge.metin("vade").isEmpty() ? belge["tarih"] : belge["vade"]},
            {"islem_turu", irsaliyeTuru(tur) ? "irsaliye" : "fatura"},
            {"evrak_no", belge["belge_no"]},
            {"aciklama", faturaTurAdi(tur)},
            {"borc", satis ? tutar : sifir},
            {"alacak", satis ? sifir : tutar},
            {"doviz_kod", belge["doviz_kod"]},
            {"doviz_kuru", belge["doviz_satis"]},
            {"doviz_borc", satis ? doviz : sifir},
            {"doviz_alacak", satis ? sifir : doviz},
            {"kaynak_tur", "belge"},
            {"kaynak_id", belge["id"]}};
}
