// What was printed, as its reader has it: the texts of the pages, and their pictures.
#pragma once

#include "ortak/baski.h"

#include <QBuffer>
#include <QPdfDocument>
#include <QPdfSelection>

// Qt's PDF view leaves a gesture recognizer and a thread behind; no test that opens one is searched for leaks.
extern "C" __attribute__((weak)) void __lsan_disable();
extern "C" __attribute__((weak)) void __lsan_enable();
struct SizintiAranmaz {
    SizintiAranmaz()
    {
        if (__lsan_disable)
            __lsan_disable();
    }
    ~SizintiAranmaz()
    {
        if (__lsan_enable)
            __lsan_enable();
    }
};

struct Kagit {
    explicit Kagit(const BaskiBelgesi &belge) : Kagit(belge.pdf()) {}
    explicit Kagit(const QByteArray &icerik) : veri(icerik)
    {
        tampon.setBuffer(&veri);
        tampon.open(QIODevice::ReadOnly);
        pdf.load(&tampon);
        for (int i = 0; i < pdf.pageCount(); ++i) {
            metinler << pdf.getAllText(i).text().remove(u'\r');
            sayfalar << metinler.last().simplified().remove(u' ');
        }
    }
    QImage resim(int sayfa)
    {
        constexpr double nokta = 4 / yaziciNoktasi; // four pixels for each dot of a label printer
        QImage kagit((pdf.pagePointSize(sayfa) * nokta).toSize(), QImage::Format_RGB32);
        kagit.fill(Qt::white);
        QPainter(&kagit).drawImage(0, 0, pdf.render(sayfa, kagit.size()));
        return kagit;
    }
    bool yaziyor(QString metin) const // on one of its pages, whatever the lines
    {
        metin.remove(u' ');
        return std::ranges::any_of(sayfalar, [&](const QString &s) { return s.contains(metin); });
    }

    QByteArray veri;
    QBuffer tampon;
    QPdfDocument pdf;
    QStringList metinler; // line by line; blanks are guessed from the distances,
    QStringList sayfalar; // so here the same without any
};
