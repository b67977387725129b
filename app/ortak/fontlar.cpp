/*
 * Registers the fonts under :/fontlar with Qt, once per process, because a static is initialised
 * only once.
 */
#include "fontlar.h"

#include <QDir>
#include <QFontDatabase>

void fontlariKur()
{
    static const bool kuruldu = [] {
        const QDir klasor(":/fontlar");
        for (const QString &dosya : klasor.entryList())
            QFontDatabase::addApplicationFont(klasor.filePath(dosya));
        return true;
    }();
    Q_UNUSED(kuruldu);
}
