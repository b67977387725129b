#include "deneme.h"

#include <QDeadlineTimer>
#include <QTimer>

bool olunca(const std::function<bool()> &kosul)
{
    const QDeadlineTimer son(60'000); // only what fails takes that long; a busy machine may need a part of it
    QTimer uyandir; // the condition may be about another thread
    uyandir.start(5);
    while (!kosul()) {
        if (son.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    return true;
}

void PrintTo(const QString &metin, std::ostream *os) { *os << '"' << metin.toStdString() << '"'; }
