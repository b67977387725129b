/*
 * Makes a stored logo of a file: it is read, shrunk into the box and written as PNG, or as JPEG of
 * falling quality where that is too large.
 */
#include "logo_hazirla.h"

#include "cekirdek/hatalar.h"
#include "gorsel.h"

static constexpr QSize kutu(600, 300);
static constexpr qsizetype enCokBayt = 300 * 1024;

HazirLogo logoHazirla(const QByteArray &dosya)
{
    QImage gorsel = Gorsel::oku(dosya);
    if (gorsel.isNull())
        throw KuralHatasi("Logo okunamadı. PNG veya JPG bir görsel seçin (SVG desteklenmez).");
    gorsel = Gorsel::sigdir(gorsel, kutu);
    // PNG goes first, as it loses nothing.
    if (const QByteArray png = Gorsel::png(gorsel); png.size() <= enCokBayt)
        return {"logo.png", png};
    if (const auto jpeg = Gorsel::jpeg(gorsel, enCokBayt, {90, 80, 70}))
        return {"logo.jpg", *jpeg};
    throw KuralHatasi("Logo çok büyük; daha sade bir görsel seçin.");
}
