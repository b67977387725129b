// The company's logo as it is stored and printed.
#pragma once

#include <QByteArray>
#include <QString>

struct HazirLogo {
    QString ad; // logo.png or logo.jpg
    QByteArray bayt;
};

HazirLogo logoHazirla(const QByteArray &dosya); // fails with a message for the user
