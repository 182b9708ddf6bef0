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
    // Counts the plots that the player is watering and that the server hasn't reported as watered yet.
    int GetLockCount() const;

    bool IsTimerSet() const; // whether a timer is waiting for the next water bucket
    bool IsShowWaterObject();
    void SetFarmWaterTimer();
    void InitWaterObject(); // shows or hides the mark that asks for water on every crop
private:
    Ref<JobTimer> waterTimer;
};
