// Plays the help videos inside the program. On macOS the system's own web view does; elsewhere it takes a whole browser
// engine, so that is a library of its own, which the program never links to and loads with the first video.
#pragma once

#include <QtPlugin>
#include <QUrl>

class QWidget;

QWidget *videoOynat(const QString &kod); // plays as long as the widget lives; null when there is no player

class VideoOynatici { // what that library gives
public:
    virtual ~VideoOynatici() = default;
    virtual QWidget *oynat(const QString &kod) = 0;
};
#define VideoOynatici_iid "com.zelmora.VideoOynatici"
Q_DECLARE_INTERFACE(VideoOynatici, VideoOynatici_iid)

inline QUrl videoAdresi(const QString &kod)
{
    return "https://www.youtube-nocookie.com/embed/" + kod + "?autoplay=1&rel=0";
}
// The player refuses to play for programs that don't say who they are.
inline constexpr const char *videoyuGosteren = "https://com.zelmora.desktop/";
