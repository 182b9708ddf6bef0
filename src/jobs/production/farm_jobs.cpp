/*
 * Keeps the farm plots in step with the server, in the data and in the scene. ApplyFarmChange runs
 * UpdateFarmData before ApplyFarm, and this order matters, because the scene step reads positions
 * and crops from the data. The data covers all plots, while crops are redrawn only in the area on
 * screen. The cues for watering are refreshed for the whole scene at once, not plot by plot.
 */
#include "jobs/production/farm_jobs.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/farm.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/town/town_data.h"
#include "ui/framework/hud_changes.h"
#include "world/production/farms/farm_controller.h"
#include "world/production/farms/farm_manager.h"

namespace Jobs {
using Blueprint::Direction;

// A new plot has no crop: only its number, type, area and position are filled in, and the other
// fields keep their defaults.
static Ref<Orvo::Farm> NewPlotRecord(const Orvo::FarmChangeAdd& add) {
    auto farm = New<Orvo::Farm>();
    farm->FarmNo = add.FarmNo;
    farm->FarmRef = add.FarmRef;
    farm->TownRef = add.TownRef;
    farm->Pos = add.Pos;
    return farm;
}

// A null farm counts as not being here, so callers can pass the result of a lookup directly.
static bool IsInCurrentArea(const Ref<FarmData>& farm) {
    return farm && farm->TownRefID == DataManager::Instance().Town->TownRefID;
}

void ApplyFarm() {
    FarmManager::Instance().ShowAll(DataManager::Instance().Farms);
    FarmManager::Instance().InitWaterObject();
}

Routine ApplyFarmChange(List<Ref<Orvo::FarmChangeBase>> changes) {
    UpdateFarmData(changes);
    ApplyFarm(changes);
    HUDChanges->badges = true;
    co_return;
}
CHANGE_JOB(FarmChangeBase, ApplyFarmChange)
TOWN_NOTICE(FarmChangeNoti, FarmChangeList)

void UpdateFarmData(List<Ref<Orvo::FarmChangeBase>> changes) {
    auto& farms = DataManager::Instance().Farms;
    for (auto& change : changes) {
        if (auto add = change->FarmChangeAdd) {
            SetFarmData({NewPlotRecord(*add)});
        } else if (auto move = change->FarmChangeMove) {
            // Plots have no direction of their own to keep, so a move always sets South.
            if (auto farm = At(farms, move->FarmNo)) farm->SetPos(move->Pos, Direction::South);
        } else if (auto remove = change->FarmChangeRemove) {
            farms.erase(remove->FarmNo);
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
    // Collects the need for a refresh, so that ten watered plots in one list lead to one
    // InitWaterObject call after the loop instead of ten.
    bool refreshWaterCues = false;
    for (auto& change : changes) {
        if (auto add = change->FarmChangeAdd) {
            manager.Show(At(farms, add->FarmNo));
        } else if (auto move = change->FarmChangeMove) {
            if (auto farm = At(farms, move->FarmNo)) manager.Move(farm);
        } else if (auto remove = change->FarmChangeRemove) {
            // The data is already erased at this point, so the object is found by number.
            manager.Despawn(remove->FarmNo);
            refreshWaterCues = true;
        } else if (auto crop = change->FarmChangeCropState) {
            auto farm = At(farms, crop->FarmNo);
            auto ctrl = manager.Ctrls.GetOrNull(crop->FarmNo);
            // A plot in another area, or one without an object, has its new crop in the data only.
            // It doesn't ask for a refresh of the cues either.
            if (!IsInCurrentArea(farm) || !ctrl) continue;
            ctrl->RefreshCrop();
            ctrl->SetHelpedUser();
            ctrl->SetNeedHelp();
            refreshWaterCues = true;
        }
    }
    if (refreshWaterCues) manager.InitWaterObject();
}

Routine ApplyFarmWaterChange(Ref<Orvo::FarmWaterBucketInfo> change) {
    // Replaces the whole bucket info; nothing of the old one is merged in.
    DataManager::Instance().MyAvatar->WaterBucket = change;
    co_return;
}
}
