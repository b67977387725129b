// Waiting that has an end, for whatever a user waits for.
#pragma once

#include "gorev.h"

#include <QDeadlineTimer>
#include <QPromise>

// Until `bagla`, which connects what is waited for, has `oldu` called; no longer than that, and all of it without.
Gorev<> olayaKadar(QDeadlineTimer son,
                   std::function<void(const QObject *baglam, std::function<void()> oldu)> bagla = {});

// Waits for the end of an operation, but no longer than that; false when it still goes on.
Gorev<bool> sonunaKadar(QFuture<void> is, QDeadlineTimer son);

namespace gorev {
template <class T> Gorev<> sozuTut(Gorev<T> is, std::shared_ptr<QPromise<T>> soz)
{
    try {
        if constexpr (std::is_void_v<T>)
            co_await std::move(is);
        else
            soz->addResult(co_await std::move(is));
    } catch (const std::exception &) {
        soz->setException(std::current_exception());
    }
    soz->finish();
}
} // namespace gorev

// An operation that goes on by itself, whoever waits for it, and for however long.
template <class T> QFuture<T> beraber(Gorev<T> is)
{
    const auto soz = std::make_shared<QPromise<T>>();
    soz->start();
    (void)gorev::sozuTut(std::move(is), soz);
    return soz->future();
}
