/*
 * Keeps decoded stock pictures in a cache bounded by bytes. `gorsel` answers at once with what is
 * there, or with an empty image while `oku` fetches it; `degisti` then tells the caller to ask
 * again.
 */
#include "stok_gorselleri.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/saglayicilar.h"
#include "stok_gorseli.h"

StokGorselleri::StokGorselleri(Baglanti &baglanti, qsizetype enCokBayt) : baglanti(baglanti), gorseller(enCokBayt)
{
    connect(&baglanti, &Baglanti::degisti, this, [this](const Degisenler &d) {
        if (!d.tablolar.contains("stok_gorselleri"))
            return;
        ++surum;
        // `keys()` returns a copy, so entries can be removed during the loop.
        for (const QString &stokId : gorseller.keys())
            if ((d.toplu || d.stoklar.contains(stokId)) && gorseller.remove(stokId))
                emit degisti(stokId);
    });
}

QImage StokGorselleri::gorsel(const QString &stokId)
{
    if (const QImage *bilinen = gorseller.object(stokId))
        return *bilinen;
    if (!okunanlar.contains(stokId))
        (void)oku(stokId);
    return {};
}

Gorev<> StokGorselleri::oku(QString stokId)
{
    okunanlar.insert(stokId);
    int okunan;
    QImage gorsel;
    // A change that arrives during the read raises `surum`, and the picture is read again rather
    // than cached in its old state.
    do {
        okunan = surum;
        try {
            const Satirlar satirlar = co_await baglanti.oku(
                "SELECT veri FROM stok_gorselleri WHERE stok_id = ? AND silindi = 0 ORDER BY id", {stokId});
            gorsel = {};
            if (!satirlar.isEmpty())
                gorsel = co_await arkaPlanda([veri = satirlar.last().metin("veri")] { return gorselCoz(veri); });
        } catch (const std::exception &) { // not SahipKapandi: then there is no list any more
            okunanlar.remove(stokId); // whoever asks next has it read again
            throw;
        }
    } while (okunan != surum);
    okunanlar.remove(stokId);
    // A card without a picture is cached too, so it isn't read on every request. The extra 100
    // gives even an empty image a cost, which bounds their number.
    gorseller.insert(stokId, new QImage(gorsel), gorsel.sizeInBytes() + 100);
    emit degisti(stokId);
}

StokGorselleri &stokGorselleriSaglayici(Kap &kap)
{
    return kap.tek<stokGorselleriSaglayici>([&] { return std::make_unique<StokGorselleri>(veritabaniSaglayici(kap)); });
}
