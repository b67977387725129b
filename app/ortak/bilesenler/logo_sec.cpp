#include "logo_sec.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/hatalar.h"
#include "disari.h"

#include <QFile>

Gorev<std::optional<Logo>> logoSec(QWidget *baglam)
{
    const DosyaIstegi istek{.baslik = "Logo Seç", .suzgec = "Görseller (*.png *.jpg *.jpeg *.webp *.gif)"};
    const QString yol = co_await dosyaSec(baglam, istek);
    if (yol.isEmpty())
        co_return std::nullopt;
    QFile dosya(yol);
    if (!dosya.open(QIODevice::ReadOnly))
        throw MesajliHata("Dosya okunamadı: " + dosya.errorString());
    co_return co_await arkaPlanda([icerik = dosya.readAll()] { return logoHazirla(icerik); });
}
