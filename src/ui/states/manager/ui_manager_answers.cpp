// A server's response may arrive long after the player has started something else, and what it opens must not interrupt
// them. Each request remembers the UI state in which it was sent. NetworkManager::OnResponse passes that state to
// RememberRequestState, and HasLeftRequestState compares the current state with it while the response's jobs run. If
// one of these jobs starts another job to open something, that job runs later and waits until the player is free.
#include "core/jobs/job_helper.h"
#include "features/tutorials/cutscene_manager.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"

bool UIManager::HasLeftRequestState() const { return requestState && *requestState != GetUIStateBase(); }

void UIManager::OpenNowOrWhenFree(Action<> open) {
    bool isWaiting = requestState && !HasLeftRequestState() && !IsBasicState();
    if (isWaiting)
        open();
    else
        OpenWhenFree(std::move(open));
}

void UIManager::OpenWhenFree(Action<> open) {
    JobHelper::PushUI(/*viaJob=*/false, Action<>([open] {
        if (Instance().IsTutorialMode() || Instance().HasTutorial())
            CutsceneManager::Instance().CallAfterTutorials([open] { Instance().OpenWhenFree(open); });
        else
            open();
    }));
}

void UIManager::OpenInOwnTownWhenFree(Action<> open) {
    OpenWhenFree([open] {
        if (DataManager::Instance().IsInMyTown()) open();
    });
}
