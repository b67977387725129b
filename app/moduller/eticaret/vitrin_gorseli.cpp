/*
 * Decodes a picked picture, fits it to the box and encodes it as base64, with messages for the
 * user where that fails.
 */
#include "vitrin_gorseli.h"

#include "cekirdek/hatalar.h"
#include "ortak/gorsel.h"

static constexpr qsizetype enCokBayt = 1'500'000;

QString vitrinGorselHazirla(const QByteArray &dosya, QSize kutu, bool pngKoru)
{
    QImage gorsel = Gorsel::oku(dosya);
    if (gorsel.isNull())
        throw KuralHatasi("Görsel okunamadı (JPEG, PNG, WEBP veya GIF seçin).");
    gorsel = Gorsel::sigdir(gorsel, kutu);
    if (pngKoru && gorsel.hasAlphaChannel())
        return QString::fromLatin1(Gorsel::png(gorsel).toBase64());
    // The limit is for the JPEG itself: 1,500,000 bytes become 2,000,000 characters of base64.
    const auto jpeg = Gorsel::jpeg(gorsel, enCokBayt, {86, 76, 64});
    if (!jpeg)
        throw KuralHatasi("Görsel çok büyük; daha küçük bir görsel seçin.");
    return QString::fromLatin1(jpeg->toBase64());
}
