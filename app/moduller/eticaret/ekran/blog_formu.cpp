/*
 * Edits a blog post with its cover picture, for a new post as well as an existing one. dogrula()
 * asks the picture first, then the title, then the base form; kaydet() gathers the fields, lets
 * the picture add its own part and hands the request to the record.
 */
#include "blog_formu.h"

#include "cekirdek/json.h"
#include "eticaret_rengi.h"
#include "form_gorseli.h"
#include "uzun_metin_alani.h"

static QDate yayinGunu(const QJsonObject &yazi)
{
    // The first ten characters are the day: "2025-03-09T00:00:00" gives 9 March. A new post has no
    // date, and gets today, as does one whose date cannot be read.
    const QDate gun = QDate::fromString(alanMetni(yazi, "yayin").left(10), Qt::ISODate);
    return gun.isValid() ? gun : QDate::currentDate();
}

BlogFormu::BlogFormu(Kap &kap, const QJsonObject &yazi, const QList<QJsonObject> &bilinenler)
    : FormPenceresi({.baslik = yazi.isEmpty() ? "Yeni blog yazısı" : "Yazıyı düzenle",
                     .ikon = "eticaret",
                     .renk = eticaretRengi,
                     .genislik = 820})
    , kayit(kap, {.yol = "eticaret/blog", .liste = "yazilar", .ayiran = {"baslik"}}, alanMetni(yazi, "id"), bilinenler)
    , kapak(new FormGorseli({.etiket = "Kapak görseli",
                             .aciklama = "Önerilen 1200×750 px. Otomatik küçültülür.",
                             .boy = {200, 125},
                             .kaldirilir = true},
                            alanMetni(yazi, "onizleme"), {1200, 900}))
    , baslik(new MetinAlani("Başlık", {.deger = alanMetni(yazi, "baslik"), .zorunlu = true, .uzunluk = 160}))
    , ozet(new MetinAlani(
          "Kısa özet",
          {.deger = alanMetni(yazi, "ozet"), .ipucu = "Listede ve Google aramasında görünür.", .uzunluk = 300}))
    , yayin(new TarihAlani("Yayın tarihi", {.deger = yayinGunu(yazi)}))
    , icerik(new UzunMetinAlani("Yazı", alanMetni(yazi, "icerik"), 16))
    , yayinda(new OnayKutusu("Yayınla (işaretli değilse taslak olarak kalır)",
                             yazi.isEmpty() || json::bayrak(yazi["aktif"])))
{
    govdeVer(sutun({kapak, new AlanIzgarasi(2, {genisAlan(baslik), genisAlan(ozet), yayin}), icerik, yayinda}, 14));
    ilkOdakVer(baslik);
}

// The cover keeps its own state, so a picked or removed one is asked for separately; otherwise the
// window would not count it as unsaved.
bool BlogFormu::kaydedilmemis() const { return FormPenceresi::kaydedilmemis() || kapak->degismis(); }

bool BlogFormu::dogrula()
{
    // hazir() has already told the user why, so nothing more is shown here.
    if (!kapak->hazir())
        return false;
    // Trimmed as in kaydet(), so a title of spaces alone is refused rather than sent empty.
    if (!baslik->deger().trimmed().isEmpty())
        return FormPenceresi::dogrula();
    bildir(this, "Yazı başlığını yazın.", RozetTuru::uyari);
    baslik->setFocus();
    return false;
}

Gorev<BlogFormu::Sonuc> BlogFormu::kaydet()
{
    const QDate gun = yayin->deger();
    QJsonObject veri{{"baslik", baslik->deger().trimmed()},
                     {"ozet", ozet->deger().trimmed()},
                     {"icerik", icerik->deger()},
                     {"yayin", Bicim::sunucuTarih(gun.isValid() ? gun : QDate::currentDate())},
                     {"aktif", yayinda->deger()}};
    // Adds the new picture or the wish to remove the old one. An untouched cover leaves the
    // request as it is.
    kapak->yaz(veri);
    return yaz(this, [=, this] { return kayit.gonder(veri); });
}
