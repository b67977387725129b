// What many screens share and no module owns: the current company and the lists that forms offer for choice.
//
// Every list has one instance for all its readers and follows its tables and the company.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "ortak/sorgu.h"

struct DovizKuru {
    Ondalik alis;
    Ondalik satis;
    QString tarih;

    bool operator==(const DovizKuru &) const = default;
};

Deger<QString> &sirketSaglayici(Kap &kap); // the id, empty while no company is chosen
Sorgu &sorguSaglayici(Kap &kap);

// A watched query of the current company, whose id is its first argument.
std::unique_ptr<IzlenenSorgu> sirketSorgusu(Kap &kap, const QByteArray &sql, const QSet<QString> &tablolar,
                                            const QVariantList &digerleri = {});

Deger<Satirlar> &kasalarSaglayici(Kap &kap); // with `bakiye_k`, the balance in hundredths
Deger<Satirlar> &gruplarSaglayici(Kap &kap, const QString &modul);
Deger<Satirlar> &illerSaglayici(Kap &kap);
Deger<QStringList> &ilcelerSaglayici(Kap &kap, const QString &il);
Deger<QMap<QString, DovizKuru>> &sonKurSaglayici(Kap &kap); // the latest rate of each currency
Deger<Satirlar> &kredikartlariSaglayici(Kap &kap);          // active ones, as the next two
Deger<Satirlar> &poslarSaglayici(Kap &kap);
Deger<Satirlar> &bankaHesaplariSaglayici(Kap &kap);
Deger<Satirlar> &depolarSaglayici(Kap &kap); // passive ones too, the default one first
Deger<QStringList> &birimAdlariSaglayici(Kap &kap);
