// What lists and reports hand over for export; Excel and PDF are made from the same value.
#pragma once

#include "ortak/ondalik.h"

#include <QDate>

#include <variant>

struct RaporSutunu {
    QString baslik;
    bool sayisal = false;
    double genislik = 20; // in characters
    bool uzunTarih = false;
};

// Nothing, a text, an amount or other decimal, a count, or a day.
using RaporHucresi = std::variant<std::monostate, QString, Ondalik, qint64, QDate>;

struct RaporVerisi {
    QString baslik;
    QString altBaslik = {};
    QList<RaporSutunu> sutunlar = {};
    QList<QList<RaporHucresi>> satirlar = {}; // a short row has nothing in its last cells
    std::optional<QList<RaporHucresi>> toplam = {};
    bool yalin = false; // without title rows, so that the table can be read back
};

QString hucreMetni(const RaporHucresi &hucre, bool sayisal = false);

// The suggested file name without its ending: the title in plain letters, and the day.
QString dosyaAdi(const QString &baslik, QDate bugun = QDate::currentDate());
