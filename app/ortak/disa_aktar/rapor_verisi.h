// What lists and reports hand over for export; Excel and PDF are made from the same value.
#pragma once

#include "temel/ondalik.h"

#include <QDate>

#include <variant>

struct RaporSutunu {
    QString baslik;
    bool sayisal = false;
    double genislik = 20; // in characters
    bool uzunTarih = false;
    bool miktar = false; // decimals are quantities: with as many places as they need
};

// A number with something beside it, such as "12 Adet" or "1.234,50 A": Excel can add it up and shows it the same way.
struct YaziliSayi {
    Ondalik deger;
    QString metin;

    bool operator==(const YaziliSayi &) const = default;
};

// Nothing, a text, an amount or other decimal, a count, a day, or a number with its text.
using RaporHucresi = std::variant<std::monostate, QString, Ondalik, qint64, QDate, YaziliSayi>;

struct RaporVerisi {
    QString baslik;
    QString altBaslik = {};
    QList<RaporSutunu> sutunlar = {};
    QList<QList<RaporHucresi>> satirlar = {}; // a short row has nothing in its last cells
    std::optional<QList<RaporHucresi>> toplam = {};
    bool yalin = false; // without title rows, so that the table can be read back
};

QString hucreMetni(const RaporHucresi &hucre, bool sayisal = false);
QString hucreMetni(const RaporHucresi &hucre, const RaporSutunu &sutun); // as it stands in this column

// The suggested file name without its ending: the title in plain letters, and the day.
QString dosyaAdi(const QString &baslik, QDate bugun = QDate::currentDate());
