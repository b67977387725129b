// Roll paper of a slip printer: one strip that is written from top to bottom.
#pragma once

#include "ortak/baski.h"
#include "ortak/firma_bilgisi.h"
#include "yazdirma_sablonu.h"

class Rulo {
public:
    // The strip of the template's paper; the drawing is run more than once.
    static BaskiBelgesi belge(const QString &baslik, const YazdirmaSablonu &sablon,
                              const std::function<void(Rulo &)> &ciz);
    // 80 mm wide, for what has no template.
    static BaskiBelgesi belge(const QString &baslik, const std::function<void(Rulo &)> &ciz);

    void firma(const FirmaBilgisi &firma, bool logo, bool kunye);
    void yaz(const QString &metin, const BaskiTipi &tip, double hiza = 0);
    void ortala(const QString &metin, const BaskiTipi &tip) { yaz(metin, tip, Baski::ortada); }
    void ikili(const QString &sol, const QString &sag, const BaskiTipi &tip);
    void cizgi();
    void bosluk(double boy) { y += boy; }
    void kareKod(const QString &metin);
    void imza(const QString &ad);

    Baski &baski;
    const double en;
    const BaskiTipi duz;
    const BaskiTipi kalin;
    const BaskiTipi kucuk;
    double y = 0;

private:
    Rulo(Baski &baski, double yaziBoyu);
};
