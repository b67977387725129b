// Pictures of the web shop, which travel as base64 text of their file.
#pragma once

#include <QImage>
#include <QString>

// What the shop gets: fits into the box, as JPEG. With `pngKoru` a picture with transparent places stays one. Fails
// with a message for the user.
QString vitrinGorselHazirla(const QByteArray &dosya, QSize kutu, bool pngKoru = false);
