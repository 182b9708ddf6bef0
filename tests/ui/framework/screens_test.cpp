// What holds for every screen of the game.
#include "empty_frontend.h"
#include "engine/assets/assets.h"
#include "engine/input/input.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "screen_test.h"

namespace {
bool IsWidget(const std::string& name) {
    return std::ranges::any_of(LoadTemplate(name)->root.comps, [](auto& c) { return c.type == "WidgetPosition"; });
}

size_t CountWidgets() { // and all that they consist of
    size_t count = 0;
    for (auto& root : Scene::Roots())
        if (root->Get<UIRoot>()) root->ForEach([&](SceneObject&) { ++count; });
    return count;
}

// With a finger, unless it has scrolled out of view or lies under something.
void Tap(Ptr<SceneObject> object) {
    Vec2 at = object->GetInParents<UIRoot>()->ToScreen(object->WorldPosition());
    if (UITouches->At(at) != object) {
        object->Send("OnClick");
        return;
    }
    Input->Press(at);
    Scene::Frame(0.05f);
    Input->Release();
    Scene::Frame(0.05f);
}

// Each opens, answers a touch of everything that can be touched, closes, and leaves nothing behind.
TEST_F(ScreenTest, EveryScreenOpensAnswersAndCloses) {
    EmptyFrontend frontend;
    auto& widgets = WidgetManager::Instance();
    for (auto& name : Assets::Names("templates")) {
        if (name == "pieces" || name == "Network Alert Widget" || !IsWidget(name)) continue;
        SCOPED_TRACE(name);
        widgets.Start(); // the last one may have left the game
        Run(0.1f);
        size_t before = CountWidgets();
        for (size_t i = 0, count = 1; i < count; ++i) {
            widgets.Start();
            widgets.Show(name);
            Run(0.6f);
            auto screen = widgets.Find(name);
            if (!screen) break; // it goes by itself
            auto touchable = screen->GetAllInChildren<TouchBox>();
            count = touchable.size();
            if (i < count && touchable[i]->object->Active()) Tap(touchable[i]->object);
            Run(0.6f);
            widgets.Destroy(name);
            Run(0.6f);
        }
        Run(3); // alerts have faded
        widgets.Start();
        EXPECT_EQ(CountWidgets(), before);
        EXPECT_EQ(TakeErrors(), Texts());
        EXPECT_EQ(Scene::Kept(), 0u);
    }
}

TEST_F(ScreenTest, AClickReachesTheTopmostButton) {
    WidgetManager::Instance().Show("MailBox Widget");
    WidgetManager::Instance().Show("MailBox Notice Widget");
    Run(0.6f);
    auto path = [](float x, float y) {
        auto o = UITouches->At({x, 720 - y});
        return o ? o->Parent()->Parent()->name + "/" + o->name : "";
    };
    EXPECT_EQ(path(960, 160), "MailBox Notice Widget/Close") << "covers a tab";
    EXPECT_EQ(path(1160, 60), "Anchor (Center)/Sprite") << "the backscreen keeps touches from the mail box";
    WidgetManager::Instance().Hide("MailBox Notice Widget");
    Run(1);
    EXPECT_EQ(path(1160, 60), "MailBox Widget/Close");
    EXPECT_EQ(path(640, 5), "");
}
}
