#include "main.h"

#import <AppKit/AppKit.h>

// Qt puts its own delegate in front of this one and passes on what it doesn't answer itself.
@interface AppDelegate : NSObject <NSApplicationDelegate>
@end

@implementation AppDelegate
- (BOOL)applicationShouldTerminateAfterLastWindowClosed:(NSApplication *)uygulama
{
    return uygulama.running; // afterwards the program ends by itself, when the last writes are done
}
- (BOOL)applicationSupportsSecureRestorableState:(NSApplication *)uygulama
{
    return YES;
}
@end

void sistemiHazirla()
{
    static AppDelegate *temsilci = [AppDelegate new]; // the application itself doesn't keep it
    NSApplication.sharedApplication.delegate = temsilci;
}
