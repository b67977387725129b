// Long work on another thread, so that the window stays alive:
//
//     const QByteArray dosya = co_await arkaPlanda([veri] { return xlsxOlustur(veri); });
//
// It works on copies: whatever the function captures is its own.
#pragma once

#include <QCoreApplication>
#include <QFuture>
#include <QPromise>
#include <QThreadPool>
#include <QTimer>

template <class F> QFuture<std::invoke_result_t<F>> arkaPlanda(F f)
{
    using Sonuc = std::invoke_result_t<F>;
    const auto soz = std::make_shared<QPromise<Sonuc>>();
    soz->start();
    QThreadPool::globalInstance()->start([soz, f = std::move(f)]() mutable {
        try {
            if constexpr (std::is_void_v<Sonuc>)
                f();
            else
                soz->addResult(f());
        } catch (...) {
            soz->setException(std::current_exception());
        }
        soz->finish();
    });
    return soz->future();
}

// Lets go of a long list where nobody waits for it: half a million rows take a fifth of a second to free. Whoever else
// holds it here must have let go by the next turn of the event loop.
template <class T> void arkaPlandaBirak(T liste)
{
    QTimer::singleShot(0, qApp, [liste = std::move(liste)]() mutable {
        QThreadPool::globalInstance()->start([son = std::move(liste)] {});
    });
}
