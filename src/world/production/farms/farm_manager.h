#pragma once
#include "engine/math/vec3.h"
#include "world/objects/controller_registry.h"
#include "world/production/farms/farm_controller.h"

class JobTimer;

// The farm plots of the town on screen, and whether a visitor may still water crops here.
class FarmManager final : public ManagerBase<FarmManager, ProductionManager<FarmController>> {
public:
    FarmManager();

    std::vector<Ref<FarmController>> FindAll(Vec3 position, Condition condition) const;
    Ref<FarmController> GetExistCropFarmController(int cropRefID) const;
    bool IsExistCrop(int cropRefID) const { return bool(GetExistCropFarmController(cropRefID)); }
    int GetLockCount() const; // of plots that the player is watering, and of which the server hasn't told yet

    bool IsTimerSet() const; // waits for the next water bucket
    bool IsShowWaterObject();
    void SetFarmWaterTimer();
    void InitWaterObject(); // shows or hides the help cue of every crop
private:
    Ref<JobTimer> waterTimer;
};
