// Measurements. Each prints one line: a name, the value, the limit, and the value divided by the limit.
//
//     OLCUM(tablo) { yaz("tablo_ilk_cizim_ms", sureMs([&] { tablo.grab(); }), 150); }
//
// Machines differ, so a limit is a multiple of something measured in the same run wherever that is possible. Where two
// runs are compared, `enIyi` takes the best of five of each and the limit is 1.5 times the other.
#pragma once

#include <QElapsedTimer>
#include <QString>

#include <functional>

namespace olcum {
void yaz(const char *ad, double deger, double sinir);

template <class F> double sureMs(F f)
{
    QElapsedTimer t;
    t.start();
    f();
    return double(t.nsecsElapsed()) / 1e6;
}
template <class F> double enIyi(F f, int kac = 5)
{
    double sonuc = sureMs(f);
    for (int i = 1; i < kac; ++i)
        sonuc = std::min(sonuc, sureMs(f));
    return sonuc;
}

double bellekMb(); // that the program has in use

// Database files of the program's schema with the sample company, made once and kept; measurements work on a copy.
QString ornekDosya(int olcek);
QString buyukSirket(); // about 20,000 accounts, 50,000 cards and a million movements of each kind

struct Kayit {
    Kayit(const char *ad, void (*calistir)());
};
} // namespace olcum

#define OLCUM(ad)                                                                                                      \
    static void ad##_olcumu();                                                                                         \
    static const olcum::Kayit ad##_kaydi(#ad, ad##_olcumu);                                                            \
    static void ad##_olcumu()
