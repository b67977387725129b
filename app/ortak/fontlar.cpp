#include "fontlar.h"

#include <QDir>
#include <QFontDatabase>

using namespace Qt::StringLiterals;

void fontlariKur()
{
    static const bool kuruldu = [] {
        const QDir klasor(u":/fontlar"_s);
        for (const QString &dosya : klasor.entryList())
            QFontDatabase::addApplicationFont(klasor.filePath(dosya));
        return true;
    }();
    Q_UNUSED(kuruldu);
}
