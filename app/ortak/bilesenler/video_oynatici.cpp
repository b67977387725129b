/*
 * Loads the player library at the first call and keeps it; null when that fails.
 */
#include "video_oynatici.h"

#include <QPluginLoader>

#ifndef Q_OS_MACOS
QWidget *videoOynat(const QString &kod)
{
    static QPluginLoader kutuphane("zelmora_video"); // beside the program
    auto *oynatici = qobject_cast<VideoOynatici *>(kutuphane.instance());
    return oynatici ? oynatici->oynat(kod) : nullptr;
}
#endif
