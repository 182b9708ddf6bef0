#include "world/buildings/slot_building_controller.h"
#include "protocol/craft.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "world/buildings/building_object.h"
#include "world/deliveries/dock.h"
#include "world/effects/touchable_fx.h"
#include "world/objects/thing_marks.h"

BuildingRow SlotBuildingController::Row() const { return BuildingRow::Of(*Data->BuildingRef); }

ConstructionStyle SlotBuildingController::Style() const {
    auto style = BuildingController::Style();
    style.keepsFrontFree = true;
    style.mostWorkers = 2; // a third worker would have to stand in the water
    return style;
}

void SlotBuildingController::OnFree() {
    RemoveMark(actionMark);
    BuildingController::OnFree();
}

void SlotBuildingController::OnPlace() {
    BuildingController::OnPlace();
    // A tap on something above the pier, such as a padlock or an arrow, counts as a tap on the building.
    if (auto pier = Object ? Dock::OfTown() : nullptr) pier->GetOrAdd<TouchProxy>()->thing = Object->object;
    UpdateActionMark();
}

void SlotBuildingController::UpdateActionMark() {
    constexpr float markHeight = 4.5f;
    auto& data = DataManager::Instance();
    auto raft = data.Raft.Get();
    if (!Object || data.IsInMyTown() || !raft) return;
    if (!raft->WantsHelpOf(*data.MyAvatar)) return RemoveMark(actionMark);
    ShowMarkOf(Object->object, actionMark, "ICON_3D_ExclamationMarkA01");
    actionMark->SetWorldPosition(Object->object->WorldPosition() + Vec3{0, markHeight, 0});
    actionMark->SetActive(true);
}
