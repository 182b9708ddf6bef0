#pragma once
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include "engine/object/vec3.h"
#include "foundation/kv_list.h"

class FarmController;
class FarmData;
class JobTimer;

// The farm plots of the town on screen, and whether a visitor may still water crops here.
class FarmManager final : public ManagerBase<FarmManager> {
public:
    using Condition = Fn<bool(const Ref<FarmController>&)>;

    KVList<int64_t, Ref<FarmController>> Ctrls; // by farm number; 0: a plot that the player is placing

    FarmManager();
    Ref<FarmController> Spawn(Ref<FarmData> data);
    void Despawn(int64_t farmNo);
    void UnloadTown(bool switchTown) override;

    Ref<FarmController> Find(InstanceID id) const;
    Ref<FarmController> Find(Condition condition) const;
    std::vector<Ref<FarmController>> FindAll(Vec3 position, Condition condition) const;
    Ref<FarmController> GetExistCropFarmController(int cropRefID) const;
    bool IsExistCrop(int cropRefID) const { return bool(GetExistCropFarmController(cropRefID)); }
    int GetLockCount() const; // plots with a request in flight

    bool IsTimerSet() const; // waits for the next water bucket
    bool IsShowWaterObject();
    void SetFarmWaterTimer();
    void InitWaterObject(); // shows or hides the help cue of every crop
private:
    Ref<JobTimer> waterTimer;
};
