// The assistant's answers use a little markdown: bold words, lists and tables. Everything else stays the text that it
// is.
#pragma once

#include <QColor>
#include <QString>

class QTextDocument;

void miniMarkdown(QTextDocument &belge, const QString &metin, const QColor &renk);
