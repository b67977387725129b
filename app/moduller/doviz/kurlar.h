// The exchange rates that arrive by sync.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "temel/ondalik.h"

#include <QDate>
#include <QMap>

struct DovizKuru {
    Ondalik alis;
    Ondalik satis;
    QString tarih;
    bool elle = false; // entered by a user

    bool operator==(const DovizKuru &) const = default;
};
using SonKurlar = QMap<QString, DovizKuru>;

Deger<SonKurlar> &sonKurSaglayici(Kap &kap); // the latest rate of each currency
QStringList kurKodlari(const SonKurlar &kurlar); // their currencies, those with the newest rates first

Deger<Satirlar> &dovizKurGecmisiSaglayici(Kap &kap); // every day's, the newest first

// The latest rate that there was that day.
std::optional<DovizKuru> gununKuru(Kap &kap, const QString &kod, QDate gun);
