// What every printed document says about the company.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

struct FirmaBilgisi {
    QString unvan;
};

Gorev<FirmaBilgisi> firmaBilgisi(Kap &kap);
