#include "belge_kayitlari.h"

#include "cekirdek/json.h"
#include "fatura_turleri.h"
#include "moduller/cari/cari_servisi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static const QString sifir = u"0.00"_s;

static QVariant metinYaDaYok(const QString &metin) { return metin.isEmpty() ? QVariant() : QVariant(metin); }
static QVariant gunYaDaYok(QDate gun) { return gun.isValid() ? QVariant(Bicim::sunucuTarih(gun)) : QVariant(); }
static QVariant sayiYaDaYok(const std::optional<Ondalik> &sayi, int basamak)
{
    return sayi ? QVariant(sayi->m(basamak)) : QVariant();
}

Alanlar belgeKayitlari::baslik(const FaturaTaslagi &t, const BelgeToplami &b)
{
    const QString vergiNo = t.cari.metin("vergi_no");
    const std::optional<Ondalik> satis = t.kur();
    Alanlar a{{u"tur"_s, t.tur},
              {u"tarih"_s, Bicim::sunucuTarih(t.tarih)},
              {u"vade"_s, gunYaDaYok(t.vade)},
              {u"cari_id"_s, t.cari["id"]},
              {u"cari_unvan"_s, cariAdi(t.cari)},
              {u"cari_vergi_dairesi"_s, t.cari.metin("vergi_dairesi")},
              {u"cari_vergi_no"_s, vergiNo.isEmpty() ? t.cari.metin("tc_kimlik_no") : vergiNo},
              {u"cari_adres"_s, t.cari.metin("adres")},
              {u"cari_il"_s, t.cari.metin("il")},
              {u"cari_ilce"_s, t.cari.metin("ilce")},
              {u"depo_id"_s, metinYaDaYok(t.depoId)},
              {u"senaryo"_s, t.senaryo},
              {u"doviz_kod"_s, t.dovizli() ? QVariant(t.dovizKod) : QVariant()},
              {u"doviz_alis"_s, sayiYaDaYok(satis && t.dovizAlis ? t.dovizAlis : satis, 6)},
              {u"doviz_satis"_s, sayiYaDaYok(satis, 6)},
              {u"ara_toplam"_s, b.araToplam.m(2)},
              {u"iskonto_toplam"_s, b.iskontoToplam.m(2)},
              {u"matrah"_s, b.matrah.m(2)},
              {u"kdv_toplam"_s, b.kdvToplam.m(2)},
              {u"tevkifat_toplam"_s, b.tevkifatToplam.m(2)},
              {u"genel_toplam"_s, b.genelToplam.m(2)},
              {u"odenecek"_s, b.odenecek.m(2)},
              {u"stopaj_orani"_s, t.kesintiler.stopaj.m(2)},
              {u"stopaj_tutar"_s, b.stopajTutar.m(2)},
              {u"sgk_orani"_s, t.kesintiler.sgk.m(2)},
              {u"sgk_tutar"_s, b.sgkTutar.m(2)},
              {u"doviz_genel_toplam"_s, sayiYaDaYok(b.dovizGenelToplam, 2)},
              {u"miktar_toplam"_s, b.miktarToplam.m(4)},
              {u"aciklama"_s, t.aciklama},
              {u"teslim_tarihi"_s, gunYaDaYok(t.teslimTarihi)},
              {u"gecerlilik_tarihi"_s, gunYaDaYok(t.gecerlilikTarihi)}};
    if (t.tedarikciNoVar()) // otherwise it is the e-document's, which only the server knows
        a.append({u"ebelge_no"_s, metinYaDaYok(t.ebelgeNo.trimmed().toUpper())});

    Alanlar ek;
    for (auto e = t.ekBilgi.begin(); e != t.ekBilgi.end(); ++e)
        ek.append({e.key(), e.value()});
    const bool dolu = std::ranges::any_of(t.ekBilgi, [](const QString &m) { return !m.trimmed().isEmpty(); });
    if (t.yeni() ? dolu : t.ekBilgi != t.yuklenen->ekBilgi) // others keep more in it than texts
        a.append({u"ek_bilgi"_s, QString::fromUtf8(json::nesne(ek))});
    return a;
}

