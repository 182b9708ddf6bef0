// What lies under a place: rays straight down from above it, met by the colliders of a layer mask.
#pragma once
#include "engine/object/scene_object.h"
#include "foundation/math/grid_pos.h"
#include <optional>

namespace MathFunctions {
inline constexpr float characterSize = 1.6f, InvalidHeight = -30; // the height when there is nothing

// Points; (0, 0, 0) when there is nothing.
Vec3 GetRayCastPhysicPosByLogicPos(bool isOutdoor, Vec2 pos, int layer_mask);
Vec3 GetRayCastPhysicPosByGridPos(bool isOutdoor, GridPos pos, int layer_mask);
Vec3 GetRayCastPhysicPosByPhysicPos(bool isOutdoor, Vec3 pos, int layer_mask);

// Where a character would stand at that place; none off the map.
std::optional<Vec3> FindGroundAt(Vec2 pos);
bool IsOpenWater(Vec2 pos); // where the land of the town has neither ground nor a bridge

// Heights. With an object to except, the highest of all that doesn't belong to it.
float GetRaycastHeightByLogicPos(bool isOutdoor, Vec2 pos, int layer_mask, Ptr<SceneObject> exceptObject = nullptr);
float GetRaycastHeightByGridPos(bool isOutdoor, GridPos pos, int layer_mask);
float GetRaycastHeightByPhysicPos(bool isOutdoor, Vec3 pos, int layer_mask, Ptr<SceneObject> exceptObject = nullptr);
// These find nothing unless what is met first is on one of the expected layers.
float GetRaycastHeightByLogicPos(bool isOutdoor, Vec2 pos, int layer_mask, int expected_layer_mask);
float GetRaycastHeightByGridPos(bool isOutdoor, GridPos pos, int layer_mask, int expected_layer_mask);

// From the head of a character who stands there.
float GetCharacterHeightByLogicPos(bool isOutdoor, Vec2 pos, float logic_height, float characterSize, int layer_mask,
    Ptr<SceneObject> exceptObject = nullptr);
float GetCharacterHeightByPhysicPos(
    bool isOutdoor, Vec3 pos, float characterSize, int layer_mask, Ptr<SceneObject> exceptObject = nullptr);
Ptr<SceneObject> GetCharacterHitByLogicPos(bool isOutdoor, Vec2 pos, float logic_height, int layer_mask);
Ptr<SceneObject> GetCharacterHitByPhysicPos(bool isOutdoor, Vec3 pos, int layer_mask);
}
