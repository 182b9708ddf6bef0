// What the player sees while the game waits or changes its scene.
#include "engine/device/device_info.h"
#include "engine/ui/layer_panel.h"
#include "jobs/session/scene_helper.h"
#include "screen_test.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/overlays/network_alert_widget.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/states/manager/ui_manager.h"

namespace {
struct WaitingTest : ScreenTest {
    Ptr<SceneObject> overlay = WidgetManager::Instance().Find(NetworkAlertWidget::Id);

    // The screen's panel has depth 30, so that a test can tell whether playing puts the wait panel
    // one above it.
    static Ptr<TWaitPanel> MakePanel() {
        auto root = SceneObject::Create("screen");
        root->Add<LayerPanel>()->depth = 30;
        return Instantiate(ParseTemplate("Wait @TWaitPanel @LayerPanel\n  Sprite\n  Collider"), root)
            ->Get<TWaitPanel>();
    }

    // Joins the names of the panels that are active and fully opaque. A panel that is still fading
    // counts as hidden, so an empty result doesn't mean that nothing is on its way in or out.
    std::string Shown() {
        std::string shown;
        for (const char* part : {"Alert", "Wait"})
            if (auto panel = overlay->Find(part)->Get<LayerPanel>(); panel->object->Active() && panel->alpha == 1)
                shown += part;
        return shown;
    }
};

TEST_F(WaitingTest, ASlowOrLostConnectionIsShown) {
    auto& network = NetworkManager::Instance();
    Run(1);
    EXPECT_EQ(Shown(), "");
    // No request gets a response, which makes the connection look slow at first and lost later.
    network.Client(TSocketType::TS).UseFakeServer([](const Record&) -> Ref<Record> { return nullptr; });
    network.SendToTS(New<Orvo::MailReadReq>());
    // Moves the clock by hand and lets the network notice it. The panels need frames to fade, so a
    // Run follows each silence.
    auto silence = [&](double seconds) {
        LocalClock::Set(LocalClock::Now() + Seconds(seconds));
        network.Update();
    };
    silence(5);
    Run(0.7f);
    EXPECT_EQ(Shown(), "Wait");
    auto panel = MakePanel();
    panel->Play(); // the screen itself shows that it waits
    Run(0.7f);
    EXPECT_EQ(Shown(), "");
    panel->Stop();
    Run(0.7f);
    EXPECT_EQ(Shown(), "Wait");
    // Adds up to 15 seconds without a response, enough to turn the wait into an alert. After 0.3
    // seconds one panel has faded out and the other isn't opaque yet.
    silence(10);
    Run(0.3f);
    EXPECT_EQ(Shown(), "") << "the first disappears before the second appears";
    Run(1);
    EXPECT_EQ(Shown(), "Alert");
    network.CloseTownServer();
    Run(0.7f);
    EXPECT_EQ(Shown(), "");
    ThisDevice->network = [] { return Reachability::None; };
    Run(2);
    EXPECT_EQ(Shown(), "Alert") << "the device itself is offline";
}

TEST_F(WaitingTest, AWaitPanelIsCountedOnceAndBlocksTouchesUntilItHasFaded) {
    auto panel = MakePanel();
    auto blocks = [&] { return panel->Find("Collider")->Active(); };
    // Stopping a panel that never played must not bring the shared count below zero.
    panel->Stop();
    EXPECT_EQ(TWaitPanel::PlayingCount(), 0);
    panel->Play();
    panel->Play();
    EXPECT_EQ(TWaitPanel::PlayingCount(), 1);
    EXPECT_EQ(panel->Get<LayerPanel>()->depth, 31);
    Run(0.2f);
    EXPECT_TRUE(blocks());
    EXPECT_LT(panel->Get<LayerPanel>()->alpha, 0.05f) << "a short wait isn't visible";
    panel->Stop();
    // Stop only starts the fade. The collider stays until it is over, at most 0.4 seconds later.
    EXPECT_TRUE(blocks());
    Run(0.4f);
    EXPECT_FALSE(blocks());
    Subject<bool> waits;
    panel->Bind(waits.AsStream());
    waits.OnNext(true);
    EXPECT_EQ(TWaitPanel::PlayingCount(), 1);
    // The count must drop although nobody has called Stop. If it stayed at 1, the network's own
    // wait panel would remain hidden, since that one gives way to a playing panel.
    DestroyNow(panel->object); // its screen has closed
    EXPECT_EQ(TWaitPanel::PlayingCount(), 0);
}

TEST_F(WaitingTest, AClosedCurtainShowsWhatThePlayerWaitsFor) {
    auto curtain = SceneHelper::GetSceneTransition()->Find("Curtain")->Get<SceneTransitionEngine>();
    auto progress = curtain->Find("Progress");
    auto radius = [&] { return curtain->Find("Shade")->Get<IrisCurtain>()->radius; };
    curtain->FadeOut("Home", nullptr);
    // After 0.75 seconds of closing, the iris is half shut with a radius of 0.5. The progress
    // display has to wait until it is shut.
    RunFrames(3, 0.25f);
    EXPECT_NEAR(radius(), 0.5f, 0.01f);
    EXPECT_FALSE(progress->Active());
    RunFrames(2, 0.25f);
    EXPECT_EQ(TextOf(progress->Find("Message/Text")), "Home");
    for (const char* dots : {".", "..", "...", ""}) {
        RunFrames(1, 0.34f);
        EXPECT_EQ(TextOf(progress->Find("Message/Ellipsis")), dots);
    }
    EXPECT_TRUE(curtain->IsPlaying());
    curtain->FadeIn(nullptr);
    Run(1.4f);
    EXPECT_FALSE(curtain->IsPlaying() || curtain->object->Active());
}

TEST_F(WaitingTest, ACoverClosesBeforeTheSceneChangesAndOpensAfterwards) {
    using enum SceneTransitionMode;
    auto& state = WidgetManager::Instance().sceneFXState;
    auto ui = [] { return UIManager::Instance().GetCurrentState(); };
    for (auto [mode, cover] : {std::pair{Wait_VisitTown, "Picture"}, {Wait_EnterBuilding, "Curtain"}}) {
        auto transition = SceneHelper::GetSceneTransition();
        transition->FadeOut(mode);
        EXPECT_EQ(ui(), UIState::TransitionPre);
        EXPECT_EQ(state, SceneFXState::Play);
        Run(1.4f);
        EXPECT_EQ(ui(), UIState::Transition);
        EXPECT_EQ(state, SceneFXState::Finish);
        EXPECT_TRUE(UISceneTransition::IsVisible());
        EXPECT_TRUE(transition->Find(cover)->Active());
        bool risen = false;
        transition->FadeIn([&] { risen = true; });
        EXPECT_EQ(ui(), UIState::TransitionPost);
        // The cover counts as gone as soon as it starts to open, not when the animation ends.
        EXPECT_FALSE(UISceneTransition::IsVisible());
        Run(1.4f);
        EXPECT_TRUE(risen);
        // The transition removes itself once it has opened, so the next round of the loop gets a
        // new one.
        EXPECT_FALSE(transition);
        EXPECT_EQ(state, SceneFXState::Finish);
    }
    SceneHelper::GetSceneTransition()->FadeOut(Wait_VisitTown);
    // Interrupts the closing while the state is still Play, before any Run could finish it.
    SceneHelper::GetSceneTransition()->DestroyAll(); // the game returns to its first menu meanwhile
    EXPECT_EQ(state, SceneFXState::Finish) << "otherwise jobs would wait for it forever";
    EXPECT_FALSE(UISceneTransition::IsVisible());
}
}
