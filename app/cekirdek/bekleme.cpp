/*
 * Bounds waits with a single-shot timer. The awaited event restarts it at zero, so event and
 * deadline leave olayaKadar the same way, and sonunaKadar asks the future itself whether it has
 * finished.
 */
#include "bekleme.h"

#include <QTimer>

Gorev<> olayaKadar(QDeadlineTimer son, std::function<void(const QObject *, std::function<void()>)> bagla)
{
    QTimer sure;
    sure.setSingleShot(true);
    const auto bitti = QtFuture::connect(&sure, &QTimer::timeout);
    sure.start(int(son.remainingTime()));
    if (bagla)
        bagla(&sure, [&sure] { sure.start(0); });
    co_await bitti;
}

Gorev<bool> sonunaKadar(QFuture<void> is, QDeadlineTimer son)
{
    QFutureWatcher<void> izleyici;
    co_await olayaKadar(son, [&](const QObject *baglam, const std::function<void()> &oldu) {
        // Connected before setFuture, so that no end is missed.
        QObject::connect(&izleyici, &QFutureWatcherBase::finished, baglam, oldu);
        izleyici.setFuture(is);
    });
    co_return is.isFinished();
}
