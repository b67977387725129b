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

// A table that flows over as many pages as it needs and repeats its header on each. Rows are asked for while they are
// laid out and drawn, so long tables take no memory; one that is higher than a page goes on on the next.
class BaskiTablosu {
public:
    struct Sutun {
        QString baslik;
        double pay; // of the width
        bool saga = false;
    };
    struct Satir {
        QStringList hucreler;
        QColor zemin = {};
        bool kalin = false;
    };

    BaskiTablosu(Baski &baski, const QList<Sutun> &sutunlar, qsizetype satirSayisi,
                 std::function<Satir(qsizetype)> satir);

    int sayfala(double boy); // breaks the table into pages of this height and gives their number
    void ciz(int sayfa, double ust);

private:
    struct Konum {
        qsizetype satir = 0;
        qsizetype metinSatiri = 0; // within a row that began on an earlier page
    };
    using Hucreler = QList<QStringList>; // the lines of each cell

    QList<double> enUzunKelimeler() const;
    void genislikleriBul();
    Hucreler bol(const QStringList &hucreler, const BaskiTipi &tip) const;
    void satirCiz(const Hucreler &hucreler, qsizetype ilk, qsizetype sayi, const BaskiTipi &tip, const QColor &yazi,
                  const QColor &zemin, double ust) const;
    Konum sayfa(Konum bas, double ust, bool cizerek) const; // where the next page begins

    Baski &baski;
    const QList<Sutun> sutunlar;
    const qsizetype satirSayisi;
    const std::function<Satir(qsizetype)> satir;
    BaskiTipi duz;
    BaskiTipi kalin;
    QList<double> genislikler;
    Hucreler basliklar;
    qsizetype baslikSatiri = 1; // lines of the header
    double boy = 0;
    QList<Konum> sayfalar;
};
