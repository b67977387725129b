/*
 * Turns a chosen image file into the base64 JPEG that a card stores, and back into a picture.
 * gorselSec ties the steps together: it awaits the file, then runs gorselHazirla in the
 * background.
 */
#include "stok_gorseli.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/hatalar.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/gorsel.h"

static constexpr QSize kutu(400, 400);
static constexpr qsizetype enCokBayt = 140'000;

QString gorselHazirla(const QByteArray &dosya)
{
    const QImage gorsel = Gorsel::oku(dosya);
    // Errors thrown here pass through the await in gorselSec to its caller, which has to show
    // them.
    if (gorsel.isNull())
        throw KuralHatasi("Görsel okunamadı (JPEG, PNG, WEBP veya GIF seçin).");
    const auto jpeg = Gorsel::jpeg(Gorsel::sigdir(gorsel, kutu), enCokBayt, {82, 70, 55, 40});
    if (!jpeg)
        throw KuralHatasi("Görsel çok büyük; daha küçük bir görsel seçin.");
    return jpeg->toBase64();
}

QImage gorselCoz(const QString &veri) { return Gorsel::oku(QByteArray::fromBase64(veri.toLatin1())); }

Gorev<std::optional<QString>> gorselSec(QWidget *baglam)
{
    const auto dosya = co_await gorselDosyasiSec(baglam, "Görsel Seç");
    if (!dosya)
        co_return std::nullopt;
    co_return co_await arkaPlanda([dosya = *dosya] { return gorselHazirla(dosya); });
}
