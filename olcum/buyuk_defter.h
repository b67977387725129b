// The large company at work: its books with a session over them, and its screens. No server answers.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "deneme_servisi.h"
#include "moduller/fatura/fatura_taslagi.h"
#include "olcum.h"
#include "ortak/bilesenler/kabuk_turu.h"

#include <QTemporaryDir>

namespace olcum {

// Runs the event loop until the condition holds; gives the time that it took, and the longest that the loop was held.
struct Sure {
    double toplam;
    double enUzunTutma;
};
Sure olunca(const std::function<bool()> &kosul);
void bekle(int ms); // with the event loop running

class BuyukDefter {
public:
    explicit BuyukDefter(const QString &dosya = buyukSirket(), bool kopyala = true);
    std::unique_ptr<Ekran> ekranAc(const QString &rota); // shown and painted, with whatever is loaded by then
    Satirlar oku(const QByteArray &sql);

private:
    QTemporaryDir klasor;

public:
    Kap kap;
};

// An invoice over so many of these cards, from that one on.
FaturaTaslagi faturaYap(const Satir &cari, const Satirlar &stoklar, int satir, int ilk = 0);

QStringList menuEkranlari(Kap &kap); // the routes of the menu that open a screen, from top to bottom

// Puts the books that the service serves from that file into the folder of a device, as if it had downloaded them.
void indirilmisKoy(const QString &klasor, const QString &dosya, const DenemeServisi &servis);

} // namespace olcum
