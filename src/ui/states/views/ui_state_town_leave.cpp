/*
 * Starts the journey: the player drops what they hold and stops walking, the HUD disappears, and
 * the town ID then decides between visiting another town and switching the area within this one.
 */
#include "ui/states/views/ui_state_town_leave.h"
#include "app/startup/game_flow.h"
#include "characters/base/character_base.h"
#include "core/resources/layer_def.h"
#include "jobs/session/login_contexts.h"
#include "jobs/session/scene_helper.h"
#include "state/data_manager.h"
#include "state/session/warp_context.h"
#include "state/town/town_data.h"
#include "ui/states/manager/state_steps.h"

void UIStateTownLeave::Enter() {
    UIStateBase::Enter();
    if (auto player = StateSteps::PlayersCharacter()) {
        player->ReleasePropAndDoAction({}, nullptr, ReleasePropOptions::MandatoryRelease);
        player->StopPathMove(/*lookAtCamera=*/false);
    }
    StateSteps::HideHud();
    StateSteps::HideSideWidgets();
    // With the current town's ID only the area changes, and tryVisitHouse isn't passed on.
    if (visitTownID != DataManager::Instance().Town->ID)
        GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(visitTownID, activeTownRefID, tryVisitHouse));
    else
        SceneHelper::SwitchTown(activeTownRefID, nullptr);
}

int UIStateTownLeave::GetTouchLayerMask() const { return LayerDef::maskForNone; }
