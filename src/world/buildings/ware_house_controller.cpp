/*
 * Loads the outside of the barn or silo and plays a short building scene when it is enlarged. The
 * stuff type in its data decides which component its object gets. For an enlargement, the model is
 * replaced, workers appear, and a routine on the main scene sends them home after five seconds.
 */
#include "world/buildings/ware_house_controller.h"
#include "core/game/game_manager.h"
#include "protocol/storage.h"
#include "world/buildings/barn.h"
#include "world/buildings/building_object.h"
#include "world/effects/cue_bird_nest.h"

BuildingRow WareHouseController::Row() const { return BuildingRow::Of(*Data->WareHouseRef); }

void WareHouseController::OnLoad() { LoadSite(Model()); } // doesn't call the base function, which may load a scaffold

void WareHouseController::OnHolderCreated() {
    Object->GetOrAdd<CueBirdNest>();
    if (Data->WareHouseRef->Type == Blueprint::StuffType::Barn) Object->GetOrAdd<Barn>();
    if (Data->WareHouseRef->Type == Blueprint::StuffType::Silo) Object->GetOrAdd<Silo>();
}

static Routine SendWorkersHome(Ptr<WareHouseController> store) {
    constexpr float workSeconds = 5;
    YIELD(WaitForSeconds(workSeconds));
    // The controller may be gone after the wait, so the pointer is checked again.
    if (store) store->RemoveCreatureCtrl();
}

void WareHouseController::UnderConstructionWareHouse() {
    ChangeBuildingObject();
    CreateCreatureCtrl(/*forceSpawn=*/true);
    // Without this, a second enlargement after 3 seconds would lose its workers 2 seconds later,
    // when the first routine ends.
    if (workersTime) workersTime->Stop(); // still running from the previous enlargement
    workersTime = GameManager->SceneMain->StartRoutine(SendWorkersHome(this));
}

void WareHouseController::SetDelayUnderConstruction() {
    // The request is kept on Object, so without an Object it is dropped.
    if (Object) Object->delayUnderconstruct = true;
}
