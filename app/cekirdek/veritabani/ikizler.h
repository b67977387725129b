// More connections that see exactly what another one sees, so that a long table is read by several threads at once.
#pragma once

#include "vt_dosyasi.h"

#include <vector>

class Ikizler {
public:
    // `d` only reads, has begun a transaction, and has read nothing in it yet. Without a transaction, or when something
    // is committed at this very moment, there are no twins, and it reads alone.
    explicit Ikizler(VtDosyasi &d);

    // Runs f(VtDosyasi &, piece) for every piece, on whichever connection is free. What f throws ends them all.
    void paylas(int parcalar, const std::function<void(VtDosyasi &, int)> &f);
    // The same for a long list of ids, each of them in one piece.
    static constexpr qsizetype enAzId = 500; // a shorter one stays whole, and is not worth the twins
    void paylas(QStringList idler, const std::function<void(VtDosyasi &, const QStringList &)> &f);

private:
    VtDosyasi &d;
    std::vector<std::unique_ptr<VtDosyasi>> ikizler;
};
