#include "world/objects/ground_casts.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include <algorithm>
#include <array>

namespace {
constexpr float pointStart = 39, heightStart = 35, length = 40, hitLength = 100;

Ray Down(Vec3 from, float above) { return {{from.x, from.y + above, from.z}, {0, -1, 0}}; }

Vec3 OnGround(Vec2 pos, float height = 0) { return {pos.x, height, pos.y}; }

Vec2 Center(GridPos pos) { return {float(pos.gridX), float(pos.gridY)}; }

Vec3 PointBelow(Vec3 from, int layers) {
    auto hit = Physics::Raycast(Down(from, pointStart), length, layers);
    return hit ? hit->point : Vec3{};
}

bool BelongsTo(const RayHit& hit, Ptr<SceneObject> owner) {
    for (auto o = hit.collider->object; o; o = o->Parent())
        if (o == owner) return true;
    return false;
}

float HeightBelow(Vec3 from, float above, int layers, Ptr<SceneObject> exceptObject) {
    if (!exceptObject) {
        auto hit = Physics::Raycast(Down(from, above), length, layers);
        return hit ? hit->point.y : MathFunctions::InvalidHeight;
    }
    std::array<RayHit, 20> hits;
    size_t count = Physics::RaycastAll(Down(from, above), length, layers, hits);
    float best = MathFunctions::InvalidHeight;
    for (size_t i = 0; i < count; ++i)
        if (!BelongsTo(hits[i], exceptObject)) best = std::max(best, hits[i].point.y);
    return best;
}
}

namespace MathFunctions {
Vec3 GetRayCastPhysicPosByLogicPos(bool, Vec2 pos, int layer_mask) { return PointBelow(OnGround(pos), layer_mask); }

Vec3 GetRayCastPhysicPosByGridPos(bool, GridPos pos, int layer_mask) {
    return PointBelow(OnGround(Center(pos)), layer_mask);
}

Vec3 GetRayCastPhysicPosByPhysicPos(bool, Vec3 pos, int layer_mask) { return PointBelow(pos, layer_mask); }

std::optional<Vec3> FindGroundAt(Vec2 pos) {
    auto hit = Physics::Raycast(Down(OnGround(pos), pointStart), length, LayerDef::maskForGroundHeight);
    return hit ? std::optional(hit->point) : std::nullopt;
}

bool IsOpenWater(Vec2 pos) {
    auto hit = Physics::Raycast(
        Down(OnGround(pos), pointStart), length, LayerDef::Mask(LayerDef::ground) | LayerDef::maskForWater);
    return hit && hit->collider->object->layer == LayerDef::water;
}

float GetRaycastHeightByLogicPos(bool, Vec2 pos, int layer_mask, Ptr<SceneObject> exceptObject) {
    return HeightBelow(OnGround(pos), heightStart, layer_mask, exceptObject);
}

float GetRaycastHeightByGridPos(bool, GridPos pos, int layer_mask) {
    return HeightBelow(OnGround(Center(pos)), heightStart, layer_mask, nullptr);
}

float GetRaycastHeightByPhysicPos(bool, Vec3 pos, int layer_mask, Ptr<SceneObject> exceptObject) {
    return HeightBelow(pos, heightStart, layer_mask, exceptObject);
}

float GetRaycastHeightByLogicPos(bool, Vec2 pos, int layer_mask, int expected_layer_mask) {
    auto hit = Physics::Raycast(Down(OnGround(pos), heightStart), length, layer_mask);
    bool expected = hit && (expected_layer_mask >> hit->collider->object->layer & 1);
    return expected ? hit->point.y : InvalidHeight;
}

float GetRaycastHeightByGridPos(bool isOutdoor, GridPos pos, int layer_mask, int expected_layer_mask) {
    return GetRaycastHeightByLogicPos(isOutdoor, Center(pos), layer_mask, expected_layer_mask);
}

float GetCharacterHeightByLogicPos(
    bool, Vec2 pos, float logic_height, float characterSize, int layer_mask, Ptr<SceneObject> exceptObject) {
    return HeightBelow(OnGround(pos, logic_height), characterSize, layer_mask, exceptObject);
}

float GetCharacterHeightByPhysicPos(
    bool, Vec3 pos, float characterSize, int layer_mask, Ptr<SceneObject> exceptObject) {
    return HeightBelow(pos, characterSize, layer_mask, exceptObject);
}

Ptr<SceneObject> GetCharacterHitByLogicPos(bool isOutdoor, Vec2 pos, float logic_height, int layer_mask) {
    return GetCharacterHitByPhysicPos(isOutdoor, OnGround(pos, logic_height), layer_mask);
}

Ptr<SceneObject> GetCharacterHitByPhysicPos(bool, Vec3 pos, int layer_mask) {
    auto hit = Physics::Raycast(Down(pos, characterSize), hitLength, layer_mask);
    return hit ? hit->collider->object : nullptr;
}
}
