/*
 * Builds the chains of steps for entering the game, travelling to towns and checking for new
 * assets, and runs each through a GameObserver. The chains' handles are gathered in one bag per
 * game, and a chain started by BeginVisit also takes a separate slot, so that the latest visit can
 * be stopped alone. The log upload at the end works apart from the chains, through callbacks from
 * the hub.
 */
#include "app/startup/game_flow.h"
#include "app/startup/game_observable.h"
#include "app/startup/game_observer.h"
#include "core/log/logger_manager.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/login_contexts.h"
#include "jobs/session/scene_helper.h"
#include "platform/hub/quillon_hub_web_api.h"
#include "platform/publisher/zentro_adapter.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/framework/script/script_manager.h"
#include "ui/states/screens/system_result_alert.h"

namespace GameFlow {
using namespace GameObservable;

namespace {
struct Chains final : Obj {
    Ref<Bag> flowDisposable = New<Bag>();
    Ref<Disposable> visitTownDisposable;
};
PerGame<Chains> chains;

// The handle is stored twice: Dispose reaches it through the bag, DisposeVisitTown through the
// slot. A new visit takes over the slot without disposing the earlier one, which stays in the bag.
void BeginVisit(const GameObserver& observer, std::vector<FlowStep> steps) {
    auto visit = observer.Run(InSequence(std::move(steps)));
    SetTownVisitDisposable(visit);
    GetDisposable()->Add(visit);
}

// The town ID is read while the list is built, before any step runs, so authCtx must not be null.
std::vector<FlowStep> LoginSteps(Ref<IAuthContext> authCtx) {
    return {GetObservable_ConnectEntryServer(authCtx->TownID()), GetObservable_VisitTownInTown(authCtx)};
}

void ShowFailure(Ref<SystemResult> result) { Screens::ProcessSystemResult(result, Screens::ResultAction::Default); }
}

Ref<Bag> GetDisposable() { return chains->flowDisposable; }

// The new bag is in place before the old one is disposed, so a chain added during the disposal
// isn't stopped with the others.
void Dispose() { std::exchange(chains->flowDisposable, New<Bag>())->Dispose(); }

void SetTownVisitDisposable(Ref<Disposable> subscription) { chains->visitTownDisposable = std::move(subscription); }

void DisposeVisitTown() {
    // Empties the slot first, so a second call finds null and does nothing.
    if (auto visit = std::exchange(chains->visitTownDisposable, nullptr)) visit->Dispose();
}

void ContinueToMakeAvatar() {
    BeginVisit(GameObserver::GetGameObserver("ContinueToMakeAvatar"),
        {GetObservable_LoadGameData(), GetObservable_LoadAvatarScene()});
}

void ContinueToLoadTown(Ref<AuthCtxStart> authCtx) {
    BeginVisit(GameObserver::GetGameObserver("ContinueToLoadTown"),
        {GetObservable_LoadGameData(), GetObservable_InitIAP(), GetObservable_LoadTown(authCtx)});
}

void VisitTownAfterRegister(Ref<AuthCtxStart> authCtx) {
    BeginVisit(GameObserver::GetGameObserver("VisitTownAfterRegister"), LoginSteps(authCtx));
}

void VisitAnotherTown(Ref<IAuthContext> authCtx) {
    LCon::Log("VisitTown => {0}", ClassName(*authCtx));
    // The visit below doesn't depend on this answer: if the request fails, the player sees the
    // result, but the chain still starts.
    QuillonHubWebAPI::GetLoggingOptions(
        [](bool wantsLog) {
            if (wantsLog) ArchiveAndUploadLog();
        },
        ShowFailure);
    ZentroAdapter::TraceLoading(LoadingType::SwitchTown, LoadingStep::SwitchTownStart);
    ScriptManager::Call("OnSwitchTownStart");
    if (!UISceneTransition::IsVisible()) SceneHelper::GetSceneTransition()->FadeOut(SceneTransitionMode::None);
    BeginVisit(GameObserver::GetGameObserverInTown("VisitAnotherTown"), LoginSteps(authCtx));
}

// This chain isn't put in the visit slot, so DisposeVisitTown leaves it running.
void CheckAssetUpdates() {
    auto chain = InSequence({GetObservable_PrepareAssetBundleMeta(), GetObservable_NotifyDownloadingNewAssets()});
    GetDisposable()->Add(GameObserver::GetGameObserver("CheckAssetUpdates").Run(chain));
}

void ArchiveAndUploadLog() {
    int code = LoggerManager::Instance().MakeArchive();
    // Only a positive code leads to an upload.
    if (code <= 0) {
        LoggerManager::Instance().ResetBusyArchive();
        return LCon::LogError("Failed to archive log files Code={0}", code);
    }
    QuillonHubWebAPI::UploadLogFile(
        [] {
            LoggerManager::Instance().DeleteArchive();
            QuillonHubWebAPI::SetLogUploadCompleted(nullptr, ShowFailure);
        },
        ShowFailure);
}
}
