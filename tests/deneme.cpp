#include "deneme.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QStandardPaths>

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

int main(int sayi, char **degerler)
{
    testing::InitGoogleTest(&sayi, degerler);
    if (testing::GTEST_FLAG(list_tests))
        return RUN_ALL_TESTS();
    qputenv("TZ", "Europe/Istanbul");
    QStandardPaths::setTestModeEnabled(true);
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication uygulama(sayi, degerler);
    setlocale(LC_NUMERIC, "C");
    return RUN_ALL_TESTS();
}
