/*
 * Starts one journey to the goal, on the first frame on which the current town is active and
 * loaded and the UI is in its normal state.
 */
#include "client/first_journey.h"
#include "core/game/game_manager.h"
#include "jobs/session/scene_helper.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"

bool FirstJourney::IsAhead() const {
    auto town = DataManager::Instance().Town;
    auto& ui = UIManager::Instance();
    return goal != 0 && town && town->ID != goal && !ui.HasTutorial() && !ui.IsTutorialMode();
}

void FirstJourney::Update() {
    if (hasSetOut || !GameManager->IsTownActive() || !DataManager::Instance().TownLoadFinished) return;
    if (UIManager::Instance().GetCurrentState() != UIState::Normal) return;
    // Set before the check, so this is the only attempt: if a tutorial is running now, the journey
    // isn't tried again later.
    hasSetOut = true;
    if (IsAhead()) SceneHelper::LeaveTown(goal, /*tryVisitHouse=*/false);
}
