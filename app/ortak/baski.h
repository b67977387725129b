// Pages for PDF files and printers alike. All lengths are in points, from the upper left corner inside the margins.
#pragma once

#include <QFontMetricsF>
#include <QPagedPaintDevice>
#include <QPageRanges>
#include <QPainter>

struct BaskiTipi {
    QFont tip;
    QFontMetricsF olcu;

    double satirBoyu() const { return olcu.lineSpacing(); }
};

class Baski {
public:
    explicit Baski(QPagedPaintDevice &aygit);

    QSizeF alan() const;
    void yeniSayfa();

    BaskiTipi tip(double boy, QFont::Weight agirlik = QFont::Normal) const;
    QStringList satirlaraBol(const QString &metin, const BaskiTipi &tip, double genislik) const;
    // One line of text at the left or the right end of a stretch whose top is `yer`.
    void yaz(const QString &satir, const BaskiTipi &tip, const QColor &renk, QPointF yer, double genislik = 0,
             bool saga = false);
    void doldur(const QRectF &kutu, const QColor &renk);

private:
    bool basilir() const { return istenenler.isEmpty() || istenenler.contains(sayfaNo); }

    QPagedPaintDevice &aygit;
    QPainter cizer;
    const double cozunurluk;
    const QPageRanges istenenler; // the pages that the user asked the printer for; all when there are none
    int sayfaNo = 1;
    bool basildi = false; // a page has come out already
};

// What the preview shows is what the printer draws, each as sharp as it can.
struct BaskiBelgesi {
    QString baslik;
    QPageLayout sayfa;
    std::function<void(Baski &)> ciz; // runs on another thread, so it captures copies

    QByteArray pdf() const;
};
