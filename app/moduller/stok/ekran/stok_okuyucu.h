// Scanned goods on a form: finds the card of each code, in the order of the scans, and hands it over. What was scanned
// in vain stays in view, since people look at the shelf and not at the screen.
//
//     okuyucu = new StokOkuyucu(kap, "Sayılmayan", [this](const Satir &stok) { return ekle(stok); });
//     connect(new BarkodOkuyucu(this), &BarkodOkuyucu::okundu, okuyucu, &StokOkuyucu::okut);
//     ...
//     if (!co_await okuyucu->bitir()) // before the form is saved
//         co_return std::nullopt;
//     const auto id = co_await yaz(...);
//     const bool surer = id && okuyucu->bekleyenVar(); // then the form stays for what was scanned meanwhile
//     okuyucu->surdur();
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "ortak/bilesenler/temel.h"

class StokOkuyucu : public Yazi { // shows what was scanned in vain
public:
    using Ekle = std::function<bool(const Satir &stok)>; // false when the form can't take it
    StokOkuyucu(Kap &kap, const QString &bosunaEtiketi, Ekle ekle);

    void okut(const QString &kod);
    // Waits for those that are still looked up; false when one of them was in vain. Otherwise the save begins, and what
    // is scanned from now on waits until it has ended.
    Gorev<bool> bitir();
    bool bekleyenVar() const { return !okunanlar.isEmpty(); }
    void surdur();

private:
    Gorev<> sirayla();

    Kap &kap;
    const QString bosunaEtiketi;
    const Ekle ekle;
    QStringList okunanlar; // not looked up yet
    Deger<bool> araniyor{false};
    bool kaydediliyor = false;
    QStringList bosunalar;
};
