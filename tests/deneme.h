// What every test starts with.
#pragma once

#include <gtest/gtest.h>

#include "cekirdek/gorev.h"

#include <QCoreApplication>

// Runs the event loop until the operation has ended, and gives its result or throws its failure.
template <class T> T bekle(Gorev<T> g)
{
    while (!g.bitti())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    return g.await_resume();
}
template <class T> T bekle(QFuture<T> f)
{
    return bekle([](QFuture<T> f) -> Gorev<T> { co_return co_await std::move(f); }(std::move(f)));
}

// Runs the event loop until the condition holds; false after a minute.
bool olunca(const std::function<bool()> &kosul);

// Googletest shows texts with it.
void PrintTo(const QString &metin, std::ostream *os);
