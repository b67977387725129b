#include "deneme.h"

#include <QDeadlineTimer>

bool olunca(const std::function<bool()> &kosul)
{
    const QDeadlineTimer son(10'000);
    while (!kosul()) {
        if (son.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents, 5);
    }
    return true;
}

void PrintTo(const QString &metin, std::ostream *os)
{
    *os << '"' << metin.toStdString() << '"';
}
