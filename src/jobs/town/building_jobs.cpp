/*
 * Brings changes to the town's buildings into the shared data and then onto the scene. Each change
 * job goes over its list twice: the Update function writes all the data, then the Apply function
 * has BuildingManager redraw the buildings concerned. The second pass therefore looks models up
 * again by number or type and relies on the first having run. The dock needs one step more, as its
 * scene object must also be told whether it is broken.
 */
#include "jobs/town/building_jobs.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/craft.h"
#include "protocol/storage.h"
#include "state/data_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/ware_house_controller.h"
#include "world/deliveries/dock.h"

namespace Jobs {
// These show a whole kind from the data as it stands. Some share their name with an overload that
// takes a list of changes and touches only the buildings named in it.
void ApplyHouse() { BuildingManager::Instance().ShowAll(IdentifierType::House); }
void ApplyShop() { BuildingManager::Instance().ShowAll(IdentifierType::Shop); }
void ApplyWarehouse() { BuildingManager::Instance().ShowAll(IdentifierType::WareHouse); }
void ApplyAquarium() { BuildingManager::Instance().ShowAll(IdentifierType::Aquarium); }
void ApplyBeautyShop() { BuildingManager::Instance().ShowAll(IdentifierType::BeautyShop); }
void ApplyLaboratory() { BuildingManager::Instance().ShowAll(IdentifierType::Laboratory); }
void ApplyCraftShop() { BuildingManager::Instance().ShowAll(IdentifierType::CraftShop); }

// ---- the barn and the silo

static Ref<WareHouseData> WarehouseOf(int32_t no) {
    // The key joins the kind and the number, so warehouse 1 and slot building 1 are separate
    // entries. The result can be null, which the callers or MoveModel check.
    return As<WareHouseData>(At(DataManager::Instance().Buildings, InstanceID{IdentifierType::WareHouse, no}));
}

Routine ApplyWareHouseChange(List<Ref<Orvo::WareHouseChangeBase>> changes) {
    UpdateWarehouseData(changes);
    ApplyWarehouse(changes);
    co_return;
}
CHANGE_JOB(WareHouseChangeBase, ApplyWareHouseChange)
TOWN_NOTICE(WareHouseChangeNoti, WareHouseChangeList)

void UpdateWarehouseData(List<Ref<Orvo::WareHouseChangeBase>> changes) {
    // A change is either a move or an upgrade here; one of any other kind is passed over.
    for (auto& change : changes) {
        if (auto move = change->WareHouseChangeMove) {
            MoveModel(WarehouseOf(move->WareHouseNo), *move);
        } else if (auto upgrade = change->WareHouseChangeUpgrade) {
            auto store = WarehouseOf(upgrade->WareHouseNo);
            if (store && DataManager::Instance().IsInMyTown()) store->SetWareHouseRefID(upgrade->WareHouseRef);
        }
    }
}

static void ShowEnlargement(int32_t no) {
    auto& data = DataManager::Instance();
    auto ctrl = BuildingManager::Instance().FindAs<WareHouseController>({IdentifierType::WareHouse, no});
    // In another player's town the data pass did not store the new grade, so there is no
    // enlargement to show.
    if (!ctrl || !data.IsInMyTown()) return;
    // Construction is shown directly only while the player is outdoors. Indoors the controller is
    // told to delay it.
    if (data.IsOutdoor())
        ctrl->UnderConstructionWareHouse();
    else
        ctrl->SetDelayUnderConstruction();
}

void ApplyWarehouse(List<Ref<Orvo::WareHouseChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto move = change->WareHouseChangeMove) {
            // Only the model is passed, because UpdateWarehouseData has already stored the new
            // position in it.
            if (auto store = WarehouseOf(move->WareHouseNo)) BuildingManager::Instance().Move(store);
        } else if (auto upgrade = change->WareHouseChangeUpgrade)
            ShowEnlargement(upgrade->WareHouseNo);
    }
}

// ---- the dock, the only building with a fixed position

static void UpdateDock(const SlotBuildingData& building, bool isBroken) {
    // Slot buildings of other types give a null dock and end here. So does a dock that is not in
    // the scene.
    auto dock = building.BuildingRef->Type == Blueprint::SlotBuildingType::Dock ? Dock::OfTown() : nullptr;
    if (dock) dock->UpdateDockState(isBroken);
}

void ApplySlotBuilding() {
    BuildingManager::Instance().ShowAll(IdentifierType::SlotBuilding);
    // Buildings holds all kinds together, and the cast gives null for those that are not slot
    // buildings. A dock counts as broken if its row is a dummy or if it is still unfinished.
    for (auto& [id, data] : DataManager::Instance().Buildings)
        if (auto building = As<SlotBuildingData>(data))
            UpdateDock(*building, building->BuildingRef->Dummy || building->IsUnfinished());
}

