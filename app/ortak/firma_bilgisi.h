// What every printed document says about the company.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QImage>

struct FirmaBilgisi {
    QString unvan;
    QString vergiSatiri = {};
    QString adres = {};
    QString iletisim = {};
    QString iban = {}; // this and what follows are general print settings
    QString banka = {};
    QString altNot = {};
    QImage logo = {};
};

Gorev<FirmaBilgisi> firmaBilgisi(Kap &kap);
