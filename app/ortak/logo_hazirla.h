// The company's logo as it is stored and printed.
#pragma once

#include <QByteArray>
#include <QString>

struct Logo {
    QString ad; // logo.png or logo.jpg
    QByteArray bayt;
};

Logo logoHazirla(const QByteArray &dosya); // fails with a message for the user
