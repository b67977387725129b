#include "hizli_satis_servisi.h"

#include "moduller/fatura/fatura_servisi.h"

Gorev<QString> HizliSatisServisi::kaydet(FaturaTaslagi taslak, Birlikte birlikte)
{
    co_return co_await veritabani.yazimda([=, &faturalar = faturaServisiSaglayici(kap)]() -> Gorev<QString> {
        const QString id = co_await faturalar.kaydet(taslak);
        if (birlikte)
            co_await birlikte(id);
        co_return id;
    });
}

namespace {
struct GeriAl : std::exception {};
} // namespace

// The sale is written as it would be, and taken back.
Gorev<> HizliSatisServisi::denetle(FaturaTaslagi taslak)
{
    try {
        co_await kaydet(taslak, [](const QString &) -> Gorev<> {
            throw GeriAl();
            co_return;
        });
    } catch (const GeriAl &) {
    }
}

static Gorev<> sessizceHazirla(NumaraServisi &numara)
{
    for (const QString &tur : {"satis_fisi", "satis_faturasi"}) {
        try {
            co_await numara.hazirla(tur, 5);
        } catch (const std::exception &) { // the next sale gets a draft number
        }
    }
}
void HizliSatisServisi::numaralariHazirla() { (void)sessizceHazirla(numara); }
