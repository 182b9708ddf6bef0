/*
 * Exercises the widget manager: who owns a registered widget, when it can be reached, where it is
 * placed, and what survives when the scene changes or the game is unloaded. Other tests check
 * things with several users, such as backscreens, the shade and the block on touches. Many checks
 * depend on the frames that have run, because hiding and fading finish later than the call that
 * starts them. Kept pointers read as false once their object is destroyed, which is how the tests
 * see that it is gone.
 */
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/render/screen.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "features/rewards/floating_message.h"
#include "features/shops/currency/multi_shop_widget.h"
#include "screen_test.h"
#include "state/lockable_base.h"
#include "ui/framework/overlays/backscreen.h"
#include "ui/framework/overlays/backscreen_empty.h"
#include "ui/framework/overlays/network_alert_widget.h"

namespace {
struct WidgetManagerTest : ScreenTest {
    WidgetManager& widgets = WidgetManager::Instance();

    size_t Alerts() { return widgets.GetUIRoot()->object->GetAllInChildren<FloatingMessage>().size(); }

    static Ptr<LayerPanel> Panel(int depth) {
        auto panel = SceneObject::Create("panel")->Add<LayerPanel>();
        panel->depth = depth;
        return panel;
    }
};

TEST_F(WidgetManagerTest, WidgetsAreRegisteredOnceAndReleasedByTheirOwner) {
    auto first = widgets.Show("Post", "MailBox Widget");
    EXPECT_EQ(first, widgets.Show("Post", "MailBox Widget"));
    // Only the registered object can be released under its name. The attempt with another one
    // leaves the widget registered, so Destroy still finds it.
    EXPECT_EQ(widgets.Release("Post", SceneObject::Create("another")), nullptr);
    widgets.Destroy("Post");
    Run(1);
    EXPECT_FALSE(first);
    auto leaving = widgets.Show("Post", "MailBox Widget");
    Run(1);
    widgets.Hide("Post");
    EXPECT_NE(leaving, widgets.Show("Post", "MailBox Widget")) << "the old one was set up for something else";
    RunFrames(1);
    EXPECT_FALSE(leaving);
    EXPECT_EQ(widgets.Show("No Such Widget"), nullptr);
    EXPECT_EQ(TakeErrors(), Texts{"Cannot found: No Such Widget"});
    widgets.UnloadGame();
    EXPECT_EQ(widgets.Show("MailBox Widget"), nullptr);
}

TEST_F(WidgetManagerTest, AnOpenScreenIsReachableOnlyWhenItsViewIsReady) {
    int reached = 0;
    // Runs its callback only for a widget that exists and has had its first frame. The three calls
    // come before Show, right after it and one frame later.
    auto reach = [&] { widgets.TryWith<WidgetBaseEx>("MailBox Widget", [&](auto) { ++reached; }); };
    reach();
    EXPECT_FALSE(widgets.Find("MailBox Widget"));
    widgets.Show("MailBox Widget");
    reach();
    EXPECT_EQ(reached, 0);
    RunFrames(1);
    reach();
    EXPECT_EQ(reached, 1);
}

TEST_F(WidgetManagerTest, OnlyTheOverlaySurvivesAChangeOfScene) {
    auto popup = widgets.Show("MailBox Widget"), network = widgets.Get<WidgetBase>(NetworkAlertWidget::Id);
    Scene::Load("FrontendMenu");
    RunFrames(1);
    EXPECT_FALSE(popup);
    EXPECT_TRUE(network);
    // Start runs again for the new scene. It must keep the network widget that came through on the
    // overlay instead of making a second one.
    widgets.Start();
    EXPECT_EQ(widgets.Get<WidgetBase>(NetworkAlertWidget::Id), network);
    EXPECT_TRUE(widgets.Show("MailBox Widget"));
    GameManager->CurrentScene = SceneType::Outdoor;
    auto bubble = widgets.Spawn("Bubble Widget");
    auto question = widgets.Spawn("Question Widget");
    widgets.UnloadGame();
    EXPECT_FALSE(bubble) << "it isn't registered, but belongs to the town";
    EXPECT_TRUE(question) << "widgets on the overlay stay until the frame ends";
    RunFrames(1);
    EXPECT_FALSE(question);
}

TEST_F(WidgetManagerTest, OffsetsFromAnEdgePointIntoTheScreen) {
    using enum WidgetAnchor;
    // On an axis with an edge, the sign of the offset is dropped and the distance points inwards;
    // on other axes it is kept. Top with -25, 30 thus gives -25, -30, and Left with -25, -30 gives
    // 25, -30.
    struct {
        WidgetAnchor anchor;
        Vec2 offset;
        Vec3 place;
    } cases[] = {
        {TopRight, {40, 30}, {-40, -30, 0}},
        {TopRight, {-40, -30}, {-40, -30, 0}},
        {Top, {-25, 30}, {-25, -30, 0}},
        {Left, {-25, -30}, {25, -30, 0}},
        {BottomLeft, {-25, -30}, {25, 30, 0}},
        {Center, {-25, 30}, {-25, 30, 0}},
        {None, {-25, 30}, {-25, 30, 0}},
    };
    auto widget = SceneObject::Create("widget");
    for (auto& [anchor, offset, place] : cases) {
        EXPECT_EQ(widgets.Attach(widget, PanelType::Front, anchor, offset), widget);
        EXPECT_EQ(widget->position, place) << Name(anchor);
    }
    EXPECT_EQ(widget->Parent()->name, "Anchor (Center)");
    Vec3 before = widget->WorldPosition();
    widgets.MoveBetweenPanels(widget, PanelType::Back, Top);
    EXPECT_EQ(widget->Parent()->Parent()->name, "Panel (Back)");
    EXPECT_EQ(widget->WorldPosition(), before);
    EXPECT_EQ(widgets.Attach(widget, PanelType::Undefined, Top, {}), nullptr);
}

TEST_F(WidgetManagerTest, TheSafeAreaLimitsWhereAWidgetsCentreMayBe) {
    // The centre has to stay half the widget's size away from the borders. On a screen of 1280 x
    // 720 units that gives -640 + 100 = -540 and -360 + 50 = -310.
    auto rect = widgets.GetSafeRect({200, 100});
    EXPECT_EQ((std::array{rect.x, rect.y, rect.w, rect.h}), (std::array{-540.f, -310.f, 1080.f, 620.f}));
    Screen->width = 2436;
    Screen->height = 1125;
    EXPECT_EQ(widgets.GetWidth(), 1560);
}

TEST_F(WidgetManagerTest, TheSameAlertIsShownOnlyOncePerSecond) {
    using enum AlertMessageType;
    auto alert = [&](const char* id, float wait) {
        widgets.Alert(Info, id);
        size_t count = Alerts();
        Run(wait);
        return count;
    };
    // The calls come about 0, 0.6, 1.2, 1.3 and 1.4 seconds after the start. The third one appears
    // because the suppressed alert at 0.6 doesn't restart the second that began at 0.
    EXPECT_EQ(alert("Alert_TryAgain", 0.6f), 1u);
    EXPECT_EQ(alert("Alert_TryAgain", 0.6f), 1u) << "too soon";
    EXPECT_EQ(alert("Alert_TryAgain", 0.1f), 2u) << "more than a second after the first";
    EXPECT_EQ(alert("Alert_StorageFull", 0.1f), 3u);
    // Appears only 0.2 seconds after the same alert was last shown, because another one came
    // between them: just the latest alert is held back.
    EXPECT_EQ(alert("Alert_TryAgain", 3), 4u);
    EXPECT_EQ(Alerts(), 0u);
}

TEST_F(WidgetManagerTest, PopupsOfOneDepthShareTheirBackscreen) {
    Texts touched;
    auto first = Panel(40), second = Panel(40);
    widgets.ShowBackscreen(first, [&] { touched.push_back("first"); }, false);
    Run(0.1f);
    auto screen = widgets.Get<Backscreen>("Backscreen-39");
    auto takesTouches = [&] { return screen->Find("Sprite")->Get<TouchBox>()->Enabled(); };
    EXPECT_EQ(screen->Get<LayerPanel>()->depth, 39);
    EXPECT_TRUE(takesTouches());
    widgets.ShowBackscreen(second, [&] { touched.push_back("second"); }, true);
    // The tap goes to the popup that came last, and to the first one again after the second has
    // hidden its backscreen.
    screen->OnClick();
    widgets.HideBackscreen(second);
    Run(1);
    screen->OnClick();
    EXPECT_EQ(touched, (Texts{"second", "first"}));
    widgets.ShowBackscreen(first, nullptr, false);
    EXPECT_FALSE(takesTouches()) << "tapping it would do nothing";

    widgets.ShowBackscreen(first, nullptr, true);
    Run(1);
    // The first popup has asked for the backscreen several times, yet one call hides it: a popup
    // counts as one user.
    widgets.HideBackscreen(first);
    Run(0.3f);
    float fading = screen->Get<LayerPanel>()->alpha;
    EXPECT_LT(fading, 1);
    widgets.ShowBackscreen(first, nullptr, true); // reopened immediately: it fades in again from its current state
    Run(0.1f);
    EXPECT_GT(screen->Get<LayerPanel>()->alpha, fading);
    Run(1);
    widgets.HideBackscreen(first);
    widgets.ShowBackscreen(second, nullptr, true); // one popup replaces another
    Run(0.1f);
    EXPECT_EQ(screen->Get<LayerPanel>()->alpha, 1);
    // The backscreen was made for depth 40 and is still named after 39, so hiding has to find it
    // by its user and not by the popup's present depth.
    second->depth = 90; // showing a popup again can increase its depth
    widgets.HideBackscreen(second);
    widgets.HideBackscreen(first);
    Run(1);
    EXPECT_FALSE(screen);
}

TEST_F(WidgetManagerTest, TheShadeOverTheTownStaysUntilItsLastUserHidesIt) {
    auto shade = widgets.Show<BackscreenEmpty>();
    widgets.Show<BackscreenEmpty>();
    widgets.Hide(BackscreenEmpty::Id);
    Run(1.2f);
    EXPECT_EQ(shade->Get<LayerPanel>()->alpha, 1);
    // The count goes from 1 to 0 and must stop there. At -1, the next Show would only bring it
    // back to 0, and the shade would fade although it is in use.
    for (int i = 0; i < 2; ++i) widgets.Hide(BackscreenEmpty::Id); // once too often
    Run(0.1f);
    widgets.Show<BackscreenEmpty>();
    Run(1.2f);
    EXPECT_EQ(shade->Get<LayerPanel>()->alpha, 1);
    widgets.Hide(BackscreenEmpty::Id);
    Run(0.5f);
    EXPECT_FALSE(shade);
}

TEST_F(WidgetManagerTest, TouchesAreBlockedWhileAScreenWaits) {
    auto collider = widgets.Find(NetworkAlertWidget::Id)->Find("Collider");
    // The block belongs to the named screen, so hiding another one doesn't lift it.
    widgets.ShowUIWait("MailBox Widget");
    EXPECT_TRUE(collider->Active());
    widgets.Hide("Other Widget");
    EXPECT_TRUE(collider->Active());
    widgets.Hide("MailBox Widget"); // closed before its response arrived
    EXPECT_FALSE(collider->Active());

    auto screen = widgets.Show<MultiShopWidget>();
    Run(0.6f);
    screen->requests->TryLock();
    EXPECT_TRUE(collider->Active());
    screen->OnNavigateBack();
    Run(0.6f);
    EXPECT_FALSE(screen);
    EXPECT_FALSE(collider->Active()) << "its response can't unblock the touches any more";
}
}
