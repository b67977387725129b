// The sales of one day at the till: how many, how they were paid, and their VAT.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "ortak/baski.h"
#include "ortak/firma_bilgisi.h"
#include "temel/ondalik.h"

#include <QDate>

struct ZVeri {
    struct Kdv {
        QString oran;
        Ondalik matrah;
        Ondalik kdv;
    };
    QDate gun;
    int satis = 0;
    int iptal = 0;
    Ondalik toplam;
    QList<std::pair<QString, Ondalik>> odemeler; // by kind, with what stays on accounts at the end
    QList<Kdv> kdvler;                           // by rate
};
QString zOdemeAdi(const QString &tur);

ZVeri zHesapla(VtDosyasi &d, const QString &sirketId, QDate gun);
BaskiBelgesi zPdf(const ZVeri &z, const FirmaBilgisi &firma); // on roll paper
