#include "logo_hazirla.h"

#include "cekirdek/hatalar.h"
#include "gorsel.h"

using namespace Qt::StringLiterals;

static constexpr QSize kutu(600, 300);
static constexpr qsizetype enCokBayt = 300 * 1024;

HazirLogo logoHazirla(const QByteArray &dosya)
{
    QImage gorsel = Gorsel::oku(dosya);
    if (gorsel.isNull())
        throw KuralHatasi(u"Logo okunamadı. PNG veya JPG bir görsel seçin (SVG desteklenmez)."_s);
    gorsel = Gorsel::sigdir(gorsel, kutu);
    if (const QByteArray png = Gorsel::png(gorsel); png.size() <= enCokBayt)
        return {u"logo.png"_s, png};
    if (const auto jpeg = Gorsel::jpeg(gorsel, enCokBayt, {90, 80, 70}))
        return {u"logo.jpg"_s, *jpeg};
    throw KuralHatasi(u"Logo çok büyük; daha sade bir görsel seçin."_s);
}
