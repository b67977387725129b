#include "ikizler.h"

#include <future>

static constexpr int enCokIkiz = 3;

// Reads, so that the open transaction stays at this state. The number changes with whatever others commit.
static QVariant surum(VtDosyasi &d) { return (*d.tek("PRAGMA data_version"))[0]; }

Ikizler::Ikizler(VtDosyasi &d) : d(d)
{
    if (!d.yazimAcik())
        return;
    const QString yol = d.tek("PRAGMA database_list")->metin("file");
    std::vector<QVariant> onceki;
    for (int i = 0; i < enCokIkiz; ++i) {
        ikizler.push_back(std::make_unique<VtDosyasi>(yol, true));
        onceki.push_back(surum(*ikizler.back()));
    }
    surum(d);
    for (size_t i = 0; i < ikizler.size(); ++i) {
        ikizler[i]->komut("BEGIN");
        if (surum(*ikizler[i]) != onceki[i]) { // what `d` sees may lie on either side of the change
            ikizler.clear();
            return;
        }
    }
}

void Ikizler::paylas(int parcalar, const std::function<void(VtDosyasi &, int)> &f)
{
    std::atomic_int siradaki = 0;
    std::atomic_bool birakildi = false;
    std::exception_ptr hata; // the first one; the others only follow from it
    const auto calis = [&](VtDosyasi &dosya) {
        try {
            for (int i = siradaki++; i < parcalar && !birakildi; i = siradaki++)
                f(dosya, i);
        } catch (...) {
            if (!birakildi.exchange(true))
                hata = std::current_exception();
        }
    };
    std::vector<std::future<void>> isler;
    for (const auto &ikiz : ikizler)
        isler.push_back(std::async(std::launch::async, [&calis, &birakildi, &ikiz = *ikiz] {
            ikiz.vazgecilebilir(birakildi, [&] { calis(ikiz); });
        }));
    calis(d);
    for (const auto &is : isler)
        is.wait();
    if (hata)
        std::rethrow_exception(hata);
}

void Ikizler::paylas(QStringList idler, const std::function<void(VtDosyasi &, const QStringList &)> &f)
{
    if (ikizler.empty() || idler.size() < enAzId)
        return f(d, idler);
    std::ranges::sort(idler); // as they lie in the indexes
    const int parcalar = int(std::min<qsizetype>(32, idler.size() / (enAzId / 2)));
    paylas(parcalar, [&](VtDosyasi &dosya, int i) {
        const qsizetype ilk = idler.size() * i / parcalar;
        f(dosya, idler.sliced(ilk, idler.size() * (i + 1) / parcalar - ilk));
    });
}
