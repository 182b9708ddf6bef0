/*
 * Keeps the scene object of one wild animal in step with where the player is. ResetPhysics, which
 * the constructor calls too, creates the object outdoors if there is none yet, and otherwise just
 * shows or hides it. Disappear makes the animal leave, either through a state of the object or
 * directly through the AnimalManager.
 */
#include "world/creatures/animal_controller.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "protocol/ranch.h"
#include "state/data_manager.h"
#include "state/production/wildlife_data.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/animal_manager.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include "world/sites/field_slot.h"

AnimalController::AnimalController(Ref<AnimalData> data) : ObjectController(data->InstanceID), Data(data) {
    ResetPhysics();
}

AnimalController::~AnimalController() = default;

void AnimalController::ResetPhysics() {
    bool outdoor = DataManager::Instance().IsOutdoor();
    if (Object)
        Object->SetActive(outdoor);
    else if (outdoor)
        Spawn();
}

void AnimalController::Spawn() {
    auto slot = At(DataManager::Instance().AnimalSlots, Data->SlotID);
    // Without the slot, Object stays null, and the next ResetPhysics outdoors tries again.
    if (!slot) return;
    Object = ResourceHelper::CreateAnimal(-1, 0, "+Animal", GameManager->Scene->AnimalGroup)->GetOrAdd<AnimalObject>();
    Object->SetResourceInfo(*Data->AnimalRef, Data->SlotID);
    Object->GetOrAdd<Identity>()->Set(ControllerID, 0);
    Loaded = true;

    Vec2 place = MathFunctions::GetLogicPosByGridPos(slot->GetGridPos());
    Object->isOutdoor = true;
    Object->SetPosition(place);
    Object->SetHeight(MathFunctions::GetRaycastHeightByLogicPos(true, place, LayerDef::maskForMountableCollision));
    Object->SetAngle(float(Random::Range(0, 360)));
    Object->ForceUpdatePhysics();
}

void AnimalController::Despawn() {
    // Object is already null while Free runs.
    if (Object) std::exchange(Object, nullptr)->Free();
    Loaded = false;
}

void AnimalController::UpdateIdleStateForce() {
    // Once the animal is leaving, an idle state must not be queued behind its DISAPPEAR state.
    if (Object && !leaving) Object->EnqueueIdleState();
}

void AnimalController::Disappear() {
    leaving = true;
    if (Object && Object->IsLoaded() && Object->On())
        Object->EnqueueChangeState(E_ANIMAL_STATE::DISAPPEAR);
    else
        AnimalManager::Instance().Despawn(InstanceID(ID())); // immediately, because nobody would see it leave
}
