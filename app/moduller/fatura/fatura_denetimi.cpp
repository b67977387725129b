/*
 * Checks a draft against rules that need no database, from the header over the lines to the totals
 * and payments. The first broken rule ends the check, so the user sees one message at a time. The
 * rate of a foreign currency and the lines are tested before the totals that are computed from
 * them.
 */
#include "fatura_denetimi.h"

#include "cekirdek/hatalar.h"
#include "fatura_turleri.h"

static void satirDenetle(const FaturaSatiri &s, int no)
{
    const QString bas = QString::number(no);
    // Rounding to four decimals must change nothing: 1.2345 passes, 1.23456 does not.
    kural(s.miktar.pozitif() && s.miktar == s.miktar.y(4),
          bas + ". satır: miktar sıfırdan büyük olmalı ve en çok 4 ondalık içermelidir.");
    kural(!s.fiyat.negatif(), bas + ". satır: birim fiyat negatif olamaz.");
    kural(!s.ad.trimmed().isEmpty(), bas + ". satır: ürün/hizmet adı boş olamaz.");
    kural(!s.iskonto.negatif() && s.iskonto <= 100, bas + ". satır: iskonto oranı 0–100 arasında olmalıdır.");
}

// A kind of payment without a table of its own can serve for a purchase but not for a sale.
bool belgedeOlur(const OdemeTuru &odeme, bool satis)
{
    return odeme.olur(satis) && !(satis && odeme.tablo.isEmpty()); // a customer pays with money
}

static void odemeDenetle(const FaturaOdemesi &o)
{
    const OdemeTuru &tur = odemeTuru(o.yer.tur);
    kural(o.tutar.pozitif(), "Ödeme tutarı sıfırdan büyük olmalıdır.");
    kural(tur.tablo.isEmpty() || !o.yer.id.isEmpty(), tur.yersizOdeme);
}

void faturaDenetle(const FaturaTaslagi &t)
{
    // `yuklenen` is read only for a draft that was loaded before. A document keeps an account that
    // has become passive since; only choosing such an account is refused.
    const bool cariDegisti = t.yeni() || t.cari.metin("id") != t.yuklenen->cari.metin("id");
    kural(!t.cari.metin("id").isEmpty(), "Faturada cari seçilmelidir.");
    kural(!cariDegisti || t.cari.bayrak("aktif"), "Pasif cariye belge kesilemez. Önce cariyi aktife alın.");
    kural(!t.satirlar.isEmpty(), "Faturada en az bir satır olmalıdır.");
    kural(t.satirlar.size() <= enCokBelgeSatiri, "Faturada en çok 100 satır olabilir.");
    kural(!masrafTuru(t.tur) || std::ranges::none_of(t.satirlar, [](const FaturaSatiri &s) { return s.tip == "stok"; }),
          "Masraf faturasında stok satırı kullanılamaz.");
    kural(!t.dovizli() || (t.dovizSatis && t.dovizSatis->pozitif()), "Dövizli faturada döviz kuru girilmelidir.");
    kural(t.senaryo == "SATIS" || senaryoluTur(t.tur), "Fatura tipi sadece satış faturasında seçilebilir.");
    kural(t.aciklama.size() <= 100, "Açıklama en çok 100 karakter olabilir.");
    for (int i = 0; i < t.satirlar.size(); ++i)
        satirDenetle(t.satirlar[i], i + 1);

    kural(!t.kesintiler.stopaj.negatif() && !t.kesintiler.sgk.negatif(), "Kesinti oranları negatif olamaz.");

    // This is the amount after all deductions, so rates that eat up the whole total are refused
    // too.
    const Ondalik odenecek = t.toplam().odenecek;
    kural(hareketsizTur(t.tur) || odenecek.pozitif(),
          faturaTurAdi(t.tur) + " tutarı sıfırdan büyük olmalıdır (satır fiyatlarını kontrol edin).");
    // A kind without movements may come to less than zero, and the second condition lets it pass
    // as long as nothing is paid.
    kural(t.odenen() <= odenecek || t.odemeler.isEmpty(), "Ödeme toplamı fatura genel toplamını aşamaz.");
    kural(t.odemeler.size() <= 20, "En çok 20 ödeme satırı girilebilir.");
    for (const FaturaOdemesi &o : t.odemeler)
        odemeDenetle(o);

    if (!t.odemeler.isEmpty()) {
        const bool satis = satisTuru(t.tur);
        kural(satis || t.tedarikciNoVar(), "Ödeme satırı bu belge türünde kullanılamaz.");
        kural(!t.dovizli(), "Dövizli belgede peşin ödeme girilemez.");
        kural(std::ranges::all_of(t.odemeler,
                                  [&](const FaturaOdemesi &o) { return belgedeOlur(odemeTuru(o.yer.tur), satis); }),
              "Geçersiz ödeme türü.");
    }
    // No date at all is valid, and so is the day of the document itself.
    kural(!t.gecerlilikTarihi.isValid() || t.gecerlilikTarihi >= t.tarih,
          "Geçerlilik tarihi teklif tarihinden önce olamaz.");
}
