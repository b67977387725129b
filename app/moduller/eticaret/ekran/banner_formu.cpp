/*
 * Edits one home page picture: resimSec() has it picked and prepared, dogrula() holds back a save
 * that comes too early or lacks a picture, and kaydet() sends the fields. The record behind it
 * compares by the texts and the link, and also by the look of the pictures, through a list shared
 * with this form. That list must hold a picture before it is sent, or the comparison has nothing
 * to go by.
 */
#include "banner_formu.h"

#include "cekirdek/json.h"
#include "icerik_listesi.h"
#include "ortak/gorsel.h"
#include "vitrin_gorselleri.h"

// Whether the second may be a small copy of the first, which the server makes as it likes.
static bool benzer(const QString &resim, const QString &kucugu)
{
    // Scaled down to 8×8 pixels, a picture and its small copy come out nearly alike, whatever
    // their sizes and compression.
    constexpr int kenar = 8;
    const auto ozet = [](const QString &base64) {
        return Gorsel::oku(QByteArray::fromBase64(base64.toLatin1()))
            .scaled(kenar, kenar, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
            .convertToFormat(QImage::Format_RGB32);
    };
    const QImage a = ozet(resim);
    const QImage b = ozet(kucugu);
    if (a.isNull() || b.isNull())
        return true; // nobody can tell
    int fark = 0;
    for (int y = 0; y < kenar; ++y) {
        for (int x = 0; x < kenar; ++x) {
            const QColor ilk = a.pixelColor(x, y);
            const QColor ikinci = b.pixelColor(x, y);
            fark += std::abs(ilk.red() - ikinci.red()) + std::abs(ilk.green() - ikinci.green()) +
                    std::abs(ilk.blue() - ikinci.blue());
        }
    }
    // The limit is 3 × 8 × 8 × 40 = 7680, a mean difference of 40 of 255 in each colour channel.
    // Being off by 30 everywhere gives 5760 and counts as alike; being off by 40 gives 7680 and
    // does not.
    return fark < 3 * kenar * kenar * 40;
}

// The class declares gonderilenler before kayit, and that order matters: members are built in it,
// and kayit's lambda copies the shared pointer. Both then see the same list, including pictures
// added later.
BannerFormu::BannerFormu(Kap &kap, const QString &tur, const QJsonObject &gorsel, const QList<QJsonObject> &bilinenler,
                         const QList<QJsonObject> &sayfalar)
    : FormPenceresi(
          {.baslik = QString(tur == "slider" ? "Slider " : "Banner ") + (gorsel.isEmpty() ? "ekle" : "düzenle"),
           .ikon = "eticaret",
           .renk = eticaretRengi,
           .genislik = 720})
    , tur(tur)
    , yeni(gorsel.isEmpty())
    , kayit(kap,
            {.yol = "eticaret/banner",
             .liste = tur,
             .ayiran = {"ust_baslik", "baslik", "alt_yazi", "buton", "link"},
             .budur =
                 [resimler = gonderilenler](const QJsonObject &bulunan) { // most of them have no texts
                     const QString onizleme = alanMetni(bulunan, "onizleme");
                     // Any picture sent from this window counts, so one from an earlier attempt is
                     // recognised too. While nothing has been sent, this is false.
                     return std::ranges::any_of(*resimler, [&](const QString &r) { return benzer(r, onizleme); });
                 }},
            alanMetni(gorsel, "id"), bilinenler)
{
    const bool slider = tur == "slider";
    resim = new VitrinGorselAlani({.etiket = slider ? "Slider görseli" : "Banner görseli",
                                   .aciklama = slider ? "Önerilen 1920×800 px. Otomatik küçültülür."
                                                      : "Önerilen 900×506 px. Otomatik küçültülür.",
                                   .boy = slider ? QSize(240, 100) : QSize(240, 135)});
    // Only displays the stored preview. yeniResim stays empty, so the picture neither counts as a
    // change nor is sent back.
    resim->ver(alanMetni(gorsel, "onizleme"));
    connect(resim, &VitrinGorselAlani::secilsin, this, [this] { (void)resimSec(); });
    auto *aciklama = new Yazi("Görselin üstündeki yazılar (isteğe bağlı — görselinizde yazı varsa boş bırakın)",
                              yaziTipi(12.5), R::ikincil);
    const auto metin = [&](const char *alan, const QString &etiket, int uzunluk, const QString &yerTutucu = {}) {
        return new MetinAlani(etiket, {.deger = alanMetni(gorsel, alan), .yerTutucu = yerTutucu, .uzunluk = uzunluk});
    };
    ustBaslik = metin("ust_baslik", "Üst küçük yazı", 60, slider ? "Ör. YENİ SEZON" : "Ör. Kampanya");
    baslik = metin("baslik", "Başlık", 120, "Ör. Kış İndirimi Başladı");
    altYazi = metin("alt_yazi", "Açıklama", 250);
    dugme = metin("buton", "Düğme yazısı", 40, "İncele");
    link = new LinkSecici(kap, alanMetni(gorsel, "link"), sayfalar);
    aktif = new OnayKutusu("Mağazada göster", yeni || json::bayrak(gorsel["aktif"]));
    govdeVer(
        sutun({resim, cizgi(R::inceAyirac), aciklama->sarili(),
               new AlanIzgarasi(2, {ustBaslik, baslik, genisAlan(altYazi), dugme}), cizgi(R::inceAyirac), link, aktif},
              14));
}

Gorev<> BannerFormu::resimSec()
{
    // Sets the flag and tells whether it was set already, so a second click during the preparation
    // ends here.
    if (std::exchange(hazirlaniyor, true))
        co_return;
    resim->mesgulVer(true);
    try {
        // Without a result, the earlier picture and yeniResim stay as they are.
        if (const auto secilen =
                co_await vitrinGorselSec(this, tur == "slider" ? QSize(1920, 1080) : QSize(1200, 800))) {
            yeniResim = *secilen;
            resim->ver(yeniResim);
        }
    } catch (const std::exception &) {
        hataGoster(this);
    }
    // Reached after a failure as well, since the catch above ends it. If the flag stayed set,
    // dogrula() would refuse every further save.
    hazirlaniyor = false;
    resim->mesgulVer(false);
}

bool BannerFormu::dogrula()
{
    // yeniResim is not filled yet at this point, so saving now would send the record without the
    // picture being prepared.
    if (hazirlaniyor)
        bildir(this, "Görsel hazırlanıyor; birazdan yeniden kaydedin.", RozetTuru::uyari);
    else if (yeni && yeniResim.isEmpty())
        bildir(this, "Görsel seçin.", RozetTuru::uyari);
    else
        return FormPenceresi::dogrula();
    return false;
}

Gorev<BannerFormu::Sonuc> BannerFormu::kaydet()
{
    QJsonObject veri{{"tur", tur},
                     {"ust_baslik", ustBaslik->deger().trimmed()},
                     {"baslik", baslik->deger().trimmed()},
                     {"alt_yazi", altYazi->deger().trimmed()},
                     {"buton", dugme->deger().trimmed()},
                     {"link", link->deger()},
                     {"aktif", aktif->deger()}};
    // Without a new picture the request has no "veri" at all.
    if (!yeniResim.isEmpty()) {
        veri["veri"] = yeniResim;
        // Noted before the sending, so that the picture is known even if no answer comes. Saving
        // again with the same one does not list it twice.
        if (!gonderilenler->contains(yeniResim))
            *gonderilenler << yeniResim;
    }
    return yaz(this, [=, this] { return kayit.gonder(veri); });
}