Alanlar belgeKayitlari::satir(const FaturaTaslagi &t, const FaturaSatiri &s, int sira, const QString &belgeId)
{
    const SatirHesabi h = t.hesap(s);
    const auto doviz = [&](Ondalik SatirSonucu::*alan) {
        return h.doviz ? QVariant(((*h.doviz).*alan).m(2)) : QVariant();
    };
    return {{u"belge_id"_s, belgeId},
            {u"sira"_s, sira},
            {u"satir_tipi"_s, s.tip},
            {u"stok_id"_s, s.tip == "stok"_L1 ? metinYaDaYok(s.stokId) : QVariant()},
            {u"hizmet_id"_s, s.tip == "hizmet"_L1 ? metinYaDaYok(s.hizmetId) : QVariant()},
            {u"kod"_s, s.kod},
            {u"ad"_s, s.ad.trimmed()},
            {u"birim"_s, s.birim},
            {u"depo_id"_s, metinYaDaYok(s.depoId)},
            {u"miktar"_s, s.miktar.m(4)},
            {u"fiyat_turu"_s, s.kdvDahil ? u"dahil"_s : u"haric"_s},
            {u"girilen_fiyat"_s, h.fiyat.m(6)},
            {u"net_fiyat"_s, h.tl.netFiyat.m(6)},
            {u"iskonto_orani"_s, s.iskonto.m(4)},
            {u"iskonto_tutar"_s, h.tl.iskontoTutar.m(2)},
            {u"ara_tutar"_s, h.tl.matrah.m(2)},
            {u"kdv_orani"_s, QString::number(s.kdv) + ".00"_L1},
            {u"kdv_tutar"_s, h.tl.kdvTutar.m(2)},
            {u"toplam"_s, h.tl.toplam.m(2)},
            {u"doviz_girilen_fiyat"_s, h.doviz ? QVariant(s.fiyat.m(6)) : QVariant()},
            {u"doviz_ara_tutar"_s, doviz(&SatirSonucu::matrah)},
            {u"doviz_kdv_tutar"_s, doviz(&SatirSonucu::kdvTutar)},
            {u"doviz_toplam"_s, doviz(&SatirSonucu::toplam)},
            {u"istisna_kodu"_s, s.istisnaKodu},
            {u"tevkifat_kodu"_s, s.tevkifatKodu},
            {u"tevkifat_orani"_s, s.tevkifatOrani.m(4)},
            {u"aciklama"_s, s.aciklama},
            {u"kaynak_satir_id"_s, metinYaDaYok(s.kaynakSatirId)}};
}

Alanlar belgeKayitlari::stokHareketi(const FaturaTaslagi &t, const FaturaSatiri &s, const QString &satirId,
                                     const QString &belgeId, const QString &saat)
{
    const bool satis = satisYonu(t.tur);
    const SatirHesabi h = t.hesap(s);
    return {{u"stok_id"_s, s.stokId},
            {u"depo_id"_s, s.depoId},
            {u"tarih"_s, Bicim::sunucuTarih(t.tarih) + u' ' + saat},
            {u"yon"_s, satis ? -1 : 1},
            {u"islem_turu"_s, irsaliyeTuru(t.tur) ? u"irsaliye"_s : u"fatura"_s},
            {u"miktar"_s, s.miktar.m(4)},
            {u"birim_fiyat"_s, h.tl.matrah.bol(s.miktar).m(6)}, // what it cost after discount, without VAT
            {u"tutar"_s, h.tl.matrah.m(2)},
            {u"maliyete_ekle"_s, int(!satis)},
            {u"doviz_kod"_s, t.dovizli() ? QVariant(t.dovizKod) : QVariant()},
            {u"doviz_kuru"_s, sayiYaDaYok(t.kur(), 6)},
            {u"doviz_fiyat"_s, t.dovizli() ? QVariant(s.fiyat.m(6)) : QVariant()},
            {u"evrak_no"_s, t.belgeNo},
            {u"aciklama"_s, faturaTurAdi(t.tur)},
            {u"cari_id"_s, t.cari["id"]},
            {u"kaynak_tur"_s, u"belge"_s},
            {u"kaynak_id"_s, belgeId},
            {u"kaynak_satir_id"_s, satirId}};
}

Alanlar belgeKayitlari::cariHareketi(const Satir &belge, const std::optional<Ondalik> &dovizOdenecek)
{
    const QString tur = belge.metin("tur");
    const bool satis = satisYonu(tur);
    const QString tutar = ond(belge["odenecek"]).m(2);
    const QString doviz = dovizOdenecek.value_or(Ondalik()).m(2);
    return {{u"cari_id"_s, belge["cari_id"]},
            {u"tarih"_s, belge["tarih"]},
            {u"vade"_s, belge.metin("vade").isEmpty() ? belge["tarih"] : belge["vade"]},
            {u"islem_turu"_s, irsaliyeTuru(tur) ? u"irsaliye"_s : u"fatura"_s},
            {u"evrak_no"_s, belge["belge_no"]},
            {u"aciklama"_s, faturaTurAdi(tur)},
            {u"borc"_s, satis ? tutar : sifir},
            {u"alacak"_s, satis ? sifir : tutar},
            {u"doviz_kod"_s, belge["doviz_kod"]},
            {u"doviz_kuru"_s, belge["doviz_satis"]},
            {u"doviz_borc"_s, satis ? doviz : sifir},
            {u"doviz_alacak"_s, satis ? sifir : doviz},
            {u"kaynak_tur"_s, u"belge"_s},
            {u"kaynak_id"_s, belge["id"]}};
}
