#include "pencere.h"

#import <AppKit/AppKit.h>

QSize pencereDugmeleri() { return {72, 28}; }

void icerigiUsteUzat(QWidget *pencere)
{
    NSWindow *w = reinterpret_cast<NSView *>(pencere->winId()).window;
    w.styleMask |= NSWindowStyleMaskFullSizeContentView;
    w.titlebarAppearsTransparent = YES;
    w.titleVisibility = NSWindowTitleHidden;
}

void uyanikKal(bool acik)
{
    static id<NSObject> is = nil;
    if (is) {
        [NSProcessInfo.processInfo endActivity:is];
        [is release];
        is = nil;
    }
    if (acik)
        is = [[NSProcessInfo.processInfo beginActivityWithOptions:NSActivityUserInitiatedAllowingIdleSystemSleep
                                                           reason:@"Mutfak fişleri"] retain];
}