static Ref<SlotBuildingData> SlotBuildingOf(int32_t no) {
    return As<SlotBuildingData>(At(DataManager::Instance().Buildings, InstanceID{IdentifierType::SlotBuilding, no}));
}

Routine ApplySlotBuildingChange(List<Ref<Orvo::SlotBuildingChangeBase>> changes) {
    UpdateSlotBuildingData(changes);
    ApplySlotBuilding(changes);
    co_return;
}
CHANGE_JOB(SlotBuildingChangeBase, ApplySlotBuildingChange)
TOWN_NOTICE(SlotBuildingChangeNoti, SlotBuildingChangeList)

static Ref<Orvo::SlotBuilding> BuildingOf(const Orvo::SlotBuildingChangeAdd& add) {
    // Packs the fields of the change into a server record, because SetSlotBuildingData takes
    // records. An added building is thus stored by the same function as any other record.
    auto building = New<Orvo::SlotBuilding>();
    building->SlotBuildingNo = add.SlotBuildingNo;
    building->SlotBuildingRef = add.SlotBuildingRef;
    building->State = add.State;
    building->BuildAt = add.BuildAt;
    return building;
}

void UpdateSlotBuildingData(List<Ref<Orvo::SlotBuildingChangeBase>> changes) {
    for (auto& change : changes)
        if (auto add = change->SlotBuildingChangeAdd) {
            SetSlotBuildingData({BuildingOf(*add)});
        } else if (auto state = change->SlotBuildingChangeState) {
            auto building = SlotBuildingOf(state->SlotBuildingNo);
            // An unknown number skips only this change, and the rest of the list still applies.
            if (!building) continue;
            building->SetBuildingRefID(state->SlotBuildingRef);
            building->SetBuildingState(state->BuildAt, state->State);
        }
}

void ApplySlotBuilding(List<Ref<Orvo::SlotBuildingChangeBase>> changes) {
    auto& buildings = BuildingManager::Instance();
    for (auto& change : changes)
        if (auto add = change->SlotBuildingChangeAdd) {
            // Slot building 0 leaves the scene before the new one is shown, whatever the number of
            // the new one: an add of number 3 despawns 0 and then shows 3.
            buildings.Despawn({IdentifierType::SlotBuilding, 0});
            auto building = SlotBuildingOf(add->SlotBuildingNo);
            if (building && buildings.ShowConstructionStart(building)) UpdateDock(*building, /*isBroken=*/false);
        } else if (auto state = change->SlotBuildingChangeState) {
            auto building = SlotBuildingOf(state->SlotBuildingNo);
            // The dock is updated only if Rebuild found something to rebuild. Here any state other
            // than Normal counts as broken.
            if (building && buildings.Rebuild(building))
                UpdateDock(*building, /*isBroken=*/state->State != Orvo::SlotBuildingState::Normal);
        }
}

// ---- the laboratory

Routine ApplyLaboratoryChange(List<Ref<Orvo::LaboratoryChangeBase>> changes) {
    UpdateLaboratoryData(changes);
    ApplyLaboratory(changes);
    co_return;
}
CHANGE_JOB(LaboratoryChangeBase, ApplyLaboratoryChange)
TOWN_NOTICE(LaboratoryChangeNoti, LaboratoryChangeList)

void UpdateLaboratoryData(List<Ref<Orvo::LaboratoryChangeBase>> changes) {
    for (auto& change : changes) {
        // Stored before the lookup below, so that the new laboratory is found for this change and
        // the following ones.
        if (auto add = change->LaboratoryChangeAdd) SetLaboratoryData(add->NewLaboratory);
        auto laboratory = DataManager::Instance().GetBuilding<LaboratoryData>();
        // Goes on to the next change instead of returning, because a later one may add the
        // laboratory.
        if (!laboratory) continue;
        if (auto state = change->LaboratoryChangeState) {
            laboratory->SetLaboratoryRefID(state->LaboratoryRef);
            laboratory->SetBuildingState(state->BuildAt, state->State);
        } else if (auto move = change->LaboratoryChangeMove)
            MoveModel(laboratory, *move);
    }
}

void ApplyLaboratory(List<Ref<Orvo::LaboratoryChangeBase>> changes) {
    // Looked up once for the whole list, since UpdateLaboratoryData has finished by now. It must
    // run first, or a new laboratory would be missing here.
    auto laboratory = DataManager::Instance().GetBuilding<LaboratoryData>();
    if (!laboratory) return;
    auto& buildings = BuildingManager::Instance();
    for (auto& change : changes) {
        // These tests decide how the same model is shown: a new laboratory starts its
        // construction, a new state rebuilds it, and a move only shifts it.
        if (change->LaboratoryChangeAdd)
            buildings.ShowConstructionStart(laboratory);
        else if (change->LaboratoryChangeState)
            buildings.Rebuild(laboratory);
        else if (change->LaboratoryChangeMove)
            buildings.Move(laboratory);
    }
}
}
