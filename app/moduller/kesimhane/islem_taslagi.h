// A meat operation in memory: slaughter, chilling or cutting. One stock goes in, others come out, and what is missing
// in weight is waste. The form fills it in; KesimhaneServisi saves it and reads it back.
#pragma once

#include "cekirdek/veritabani/satir.h"
#include "temel/ondalik.h"

#include <QDateTime>

#include <memory>

QString kesimTurAdi(const QString &tur); // "Kesim", "Soğuma" or "Parçalama"

struct CiktiTaslagi {
    QString id = {}; // of a saved line
    QString stokId = {};
    QString tur = QStringLiteral("urun"); // or "yan_urun", "kemik", "yag"
    Ondalik kg = {};
    Ondalik katsayi = 1;                      // how much a kilo is worth beside the others
    std::optional<Ondalik> beklenenOran = {}; // percent of the input by the template; not saved

    bool operator==(const CiktiTaslagi &o) const // of what is saved
    {
        return std::tie(id, stokId, tur, kg, katsayi) == std::tie(o.id, o.stokId, o.tur, o.kg, o.katsayi);
    }
};

struct IslemTaslagi {
    explicit IslemTaslagi(const QString &tur = QStringLiteral("kesim")) : tur(tur) {}

    QString id = {};      // given by saving
    QString islemNo = {}; // likewise
    QString tur;          // "kesim", "soguma" or "parcalama"
    QString partiId = {};
    QDateTime tarih = QDateTime::currentDateTime();
    QString depoId = {};
    QString girdiStokId = {};
    Ondalik girdiKg = {};
    Ondalik girdiMaliyet = {};
    QString sablonId = {};
    QString aciklama = {};
    QList<CiktiTaslagi> ciktilar = {};                 // without the waste
    std::shared_ptr<const IslemTaslagi> yuklenen = {}; // the saved operation; null for a new one

    bool yeni() const { return !yuklenen; }
    bool kesim() const { return tur == QLatin1String("kesim"); }
    bool soguma() const { return tur == QLatin1String("soguma"); }

    QList<CiktiTaslagi> sayilanlar() const; // the lines with a weight: the others are not saved
    Ondalik fireKg() const;                 // negative when more comes out than went in
    QList<Ondalik> maliyetler() const;      // of each line, and of the waste, which bears none
    QString an() const;                     // date and time as stored, to the minute

    bool ayniIcerik(const IslemTaslagi &o) const; // whether both are saved as the same
};
