// The figures of the dashboard. They are watched, each on its own: a change reads again only what it may have changed,
// and while nobody sees the dashboard nothing is read at all.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"
#include "temel/ondalik.h"

#include <QDate>

enum class PanoDonemi { bugun, hafta, ay, yil }; // each ends today
QString panoDonemiAdi(PanoDonemi donem);
QDate donemBasi(PanoDonemi donem, QDate bugun); // weeks begin on Monday

// Documents of one kind and day, added up in kuruş. Expense vouchers have a kind of their own here.
struct BelgeGunu {
    QString tur;
    QString gun;
    bool iptal;
    qint64 tutar; // with VAT
    qint64 kdv;

    bool operator==(const BelgeGunu &) const = default;
};
struct ParaGunu { // what accounts paid and were paid on one day, in kuruş
    QString gun;
    qint64 tahsilat;
    qint64 tediye;

    bool operator==(const ParaGunu &) const = default;
};
struct Gecikenler { // sales invoices that are overdue at accounts that owe the company
    int sayi = 0;
    Satirlar ilkler = {}; // the oldest few

    bool operator==(const Gecikenler &) const = default;
};

std::unique_ptr<Izlenen<QList<BelgeGunu>>> belgeGunleriniIzle(Kap &kap); // since January of last year
std::unique_ptr<Izlenen<QList<ParaGunu>>> paraGunleriniIzle(Kap &kap);   // of this year and this week
std::unique_ptr<Izlenen<Gecikenler>> gecikenleriIzle(Kap &kap);

struct PanoTutarlari { // of a period
    Ondalik satis = {};
    Ondalik alis = {};
    Ondalik masraf = {};
    Ondalik satisKdv = {};
    Ondalik gelenKdv = {};
    Ondalik tahsilat = {};
    Ondalik tediye = {};
    Ondalik bugunTahsilat = {};
    Ondalik bugunTediye = {};
};
PanoTutarlari panoTutarlari(const QList<BelgeGunu> &belgeler, const QList<ParaGunu> &para, PanoDonemi donem,
                            QDate bugun);

// The sales of each month of a year.
QList<Ondalik> aylikSatislar(const QList<BelgeGunu> &belgeler, int yil);
