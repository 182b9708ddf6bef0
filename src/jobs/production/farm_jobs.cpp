#include "jobs/production/farm_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/farm.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_data.h"
#include "world/production/farms/farm_controller.h"
#include "world/production/farms/farm_manager.h"

namespace Jobs {
using Blueprint::Direction;

static Ref<Orvo::Farm> EmptyPlot(const Orvo::FarmChangeAdd& add) {
    auto farm = New<Orvo::Farm>();
    farm->FarmNo = add.FarmNo;
    farm->FarmRef = add.FarmRef;
    farm->TownRef = add.TownRef;
    farm->Pos = add.Pos;
    return farm;
}

static bool OnScreen(const Ref<FarmData>& farm) {
    return farm && farm->TownRefID == DataManager::Instance().Town->TownRefID;
}

void ApplyFarm() {
    auto& manager = FarmManager::Instance();
    for (auto& [no, farm] : DataManager::Instance().Farms) {
        if (!OnScreen(farm)) continue;
        auto ctrl = manager.Spawn(farm);
        ctrl->Spawn();
        ctrl->Placement.SetOrigin(farm->GridPos, Direction::South);
    }
    manager.InitWaterObject();
}

Routine ApplyFarmChange(List<Ref<Orvo::FarmChangeBase>> changes) {
    UpdateFarmData(changes);
    ApplyFarm(changes);
    co_return;
}

void UpdateFarmData(List<Ref<Orvo::FarmChangeBase>> changes) {
    auto& farms = DataManager::Instance().Farms;
    for (auto& change : changes) {
        if (auto add = change->FarmChangeAdd) {
            SetFarmData({EmptyPlot(*add)});
        } else if (auto move = change->FarmChangeMove) {
            if (auto farm = At(farms, move->FarmNo)) farm->SetPos(move->Pos, Direction::South);
        } else if (auto remove = change->FarmChangeRemove) {
            if (auto farm = At(farms, remove->FarmNo)) {
                farms.erase(remove->FarmNo);
                DataManager::Instance().PropInfo->RemoveFarm(farm->FarmRef->ID);
            }
        } else if (auto crop = change->FarmChangeCropState) {
            if (auto farm = At(farms, crop->FarmNo)) {
                farm->SetCrop(crop->CropRef, crop->GrowAt);
                farm->SetHelper(crop->Helper);
            }
        }
    }
}

void ApplyFarm(List<Ref<Orvo::FarmChangeBase>> changes) {
    auto& manager = FarmManager::Instance();
    auto& farms = DataManager::Instance().Farms;
    bool refreshWaterCues = false;
    for (auto& change : changes) {
        if (auto add = change->FarmChangeAdd) {
            auto farm = At(farms, add->FarmNo);
            if (!OnScreen(farm)) continue;
            auto ctrl = manager.Spawn(farm);
            ctrl->Spawn();
            ctrl->Placement.SetOrigin({add->Pos->X, add->Pos->Y}, Direction::South);
        } else if (auto move = change->FarmChangeMove) {
            auto farm = At(farms, move->FarmNo);
            if (!OnScreen(farm)) continue;
            auto ctrl = manager.Ctrls.GetOrNull(move->FarmNo);
            ctrl->Relocate(farm->GridPos, Direction::South);
            ctrl->Placement.SetOrigin(farm->GridPos, Direction::South);
            ctrl->Unlock();
        } else if (auto remove = change->FarmChangeRemove) {
            manager.Despawn(remove->FarmNo);
            refreshWaterCues = true;
        } else if (auto crop = change->FarmChangeCropState) {
            auto farm = At(farms, crop->FarmNo);
            auto ctrl = manager.Ctrls.GetOrNull(crop->FarmNo);
            if (!OnScreen(farm) || !ctrl) continue;
            farm->HasCrop() ? ctrl->SeedCrop() : ctrl->HarvestCrop();
            ctrl->SetHelpedUser();
            ctrl->SetNeedHelp();
            ctrl->Unlock();
            refreshWaterCues = true;
        }
    }
    if (refreshWaterCues) manager.InitWaterObject();
}

Routine ApplyFarmWaterChange(Ref<Orvo::FarmWaterBucketInfo> change) {
    DataManager::Instance().MyAvatar->WaterBucket = change;
    co_return;
}
}
