// Reads the tables that people bring from other programs: CSV texts and the first sheet of Excel workbooks.
#pragma once

#include "temel/ondalik.h"

struct TabloHucresi {
    QString metin;
    bool sayi = false;     // a number cell of a workbook: its decimals follow a comma, whatever the user had typed
    bool virgullu = false; // of a CSV file with commas, which may also have cut a value
    bool belirsiz = false; // "1.250" in a column whose decimals follow a point: 1250 or one and a quarter
    bool gun1904 = false;  // of a workbook from a Mac: a date counts its days from 1904

    bool dolu() const { return !QStringView(metin).trimmed().isEmpty(); }
    bool operator==(const TabloHucresi &) const = default;
};
using Tablo = QList<QList<TabloHucresi>>; // rows may differ in length; blank ones are left out

QString metneCevir(const QByteArray &veri); // UTF-8, or else Windows-1254

Tablo tabloOku(const QByteArray &veri, const QString &dosyaAdi); // fails with a message for the user
Tablo tabloDosyasiOku(const QString &yol);                       // the same with a file of this computer

// Why nobody can tell what belongs under which title, as in "Ali,1.250,50"; null when that is clear.
QString satirKusuru(const QList<TabloHucresi> &basliklar, const QList<TabloHucresi> &satir);

// What stands in place of a text that is lost.
bool kisaltilmisSayi(const TabloHucresi &hucre);
bool formulHatasi(const TabloHucresi &hucre);
inline bool bozukHarfli(const TabloHucresi &hucre) { return hucre.metin.contains(QChar::ReplacementCharacter); }

// What such a cell means, written the Turkish or the English way.
std::optional<Ondalik> sayiCoz(QString metin);
QString tarihCoz(const QString &metin); // as yyyy-MM-dd, null when it is no date
QString tarihCoz(const TabloHucresi &hucre);

// Other programs write sums below or between the rows: beside the amounts, the only text is what they are.
bool toplamSatiri(const QStringList &metinler);
