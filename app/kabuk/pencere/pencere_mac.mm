#include "pencere.h"

#import <AppKit/AppKit.h>

QSize pencereDugmeleri() { return {72, 28}; }

void icerigiUsteUzat(QWidget *pencere)
{
    pencere->setAttribute(Qt::WA_ContentsMarginsRespectsSafeArea, false);
    NSWindow *w = reinterpret_cast<NSView *>(pencere->winId()).window;
    w.styleMask |= NSWindowStyleMaskFullSizeContentView;
    w.titlebarAppearsTransparent = YES;
    w.titleVisibility = NSWindowTitleHidden;
}
