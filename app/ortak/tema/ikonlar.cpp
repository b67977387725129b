/*
 * Draws line icons by name in a given colour, size and thickness. The name leads to path data,
 * which `svg` wraps into a small SVG text; `ikonResmi` paints that at the first request and keeps
 * the picture; `ikonCiz` puts it on a whole device pixel of the painter. The alpha of the colour
 * takes no part in the picture and is applied only when it is put down.
 */
#include "ikonlar.h"
#include <QtSvg/QSvgRenderer>
#include <QtWidgets>

// Path data in a box of 24 by 24, for round lines about 2 thick.
static const QHash<QString, const char *> &yollar()
{
    // Shapes that several icons share stand before the table: `kasa` and `banka` both show this
    // one, so a change to it shows in both.
    static const char *bina = "M3.5 9.5L12 4l8.5 5.5z M5.8 13v4.5 M10 13v4.5 M14 13v4.5 M18.2 13v4.5 M3.5 20.5h17";
    // A full circle takes two arcs, since one can't end where it begins: from (9, 11.2) up by 7.2
    // to (9, 4) and back, which gives the radius 3.6 around (9, 7.6).
    static const char *kisiler =
        "M9 11.2a3.6 3.6 0 1 0 0 -7.2 3.6 3.6 0 0 0 0 7.2z M2.5 20v-1a4.6 4.6 0 0 1 4.6-4.6h3.8a4.6 4.6 0 0 1 4.6 "
        "4.6v1 M16 4.3a3.6 3.6 0 0 1 0 6.6 M18.3 14.7a4.6 4.6 0 0 1 3.2 4.3v1";
    // The outline leaves gaps for the wheels: its first part starts at x = 6 and ends at 14 - 4 =
    // 10, where the circle of radius 2 around (8, 17) touches it. The second wheel fills 15 to 19
    // in the same way. Whoever moves a wheel must move these ends too.
    static const char *kamyon =
        "M6 17H4.5A1.5 1.5 0 0 1 3 15.5v-8A1.5 1.5 0 0 1 4.5 6h8A1.5 1.5 0 0 1 14 7.5V17h-4 M14 10h3.5l3.5 3.7V17h-2 "
        "M14 17h1 M8 19a2 2 0 1 0 0 -4 2 2 0 0 0 0 4z M17 19a2 2 0 1 0 0 -4 2 2 0 0 0 0 4z";
    static const char *canta = "M6 8h12l1.1 11a1.4 1.4 0 0 1-1.4 1.5H6.3A1.4 1.4 0 0 1 4.9 19z M9 11V7a3 3 0 0 1 6 0v4";
    // The text is cut between two numbers, so the blank at the end of the first half is needed:
    // without it "0 2-1.9" would become "02-1.9", one number short.
    static const char *para = "M12 3v18 M16.7 8C16 6.3 14.4 5.5 12 5.5 9.3 5.5 7.5 6.8 7.5 8.7c0 4.4 9.3 2.2 9.3 6.7 0 "
                              "2-1.9 3.2-4.8 3.2-2.6 0-4.3-.9-5-2.7";
    // Strokes of almost no length, such as "v.01", are dots: the round ends of the line make them
    // as wide as it is thick. The entry `belge` must stay, as `svg` falls back on it for unknown
    // names.
    static const QHash<QString, const char *> t{
        // Views and modules.
        {"genel_bakis", "M5 4h4.5a1 1 0 0 1 1 1v4.5a1 1 0 0 1 -1 1h-4.5a1 1 0 0 1 -1 -1v-4.5a1 1 0 0 1 1 -1z M5 "
                        "13.5h4.5a1 1 0 0 1 1 1v4.5a1 1 0 0 1 -1 1h-4.5a1 1 0 0 1 -1 -1v-4.5a1 1 0 0 1 1 -1z M14.5 "
                        "4h4.5a1 1 0 0 1 1 1v4.5a1 1 0 0 1 -1 1h-4.5a1 1 0 0 1 -1 -1v-4.5a1 1 0 0 1 1 -1z M14.5 "
                        "13.5h4.5a1 1 0 0 1 1 1v4.5a1 1 0 0 1 -1 1h-4.5a1 1 0 0 1 -1 -1v-4.5a1 1 0 0 1 1 -1z"},
        {"cari", kisiler},
        {"personel", kisiler},
        {"stok", "M12 3l8 4.4v9.2L12 21l-8-4.4V7.4z M4.3 7.6L12 12l7.7-4.4 M12 12v8.7"},
        {"depo", "M3 20.5V9l9-5.5L21 9v11.5 M7.5 20.5V12h9v8.5 M7.5 16.2h9"},
        {"fatura", "M7 3h7l4.5 4.7v11.8a1.5 1.5 0 0 1-1.5 1.5H7a1.5 1.5 0 0 1-1.5-1.5v-15A1.5 1.5 0 0 1 7 3z M13.8 "
                   "3.3v4.6h4.4 M9 12.5h6 M9 16.5h6"},
        {"siparis",
         "M8.5 5H7a1.5 1.5 0 0 0-1.5 1.5v13A1.5 1.5 0 0 0 7 21h10a1.5 1.5 0 0 0 1.5-1.5v-13A1.5 1.5 0 0 0 17 5h-1.5 "
         "M9.5 3h5a1 1 0 0 1 1 1v2a1 1 0 0 1 -1 1h-5a1 1 0 0 1 -1 -1v-2a1 1 0 0 1 1 -1z M9 13.8l2.2 2.2 4-4.4"},
        {"teklif",
         "M8.5 5H7a1.5 1.5 0 0 0-1.5 1.5v13A1.5 1.5 0 0 0 7 21h10a1.5 1.5 0 0 0 1.5-1.5v-13A1.5 1.5 0 0 0 17 5h-1.5 "
         "M9.5 3h5a1 1 0 0 1 1 1v2a1 1 0 0 1 -1 1h-5a1 1 0 0 1 -1 -1v-2a1 1 0 0 1 1 -1z M9 12h6 M9 16h6"},
        {"masraf", "M5 3h14v18l-2.4-1.7-2.3 1.7-2.3-1.7L9.7 21l-2.3-1.7L5 21z M9 8h6 M9 12.2h6"},
        {"irsaliye", kamyon},
        {"kargo", kamyon},
        {"kasa", bina},
        {"banka", bina},
        {"cek_senet", "M4.5 6h15a1.5 1.5 0 0 1 1.5 1.5v9a1.5 1.5 0 0 1 -1.5 1.5h-15a1.5 1.5 0 0 1 -1.5 -1.5v-9a1.5 1.5 "
                      "0 0 1 1.5 -1.5z M6.8 10h6 M6.8 14h3 M14 14.4c.9-1.6 1.8-1.6 2.2-.4.3.8 1 .8 1.6.2"},
        {"e_donusum", "M21 3L10.4 13.6 M21 3l-6.6 18-4-7.4L3 9.6z"},
        {"eticaret", canta},
        {"pazaryeri", canta},
        {"raporlar", "M4 4v14.5A1.5 1.5 0 0 0 5.5 20H20 M8 15l3.6-4.4 3 2.4L20 7"},
        {"ayarlar", "M4 7h8.5 M17.5 7H20 M4 17h2.5 M11.5 17H20 M15 9.5a2.5 2.5 0 1 0 0 -5 2.5 2.5 0 0 0 0 5z M9 "
                    "19.5a2.5 2.5 0 1 0 0 -5 2.5 2.5 0 0 0 0 5z"},
        {"doviz", para},
        {"kur", para},
        {"servis", "M20.4 6.6A4.9 4.9 0 0 1 13.6 12.6L7 19.2a1.56 1.56 0 0 1-2.2-2.2l6.6-6.6A4.9 4.9 0 0 1 17.4 3.6l-3 "
                   "3 .4 2.6 2.6.4z"},
        {"hizli_satis", "M3 4h2.3l2.2 11h10.2L20 7.5H6.1 M8.8 20.5a1.2 1.2 0 1 0 0 -2.4 1.2 1.2 0 0 0 0 2.4z M16.6 "
                        "20.5a1.2 1.2 0 1 0 0 -2.4 1.2 1.2 0 0 0 0 2.4z"},
        {"restoran", "M7 3v18 M4 3v5a3 3 0 0 0 6 0V3 M17.5 21V3c-2.6 1.4-3.7 4.4-3.7 7.7 0 1.5.8 2.5 2.2 2.5h1.5"},
        {"gorev", "M5.5 4h13a1.5 1.5 0 0 1 1.5 1.5v13a1.5 1.5 0 0 1 -1.5 1.5h-13a1.5 1.5 0 0 1 -1.5 -1.5v-13a1.5 1.5 0 "
                  "0 1 1.5 -1.5z M8 12.2l2.8 2.8L16 9"},
        {"taksit", "M4.5 5.5h15a1.5 1.5 0 0 1 1.5 1.5v10a1.5 1.5 0 0 1 -1.5 1.5h-15a1.5 1.5 0 0 1 -1.5 -1.5v-10a1.5 "
                   "1.5 0 0 1 1.5 -1.5z M3 10h18 M7 14.5h3"},
        {"kesimhane", "M3 6h12v8.5H6A3 3 0 0 1 3 11.5z M15 7.3h4.4a1.6 1.6 0 0 1 0 3.2H15 M6.4 9.2v.01"},
        {"takvim", "M5.5 5.5h13a1.5 1.5 0 0 1 1.5 1.5v12a1.5 1.5 0 0 1 -1.5 1.5h-13a1.5 1.5 0 0 1 -1.5 -1.5v-12a1.5 "
                   "1.5 0 0 1 1.5 -1.5z M4 10.3h16 M8.2 3v4.2 M15.8 3v4.2"},
        {"grafik", "M3.5 17L9 11.5l4 4L20.5 8 M15.5 7.5h5v5"},
        {"yuzde", "M18.5 5.5l-13 13 M7.5 10a2.5 2.5 0 1 0 0 -5 2.5 2.5 0 0 0 0 5z M16.5 19a2.5 2.5 0 1 0 0 -5 2.5 2.5 "
                  "0 0 0 0 5z"},
        {"saat", "M12 20.5a8.5 8.5 0 1 0 0 -17 8.5 8.5 0 0 0 0 17z M12 7.2V12l3.2 2"},
        {"telefon", "M8.8 4.5H5.5A1.5 1.5 0 0 0 4 6.1C4.6 13.5 10.5 19.4 17.9 20a1.5 1.5 0 0 0 "
                    "1.6-1.5v-3.3l-4.2-1.7-1.9 2.3a12 12 0 0 1-5.2-5.2l2.3-1.9z"},
        {"sirket", "M5 21V4.5A1.5 1.5 0 0 1 6.5 3h7A1.5 1.5 0 0 1 15 4.5V21 M15 9.5h3a1.5 1.5 0 0 1 1.5 1.5v10 M3 "
                   "21h18 M8.5 7.5h3 M8.5 11.5h3 M8.5 15.5h3"},
        {"kullanici", "M12 11.5a4 4 0 1 0 0 -8 4 4 0 0 0 0 8z M4.5 20.5V20a5 5 0 0 1 5-5h5a5 5 0 0 1 5 5v.5"},
        {"cihaz", "M4.5 4.5h15a1.5 1.5 0 0 1 1.5 1.5v9a1.5 1.5 0 0 1 -1.5 1.5h-15a1.5 1.5 0 0 1 -1.5 -1.5v-9a1.5 1.5 0 "
                  "0 1 1.5 -1.5z M12 16.5v4 M8 20.5h8"},
        {"ev", "M3.5 11.2L12 4l8.5 7.2 M6 9.5v9A1.5 1.5 0 0 0 7.5 20h9a1.5 1.5 0 0 0 1.5-1.5v-9 M10 20v-5.5h4V20"},
        {"belge",
         "M7 3h7l4.5 4.7v11.8a1.5 1.5 0 0 1-1.5 1.5H7a1.5 1.5 0 0 1-1.5-1.5v-15A1.5 1.5 0 0 1 7 3z M13.8 3.3v4.6h4.4"},
        // Actions and states.
        {"arti", "M12 5v14 M5 12h14"},
        {"barkod",
         "M8 4H5.5A1.5 1.5 0 0 0 4 5.5V8 M16 4h2.5A1.5 1.5 0 0 1 20 5.5V8 M20 16v2.5a1.5 1.5 0 0 1-1.5 1.5H16 "
         "M8 20H5.5A1.5 1.5 0 0 1 4 18.5V16 M8 8.5v7 M12 8.5v7 M16 8.5v7"},
        {"atac",
         "M20 11.5l-8.2 8.2a5 5 0 0 1-7.1-7.1l8.5-8.5a3.4 3.4 0 0 1 4.8 4.8l-8.5 8.5a1.7 1.7 0 0 1-2.4-2.4l7.8-7.8"},
        {"kaydet", "M5 3.5h11.5l4 4V19a1.5 1.5 0 0 1-1.5 1.5H5A1.5 1.5 0 0 1 3.5 19V5A1.5 1.5 0 0 1 5 3.5z M7.5 "
                   "3.5v5H15v-5 M7 20.5v-7h10v7"},
        {"yazdir", "M7 8V3.5h10V8 M7 17H5.5A1.5 1.5 0 0 1 4 15.5v-6A1.5 1.5 0 0 1 5.5 8h13A1.5 1.5 0 0 1 20 9.5v6a1.5 "
                   "1.5 0 0 1-1.5 1.5H17 M7 14h10v6.5H7z"},
        {"sil", "M4 7h16 M9 7V3.8h6V7 M6 7l.9 12.1a1.5 1.5 0 0 0 1.5 1.4h7.2a1.5 1.5 0 0 0 1.5-1.4L18 7 M10.2 11v5.6 "
                "M13.8 11v5.6"},
        {"duzenle", "M4 20l1-4.6L16 4.4l3.6 3.6-11 11z M13.4 7l3.6 3.6"},
        {"ara", "M10.5 17a6.5 6.5 0 1 0 0-13 6.5 6.5 0 0 0 0 13z M15.2 15.2L20 20"},
        {"zil", "M6 10a6 6 0 0 1 12 0c0 4.6 1.8 6.5 1.8 6.5H4.2S6 14.6 6 10z M10 20a2.3 2.3 0 0 0 4 0"},
        {"kapat", "M6 6l12 12 M18 6L6 18"},
        {"asagi", "M6 9l6 6 6-6"},
        {"sag", "M9 6l6 6-6 6"},
        {"sol", "M15 6l-6 6 6 6"},
        {"daralt", "M12 6l-6 6 6 6 M19 6l-6 6 6 6"},
        {"genislet", "M12 6l6 6-6 6 M5 6l6 6-6 6"},
        {"yenile", "M20 4v5.5h-5.5 M19.6 9.5A8 8 0 1 0 20 13"},
        {"tam_ekran", "M4 9V4h5 M15 4h5v5 M20 15v5h-5 M9 20H4v-5"},
        {"tam_ekran_cik", "M9 4v5H4 M20 9h-5V4 M15 20v-5h5 M4 15h5v5"},
        {"bulut", "M7 18.5a4.3 4.3 0 0 1-.6-8.55 6 6 0 0 1 11.5 1.3A3.65 3.65 0 0 1 17.3 18.5z"},
        {"bulut_yok", "M7 18.5a4.3 4.3 0 0 1-.6-8.55 6 6 0 0 1 11.5 1.3A3.65 3.65 0 0 1 17.3 18.5z M4 4l16 16"},
        {"cikis", "M10 4H6.5A1.5 1.5 0 0 0 5 5.5v13A1.5 1.5 0 0 0 6.5 20H10 M10.5 12H20 M16 8l4 4-4 4"},
        {"uyari", "M12 4L2.8 19.8h18.4z M12 10.3v4 M12 16.9v.01"},
        {"tamam", "M5 12.5l4.6 4.6L19 7.5"},
        {"menu", "M4 7h16 M4 12h16 M4 17h16"},
        {"sutun", "M5.5 5h13a1.5 1.5 0 0 1 1.5 1.5v11a1.5 1.5 0 0 1 -1.5 1.5h-13a1.5 1.5 0 0 1 -1.5 -1.5v-11a1.5 1.5 0 "
                  "0 1 1.5 -1.5z M9.3 5v14 M14.7 5v14"},
        {"liste", "M9 6.5h11 M9 12h11 M9 17.5h11 M4.5 6.5v.01 M4.5 12v.01 M4.5 17.5v.01"},
        {"yildiz",
         "M12 3.8L14.41 9.38L20.46 9.95L15.9 13.97L17.23 19.9L12 16.8L6.77 19.9L8.1 13.97L3.54 9.95L9.59 9.38z"},
        {"goz", "M2.5 12C4.5 8 8 5.8 12 5.8s7.5 2.2 9.5 6.2c-2 4-5.5 6.2-9.5 6.2S4.5 16 2.5 12z M12 15a3 3 0 1 0 0 -6 "
                "3 3 0 0 0 0 6z"},
        {"indir", "M12 4v11 M7.5 10.8L12 15.3l4.5-4.5 M4 16.5v2A1.5 1.5 0 0 0 5.5 20h13a1.5 1.5 0 0 0 1.5-1.5v-2"},
        {"yukle", "M12 15.5V4.5 M7.5 8.8L12 4.3l4.5 4.5 M4 16.5v2A1.5 1.5 0 0 0 5.5 20h13a1.5 1.5 0 0 0 1.5-1.5v-2"},
        {"gorsel", "M5 4.5h14A1.5 1.5 0 0 1 20.5 6v12a1.5 1.5 0 0 1 -1.5 1.5H5A1.5 1.5 0 0 1 3.5 18V6A1.5 1.5 0 0 1 5 "
                   "4.5z M8.8 11a1.6 1.6 0 1 0 0 -3.2 1.6 1.6 0 0 0 0 3.2z M4 17l4.6-3.8 3 2.4 4-4.8 4.6 5"},
        {"disari", "M13.5 4H20v6.5 M20 4l-9 9 M17.5 14v4.5A1.5 1.5 0 0 1 16 20H5.5A1.5 1.5 0 0 1 4 18.5V8a1.5 1.5 0 0 "
                   "1 1.5-1.5H10"},
    };
    return t;
}

