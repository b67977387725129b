/*
 * Turns colour texts into colours, with a fallback for anything malformed.
 */
#include "renkler.h"

#include <QRegularExpression>

QColor R::hex(const QString &metin, const QColor &varsayilan)
{
    static const QRegularExpression desen("^#[0-9a-fA-F]{6}$");
    // The $ also matches before a final newline, hence the check of the length.
    return desen.match(metin).hasMatch() && metin.size() == 7 ? QColor(metin) : varsayilan;
}
