#pragma once

#include <QFont>
#include <QStringList>

// A text as it stands in lines of that width. What the last one can't hold is cut with an ellipsis.
QStringList satirlaraBol(const QString &metin, const QFont &tip, double en, int enCok);
