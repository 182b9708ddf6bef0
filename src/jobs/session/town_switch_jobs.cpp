/*
 * Moves the player between towns and handles server notices about new assets and restarts. The two
 * jobs that leave a scene follow the same path: check the connection, tell the listeners, lock and
 * clear the job queue, pause it, and then load or unload. Nothing from the old scene can then run
 * in the next one. The other jobs are timed waits or repeat themselves through a timer.
 */
#include "jobs/session/town_switch_jobs.h"
#include "app/startup/game_flow.h"
#include "core/config/game_config.h"
#include "core/events/scene_changed_event_args.h"
#include "core/events/timer_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "engine/object/parse.h"
#include "engine/time/local_clock.h"
#include "foundation/log/log_channels.h"
#include "jobs/changes/town_notice.h"
#include "jobs/session/login_contexts.h"
#include "jobs/session/scene_helper.h"
#include "net/network_manager.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/login.h"
#include "requests/session/login_requests.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/ui_state_town_leave.h"

static void SendBeforeChanging(const char* log) {
    auto here = New<WorldSceneData>(*DataManager::Instance().SceneInfo);
    GameManager->OnSceneEvent(E_WORLD_EVENT::SCENE_BEFORE_CHANGING, log, here);
}

// Check this before clearing the queue. Otherwise the job that reports the lost connection is cleared, too.
static bool IsTownServerGone() {
    return NetworkManager::Instance().GetConnectionState(TSocketType::TS) != ConnectionState::Connected;
}

Routine Jobs::PrepareTownScene(Ref<AuthCtxStart> authCtx) {
    if (IsTownServerGone()) co_return;
    ZentroAdapter::TraceLoading(LoadingType::ProgressBar, LoadingStep::ProgressBarEnd);
    ZentroAdapter::TraceLoading(LoadingType::EnterGame, LoadingStep::EnterGameStart);
    ScriptManager::Call("OnEnterGameStart");
    SceneHelper::SwitchToSceneTransition();
    // Listeners are told while the old scene and its queue still exist.
    SendBeforeChanging("SCENE_BEFORE_CHANGING (@PrepareTownScene)");
    JobHelper::Lock(); // jobs of the old scene must not run in the new one
    JobHelper::Clear();
    SceneHelper::GetSceneTransition();
    YIELD();
    JobHelper::Pause(); // until the scene has loaded
    GameManager->LoadLevel("TownScene");
    JobHelper::Unlock();
    // The queue is still paused, so loading the town starts after the scene has loaded. It was
    // cleared above, so no older job comes first.
    JobHelper::Push(authCtx->LoadTown());
}

Routine Jobs::VisitTown(int64_t avatarID, int64_t townID, Ref<IAuthContext> authCtx) {
    if (IsTownServerGone()) co_return;
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Unactivating);
    WidgetManager::Instance().sceneFXState = SceneFXState::Idle;
    SendBeforeChanging("SCENE_BEFORE_CHANGING (@VisitTownJob)");
    JobHelper::Lock();
    JobHelper::Clear();
    JobHelper::Pause(); // unlocked and resumed by the response to the visit, or after a connection failure
    GameManager->UnloadTown(/*switchTown=*/false);
    YIELD();
    // Sent after the old town has been unloaded, so that the response can't meet it.
    NetworkHelper::SendAvatarTownLoginVisit(avatarID, townID, authCtx);
}

Routine Jobs::WaitAndReconnect(int retryCount, Ref<IAuthContext> authCtx) {
    // The delay grows in proportion to the attempts. With a setting of 2 seconds, the third retry
    // waits 6 seconds, and a count of 0 reconnects at once.
    DateTime until = LocalClock::Now() + Seconds(retryCount * GameConfig::NetworkSettings::ReAuthDelayInSec);
    while (LocalClock::Now() < until) YIELD();
    NetworkManager::Instance().BeginDSAuthSession(authCtx);
}

Routine Jobs::WaitFadeOutCompletion() {
    while (WidgetManager::Instance().sceneFXState == SceneFXState::Play) YIELD();
    // Marks the fade as dealt with. If no fade is playing, the loop above ends immediately and the
    // next job follows without delay.
    WidgetManager::Instance().sceneFXState = SceneFXState::Idle;
}

// Waits for the normal UI state so that the departure doesn't interrupt an open screen or another
// transition.
Routine Jobs::TakeTrain(int64_t townID) {
    while (UIManager::Instance().GetCurrentState() != UIState::Normal) YIELD();
    UIManager::Instance().ChangeState(New<UIStateTownLeave>(townID, /*activeTownRefID=*/0, /*tryVisitHouse=*/false));
}

Routine Jobs::UnloadUnusedAssets() {
    GameManager->UnloadUnusedAssets(/*forced=*/false, /*emptyPool=*/false);
    // The job queues itself again through the timer instead of looping, so it doesn't hold up the
    // queue in between. The interval is read anew each round.
    TimerManager::Instance().RunAfter(double(GameConfig::AssetBundle->GCIntervalInSecOnPurgeUnusedAssets),
        Action<>([] { JobHelper::Push(UnloadUnusedAssets()); }));
    co_return;
}

Routine Jobs::CheckAssetUpdates(int32_t seqNo) {
    auto local = DataManager::Instance().Local;
    int last = local->Get(PlayerLocalData::Key::AssetUpdateSeqNo, -1);
    // Any different number starts a check, even a lower one. The default of -1 stands for a device
    // that has saved none.
    if (last == seqNo) co_return;
    // Saved before the check starts, so a repeated notice is ignored. If 4 was saved and 5
    // arrives, 5 is stored and checked; a second 5 ends above.
    local->Set(PlayerLocalData::Key::AssetUpdateSeqNo, seqNo);
    local->Save();
    LCon::LogWarning("Let's check new assets. SeqNo={0}=>{1}", last, seqNo);
    GameFlow::CheckAssetUpdates();
}

Routine Jobs::RestartApp(Ref<Orvo::ClientRestart> info) {
    int revision = 0;
    Parse(GameConfig::Version->Revision, revision);
    // The revision range includes both ends: with 10 to 20, revision 20 restarts and 21 doesn't.
    // The type All ignores the range, and other types do nothing.
    bool isMeant = info->ClientRestartType == Orvo::ClientRestartType::All ||
                   (info->ClientRestartType == Orvo::ClientRestartType::ClientRevision &&
                       revision >= info->ClientRevisionMin && revision <= info->ClientRevisionMax);
    if (!isMeant) co_return;
    GameManager->EntryMetaUpdatedAt = {}; // expires EntryMeta, so that it is downloaded again
    // Must stay the last step, because it clears and pauses the job queue and unloads the game.
    SceneHelper::BackToFrontendMenu();
}

namespace Jobs {
NOTICE(ClientResourceReloadNoti) { JobHelper::Push(CheckAssetUpdates(noti->ClientResourceSeqNo)); }
NOTICE(ClientRestartNoti) { JobHelper::PushIf(noti->ClientRestart, RestartApp); }
}
