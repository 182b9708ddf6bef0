/*
 * Connects the beauty shop, craft shop and laboratory to their blueprint rows and prepares the
 * objects that stand for them in the scene. The craft shop and the laboratory get a bird nest. The
 * laboratory also keeps its bird up to date by itself: it checks once when it is placed, and again
 * whenever the player's coins or tickets change.
 */
#include "world/buildings/workshop_controllers.h"
#include "protocol/craft.h"
#include "protocol/outfit.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "world/buildings/building_object.h"
#include "world/effects/cue_bird_nest.h"

BeautyShopController::BeautyShopController(Ref<BuildingData> data) { SetDataAndPlacement(data); }

BuildingRow BeautyShopController::Row() const { return BuildingRow::Of(*Data->BeautyShopRef); }

CraftShopController::CraftShopController(Ref<BuildingData> data) { SetDataAndPlacement(data); }

BuildingRow CraftShopController::Row() const { return BuildingRow::Of(*Data->CraftShopRef); }

void CraftShopController::OnHolderCreated() { Object->GetOrAdd<CueBirdNest>(); }

LaboratoryController::LaboratoryController(Ref<BuildingData> data) { SetDataAndPlacement(data); }

BuildingRow LaboratoryController::Row() const { return BuildingRow::Of(*Data->LaboratoryRef); }

void LaboratoryController::OnHolderCreated() {
    Object->GetOrAdd<CueBirdNest>();
    // The mark depends on coins and tickets, because a skill's next level can cost both.
    auto& me = *DataManager::Instance().MyAvatar;
    auto update = [laboratory = Ptr<LaboratoryController>(this)](auto) {
        // The subscription ends with Object, which can outlive the controller until the end of the frame.
        if (laboratory) laboratory->UpdateActionMark();
    };
    // Both subscriptions share one callback, which ignores the new value and asks the avatar again
    // whether a skill can be raised. One amount alone wouldn't be enough to decide that.
    me.Money->FxCoin.Changes().Subscribe(Object, update);
    me.Ticket->ChangedAt.Changes().Subscribe(Object, update);
}

void LaboratoryController::OnPlace() {
    BuildingController::OnPlace();
    // The subscriptions react to changes, so the bird's first state has to be set here.
    UpdateActionMark();
}

void LaboratoryController::UpdateActionMark() {
    auto& data = DataManager::Instance();
    // The player's own coins can also change during a visit to another town. The town check comes
    // first and keeps the bird hidden there.
    if (Object) Object->SetBirdVisible(data.IsInMyTown() && data.MyAvatar->CanSkillLevelUp());
}
