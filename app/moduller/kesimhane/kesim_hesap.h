// What meat costs: first in, first out over the movements of its card, and the cost of an operation shared by what
// comes out of it.
//
// A card may have hundreds of thousands of movements, so the replay works with whole numbers: quantities in
// ten-thousandths, amounts in kuruş, and unit costs with the twelve places to which Ondalik divides.
#pragma once

#include "temel/ondalik.h"

#include <QDate>
#include <QHash>
#include <QStringList>

#include <vector>

// A movement of stock as it is replayed. Cards, batches and operations are given by their places in lists of the
// reader.
struct FifoHareketi {
    qint64 an = 0;        // see fifoAni
    qint64 olusturma = 0; // likewise
    qint64 miktar = 0;
    qint64 tutar = 0;
    int stok = 0;
    int parti = -1; // the purchase batch that goods came in with
    int islem = -1; // the meat operation that it belongs to
    bool giris = true;
    bool satis = false; // to a customer, by a document
};

// A date and time as one number, in the order of the texts: a day without a time comes before all of its times.
qint64 fifoAni(QStringView tarih);
qint64 fifoGunu(QDate gun); // the smallest one of a day

struct Lot { // what is left of the goods that came in together
    __extension__ using Birim = __int128;

    Birim birim = 0;  // lira for a kilo, with twelve places
    qint64 kalan = 0; // ten-thousandths of a kilo
    int gun = 0;      // 20240305
    int parti = -1;   // the batch that it descends from: its place in FifoSonucu::partiler
    int islem = -1;

    QDate tarih() const { return {gun / 10000, gun / 100 % 100, gun % 100}; }
    Ondalik deger() const; // of what is left, to the kuruş
};

struct StokLotlari { // of one card, the oldest first
    std::vector<Lot> lotlar = {};
    Lot::Birim sonBirim = 0; // of the newest one

    Ondalik kalanKg() const;
    Ondalik kalanDeger() const;
    Ondalik
    onizleme(const Ondalik &kg) const; // what so much would cost now; what isn't there costs what the newest did
};

struct Tuketim { // goods that went out
    int stok;
    qint64 miktar;
    qint64 tutar; // for which they were sold
    bool satis;
};
struct Parca { // of goods that went out: so much from this lot of the same card
    int tuketim;
    int lot; // -1: there was none, and none has come in since
    qint64 kg;
    qint64 maliyet;
};

struct FifoSonucu {
    QHash<QString, int> stoklar = {}; // places of the cards in `lotlar`
    QStringList partiler = {};
    std::vector<StokLotlari> lotlar = {};
    std::vector<Tuketim> tuketimler = {}; // in the order of their time
    std::vector<Parca> parcalar = {};

    const StokLotlari &stok(const QString &id) const; // without any lots for an unknown one
    Ondalik kalanKg(const QString &stokId) const { return stok(stokId).kalanKg(); }
    Ondalik kalanDeger(const QString &stokId) const { return stok(stokId).kalanDeger(); }
    Ondalik onizleme(const QString &stokId, const Ondalik &kg) const { return stok(stokId).onizleme(kg); }
};

// Goods that went out before any were there are taken from the next ones that come in. What an operation brings out
// belongs to the batch that most of its input came from.
FifoSonucu fifoHesapla(std::vector<FifoHareketi> hareketler);

struct MaliyetSatiri {
    bool fire = false;
    Ondalik katsayi = {};
    Ondalik kg = {};
};
// By weight and value: the last line that bears any takes what rounding leaves.
QList<Ondalik> maliyetDagit(const Ondalik &maliyet, const QList<MaliyetSatiri> &satirlar);
