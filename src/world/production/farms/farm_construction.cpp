/*
 * Plays the appearance of a new plot, then spawns the real plot through its controller and gives
 * this model back.
 */
#include "world/production/farms/farm_construction.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "world/production/farms/farm_manager.h"

COMPONENT(FarmConstruction, FieldObject)

void FarmConstruction::SetCtrlInfo(int32_t refId, int64_t farmNo) {
    farmRefId = refId;
    ctrlId = farmNo;
}

void FarmConstruction::StartDirecting() {
    if (!object->Active()) return EndDirecting();
    StartRoutine(RiseFromUnderground());
}

Routine FarmConstruction::RiseFromUnderground() {
    constexpr float depth = 0.05f, speed = 0.02f;
    // Rising from -0.05 at 0.02 per second takes about 2.5 seconds.
    for (rising->position.y = -depth; rising->position.y < 0; rising->position.y += speed * Time::delta) YIELD();
    EndDirecting();
}

void FarmConstruction::EndDirecting() {
    // The plot may have left the registry during the animation.
    if (auto ctrl = FarmManager::Instance().Ctrls.GetOrNull(ctrlId)) ctrl->Spawn();
    // Puts the ground level again before the model is reused.
    rising->position = {};
    ResourceHelper::DestroyFarm(farmRefId, object);
}
