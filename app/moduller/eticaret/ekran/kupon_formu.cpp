/*
 * Lets the user fill in a coupon and sends it to the server as one object. The constructor fills
 * the fields from the given JSON, or with defaults when that is empty, and turGoster keeps the
 * label of the value in step with the kind of discount. dogrula insists on a code before the
 * general checks of the form, and kaydet gathers the fields and passes them to kayit. The usage
 * limit is read by yazilanSinir both while checking and while saving, so the two cannot disagree.
 */
#include "kupon_formu.h"

#include "cekirdek/json.h"
#include "eticaret_rengi.h"
#include "ortak/yazilan.h"

// The value of "tur" as it is stored and sent; turGoster compares with it too.
static const QString yuzde = "yuzde";

// How often it can be used; none where nothing is written. People write a thousand as 1.000 too.
static std::optional<qint64> yazilanSinir(const QString &metin)
{
    // A comma means decimals, so such a text is refused before it is parsed: "12,5" gives nothing.
    const auto sayi = metin.contains(',') ? std::nullopt : yazilanTutar(metin.trimmed(), true);
    // Negative numbers are dropped, and so are fractions: 2.5 cut to 2 no longer equals itself.
    return sayi && !sayi->negatif() && *sayi == sayi->kes() ? std::optional(sayi->tamSayi()) : std::nullopt;
}

// An empty date becomes JSON null, so the key is still sent and a date that was cleared is cleared
// on the server as well.
static QJsonValue gun(const TarihAlani *alan)
{
    return alan->deger().isValid() ? QJsonValue(Bicim::sunucuTarih(alan->deger())) : QJsonValue();
}

// An empty kupon means a new one: the id is then empty, the kind starts as a percentage and the
// check boxes take their own defaults.
KuponFormu::KuponFormu(Kap &kap, const QJsonObject &kupon, const QList<QJsonObject> &bilinenler)
    : FormPenceresi({.baslik = kupon.isEmpty() ? "Yeni kupon" : "Kuponu düzenle",
                     .ikon = "eticaret",
                     .renk = eticaretRengi,
                     .genislik = 640})
    , kayit(kap, {.yol = "eticaret/kupon", .liste = "kuponlar", .ayiran = {"kod"}}, alanMetni(kupon, "id"), bilinenler)
    , kod(new MetinAlani(
          "Kupon kodu",
          {.deger = alanMetni(kupon, "kod"), .zorunlu = true, .yerTutucu = "Ör. HOSGELDIN10", .uzunluk = 30}))
    , aciklama(new MetinAlani(
          "Açıklama (size özel)",
          {.deger = alanMetni(kupon, "aciklama"), .yerTutucu = "Ör. Instagram kampanyası", .uzunluk = 200}))
    , tur(new SecimAlani<>("İndirim türü", {{yuzde, "Yüzde (%)"}, {"tutar", "Tutar (TL)"}},
                           {.deger = kupon.isEmpty() ? yuzde : alanMetni(kupon, "tur")}))
{
    const auto tutar = [&](const QString &etiket, const char *alan) {
        return new TutarAlani(etiket, {.deger = Bicim::ondalikCoz(kupon[QLatin1String(alan)].toVariant())});
    };
    // The first ten characters are the date, so "2025-03-01T00:00:00" is read as 2025-03-01. A
    // missing value gives an invalid date and thus an empty field.
    const auto tarih = [&](const QString &etiket, const char *alan) {
        return new TarihAlani(etiket, {.deger = QDate::fromString(alanMetni(kupon, alan).left(10), Qt::ISODate)});
    };
    // yenide counts for a new coupon only; an existing one shows what is stored.
    const auto onay = [&](const QString &etiket, const char *alan, bool yenide) {
        return new OnayKutusu(etiket, kupon.isEmpty() ? yenide : json::bayrak(kupon[QLatin1String(alan)]));
    };
    deger = tutar("İndirim oranı (%)", "deger");
    enAz = tutar("En az sepet tutarı (TL)", "min_tutar");
    sinir = new MetinAlani("Toplam kullanım sınırı",
                           {.deger = alanMetni(kupon, "sinir"),
                            .ipucu = "Boşsa sınırsız",
                            .uzunluk = 7,
                            .dogrula = [](const QString &metin) -> QString {
                                // An empty message means that the text is accepted. Blank passes
                                // as unlimited; anything else must be readable by yazilanSinir.
                                return metin.trimmed().isEmpty() || yazilanSinir(metin) ? "" : "Bir tam sayı yazın.";
                            }});
    // This only suggests a keyboard on touch devices and does not stop other characters, so the
    // check above is still needed.
    sinir->girdi()->setInputMethodHints(Qt::ImhDigitsOnly);
    baslangic = tarih("Başlangıç", "baslangic");
    bitis = tarih("Bitiş", "bitis");
    kisiBasi = onay("Her müşteri (e-posta) yalnız bir kez kullanabilsin", "kisi_basi", true);
    ucretsizKargo = onay("Kargo bedava olsun", "ucretsiz_kargo", false);
    aktif = onay("Aktif", "aktif", true);
    auto *aciklamasi =
        new Yazi("İndirim ürünlere uygulanır (kargoya değil). Siparişte Alınan Sipariş satırlarına iskonto "
                 "olarak yazılır; iptal edilen siparişin kupon hakkı geri döner.",
                 yaziTipi(12.5), R::ikincil);
    govdeVer(sutun({new AlanIzgarasi(2, {kod, aciklama, tur, deger, enAz, sinir, baslangic, bitis}),
                    sutun({kisiBasi, ucretsizKargo, aktif}, 8), aciklamasi->sarili()},
                   14));
    connect(tur, &AlanCercevesi::degisti, this, &KuponFormu::turGoster);
    // deger was made with the label for a percentage, so a coupon with an amount needs this call
    // before the first change of tur.
    turGoster();
}

void KuponFormu::turGoster() { deger->etiketVer(tur->deger() == yuzde ? "İndirim oranı (%)" : "İndirim tutarı (TL)"); }

bool KuponFormu::dogrula()
{
    // A code of spaces only counts as empty, since kaydet trims it. The checks of the base class
    // run only once there is a code.
    if (!kod->deger().trimmed().isEmpty())
        return FormPenceresi::dogrula();
    bildir(this, "Kupon kodunu yazın.", RozetTuru::uyari);
    kod->setFocus();
    return false;
}

Gorev<KuponFormu::Sonuc> KuponFormu::kaydet()
{
    const auto sinirSayisi = yazilanSinir(sinir->deger());
    // Amounts travel as decimal text, and an empty one as zero. An empty limit is sent as null,
    // which is different from zero: it stands for unlimited.
    const QJsonObject veri{{"kod", kod->deger().trimmed()},
                           {"aciklama", aciklama->deger().trimmed()},
                           {"tur", tur->deger()},
                           {"deger", deger->deger().value_or(Ondalik()).metin()},
                           {"min_tutar", enAz->deger().value_or(Ondalik()).metin()},
                           {"baslangic", gun(baslangic)},
                           {"bitis", gun(bitis)},
                           {"sinir", sinirSayisi ? QJsonValue(*sinirSayisi) : QJsonValue()},
                           {"kisi_basi", kisiBasi->deger()},
                           {"ucretsiz_kargo", ucretsizKargo->deger()},
                           {"aktif", aktif->deger()}};
    // veri is captured by value because kaydet returns before the request is over, and its local
    // variables end with it.
    return yaz(this, [=, this] { return kayit.gonder(veri); });
}
