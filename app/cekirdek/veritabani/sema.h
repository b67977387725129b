// The schema of the local database, and the indexes that only serve its speed.
#pragma once

#include <QByteArray>
#include <QHash>
#include <QList>
#include <QString>

struct SutunTanimi {
    QString ad;
    bool tamSayi;   // INTEGER, otherwise TEXT
    QString kisit;  // as declared, empty for a nullable column
    bool eklenemez; // NOT NULL without a default: a table that has rows takes it only with one
};

struct TabloTanimi {
    QString ad;
    QList<SutunTanimi> sutunlar;
    QList<int> anahtar; // positions of the key columns, in key order
    QString tabloKisiti;
    bool yerel = false; // never leaves the device
    QHash<QString, int> yerler;

    // Whose balance or quantity a row of this table changes, and the column that names it.
    enum Sahip { SahipYok, SahipCari, SahipStok } sahip = SahipYok;
    QString sahipSutunu;

    int sira(const QString &sutun) const { return yerler.value(sutun, -1); }
    QByteArray kur() const;   // CREATE TABLE
    QByteArray dizin() const; // CREATE INDEX over the company, empty for tables without one
    QByteArray sutunEkle(int sira) const;
};

namespace sema {
inline constexpr int surum = 13;

const QList<TabloTanimi> &tablolar();
const TabloTanimi *tablo(const QString &ad); // none for a name that the schema lacks

// Indexes outside the schema, made anew whenever they are missing. Each serves a query that would read a whole table.
const QList<QByteArray> &hizDizinleri(); // CREATE INDEX IF NOT EXISTS …
const QList<QByteArray> &hizDizinleriniSil();
QStringList hizDiziniAdlari();

// `yx_bakiyeler` holds what each cash box, bank account and credit card has taken in less what it gave, in hundredths
// of its movements' amounts, and how many of these there are. The file keeps it by itself with every movement that is
// written, whoever writes: summing a million of them anew after each would take half a second.
QByteArray bakiyeler(); // creates it, filled
} // namespace sema
