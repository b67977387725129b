// The ticket on roll paper: what the guests see before they pay, or what travels with a package order.
#pragma once

#include "ortak/baski.h"
#include "ortak/firma_bilgisi.h"

#include <QJsonObject>

BaskiBelgesi adisyonPdf(const QJsonObject &adisyon, const FirmaBilgisi &firma);
