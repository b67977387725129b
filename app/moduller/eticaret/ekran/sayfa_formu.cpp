/*
 * Edits one fixed page and saves it through kayit, for a new page as well as an existing one. The
 * title is checked first, then all four fields are sent together, so the caller should pass in the
 * page's present state.
 */
#include "sayfa_formu.h"

#include "cekirdek/json.h"
#include "icerik_listesi.h"
#include "uzun_metin_alani.h"

// For a new page both boxes start ticked, because sayfa.isEmpty() decides before the flags are
// read; an existing page shows its own flags.
SayfaFormu::SayfaFormu(Kap &kap, const QJsonObject &sayfa, const QList<QJsonObject> &bilinenler)
    : FormPenceresi({.baslik = sayfa.isEmpty() ? "Yeni sayfa" : "Sayfayı düzenle",
                     .ikon = "eticaret",
                     .renk = eticaretRengi,
                     .genislik = 820})
    , kayit(kap, {.yol = "eticaret/sayfa", .liste = "sayfalar", .ayiran = {"baslik"}}, alanMetni(sayfa, "id"),
            bilinenler)
    , baslik(new MetinAlani("Sayfa başlığı", {.deger = alanMetni(sayfa, "baslik"),
                                              .zorunlu = true,
                                              .yerTutucu = "Ör. Gizlilik Politikası",
                                              .uzunluk = 120}))
    , icerik(new UzunMetinAlani("İçerik", alanMetni(sayfa, "icerik"), 16))
    , altMenude(new OnayKutusu("Alt menüde (footer) göster", sayfa.isEmpty() || json::bayrak(sayfa["footer"])))
    , yayinda(new OnayKutusu("Mağazada yayında", sayfa.isEmpty() || json::bayrak(sayfa["aktif"])))
{
    govdeVer(sutun({baslik, icerik, new Akis({altMenude, yayinda}, 24, 8)}, 14));
}

bool SayfaFormu::dogrula()
{
    // A title of nothing but spaces counts as missing and is reported before the checks of the
    // base class.
    if (!baslik->deger().trimmed().isEmpty())
        return FormPenceresi::dogrula();
    bildir(this, "Sayfa başlığını yazın.", RozetTuru::uyari);
    baslik->setFocus();
    return false;
}

Gorev<SayfaFormu::Sonuc> SayfaFormu::kaydet()
{
    // Only the title is trimmed; the content goes out exactly as the field holds it.
    const QJsonObject veri{{"baslik", baslik->deger().trimmed()},
                           {"icerik", icerik->deger()},
                           {"footer", altMenude->deger()},
                           {"aktif", yayinda->deger()}};
    return yaz(this, [=, this] { return kayit.gonder(veri); });
}
