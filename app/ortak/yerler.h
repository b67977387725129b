// The place of each id in a list, in the order in which they first come. Rows of a long ledger that name each other's
// cards by their places take a fraction of the room.
#pragma once

#include <QHash>
#include <QStringList>

class Yerler {
public:
    Yerler() = default;
    explicit Yerler(const QStringList &idler)
    {
        for (const QString &id : idler)
            yeri(id);
    }
    int yeri(const QString &id) // at the end for a new one
    {
        if (sonYer >= 0 && id == sonId) // lines of one document follow each other
            return sonYer;
        sonId = id;
        const auto bilinen = yerler.constFind(id);
        if (bilinen != yerler.cend())
            return sonYer = *bilinen;
        sonYer = int(sirali.size());
        sirali << id;
        yerler.insert(id, sonYer);
        return sonYer;
    }
    QList<int> yerleri(const Yerler &digeri) // of its ids, in their order there
    {
        QList<int> sonuc;
        for (const QString &id : digeri.sirali)
            sonuc << yeri(id);
        return sonuc;
    }
    int bilinenYeri(const QString &id) const { return yerler.value(id, -1); } // from any thread
    const QHash<QString, int> &hepsi() const { return yerler; }
    const QStringList &idler() const { return sirali; }

private:
    QStringList sirali;
    QHash<QString, int> yerler;
    QString sonId;
    int sonYer = -1;
};
