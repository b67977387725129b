// Pictures from the user's files, made fit to be stored.
#pragma once

#include <QImage>

#include <optional>

namespace Gorsel {
QImage oku(const QByteArray &dosya);             // PNG, JPEG, WebP or GIF, upright; null for anything else
QImage sigdir(const QImage &gorsel, QSize kutu); // shrinks it into the box, never enlarges it
QByteArray png(const QImage &gorsel);            // as small as it gets
// On white, in the first of the qualities in which it fits.
std::optional<QByteArray> jpeg(const QImage &gorsel, qsizetype enCokBayt, std::initializer_list<int> kaliteler);
} // namespace Gorsel
