// A list that rises from the foot of the window.
#pragma once

#include <QColor>
#include <QWidget>

#include <functional>

class Katman;
class QLayout;

struct AltSayfaSatiri {
    QString ikon;
    QColor renk;
    QString ad;
    QString altMetin;
    std::function<void()> ac; // once the list has gone
};

void altSayfaAc(QWidget *kimden, const QString &baslik, const QList<AltSayfaSatiri> &satirlar,
                const QString &bosMetni = {});

// The same with any content below a part that stays in view. A tap outside, Esc or pulling it down closes it.
Katman *altSayfaAc(QWidget *kimden, QLayout *ust, QLayout *govde);