QByteArray Ikonlar::svg(const QString &ad, const QColor &renk, double kalinlik)
{
    // Without a fill, closed shapes stay outlines. The thickness counts in units of the box of 24
    // and so grows with the icon: 2 is drawn 4 pixels wide in a picture of 48.
    static const QString kalip =
        R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="none" stroke="%1")"
        R"( stroke-width="%2" stroke-linecap="round" stroke-linejoin="round">)"
        R"(<path d="%3"/></svg>)";
    // One decimal, with a point whatever the language: 1.84 becomes "1.8". The key in `ikonResmi`
    // rounds to tenths as well, so with more decimals here one key could stand for different
    // pictures.
    const QString genislik = QString::number(kalinlik, 'f', 1);
    return kalip.arg(renk.name(), genislik, yollar().value(ad, yollar()["belge"])).toUtf8();
}
// They come in the order of the hash, which may differ from one run to the next.
QStringList Ikonlar::adlar() { return yollar().keys(); }

// Reading an SVG takes a hundred times as long as painting its picture, so the pictures are kept.
static const QPixmap &ikonResmi(const QString &ad, double boyut, const QColor &renk, double kalinlik, double oran)
{
    using Anahtar = std::tuple<QString, QRgb, int, int, int>;
    // Entries of a `std::map` stay in place when others are added, so references returned earlier
    // remain valid. No lock guards it: calls must come from one thread, the one that paints.
    static std::map<Anahtar, QPixmap> onbellek;
    // Size 18, thickness 1.8 and ratio 1.5 give 180, 18 and 150: whole numbers, so that tiny
    // differences between doubles don't make another picture. `rgb()` ignores the alpha, so a
    // faint colour shares the picture of the full one. A new key brings a null picture, which is
    // then painted.
    QPixmap &resim = onbellek[{ad, renk.rgb(), qRound(boyut * 10), qRound(kalinlik * 10), qRound(oran * 100)}];
    if (resim.isNull()) {
        // Rounded up to whole pixels: 18 at a ratio of 1.25 is 22.5 and gets 23, which the icon is
        // stretched to fill.
        resim = QPixmap(QSize(1, 1) * qCeil(boyut * oran));
        resim.fill(Qt::transparent);
        QPainter p(&resim);
        QSvgRenderer(Ikonlar::svg(ad, renk, kalinlik)).render(&p, QRectF(resim.rect()));
        p.end();
        // Only after painting: `rect()` counts pixels, and with a ratio of 2 set earlier the
        // painter would spread its 36 units over 72 pixels, so that just a quarter of the icon
        // fitted in. The painter has to end first, as the pixmap changes here.
        resim.setDevicePixelRatio(oran);
    }
    return resim;
}

void ikonCiz(QPainter &p, const QString &ad, QPointF solUst, double boyut, const QColor &renk, double kalinlik)
{
    const double oran = p.device()->devicePixelRatioF();
    // Snap to device pixels, else the picture is resampled and the lines blur.
    const QPointF yer = p.deviceTransform().map(solUst);
    // In device pixels, hence the division by `oran` below. At a ratio of 1.5, x = 10.3 lies at
    // 15.45 and moves by -0.45 to 15, which is -0.3 for the painter: it draws at 10. This holds as
    // long as the painter itself neither scales nor turns.
    const QPointF kayma(std::round(yer.x()) - yer.x(), std::round(yer.y()) - yer.y());
    const double saydamlik = p.opacity();
    // Multiplied, so that an icon in a half faded widget fades with it: 0.5 by an alpha of 0.5
    // gives 0.25. The painter is the caller's and gets its old opacity back at the end, which a
    // return in between would skip.
    p.setOpacity(saydamlik * renk.alphaF());
    p.drawPixmap(solUst + kayma / oran, ikonResmi(ad, boyut, renk, kalinlik, oran));
    p.setOpacity(saydamlik);
}
