/*
 * Measures how long the player has been undisturbed in their own town and then starts the journey.
 * Update adds up the frame times in freeFor; once isOver is set, it returns at once. A goal of 0
 * makes IsPending false, which keeps freeFor at 0.
 */
#include "app/startup/first_journey.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "engine/time/time.h"
#include "jobs/session/scene_helper.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"

bool FirstJourney::IsPending() const {
    auto town = DataManager::Instance().Town;
    auto& ui = UIManager::Instance();
    return goal != 0 && town && town->ID != goal && !ui.HasTutorial() && !ui.IsTutorialMode();
}

void FirstJourney::Update() {
    constexpr float CalmBefore = 3; // seconds to wait after a dialog or a screen, because another one may follow
    auto& data = DataManager::Instance();
    if (isOver || !GameManager->IsTownActive() || !data.TownLoadFinished) return;
    isOver = data.Town->ID == goal;
    auto& ui = UIManager::Instance();
    bool isFree = data.IsInMyTown() && ui.GetCurrentState() == UIState::Normal && ui.IsFreeUIState();
    // The calm must be unbroken: after 2 seconds, a dialog sets this back to 0.
    freeFor = isFree && IsPending() ? freeFor + Time::delta : 0;
    if (freeFor < CalmBefore) return;
    // Set before leaving, so that the next frame can't start the journey again.
    isOver = true;
    if (AvatarManager::Instance().GetAvatar(goal))
        goal = 0; // the owner of that town is here
    else
        SceneHelper::LeaveTown(goal, /*tryVisitHouse=*/false);
}
