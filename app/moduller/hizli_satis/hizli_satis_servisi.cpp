/*
 * Saves a till sale with its payments, directly or after a cash register has printed the receipt.
 * With a register, sat first tries the save in denetle, then waits for kasadaBekle and writes what
 * the register reports.
 */
#include "hizli_satis_servisi.h"

#include "moduller/fatura/fatura_servisi.h"
#include "moduller/yazar_kasa/yazar_kasa_satisi.h"
#include "moduller/yazar_kasa/yazar_kasa_taslagi.h"

Gorev<SatisSonucu> HizliSatisServisi::sat(FaturaTaslagi taslak, OdemeSonucu odeme, PosAyari ayar,
                                          KasadaBekle kasadaBekle, Birlikte birlikte)
{
    // Only the copy gets payments; the register request takes the bare draft and the amounts
    // separately.
    FaturaTaslagi odenen = taslak;
    if (odeme.nakit.pozitif())
        odenen.odemeler << FaturaOdemesi{.yer = {"nakit", ayar.kasaId}, .tutar = odeme.nakit};
    if (odeme.kart.pozitif())
        odenen.odemeler << FaturaOdemesi{.yer = {"pos", odeme.posId}, .tutar = odeme.kart};
    if (odeme.yazarKasa.isEmpty())
        co_return SatisSonucu{SatisSonucu::satildi, co_await kaydet(odenen, birlikte)};

    co_await denetle(odenen);
    QString posId = odeme.posId;
    // The terminal of the payment comes first, then that of the register, then the first in the
    // settings. With none of them it stays empty.
    if (posId.isEmpty())
        posId = odeme.yazarKasa["pos_id"].toString();
    if (posId.isEmpty() && !ayar.poslar.isEmpty())
        posId = ayar.poslar.first().metin("id");
    const YazarKasaSonucu fis = co_await kasadaBekle(
        yazarKasaIstegi(odeme.yazarKasa, taslak, // the register says what was really paid
                        {.nakit = odeme.nakit, .kart = odeme.kart, .kasaId = ayar.kasaId, .posId = posId}));
    // Any end other than kesildi or olmadi counts as open, and nothing is written here.
    if (fis.son != YazarKasaSonucu::kesildi)
        co_return SatisSonucu{fis.son == YazarKasaSonucu::olmadi ? SatisSonucu::olmadi : SatisSonucu::acik};
    // A receipt exists by now, so a failed save is reported as fisli instead of thrown, which
    // would mean that nothing has happened.
    try {
        co_return SatisSonucu{SatisSonucu::satildi, co_await yazarKasaSatisiKaydet(kap, fis.satis, false, birlikte)};
    } catch (const std::exception &) {
        co_return SatisSonucu{SatisSonucu::fisli};
    }
}

Gorev<QString> HizliSatisServisi::kaydet(FaturaTaslagi taslak, Birlikte birlikte)
{
    co_return co_await veritabani.yazimda([=, &faturalar = faturaServisiSaglayici(kap)]() -> Gorev<QString> {
        const QString id = co_await faturalar.kaydet(taslak);
        // Runs inside the write, so an exception from it undoes the document as well. denetle is
        // built on this.
        if (birlikte)
            co_await birlikte(id);
        co_return id;
    });
}

namespace {
// A type of its own, so denetle swallows only its own abort and real errors reach the caller.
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
        // Inside the loop, so a failure for one type doesn't skip the other.
        try {
            co_await numara.hazirla(tur, 5);
        } catch (const std::exception &) { // the next sale gets a draft number
        }
    }
}
void HizliSatisServisi::numaralariHazirla() { (void)sessizceHazirla(numara); }
