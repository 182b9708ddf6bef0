/*
 * Creates a creature's scene object, places it and shows or hides it. Both ways of spawning go
 * through CreateObject, set the position and end with ResetPhysics, which activates the object
 * only if the creature and the player are both outdoors or both indoors. If the template is
 * missing, Object stays null, and Despawn and ResetPhysics do nothing.
 */
#include "world/creatures/creature_controller.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "foundation/math/math_functions.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"
#include "world/objects/ground_casts.h"

bool CreatureController::CreateObject(
    int bundleNumber, const std::string& resName, const std::string& animSetName, bool isOutdoor) {
    auto object = ResourceHelper::CreateCreature(bundleNumber, resName);
    if (!object) return false;
    object->SetParent(GameManager->Scene->AnimalGroup);
    Object = object->GetOrAdd<CreatureObject>();
    Object->InitAnimation(bundleNumber, animSetName);
    Object->isOutdoor = isOutdoor;
    return true;
}

void CreatureController::Spawn(
    int bundleNumber, const std::string& resName, const std::string& animSetName, bool isOutdoor, Vec2 pos) {
    if (!CreateObject(bundleNumber, resName, animSetName, isOutdoor)) return;
    Object->SetPosition(pos);
    // The height comes from a ray cast at the same position, so the creature starts on the ground.
    Object->SetHeight(MathFunctions::GetRaycastHeightByLogicPos(isOutdoor, pos, LayerDef::maskForGroundHeight));
    ResetPhysics();
}

void CreatureController::SpawnNonPhysics(int bundleNumber, const std::string& resName, const std::string& animSetName,
    bool isOutdoor, Ptr<SceneObject> attachPoint, bool attachAsChild) {
    if (!CreateObject(bundleNumber, resName, animSetName, isOutdoor)) return;
    // Without this, the creature wouldn't stay at the height of its attach point.
    Object->useGravity = false;
    PlaceAtPoint(*attachPoint);
    if (attachAsChild) {
        perch = attachPoint;
        Object->object->SetParentInPlace(attachPoint);
        Object->object->scale = {1, 1, 1};
    }
    // An attached creature turns with its parent, so its own angle is 0. A free one copies the
    // point's heading, for example 90 degrees.
    Object->SetAngle(attachAsChild ? 0 : attachPoint->WorldAngles().y);
    ResetPhysics();
}

void CreatureController::PlaceAtPoint(const SceneObject& point) {
    Object->SetPosition(MathFunctions::GetLogicPosByPhysicPos(Object->isOutdoor, point.WorldPosition()));
    Object->SetHeight(point.WorldPosition().y);
}

void CreatureController::Despawn() {
    if (Object) Destroy(std::exchange(Object, nullptr)->object);
}

void CreatureController::ResetPhysics() {
    if (!Object) return;
    bool onScene = Object->isOutdoor == DataManager::Instance().IsOutdoor();
    Object->SetActive(onScene);
    // A hidden creature isn't placed now. That happens at the next call that finds it on the
    // player's side, after it has been activated.
    if (!onScene) return;
    if (perch) PlaceAtPoint(*perch); // the perch may have been moved in the meantime
    Object->ForceUpdatePhysics();
}
