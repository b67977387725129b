// What the parts of a service slip have cost: each at the average cost of its card, as ortalamaMaliyet gives it.
#pragma once

#include <QByteArray>

// SQL for the sum in kuruş. `belgeId` is the column that holds the slip's id.
QByteArray parcaMaliyeti(const QByteArray &belgeId);
