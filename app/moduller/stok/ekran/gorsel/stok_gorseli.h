// The picture of a stock card as it is stored: a small JPEG in base64.
#pragma once

#include "cekirdek/gorev.h"

#include <QImage>
#include <QWidget>

QString gorselHazirla(const QByteArray &dosya); // fails with a message for the user
QImage gorselCoz(const QString &veri);          // null for what is no picture

// Lets the user pick a file and prepares it; nothing when the user gave up.
Gorev<std::optional<QString>> gorselSec(QWidget *baglam);
