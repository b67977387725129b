// A trade document of any kind in memory: what the editor fills in, what other modules build in order to sell, and what
// is printed. FaturaServisi saves it and reads it back.
#pragma once

#include "cekirdek/veritabani/satir.h"
#include "fatura_hesap.h"
#include "moduller/kasa/para_yeri.h"

#include <QDate>
#include <QMap>

#include <memory>

struct FaturaSatiri : SatirGirdisi {
    QString anahtar; // the id of a saved line; of a new one any text that tells it apart
    QString tip;     // "stok", "hizmet" or "manuel", a line of free text
    QString stokId = {};
    QString hizmetId = {};
    QString depoId = {}; // null: that of the document
    QString kod = {};
    QString ad = {};
    QString birim = QStringLiteral("Adet");
    QString istisnaKodu = {};
    QString tevkifatKodu = {};
    QString aciklama = {};
    QString kaynakSatirId = {}; // the line of another document that this one continues
    bool irsaliyeden = false;   // of a dispatch note: the goods have moved with that

    FaturaSatiri(const QString &tip, const QString &ad);
    bool operator==(const FaturaSatiri &) const = default;
};

struct FaturaOdemesi {
    ParaYeri yer;
    Ondalik tutar = {}; // in lira
    QString bagId = {}; // of a saved payment

    bool operator==(const FaturaOdemesi &) const = default;
};

struct FaturaTaslagi {
    explicit FaturaTaslagi(const QString &tur = QStringLiteral("satis_faturasi")) : tur(tur) {}

    QString tur;
    // Empty, and saving gives one. Whoever may ask for the same document twice brings one: the second time changes
    // nothing.
    QString id = {};
    QString belgeNo = {}; // given by saving
    Satir cari = {};
    QDate tarih = QDate::currentDate();
    QDate vade = {};
    QString depoId = {}; // null: each card's own
    QString senaryo = QStringLiteral("SATIS");
    QString dovizKod = QStringLiteral("TRY");
    std::optional<Ondalik> dovizAlis = {};
    std::optional<Ondalik> dovizSatis = {}; // the rate that everything is calculated with
    QString aciklama = {};
    QString ebelgeNo = {}; // of a purchase the supplier's own number, else that of the e-document
    QDate teslimTarihi = {};
    QDate gecerlilikTarihi = {};
    QMap<QString, QString> ekBilgi = {};
    QList<FaturaSatiri> satirlar = {};
    // All lines of its dispatch notes as they would stand in it: their goods have moved, whether it has them or not.
    QList<FaturaSatiri> irsaliyedekiler = {};
    QList<FaturaOdemesi> odemeler = {}; // taken with the document
    Kesintiler kesintiler = {};         // of a producer receipt
    QString kaynak = {};                // the document that a new one is made from
    std::shared_ptr<const FaturaTaslagi> kaynakHali = {}; // as it was then

    // As loaded; saving leaves them as they are.
    std::optional<int> durumKod = {};
    bool faturalandi = false;
    QString faturaId = {};
    bool arsiv = false;
    bool iptal = false;
    std::shared_ptr<const FaturaTaslagi> yuklenen = {}; // the saved document; null for a new one

    bool yeni() const { return !yuklenen; }
    bool dovizli() const { return dovizKod != QLatin1String("TRY"); }
    std::optional<Ondalik> kur() const { return dovizli() ? dovizSatis : std::nullopt; }
    bool mustahsil() const;
    bool tedarikciNoVar() const;

    SatirHesabi hesap(const FaturaSatiri &satir) const { return FaturaHesap::satir(girdi(satir), kur()); }
    BelgeToplami toplam() const;
    Ondalik odenen() const; // with the document

    void vadeVer();                  // by the account's term, if it has one
    void depoSec(const QString &id); // for the whole document: the lines follow
    void turuneUydur();              // drops what can't be stored of this kind of document, as saving does

    // Whether both say the same, whatever has become of the document besides.
    bool ayniIcerik(const FaturaTaslagi &o) const;

private:
    SatirGirdisi girdi(const FaturaSatiri &satir) const; // a producer receipt has no VAT
};
