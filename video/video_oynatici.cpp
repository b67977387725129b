/*
 * Plays a video by its code in a web view, offered to the program as a Qt plugin. Each request to
 * play first asks whether the engine can run here, and gives null if not. Otherwise a view is set
 * up, its page requests pass through an interceptor that adds a Referer, and loading begins before
 * the view is returned.
 */
#include "ortak/bilesenler/video_oynatici.h"

#include <QOpenGLContext>
#include <QQuickWindow>
#include <QWebEngineSettings>
#include <QWebEngineUrlRequestInterceptor>
#include <QWebEngineView>

#include <unistd.h>

using namespace Qt::StringLiterals;

void qt_gl_set_global_share_context(QOpenGLContext *gl); // Qt exports it without a header

// The engine ends the whole program where it has no graphics to share, or when it runs as root.
static bool calisir()
{
    // The check runs once, at the first call; its answer, even a failure, holds until the program
    // ends.
    static const bool sonuc = [] {
        QQuickWindow::setGraphicsApi(QSGRendererInterface::OpenGL);
        auto *gl = new QOpenGLContext; // kept to the end of the program
        if (geteuid() == 0 || !gl->create())
            return false;
        qt_gl_set_global_share_context(gl);
        return true;
    }();
    return sonuc;
}

class Tanitan : public QWebEngineUrlRequestInterceptor {
public:
    using QWebEngineUrlRequestInterceptor::QWebEngineUrlRequestInterceptor;
    void interceptRequest(QWebEngineUrlRequestInfo &istek) override
    {
        // Only the page itself gets the header; scripts, images and inner frames keep their own.
        if (istek.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeMainFrame)
            istek.setHttpHeader("Referer", videoyuGosteren);
    }
};

class YoutubeOynatici : public QObject, public VideoOynatici {
    Q_OBJECT
    Q_PLUGIN_METADATA(IID VideoOynatici_iid)
    Q_INTERFACES(VideoOynatici)
public:
    QWidget *oynat(const QString &kod) override
    {
        if (!calisir())
            return nullptr;
        // Created without a parent, so the view belongs to the caller.
        auto *gorunum = new QWebEngineView;
        gorunum->setContextMenuPolicy(Qt::NoContextMenu);
        gorunum->page()->setBackgroundColor(Qt::black);
        gorunum->settings()->setAttribute(QWebEngineSettings::PlaybackRequiresUserGesture, false);
        gorunum->settings()->setAttribute(QWebEngineSettings::ErrorPageEnabled, false);
        // The view is also the connection's context, so the handler ends with it. With the
        // engine's error page off, this message fills the view.
        connect(gorunum, &QWebEngineView::loadFinished, gorunum, [gorunum](bool oldu) {
            if (!oldu)
                gorunum->setHtml(
                    u"<body style='background:#000; color:#fff; font:15px Inter,sans-serif; text-align:center;"
                    " padding-top:22%'>Video açılamadı. İnternet bağlantınızı kontrol edin."_s);
        });
        // Set before load so that the first request already carries the header; the page does not
        // own the interceptor, its parent view does.
        gorunum->page()->setUrlRequestInterceptor(new Tanitan(gorunum));
        gorunum->load(videoAdresi(kod));
        return gorunum;
    }
};

#include "video_oynatici.moc"
