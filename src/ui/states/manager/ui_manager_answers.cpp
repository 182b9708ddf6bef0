// Answers may come when the player has long turned to something else: nothing that they open interrupts him.
// A request remembers the state in which it was sent, and NetworkManager::OnAnswer names that state for as long as the
// answer's jobs run. What one of them opens by a further job comes later, and so waits until the player is free.
#include "core/jobs/job_helper.h"
#include "ui/states/manager/ui_manager.h"

bool UIManager::HasMovedOn() const { return answeredState && *answeredState != GetUIStateBase(); }

void UIManager::OpenForAnswer(Action<> open) {
    bool isWaiting = answeredState && !HasMovedOn() && !IsBasicState();
    if (isWaiting)
        open();
    else
        JobHelper::PushUI(/*viaJob=*/false, std::move(open));
}
