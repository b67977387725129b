// For what says "today", "this month" or "overdue" on a screen that stays open past midnight.
#pragma once

#include <QDate>
#include <QTimer>

#include <utility>

// Calls f once a new day has begun, for as long as the context object lives.
template <class F> void yeniGunde(QObject *baglam, F f)
{
    auto *saat = new QTimer(baglam);
    QObject::connect(saat, &QTimer::timeout, baglam, [f, gun = QDate::currentDate()]() mutable {
        const QDate bugun = QDate::currentDate();
        if (std::exchange(gun, bugun) != bugun)
            f();
    });
    saat->start(std::chrono::minutes(1)); // one alarm at midnight would be late after a sleep
}
