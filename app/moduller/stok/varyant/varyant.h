// Products that come in several kinds, such as a shirt in sizes and colours. Each kind is a stock card of its own,
// which stores what it is as {"Beden":"M","Renk":"Kırmızı"}.
#pragma once

#include <QStringList>

struct Ozellik {
    QString ad;           // Beden
    QStringList degerler; // S, M, L

    bool operator==(const Ozellik &) const = default;
};

QList<Ozellik> ozellikleriCoz(const QString &json); // as a model stores them; none when it can't be read
QString ozelliklerJson(const QList<Ozellik> &ozellikler);

// One value of each attribute, in every way; the first attribute changes last.
QList<QStringList> kombinasyonlar(const QList<Ozellik> &ozellikler);
// How many those are, before anybody makes them.
qint64 kombinasyonSayisi(const QList<Ozellik> &ozellikler);

QString varyantJson(const QList<Ozellik> &ozellikler, const QStringList &degerler);
QString varyantMetni(const QString &json); // M / Kırmızı

QString kodParca(const QString &deger); // what a value adds to the card's code: Kırmızı gives KIRMIZ
