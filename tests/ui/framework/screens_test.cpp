/*
 * Opens one popup above another and checks which object receives a touch at given points, before
 * and after the upper one is hidden.
 */
#include "engine/ui/ui_touches.h"
#include "screen_test.h"

namespace {
TEST_F(ScreenTest, AClickReachesTheTopmostButton) {
    WidgetManager::Instance().Show("MailBox Widget");
    WidgetManager::Instance().Show("MailBox Notice Widget");
    Run(0.6f);
    auto path = [](float x, float y) {
        // The points are written with y counted from the top, so 160 becomes 560 here.
        auto o = UITouches->At({x, 720 - y});
        return o ? o->Parent()->Parent()->name + "/" + o->name : "";
    };
    EXPECT_EQ(path(960, 160), "MailBox Notice Widget/Close") << "it covers a tab";
    EXPECT_EQ(path(1160, 60), "Anchor (Center)/Sprite") << "the backscreen keeps touches from the mailbox";
    WidgetManager::Instance().Hide("MailBox Notice Widget");
    Run(1);
    EXPECT_EQ(path(1160, 60), "MailBox Widget/Close");
    EXPECT_EQ(path(640, 5), "");
}
}
