/*
 * Decides for the whole town whether a visitor may still water crops, and passes the answer to
 * each plot. If no plots are left to water, asking also starts a timer, which repeats the question
 * when the cooldown ends, so the marks come back without further calls. A level-up repeats it too.
 * The plots the player is just watering count as used before the server confirms them.
 */
#include "world/production/farms/farm_manager.h"
#include "core/events/timer_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "protocol/farm.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/production/watering.h"
#include "state/tables/blueprint_storage.h"

FarmManager::FarmManager() {
    WorldEventManager::Instance().OnLevelUpAsObservable().Subscribe(this, [this](int32_t) { InitWaterObject(); });
}

// Returns the matching plots in the order of the registry, but swaps the last two plots if both match.
std::vector<Ref<FarmController>> FarmManager::FindAll(Vec3, Condition condition) const {
    std::vector<Ref<FarmController>> found;
    bool nextToLast = false;
    for (int i = 0, last = Ctrls.Count() - 1; i <= last; ++i) {
        auto& ctrl = Ctrls[i].second;
        if (condition && !condition(ctrl)) continue;
        // If A, B and C all match, C is inserted before B, giving A, C, B. If B doesn't match,
        // nextToLast stays false and the result is A, C.
        found.insert(i == last && nextToLast ? found.end() - 1 : found.end(), ctrl);
        nextToLast = i == last - 1;
    }
    return found;
}

Ref<FarmController> FarmManager::GetExistCropFarmController(int cropRefID) const {
    return Find([cropRefID](auto& ctrl) { return ctrl->Data->HasCrop() && ctrl->Data->CropRef->ID == cropRefID; });
}

int FarmManager::GetLockCount() const {
    int count = 0;
    for (auto& [no, ctrl] : Ctrls) count += ctrl->IsLocked() && ctrl->Data->HelperId() == 0;
    return count;
}

// A disposed timer counts as none, so that another can be started.
bool FarmManager::IsTimerSet() const { return waterTimer && !waterTimer->IsDisposed(); }

bool FarmManager::IsShowWaterObject() {
    if (DataManager::Instance().IsInMyTown()) return false;
    bool mayWater = Watering::PlotsLeft(GetLockCount()) > 0;
    // This query has a side effect, but a timer that is already waiting isn't replaced.
    if (!mayWater && !IsTimerSet()) SetFarmWaterTimer();
    return mayWater;
}

void FarmManager::SetFarmWaterTimer() {
    auto due = DataManager::Instance().MyAvatar->WaterBucket->FarmWaterBucketLastUpdateAt +
               BlueprintStorage::Const->WaterCoolTimeMin;
    // If the due time has passed, no timer is set.
    if (ServerClock->Now() <= due) waterTimer = TimerManager::Instance().RunAt(due, [SELF] { InitWaterObject(); });
}

void FarmManager::InitWaterObject() {
    bool show = IsShowWaterObject();
    for (auto& [no, ctrl] : Ctrls) ctrl->SetHelpVisiable(show);
}
