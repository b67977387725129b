// E-documents of former years that a company brings along from its previous provider.
#pragma once

#include <QByteArray>
#include <QStringList>

struct EskiBelgePaketi {
    static constexpr qint64 enBuyuk = 100 * 1024 * 1024;

    QString ad;
    QByteArray bayt;
};

// One ZIP goes as it is, everything else is packed into one. Takes long, and fails when it is too much at once.
EskiBelgePaketi eskiBelgePaketi(const QStringList &dosyalar);
