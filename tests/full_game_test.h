#pragma once
#include "any_day.h"
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "engine/device/device_info.h"
#include "engine/input/input.h"
#include "engine/time/local_clock.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "game_test.h"
#include "jobs/session/scene_helper.h"
#include "net/network_manager.h"
#include "screen_size.h"
#include "services/game_service.h"
#include "state/data_manager.h"
#include "step_until.h"
#include "ui/framework/popups/system_message_widget.h"
#include "ui/framework/widget_manager.h"

// Runs the whole game from its first scene on. The game service runs in the same process, over real connections.
class FullGameTest : public GameTest {
protected:
    static constexpr int64_t player = 1000000000000010001; // the first player that the service registers
    std::unique_ptr<GameService> service;

    FullGameTest() {
        LocalClock::Set(DateTime() + Minutes(1000));
        PrepareDevice();
        Serve({});
    }
    static void PrepareDevice() {
        UseScreenSizeFromEnvironment();
        GameManager->applicationFocusedAt = {}; // long ago, so that a lost connection is reported
        GameConfig::Build->Locale = std::getenv("IN_CHINESE") ? Language::zh_s : Language::en;
        UseNetwork(Reachability::LocalNetwork);
    }
    void Serve(GameService::Options options) {
        if (options.now == DateTime()) options.now = AnyDay();
        service = std::make_unique<GameService>(options);
        GameConfig::Build->EntryMetaUrl = service->Url();
    }
    // Ends the program in its current state and starts it again on the same device. `killed`: ends without warning.
    void StartAgain(bool killed) {
        const DateTime now = LocalClock::Now();
        const double serviceTime = Time::unscaled;
        if (!killed) Application::NotifyEnding();
        EndGame();
        Time::unscaled = serviceTime;
        LocalClock::Set(now);
        PrepareDevice();
        GameConfig::Build->EntryMetaUrl = service->Url();
        Launch();
    }
    static void UseNetwork(Reachability network) {
        ThisDevice->network = [network] { return network; };
    }
    static void Launch() { Scene::Load("FrontendMenu"); }

    void Step() {
        RunFrames(1, 0.05f);
        service->Pump();
        bool isAwaitingResponse = NetworkManager::Instance().Client(TSocketType::TS).IsAwaitingResponse();
        if (isAwaitingResponse || !service->AreAllMessagesConfirmed()) LetMessagesArrive();
        OnStep();
    }
    virtual void OnStep() {}
    void Play(float seconds) {
        for (double end = Time::now + seconds; Time::now < end;) Step();
    }
    void Skip(TimeSpan span) { // on both clocks, because no message tells the client about it
        service->Skip(span);
        LocalClock::Set(LocalClock::Now() + span);
    }
    template<class F> [[nodiscard]] bool Until(F done) {
        return StepUntil(done, [this] { Step(); });
    }
    [[nodiscard]] bool ReachesScene(const std::string& name) {
        return Until([&] { return Scene::Name() == name; });
    }
    [[nodiscard]] bool ReachesTown() {
        auto isThere = [] {
            return GameManager->IsTownActive() && DataManager::Instance().TownLoadFinished &&
                   !SceneHelper::FindSceneTransition();
        };
        return Until([&] { return isThere() || Message(); }) && isThere();
    }

    static Ptr<SystemMessageWidget> Message() {
        auto message = WidgetManager::Instance().lastSysMessage;
        return message && message->State() == SystemMessageWidget::Expanded ? message : nullptr;
    }
    int WaitForResultCode() { // waits for a message and returns its code; 0: none appears
        return Until([] { return bool(Message()); }) ? int(Message()->systemResult->ResultCode) : 0;
    }
    void Confirm() { // presses the message's button
        Play(1);
        Tap(Message()->Find("Child/B1/Yes"));
        Play(1);
    }
    static Ptr<SceneObject> FindInScene(const std::string& name) { return Scene::Find(name); }
    static std::string TextOf(const std::string& name) { return FindInScene(name)->Get<TextLabel>()->text; }
    void Tap(Ptr<SceneObject> widget) { // like a finger: fails if something covers the widget
        Vec2 pixel = widget->GetInParents<UIRoot>()->ToScreen(widget->WorldPosition());
        ASSERT_EQ(UITouches->At(pixel)->Path(), widget->Path());
        Input->Press(pixel);
        Step();
        Input->Release();
        Step();
    }
};
