// The one preview of everything that is printed: the pages over the window, to be printed or kept as a file.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/baski.h"

#include <QWidget>

// Ends when the preview is closed. Without a file name the document's title serves.
Gorev<> pdfOnizle(QWidget *baglam, BaskiBelgesi belge, QString dosyaAdi = {});
