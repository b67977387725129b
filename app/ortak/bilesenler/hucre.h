// What one table cell shows, and how it is measured and painted.
#pragma once
#include "ortak/tema/cizim.h"

struct Hucre {
    QString metin;
    QFont::Weight agirlik = QFont::Normal;
    QColor renk = R::metin;
    QList<std::pair<QString, RozetTuru>> rozetler = {};
    bool tasar = false;                                             // runs on into the empty cells after it
    QList<std::pair<QString, std::function<void()>>> dugmeler = {}; // small buttons after the text
    QString ipucu = {}; // shown on hovering, which a line below a figure says; otherwise what doesn't fit is shown
};

// A font that knows the width of its letters. Adding them up leaves out kerning, but is a hundred times faster than
// shaping the text.
class OlculuTip {
public:
    explicit OlculuTip(const QFont &tip);
    double genislik(const QString &metin) const;

    const QFont tip;
    const QFontMetricsF olcu;

private:
    std::array<float, 0x180> harfler; // Latin with the Turkish letters
};
const OlculuTip &hucreTipi(bool sayisal, QFont::Weight agirlik = QFont::Normal);

// One line of text, cut with an ellipsis.
void metinCiz(QPainter &p, const QRectF &kutu, const QString &metin, const OlculuTip &tip, const QColor &renk,
              bool saga = false);

// Places of a cell's parts; painting and clicking both ask here.
struct HucreYerleri {
    QRectF metin;
    QList<std::pair<QPointF, QString>> rozetler; // with as much of their text as there is room for
    QList<QRectF> dugmeler;
};
HucreYerleri hucreYerleri(Hucre h, const QRectF &kutu);
double hucreGenisligi(const Hucre &h, const OlculuTip &tip); // of all its parts
void hucreCiz(QPainter &p, const QRectF &kutu, const Hucre &h);
