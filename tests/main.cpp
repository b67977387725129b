#include <gtest/gtest.h>

#include <QApplication>
#include <QStandardPaths>
#include <QThread>
#include <QTime>

int main(int sayi, char **degerler)
{
    testing::InitGoogleTest(&sayi, degerler);
    if (testing::GTEST_FLAG(list_tests))
        return RUN_ALL_TESTS();
    qputenv("TZ", "Europe/Istanbul");
    // What a test calls today is one day from its beginning to its end.
    if (const int geceyeKalan = QTime::currentTime().msecsTo(QTime(23, 59, 59, 999)); geceyeKalan < 30'000)
        QThread::msleep(geceyeKalan + 1);
    qputenv("QT_FATAL_CRITICALS", "1"); // what a debug build complains of fails the test
    QStandardPaths::setTestModeEnabled(true);
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication uygulama(sayi, degerler);
    setlocale(LC_NUMERIC, "C");
    return RUN_ALL_TESTS();
}
