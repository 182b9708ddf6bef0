/*
 * Connects the game to the engine's callbacks. Waking registers the managers, enabling the
 * component routes the engine's log lines through HandleLog, and each update looks for the back
 * key. When a back press arrives at OnNavigateBack, it closes one open thing in the town or, if
 * there is none, opens the exit prompt. Whether lines are kept depends on one per-game switch,
 * which is read again for every line, so logging can be turned on or off without subscribing anew.
 */
#include "app/game_main.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/talk/bubble_talk_dialog.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/log/logger_manager.h"
#include "engine/app/log.h"
#include "engine/assets/assets.h"
#include "engine/input/input.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "features/avatar/emotion_widget.h"
#include "features/chat/chat_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/payload_job_dispatcher.h"
#include "platform/console/console_manager.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/buttons/t_back_navigation.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/manager/ui_state_base.h"
#include "ui/states/screens/hud_tips.h"

COMPONENT(GameMain, Component, (), (OnNavigateBack))

namespace {
// Starts as on, so that lines which arrive before the settings are read are kept.
struct PersistentLogging final : Obj {
    bool on = true;
};

PerGame<PersistentLogging> persistentLogging;

// Both WriteLog and HandleLog ask this first. Once the application is quitting, lines are dropped
// even if logging is on.
bool KeepsLog() { return persistentLogging->on && !GameManager->applicationQuitting; }
}

void GameMain::Awake() {
    Component::Awake();
    RegisterManagers();
    PayloadJobDispatcher::Initialize();
    Scene::Loaded().Subscribe(this, [](auto&) { JobHelper::Resume(); }); // the jobs were paused while the scene changed
}

void GameMain::OnEnable() {
    Component::OnEnable();
    // Ends the subscription of an earlier OnEnable, otherwise each line would be written twice.
    UnregisterLogCallback();
    logLines = Log::Lines().Subscribe(this, [](const LogLine& line) { HandleLog(line); });
    UpdatePersistentLogging();
}

void GameMain::UnregisterLogCallback() {
    // Null until the first OnEnable has subscribed.
    if (logLines) logLines->Dispose();
}

void GameMain::OnLowMemory() {
    Component::OnLowMemory();
    size_t bytes = Assets::HeapBytesInUse();
    // The first number is in whole megabytes, the second keeps its fraction: 1,572,864 bytes give
    // 1 and 1.5.
    LCon::LogWarning("LowMemory ({0:F2}M=>{1:F2}M)", bytes >> 20, double(Assets::HeapBytesInUse() >> 10) / 1024);
}

void GameMain::Update() {
    Component::Update();
    // Closing the console takes precedence over a back press in the same frame. While text input
    // is wanted, the back key is ignored here.
    if (ConsoleManager::Instance().HasToExit())
        ConsoleManager::Instance().Close();
    else if (Input->WasPressed(Key::Back) && !Input->textWanted)
        TBackNavigation::OnPressBackKey();
}

// Returns true only if it closed something, which ends the chain of tests in CloseInTown.
template<class W> static bool CloseIfExpanded() {
    auto widget = WidgetManager::Instance().Get<W>();
    if (!widget || !widget->IsExpanded()) return false;
    widget->OnNavigateBack();
    return true;
}

// Closes the first of these that is open: a dialog, a tip, a menu, or a UI state that the player can leave. Returns
// false if none of them is open.
static bool CloseInTown() {
    auto& ui = UIManager::Instance();
    auto& dialogs = DialogManager::Instance();
    auto hud = WidgetManager::Instance().Get<MainHUDWidget>();
    // In tutorials, and for bubble talk, the dialog stays open and the search goes on with the
    // tips. Each test is reached only if those before it found nothing, so one press closes one
    // thing.
    if (!ui.IsTutorialMode() && dialogs.Current && !As<BubbleTalkDialog>(dialogs.Current))
        dialogs.Close();
    else if (Screens::IsActiveHudTips())
        Screens::HideHudTips();
    else if ((hud && hud->CloseMenu()) || CloseIfExpanded<EmotionWidget>() || CloseIfExpanded<ChatWidget>())
        return true;
    else if (ui.CanGiveUp())
        ui.GetUIStateBase()->GiveUp();
    else
        return false;
    return true;
}

// Returns true if a popup with a question is open. In tutorials, such a popup ignores the back key. Without this check,
// the question of whether to quit would then replace it, with the same buttons.
static bool IsQuestionOpen() { return WidgetManager::Instance().IsActive(QuestionWidget::Id); }

void GameMain::OnNavigateBack() {
    if (!WidgetManager::Instance().IsReady() || IsQuestionOpen()) return;
    bool inTown = GameManager->IsTownScene() && GameManager->IsTownActive();
    // CloseInTown has effects, so it must stay behind the test for the town. Elsewhere, the exit
    // prompt opens at once.
    if (!inTown || !CloseInTown()) ZentroAdapter::OpenSDKExit();
}

void GameMain::UpdatePersistentLogging() {
    using enum PlayerLocalData::Key;
    auto local = DataManager::Instance().Local;
    // A player with neither setting stored has logging on. It is off only if the first is false
    // and the second isn't true: false and true still give on.
    bool on = local->Get(Setting_PersistentLogging, true) || local->Get(Setting_PersistentLoggingPerUser, false);
    // The exchange stores the new value and returns the old one, so the message appears only on a
    // change, with the new value already in force.
    if (std::exchange(persistentLogging->on, on) != on) LCon::Log("PersistentLogging: {0}", on);
}

void GameMain::WriteLog(std::string message) {
    if (KeepsLog()) LoggerManager::Instance().log(LoggerLevel::Info, std::move(message));
}

void GameMain::HandleLog(const LogLine& line) {
    if (!KeepsLog()) return;
    switch (line.type) {
    case LogType::Log: return LoggerManager::Instance().log(LoggerLevel::Info, line.text);
    case LogType::Warning: return LoggerManager::Instance().log(LoggerLevel::Warn, line.text);
    // Every type other than Log and Warning is written as an error, followed by its place if that
    // is known.
    default:
        LoggerManager::Instance().log(
            LoggerLevel::Error, line.where.empty() ? line.text : line.text + " : " + line.where);
    }
}
