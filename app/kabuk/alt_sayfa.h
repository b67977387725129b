// A list that rises from the foot of the phone shell.
#pragma once

#include <QColor>
#include <QWidget>

#include <functional>

struct AltSayfaSatiri {
    QString ikon;
    QColor renk;
    QString ad;
    QString altMetin;
    std::function<void()> ac; // once the list has gone
};

void altSayfaAc(QWidget *kimden, const QString &baslik, const QList<AltSayfaSatiri> &satirlar,
                const QString &bosMetni = {});
