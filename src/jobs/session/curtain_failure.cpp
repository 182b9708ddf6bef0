#include "jobs/session/curtain_failure.h"
#include "app/startup/game_flow.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "net/network_manager.h"
#include "state/data_manager.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/states/screens/system_result_alert.h"

namespace CurtainFailure {
static Ref<SystemResult> ResultCarriedBy(std::exception_ptr failure) { // null: the exception has none
    try {
        std::rethrow_exception(failure);
    } catch (const SystemResultException& e) {
        return e.Result;
    } catch (...) {
        return nullptr;
    }
}

static bool IsPlayerWaiting() {
    return GameManager->CurrentScene == SceneType::FrontendMenu || UISceneTransition::NeedsFadeIn();
}

// Clears the queue, because the waiting jobs would run in a half-built town. The trip between towns may have locked and
// paused the queue, so this also unlocks and resumes it for the jobs that take the player home.
static void CancelLoginAndJobs() {
    GameFlow::DisposeVisitTown();
    NetworkManager::Instance().ReleaseAuthSessions();
    JobHelper::Clear();
    JobHelper::Unlock();
    JobHelper::Resume();
}

// Returns false if no town is loaded, or if the login has just failed to build the player's own town.
static bool CanGoHome() {
    auto& data = DataManager::Instance();
    return data.Town && (!data.IsInMyTown() || data.TownLoadFinished);
}

void AbortIfPlayerIsWaiting(std::exception_ptr failure) {
    using enum Screens::ResultAction;
    auto result = ResultCarriedBy(failure);
    if (!IsPlayerWaiting()) {
        if (result) Screens::ProcessSystemResult(result, Default);
        return;
    }
    if (!result) result = SystemResult::New(SystemResultCode::UnknownResult)->SetException(failure);
    CancelLoginAndJobs();
    Screens::ProcessSystemResult(result, CanGoHome() ? BackToMyTown : Default);
}
}
