// The program's line icons. Every screen names them by a word; a name that is not known draws the sheet of `belge`.
#pragma once
#include <QColor>
#include <QPointF>
#include <QStringList>

class QPainter;

namespace Ikonlar {
QByteArray svg(const QString &ad, const QColor &renk, double kalinlik = 2);
QStringList adlar();
} // namespace Ikonlar

void ikonCiz(QPainter &p, const QString &ad, QPointF solUst, double boyut, const QColor &renk, double kalinlik = 2);
