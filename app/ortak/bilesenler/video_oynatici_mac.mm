#include "video_oynatici.h"

#include <QWidget>
#include <QWindow>

#import <WebKit/WebKit.h>

QWidget *videoOynat(const QString &kod)
{
    WKWebViewConfiguration *ayar = [[WKWebViewConfiguration new] autorelease];
    ayar.mediaTypesRequiringUserActionForPlayback = WKAudiovisualMediaTypeNone;
    WKWebView *gorunum = [[[WKWebView alloc] initWithFrame:NSZeroRect configuration:ayar] autorelease];
    NSMutableURLRequest *istek = [NSMutableURLRequest requestWithURL:videoAdresi(kod).toNSURL()];
    [istek setValue:@(videoyuGosteren) forHTTPHeaderField:@"Referer"];
    [gorunum loadRequest:istek];
    return QWidget::createWindowContainer(QWindow::fromWinId(WId(gorunum))); // keeps the view as long as it lives
}
