#include "ikonlar.h"
#include <QtSvg/QSvgRenderer>
#include <QtWidgets>

static const QHash<QString, const char *> &yollar()
{
    static const char *bina = "M3.5 9.5L12 4l8.5 5.5z M5.8 13v4.5 M10 13v4.5 M14 13v4.5 M18.2 13v4.5 M3.5 20.5h17";
    static const char *kisiler =
        "M9 11.2a3.6 3.6 0 1 0 0-7.2 3.6 3.6 0 0 0 0 7.2z M2.5 20v-1a4.6 4.6 0 0 1 4.6-4.6h3.8a4.6 4.6 0 0 1 4.6 4.6v1 "
        "M16 4.3a3.6 3.6 0 0 1 0 6.6 M18.3 14.7a4.6 4.6 0 0 1 3.2 4.3v1";
    static const QHash<QString, const char *> t{
        {"genel_bakis", "M4 4h6v6H4z M14 4h6v6h-6z M4 14h6v6H4z M14 14h6v6h-6z"},
        {"cari", kisiler},
        {"personel", kisiler},
        {"kasa", bina},
        {"banka", bina},
        {"stok", "M12 3l8 4.4v9.2L12 21l-8-4.4V7.4z M4.3 7.6L12 12l7.7-4.4 M12 12v8.7"},
        {"depo", "M3 20.5V9l9-5.5L21 9v11.5 M7.5 20.5V12h9v8.5 M7.5 16.2h9"},
        {"fatura", "M5.5 3h8.5l4.5 4.7V21h-13z M13.8 3.3v4.6h4.4 M9 12.5h6 M9 16.5h6"},
        {"belge", "M5.5 3h8.5l4.5 4.7V21h-13z M13.8 3.3v4.6h4.4"},
        {"siparis", "M8.5 5H5.5v16h13V5h-3 M8.5 3h7v4h-7z M9 13.8l2.2 2.2 4-4.4"},
        {"teklif", "M8.5 5H5.5v16h13V5h-3 M8.5 3h7v4h-7z M9 12h6 M9 16h6"},
        {"masraf", "M5 3h14v18l-2.4-1.7-2.3 1.7-2.3-1.7L9.7 21l-2.3-1.7L5 21z M9 8h6 M9 12.2h6"},
        {"irsaliye", "M6 17H3V6h11v11h-4 M14 10h4l3 3.6V17h-2 M14 17h1 M6 17a2 2 0 1 0 4 0 2 2 0 0 0-4 0z M15 17a2 2 0 "
                     "1 0 4 0 2 2 0 0 0-4 0z"},
        {"cek_senet", "M3 6h18v12H3z M6.8 10h6 M6.8 14h3 M14 14.4c.9-1.6 1.8-1.6 2.2-.4.3.8 1 .8 1.6.2"},
        {"e_donusum", "M21 3L10.4 13.6 M21 3l-6.6 18-4-7.4L3 9.6z"},
        {"eticaret", "M6 8h12l1.2 12.5H4.8z M9 11V7a3 3 0 0 1 6 0v4"},
        {"raporlar", "M4 4v16h16 M8 15l3.6-4.4 3 2.4L20 7"},
        {"ayarlar", "M4 7h8.5 M17.5 7H20 M4 17h2.5 M11.5 17H20 M15 9.5a2.5 2.5 0 1 0 0-5 2.5 2.5 0 0 0 0 5z M9 "
                    "19.5a2.5 2.5 0 1 0 0-5 2.5 2.5 0 0 0 0 5z"},
        {"hizli_satis", "M3 4h2.3l2.2 11h10.2L20 7.5H6.1 M7.6 19.3a1.2 1.2 0 1 0 2.4 0 1.2 1.2 0 0 0-2.4 0z M15.4 "
                        "19.3a1.2 1.2 0 1 0 2.4 0 1.2 1.2 0 0 0-2.4 0z"},
        {"gorev", "M4 4h16v16H4z M8 12.2l2.8 2.8L16 9"},
        {"takvim", "M4 5.5h16V20.5H4z M4 10.3h16 M8.2 3v4.2 M15.8 3v4.2"},
        {"arti", "M12 5v14 M5 12h14"},
        {"yazdir", "M7 8V3.5h10V8 M7 17H4V9.5A1.5 1.5 0 0 1 5.5 8h13A1.5 1.5 0 0 1 20 9.5V17h-3 M7 14h10v6.5H7z"},
        {"sil", "M4 7h16 M9 7V3.8h6V7 M6 7l1 13.5h10L18 7 M10.2 11v5.6 M13.8 11v5.6"},
        {"duzenle", "M4 20l1-4.6L16 4.4l3.6 3.6-11 11z M13.4 7l3.6 3.6"},
        {"ara", "M10.5 17a6.5 6.5 0 1 0 0-13 6.5 6.5 0 0 0 0 13z M15.2 15.2L20 20"},
        {"zil", "M6 10a6 6 0 0 1 12 0c0 4.6 1.8 6.5 1.8 6.5H4.2S6 14.600 6 10z M10 20a2.300 2.300 0 0 0 4 0"},
        {"kapat", "M6 6l12 12 M18 6L6 18"},
        {"asagi", "M6 9l6 6 6-6"},
        {"sag", "M9 6l6 6-6 6"},
        {"sol", "M15 6l-6 6 6 6"},
        {"daralt", "M12 6l-6 6 6 6 M19 6l-6 6 6 6"},
        {"genislet", "M12 6l6 6-6 6 M5 6l6 6-6 6"},
        {"yenile", "M20 4v5.500h-5.500 M19.600 9.500A8 8 0 1 0 20 13"},
        {"cikis", "M10 4H5v16h5 M10.500 12H20 M16 8l4 4-4 4"},
        {"uyari", "M12 4L2.800 19.800h18.400z M12 10.300v4 M12 16.900v.01"},
        {"tamam", "M5 12.500l4.600 4.600L19 7.500"},
        {"menu", "M4 7h16 M4 12h16 M4 17h16"},
        {"sutun", "M4 5h16v14H4z M9.300 5v14 M14.700 5v14"},
        {"indir", "M12 4v11 M7.500 10.800L12 15.300l4.500-4.500 M4 16.500V20h16v-3.500"},
        {"ev", "M3.500 11.200L12 4l8.500 7.200 M6 9.500V20h12V9.500 M10 20v-5.500h4V20"},
    };
    return t;
}

