// Hands a sale to the fiscal cash register and keeps the cashier company until it has an end.
//
//     const QJsonObject istek = yazarKasaIstegi(cihaz, taslak, {.nakit = nakit, .kart = kart, .kasaId = kasa});
//     const YazarKasaSonucu sonuc = co_await yazarKasadaBekle(this, kap, istek, cihaz);
//     if (sonuc.son == YazarKasaSonucu::kesildi)
//         co_await yaz(this, [=, &kap = kap] { return yazarKasaSatisiKaydet(kap, sonuc.satis, false); });
//
// The basket may be sold anew only when it has ended with `olmadi`.
#pragma once

#include "cekirdek/kap.h"
#include "moduller/yazar_kasa/yazar_kasa_takibi.h"

#include <QWidget>

Gorev<YazarKasaSonucu> yazarKasadaBekle(QWidget *baglam, Kap &kap, QJsonObject istek, QJsonObject cihaz);
