#include "client/first_journey.h"
#include "core/game/game_manager.h"
#include "jobs/session/scene_helper.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"

void FirstJourney::Update() {
    auto& data = DataManager::Instance();
    if (townID == 0 || !GameManager->IsTownActive() || !data.TownLoadFinished) return;
    if (UIManager::Instance().GetCurrentState() != UIState::Normal) return;
    if (int64_t goal = std::exchange(townID, 0); goal != data.Town->ID)
        SceneHelper::LeaveTown(goal, /*tryVisitHouse=*/false);
}
