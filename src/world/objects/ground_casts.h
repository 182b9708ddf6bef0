// These functions cast a ray straight down from above a position. The ray only hits the given layers.
#pragma once
#include "engine/object/scene_object.h"
#include "foundation/math/grid_pos.h"
#include <optional>

namespace MathFunctions {
inline constexpr float characterSize = 1.6f, InvalidHeight = -30; // InvalidHeight: nothing was hit

// These functions cast a ray down at the position, and return the point that it hits, or (0, 0, 0) if it hits nothing.
Vec3 GetRayCastPhysicPosByLogicPos(bool isOutdoor, Vec2 pos, int layer_mask);
Vec3 GetRayCastPhysicPosByGridPos(bool isOutdoor, GridPos pos, int layer_mask);
Vec3 GetRayCastPhysicPosByPhysicPos(bool isOutdoor, Vec3 pos, int layer_mask);

// Returns the top of the ground, water or prop at that position, or nullopt outside the map.
std::optional<Vec3> FindGroundAt(Vec2 pos);
bool IsOpenWater(Vec2 pos); // whether there is water without ground or a bridge above it

// These functions return the height of the highest hit, or InvalidHeight. Hits that belong to exceptObject don't count.
float GetRaycastHeightByLogicPos(bool isOutdoor, Vec2 pos, int layer_mask, Ptr<SceneObject> exceptObject = nullptr);
float GetRaycastHeightByGridPos(bool isOutdoor, GridPos pos, int layer_mask);
float GetRaycastHeightByPhysicPos(bool isOutdoor, Vec3 pos, int layer_mask, Ptr<SceneObject> exceptObject = nullptr);
// These functions return InvalidHeight unless the first hit is on one of the expected layers.
float GetRaycastHeightByLogicPos(bool isOutdoor, Vec2 pos, int layer_mask, int expected_layer_mask);
float GetRaycastHeightByGridPos(bool isOutdoor, GridPos pos, int layer_mask, int expected_layer_mask);

// These functions cast the ray from the head of a character who stands there.
float GetCharacterHeightByLogicPos(bool isOutdoor, Vec2 pos, float logic_height, float characterSize, int layer_mask,
    Ptr<SceneObject> exceptObject = nullptr);
float GetCharacterHeightByPhysicPos(
    bool isOutdoor, Vec3 pos, float characterSize, int layer_mask, Ptr<SceneObject> exceptObject = nullptr);
Ptr<SceneObject> GetCharacterHitByLogicPos(bool isOutdoor, Vec2 pos, float logic_height, int layer_mask);
Ptr<SceneObject> GetCharacterHitByPhysicPos(bool isOutdoor, Vec3 pos, int layer_mask);
}
