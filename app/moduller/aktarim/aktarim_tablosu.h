// What is made of a spreadsheet before anything is written: its columns by their titles, and its rows, each with what
// will become of it.
#pragma once

#include "ortak/tablo_okuyucu.h"

#include <QHash>
#include <QMap>
#include <QSet>

struct AktarimAlani {
    QString alan;   // names the value in a row
    QString baslik; // in the template and in the help; as a title in a file it is known too
    QString ornek;  // in the template
    bool zorunlu = false;
    QStringList esanlamlar = {}; // further titles, in the form of `sade`
    bool sayisal = false;        // otherwise a number cell was taken for one, such as the code 120.01
};
const QList<AktarimAlani> &cariAktarimAlanlari();
const QList<AktarimAlani> &stokAktarimAlanlari();

QString sade(const QString &metin); // "Ünvan", "ÜNVAN" and "unvan " are one title

// The column of each field that has one. An earlier field takes the column that two could have, and of two columns with
// the same title the left one counts.
QMap<QString, int> sutunEsle(const QList<TabloHucresi> &basliklar, const QList<AktarimAlani> &alanlar);

// The column that has one of these titles, in the form of `sade`; -1 when there is none.
qsizetype sutunBul(const Tablo &tablo, const QStringList &basliklar);

inline const QStringList acilisAlanlari{"borc", "alacak", "bakiye", "miktar"}; // what cards are opened with

enum class SatirDurumu { yeni, guncelle, hata };

struct AktarimSatiri {
    int satirNo = 0; // the titles are row 1
    QHash<QString, QString> degerler = {};
    QStringList hatalar = {};
    QString mevcutId = {};     // of the card that it brings up to date, null for a new one
    bool acilisiKalir = false; // unless the openings are written too
    QDate acilisGunu = {};     // of the opening in the books that it replaces
    bool aktarildi = false;

    QString deger(const QString &alan) const { return degerler.value(alan); }
    QString kod() const { return deger(QStringLiteral("kod")).toUpper(); } // as cards hold it
    SatirDurumu durum() const
    {
        return !hatalar.isEmpty() ? SatirDurumu::hata : mevcutId.isNull() ? SatirDurumu::yeni : SatirDurumu::guncelle;
    }
    bool bekliyor() const { return hatalar.isEmpty() && !aktarildi; } // for a run
};

struct AktarimOzeti {
    QList<AktarimSatiri> satirlar;
    QMap<QString, int> sutunlar;
    int oturumNo = 0; // the session that it was read in
    // Rows without a code are known by their names alone: so it counts which cards others have added since.
    qint64 sonKayit = 0; // place of the newest card that was looked at
    QSet<QString> yeniAdlar = {};
    QStringList degisenler = {}; // names and openings of cards that it changes, in words
    // A list may say what cards were opened with, or what there was when it was saved: taken for an opening, all that
    // has moved since would count twice. So cards that have moved get theirs only from our own template, or on demand;
    // also where the amount is the same, since the date may be another one.
    bool acilislarDa = false;
    QStringList acilislar = {}; // what it would do then, in words
    int bedelsiz = 0;           // new goods that it opens without saying what they cost

    bool sutunVar(const QString &alan) const { return sutunlar.contains(alan); }
    // Of the rows that are not in yet.
    int yeni() const { return say(SatirDurumu::yeni); }
    int guncelle() const { return say(SatirDurumu::guncelle); }
    int hatali() const { return say(SatirDurumu::hata); }
    int aktarilacak() const { return yeni() + guncelle(); }
    int aktarilan() const;
    int acilisiKalan() const { return int(std::ranges::count_if(satirlar, &AktarimSatiri::acilisiKalir)); }

private:
    int say(SatirDurumu durum) const;
};

// Other programs write the company and the date above the titles. Puts the titles first; each row keeps its place.
Tablo basliktanItibaren(Tablo tablo, const QList<AktarimAlani> &alanlar);

// The rows below the titles. Fails when there are none, or when a required column is missing.
AktarimOzeti satirlariOku(const Tablo &tablo, const QList<AktarimAlani> &alanlar);

// As people write amounts; none for what would be a barcode in the wrong column.
std::optional<Ondalik> aktarilanSayi(const QString &metin);

// A card that is in the books already.
struct KayitliKart {
    QString id;
    QString kod;
    QString ad;
    QStringList kimlikNolar = {}; // tax and identity number
};

// Finds the card of each row: by its code, then by its number, and, for a row without a code, by exactly its name. Each
// card belongs to one row. When another row has it already, one with a code of its own is a new card, and one without
// is an error: whatever part of the file is in by now, the same file gives the same cards. Codes that the file repeats
// are errors too.
void kartlariEsle(QList<AktarimSatiri> &satirlar, const QList<KayitliKart> &kartlar, const QString &adAlani,
                  const QString &noAlani = {});
