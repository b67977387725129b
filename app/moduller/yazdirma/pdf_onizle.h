// The one preview of everything that is printed: the pages over the window, to be printed or kept as a file.
#pragma once

#include "cekirdek/gorev.h"

#include <QWidget>

// `olustur` makes the document on another thread, so it captures copies. Ends when the preview is closed. Without a
// file name the title serves.
Gorev<> pdfOnizle(QWidget *baglam, QString baslik, std::function<QByteArray()> olustur, QString dosyaAdi = {});
