/*
 * Shows the wait overlay under the screen's ID while its request lock is on, and hides it
 * afterwards.
 */
#include "ui/framework/overlays/wait_overlay.h"
#include "state/lockable_base.h"
#include "ui/framework/widget_manager.h"

void BlockTouchesWhileWaiting(Ptr<WidgetBase> screen) {
    screen->requests->Lock.Changes().Subscribe(screen.get(), [id = screen->ID](bool waits) {
        waits ? WidgetManager::Instance().ShowUIWait(id) : WidgetManager::Instance().HideUIWait();
    });
}
