// The company's logo as it is stored and printed.
#pragma once

#include <QByteArray>
#include <QString>

struct LogoDosyasi {
    QString ad; // logo.png or logo.jpg
    QByteArray bayt;
};

LogoDosyasi logoHazirla(const QByteArray &dosya); // fails with a message for the user
