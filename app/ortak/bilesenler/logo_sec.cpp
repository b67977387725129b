/*
 * Asks for a picture file, then has logoHazirla work on a copy of it in the background.
 */
#include "logo_sec.h"

#include "cekirdek/arka_plan.h"
#include "disari.h"

Gorev<std::optional<HazirLogo>> logoSec(QWidget *baglam)
{
    const auto dosya = co_await gorselDosyasiSec(baglam, "Logo Seç");
    if (!dosya)
        co_return std::nullopt;
    co_return co_await arkaPlanda([dosya = *dosya] { return logoHazirla(dosya); });
}
