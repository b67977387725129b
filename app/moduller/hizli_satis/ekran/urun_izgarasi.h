// The company's products to pick with a tap, and the groups that narrow them down. Whoever shows them says what a tap
// does.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/urun_izgarasi.h"

class GrupSeridi : public QWidget {
public:
    using Secildi = std::function<void(const QString &grupId)>; // empty for all products
    GrupSeridi(Kap &kap, Secildi secildi);

private:
    void goster(const Satirlar &gruplar);

    const Secildi secildi;
    QString secili;
};

class UrunIzgarasi : public QWidget {
public:
    using Secildi = std::function<void(const Satir &stok)>; // a row of stoklarSaglayici
    UrunIzgarasi(Kap &kap, Secildi secildi);

    void ara(const QString &metin);
    void grupSec(const QString &grupId);

    static constexpr int enCok = 100;

private:
    Gorev<> ilkleriGoster();
    Gorev<> aramayaHazirla();
    void goster(bool basa);
    void yerlestir(const Satirlar &yeni, bool basa);

    Kap &kap;
    UrunKartlari *kartlar;
    Satirlar urunler; // those that are shown
    QString aranan;
    QString grup;
    QStringList aramaMetinleri; // of all cards, in their order
};
