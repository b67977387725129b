#include "fatura_denetimi.h"

#include "cekirdek/hatalar.h"
#include "fatura_turleri.h"

using namespace Qt::StringLiterals;

static void kural(bool tutuluyor, const QString &mesaj)
{
    if (!tutuluyor)
        throw KuralHatasi(mesaj);
}

static void satirDenetle(const FaturaSatiri &s, int no)
{
    const QString bas = QString::number(no);
    kural(s.miktar.pozitif() && s.miktar == s.miktar.y(4),
          bas + u". satır: miktar sıfırdan büyük olmalı ve en çok 4 ondalık içermelidir."_s);
    kural(!s.fiyat.negatif(), bas + u". satır: birim fiyat negatif olamaz."_s);
    kural(!s.ad.trimmed().isEmpty(), bas + u". satır: ürün/hizmet adı boş olamaz."_s);
    kural(!s.iskonto.negatif() && s.iskonto <= 100, bas + u". satır: iskonto oranı 0–100 arasında olmalıdır."_s);
}

static void odemeDenetle(const FaturaOdemesi &o)
{
    const auto secili = [&](const char *tur, const QString &secim) {
        return o.islemTuru != QLatin1String(tur) || !secim.isEmpty();
    };
    kural(o.tutar.pozitif(), u"Ödeme tutarı sıfırdan büyük olmalıdır."_s);
    kural(secili("nakit", o.kasaId), u"Nakit ödemede kasa seçilmelidir."_s);
    kural(secili("dekont", o.bankaHesapId), u"Dekont ödemesinde banka hesabı seçilmelidir."_s);
    kural(secili("kredi_karti", o.krediKartiId), u"Kredi kartı ödemesinde kart seçilmelidir."_s);
    kural(secili("pos", o.posId), u"Kartlı tahsilatta POS seçilmelidir."_s);
}

void faturaDenetle(const FaturaTaslagi &t)
{
    const bool cariDegisti = t.yeni() || t.cari.metin("id") != t.yuklenen->cari.metin("id");
    kural(!t.cari.metin("id").isEmpty(), u"Faturada cari seçilmelidir."_s);
    kural(!cariDegisti || t.cari.bayrak("aktif"), u"Pasif cariye belge kesilemez. Önce cariyi aktife alın."_s);
    kural(!t.satirlar.isEmpty(), u"Faturada en az bir satır olmalıdır."_s);
    kural(t.satirlar.size() <= 100, u"Faturada en çok 100 satır olabilir."_s);
    kural(t.tur != "masraf_faturasi"_L1 ||
              std::ranges::none_of(t.satirlar, [](const FaturaSatiri &s) { return s.tip == "stok"_L1; }),
          u"Masraf faturasında stok satırı kullanılamaz."_s);
    kural(!t.dovizli() || (t.dovizSatis && t.dovizSatis->pozitif()), u"Dövizli faturada döviz kuru girilmelidir."_s);
    kural(t.senaryo == "SATIS"_L1 || t.tur == "satis_faturasi"_L1,
          u"Fatura tipi sadece satış faturasında seçilebilir."_s);
    kural(t.aciklama.size() <= 100, u"Açıklama en çok 100 karakter olabilir."_s);
    for (int i = 0; i < t.satirlar.size(); ++i)
        satirDenetle(t.satirlar[i], i + 1);

    kural(!t.kesintiler.stopaj.negatif() && !t.kesintiler.sgk.negatif(), u"Kesinti oranları negatif olamaz."_s);

    const Ondalik odenecek = t.toplam().odenecek;
    kural(hareketsizTur(t.tur) || odenecek.pozitif(),
          faturaTurAdi(t.tur) + u" tutarı sıfırdan büyük olmalıdır (satır fiyatlarını kontrol edin)."_s);
    Ondalik odenen;
    for (const FaturaOdemesi &o : t.odemeler)
        odenen += o.tutar;
    kural(odenen <= odenecek || t.odemeler.isEmpty(), u"Ödeme toplamı fatura genel toplamını aşamaz."_s);
    kural(t.odemeler.size() <= 20, u"En çok 20 ödeme satırı girilebilir."_s);
    for (const FaturaOdemesi &o : t.odemeler)
        odemeDenetle(o);

    if (!t.odemeler.isEmpty()) {
        const QStringList turler =
            satisTuru(t.tur) ? QStringList{u"nakit"_s, u"pos"_s, u"dekont"_s}
                             : QStringList{u"nakit"_s, u"dekont"_s, u"kredi_karti"_s, u"evrak"_s, u"tahakkuk"_s};
        kural(satisTuru(t.tur) || t.tedarikciNoVar(), u"Ödeme satırı bu belge türünde kullanılamaz."_s);
        kural(!t.dovizli(), u"Dövizli belgede peşin ödeme girilemez."_s);
        kural(std::ranges::all_of(t.odemeler, [&](const FaturaOdemesi &o) { return turler.contains(o.islemTuru); }),
              u"Geçersiz ödeme türü."_s);
    }
    kural(!t.gecerlilikTarihi.isValid() || t.gecerlilikTarihi >= t.tarih,
          u"Geçerlilik tarihi teklif tarihinden önce olamaz."_s);
}
