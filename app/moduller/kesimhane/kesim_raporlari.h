// The reports of the butchery over one period. Whoever looks at one soon looks at the next, so they are worked out
// together: the movements behind them, a million at a large company, are read once.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "ortak/rapor_ortak.h"

struct EtStoku { // what is left of a card when the period ends
    QString id;
    QString ad;
    Ondalik kg;
    Ondalik deger;
    std::optional<Ondalik> kgMaliyeti;
    std::optional<int> yas; // days since the oldest of it came in
    int parti;              // how many batches it comes from
};

struct FireSatiri { // what was lost on the way, or came out as bone and fat
    QString id;
    Ondalik kg;
    Ondalik girdiKg; // of which it is a share; zero where it is none
    Ondalik tutar;
    bool kayip; // bone and fat stay in stock

    std::optional<Ondalik> oran() const { return yuzde(kg, girdiKg); }
};

struct RandimanSatiri { // slaughters of one kind of animal from one supplier
    QString id;
    QString tedarikci;
    QString hayvan;
    int kesim = 0;
    Ondalik canliKg = {};
    Ondalik karkasKg = {};
    Ondalik yanUrunKg = {};
    Ondalik fireKg = {};
    Ondalik sicakKg = {}; // that was chilled
    Ondalik sogumaFiresiKg = {};

    std::optional<Ondalik> randiman() const { return yuzde(karkasKg, canliKg); }
    std::optional<Ondalik> kesimFiresi() const { return yuzde(fireKg, canliKg); }
    std::optional<Ondalik> sogumaFiresi() const { return yuzde(sogumaFiresiKg, sicakKg); }
};

struct ParcaVerimi { // what the cuttings gave of one card, in percent of what went in
    QString id;
    QString ad;
    Ondalik kg;
    Ondalik maliyet;
    std::optional<Ondalik> gerceklesen;
    std::optional<Ondalik> beklenen; // by the templates
    std::optional<Ondalik> sapma;

    std::optional<Ondalik> kgMaliyeti() const;
};

struct PartiKari { // what a batch has earned until the period ends
    QString id;
    QString no;
    QDate tarih;
    QString tedarikci;
    QString kupeNolar;
    Ondalik maliyet;
    Ondalik satilanKg;
    Ondalik satis;
    Ondalik kalan; // value of what is left of it

    Ondalik kar() const { return satis + kalan - maliyet; }
    std::optional<Ondalik> karYuzde() const { return yuzde(kar(), maliyet); }
};

struct ParcaSatisi { // of a part that is sold from the stock of a main card
    QString id;
    QString kod;
    QString ad;
    QString anaKart;
    Ondalik kg;
    Ondalik tutar; // without VAT

    std::optional<Ondalik> ortalamaFiyat() const;
};

struct KesimRaporlari {
    Donem donem;
    QList<EtStoku> stoklar = {}; // the most valuable first
    QList<FireSatiri> fireler = {};
    QList<RandimanSatiri> randimanlar = {};
    QList<ParcaVerimi> parcalar = {}; // the heaviest first; none without a cutting
    int parcalamaSayisi = 0;
    Ondalik parcalananKg = {};
    QList<PartiKari> partiler = {};   // bought in the period, the newest first
    QList<ParcaSatisi> satislar = {}; // the largest first
};

// Stock and batches are as they stand at the end of the period, the rest is what was done in it.
KesimRaporlari kesimRaporlari(VtDosyasi &d, const QString &sirketId, const Donem &donem, QDate bugun);
