// An order from a marketplace, as the service reports it. In the books it is a received order, `belgeId`.
#pragma once

#include "temel/ondalik.h"

#include <QJsonObject>

struct PazaryeriSiparisi {
    QString id;
    QVariant tarih;
    QString magaza;
    QString saglayici;
    QString disNo; // its number on the marketplace
    QString musteri;
    Ondalik tutar;
    QString durum;
    QString hata;
    QString kargo;
    QString belgeId; // empty until the service has opened it
    QString belgeNo;
    QString faturaId; // empty until the service knows of the invoice
    QString faturaNo;
    QString ebelgeDurum;
    QString linkDurum; // of the link to the invoice, which the marketplace gets
    QString linkHata;

    explicit PazaryeriSiparisi(const QJsonObject &siparis = {});

    bool iptal() const { return durum == QLatin1String("iptal"); }
    bool faturalanir() const { return !belgeId.isEmpty() && faturaId.isEmpty() && !iptal(); }
};
