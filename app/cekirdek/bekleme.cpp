#include "bekleme.h"

#include <QTimer>

Gorev<bool> sonunaKadar(QFuture<void> is, QDeadlineTimer son)
{
    QTimer sure;
    sure.setSingleShot(true);
    QFutureWatcher<void> izleyici;
    QObject::connect(&izleyici, &QFutureWatcherBase::finished, &sure, [&sure] { sure.start(0); });
    const auto bitti = QtFuture::connect(&sure, &QTimer::timeout);
    sure.start(int(son.remainingTime()));
    izleyici.setFuture(is);
    co_await bitti;
    co_return is.isFinished();
}
