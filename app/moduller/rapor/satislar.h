// What was sold: the movements of goods that left on invoices, receipts and dispatch notes, which the sales reports put
// together in their ways. An invoice made from a dispatch note moves nothing, so nothing counts twice.
//
// A year of a large company has most of a million records, so they are small: they name cards and accounts by their
// places in the lists beside them, which hold only those that occur.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "ortak/rapor_ortak.h"

class Ikizler;

struct SatisKaydi { // of one card to one account in one month
    int stok;
    int cari; // below zero: sold without an account
    int ay;   // see aySirasi
    qint64 miktar; // in ten-thousandths
    qint64 tutar;  // net, without VAT, in kuruş
};

struct SatilanStok {
    QString id;
    bool silinmis = true; // then the rest is empty, and what was sold had no cost
    QString kod = {};
    QString ad = {};
    QString birim = {};
    QString grupId = {};
    QString grup = {};    // its name, empty when the group is gone
    qint64 maliyet = 0; // of one unit, in millionths: what it has cost on average until today

    Ondalik birimMaliyet() const { return Ondalik::basamakli(maliyet, 6); }
    qint64 tutari(qint64 miktar) const; // to the kuruş, of so many ten-thousandths
};

struct AlanCari {
    QString id;
    bool silinmis = true;
    QString kod = {};
    QString ad = {};
};

struct SatisVerisi {
    QList<SatisKaydi> kayitlar;
    QList<SatilanStok> stoklar;
    QList<AlanCari> cariler;

    // Names and costs go on changing. Without ids, those of all cards and accounts that occur.
    void kartlariOku(VtDosyasi &d, const QString &sirketId, const std::optional<QSet<QString>> &idler = {},
                     Ikizler *ikizler = nullptr);
};

// Several periods together, as long as no month belongs to two of them. In a transaction that has read nothing yet,
// several connections share the work.
SatisVerisi satisKayitlari(VtDosyasi &d, const QString &sirketId, const QList<Donem> &donemler);

enum class AnalizGrubu { urun, musteri, grup, ay };
QString analizGrubuAdi(AnalizGrubu grup);

struct AnalizSatiri {
    QString id; // of the card, account or group, or the month
    QString ad;
    QString kod;
    QString birim;
    Ondalik miktar = {};
    Ondalik satis = {};
    Ondalik maliyet = {};

    Ondalik kar() const { return satis - maliyet; }
    std::optional<Ondalik> karYuzde() const { return yuzde(kar(), maliyet); } // of the cost
};

// Of the months from `ilkAy` on and before `sonAy`, in the order in which they first occur.
QList<AnalizSatiri> analizTopla(const SatisVerisi &veri, AnalizGrubu grup, int ilkAy = 0, int sonAy = 1'000'000);

// What was sold in each month of these two years, one after the other, in kuruş.
QList<qint64> aylikSatislar(VtDosyasi &d, const QString &sirketId, int ilkYil);