QByteArray Ikonlar::svg(const QString &ad, const QColor &renk, double kalinlik)
{
    static const QString kalip =
        R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="none" stroke="%1")"
        R"( stroke-width="%2" stroke-linecap="round" stroke-linejoin="round">)"
        R"(<path d="%3"/></svg>)";
    const QString genislik = QString::number(kalinlik, 'f', 1);
    return kalip.arg(renk.name(), genislik, yollar().value(ad, yollar()["belge"])).toUtf8();
}
QStringList Ikonlar::adlar() { return yollar().keys(); }

// Reading an SVG takes a hundred times as long as painting its picture, so the pictures are kept.
static const QPixmap &ikonResmi(const QString &ad, double boyut, const QColor &renk, double kalinlik, double oran)
{
    using Anahtar = std::tuple<QString, QRgb, int, int, int>;
    static std::map<Anahtar, QPixmap> onbellek;
    QPixmap &resim = onbellek[{ad, renk.rgb(), qRound(boyut * 10), qRound(kalinlik * 10), qRound(oran * 100)}];
    if (resim.isNull()) {
        resim = QPixmap(QSize(1, 1) * qCeil(boyut * oran));
        resim.fill(Qt::transparent);
        QPainter p(&resim);
        QSvgRenderer(Ikonlar::svg(ad, renk, kalinlik)).render(&p, QRectF(resim.rect()));
        p.end();
        resim.setDevicePixelRatio(oran);
    }
    return resim;
}

void ikonCiz(QPainter &p, const QString &ad, QPointF solUst, double boyut, const QColor &renk, double kalinlik)
{
    const double oran = p.device()->devicePixelRatioF();
    // Snap to device pixels, else the picture is resampled and the lines blur.
    const QPointF yer = p.deviceTransform().map(solUst);
    const QPointF kayma(std::round(yer.x()) - yer.x(), std::round(yer.y()) - yer.y());
    const double saydamlik = p.opacity();
    p.setOpacity(saydamlik * renk.alphaF());
    p.drawPixmap(solUst + kayma / oran, ikonResmi(ad, boyut, renk, kalinlik, oran));
    p.setOpacity(saydamlik);
}
