// An order that leaves the house: for whom it is and where it goes. Who calls often is found by the telephone number.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QColor>
#include <QJsonObject>
#include <QWidget>

struct PaketIstegi {
    QJsonObject mevcut = {};               // the ticket whose customer is changed; empty for a new order
    QString tur = QStringLiteral("paket"); // of a new one; "gelal" is fetched by the customer
};

// The order's ticket as the service has it then; nothing when the user gave up.
Gorev<std::optional<QJsonObject>> paketFormu(QWidget *kimden, Kap &kap, PaketIstegi istek);

QColor paketRengi(const QString &tur);
