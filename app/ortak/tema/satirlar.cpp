/*
 * Breaks a text with QTextLayout into at most enCok lines, between words or, where a word is too
 * wide, inside it.
 */
#include "satirlar.h"

#include <QFontMetricsF>
#include <QTextLayout>

QStringList satirlaraBol(const QString &metin, const QFont &tip, double en, int enCok)
{
    QStringList satirlar;
    QTextLayout yerlesim(metin, tip);
    QTextOption secenek;
    secenek.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    yerlesim.setTextOption(secenek);
    yerlesim.beginLayout();
    for (QTextLine s = yerlesim.createLine(); s.isValid() && satirlar.size() < enCok; s = yerlesim.createLine()) {
        s.setLineWidth(en);
        // The last line allowed gets the whole remaining text, so that elidedText puts an ellipsis
        // only where something doesn't fit.
        const bool son = satirlar.size() + 1 == enCok;
        satirlar << (son ? QFontMetricsF(tip).elidedText(metin.mid(s.textStart()), Qt::ElideRight, en)
                         : metin.mid(s.textStart(), s.textLength()).trimmed());
    }
    yerlesim.endLayout();
    return satirlar;
}
