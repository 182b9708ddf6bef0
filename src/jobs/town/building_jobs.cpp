#include "jobs/town/building_jobs.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/craft.h"
#include "protocol/storage.h"
#include "state/data_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/ware_house_controller.h"

namespace Jobs {
void ApplyHouse() { BuildingManager::Instance().ShowAll(IdentifierType::House); }
void ApplyShop() { BuildingManager::Instance().ShowAll(IdentifierType::Shop); }
void ApplyWarehouse() { BuildingManager::Instance().ShowAll(IdentifierType::WareHouse); }
void ApplyAquarium() { BuildingManager::Instance().ShowAll(IdentifierType::Aquarium); }
void ApplyBeautyShop() { BuildingManager::Instance().ShowAll(IdentifierType::BeautyShop); }
void ApplyLaboratory() { BuildingManager::Instance().ShowAll(IdentifierType::Laboratory); }
void ApplyCraftShop() { BuildingManager::Instance().ShowAll(IdentifierType::CraftShop); }

void ApplySlotBuilding() { // TODO Dock::UpdateDockState for a dock
    BuildingManager::Instance().ShowAll(IdentifierType::SlotBuilding);
}

// ---- the barn and the silo

static Ref<WareHouseData> WarehouseOf(int32_t no) {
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
    if (!ctrl || !data.IsInMyTown()) return;
    if (data.IsOutdoor())
        ctrl->UnderConstructionWareHouse();
    else
        ctrl->SetDelayUnderConstruction();
}

void ApplyWarehouse(List<Ref<Orvo::WareHouseChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto move = change->WareHouseChangeMove) {
            if (auto store = WarehouseOf(move->WareHouseNo)) BuildingManager::Instance().Move(store);
        } else if (auto upgrade = change->WareHouseChangeUpgrade)
            ShowEnlargement(upgrade->WareHouseNo);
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
        if (auto add = change->LaboratoryChangeAdd) SetLaboratoryData(add->NewLaboratory);
        auto laboratory = DataManager::Instance().GetBuilding<LaboratoryData>();
        if (!laboratory) continue;
        if (auto state = change->LaboratoryChangeState) {
            laboratory->SetLaboratoryRefID(state->LaboratoryRef);
            laboratory->SetBuildingState(state->BuildAt, state->State);
        } else if (auto move = change->LaboratoryChangeMove)
            MoveModel(laboratory, *move);
    }
}

void ApplyLaboratory(List<Ref<Orvo::LaboratoryChangeBase>> changes) {
    auto laboratory = DataManager::Instance().GetBuilding<LaboratoryData>();
    if (!laboratory) return;
    auto& buildings = BuildingManager::Instance();
    for (auto& change : changes) {
        if (change->LaboratoryChangeAdd)
            buildings.BeginToBuild(laboratory);
        else if (change->LaboratoryChangeState)
            buildings.Rebuild(laboratory);
        else if (change->LaboratoryChangeMove)
            buildings.Move(laboratory);
    }
}
}
