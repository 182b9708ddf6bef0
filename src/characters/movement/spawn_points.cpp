/*
 * Finds places for characters to appear at, stop at or walk to, either beside an object or at a
 * marker, warp or building of the current scene. Searches by tag return the first match, so a
 * second marker with the same name or type is never reached. Positions change form on the way:
 * world points become 2D logic positions or grid cells, and heights are read from the ground. On
 * entering a scene, a lookup yields a Pose, and MoveToSpawnPoint passes it through
 * ExtractPositionFromSpawnPoint and writes the result into the LocalPosition.
 */
#include "characters/movement/spawn_points.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "core/resources/layer_def.h"
#include "engine/object/scene.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/math_functions.h"
#include "state/data_manager.h"
#include "state/session/peer_location.h"
#include "state/town/town_data.h"
#include "world/buildings/building_object.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/objects/go_helper.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include "world/scene/warp.h"
#include "world/sites/field_slot.h"
#include <algorithm>

namespace SceneHelper {
using namespace MathFunctions;

// ---- near an object

static bool BelongsTo(Ptr<SceneObject> part, Ptr<SceneObject> whole) {
    while (part && part != whole) part = part->Parent();
    // `part` is null here only if the walk went past the topmost parent without meeting `whole`.
    return bool(part);
}

// Aims from the actor's chest at the target's center, so the result lies on that line and not on
// the ground. With the actor at (0,0,0), a target without colliders at (10,1,0) and a distance of
// 2, the direction is (1,0,0) and the result (8,1,0).
Vec3 GetApproachPos(Vec3 actorPos, Ptr<SceneObject> target, float distance) {
    constexpr float chestHeight = 1, bodyRadius = 0.5f;
    Bounds bounds;
    bool hasColliders = GOHelper::GetBounds(target, bounds);
    Vec3 center = hasColliders ? bounds.Center() : target->WorldPosition();
    Vec3 direction = Normalized(center - (actorPos + Vec3{0, chestHeight, 0}));
    if (!hasColliders) return center - direction * distance;

    // Half the diagonal of the bounds: a size of (2,2,1) has the length 3, so the cast starts 1.5
    // from the center. No corner of the bounds is farther away, whatever the direction.
    float reach = Length(bounds.Size()) / 2;
    Vec3 start = center - direction * reach;
    // The cast can also meet neighboring props, so hits on anything but the target or its children
    // are passed over.
    for (auto& hit : Physics::SphereCastAll({start, direction}, bodyRadius, reach, LayerDef::maskForProp))
        if (BelongsTo(hit.collider->object, target)) return hit.point - direction * distance;
    // No collider of the target was met on the way to its center. The edge of its reach is used as
    // it is, without `distance`.
    return start;
}

Vec3 GetApproachPos(Ptr<SceneObject> actor, Ptr<SceneObject> target, float distance) {
    return GetApproachPos(actor->WorldPosition(), target, distance);
}

Vec3 GetPlayerApproachPos(Ptr<SceneObject> target, float distance) {
    return GetApproachPos(AvatarManager::Instance().GetPlayerCharacter()->object, target, distance);
}

Vec3 GetForwardPos(Ptr<SceneObject> target, float distance) {
    return target->WorldPosition() + target->Forward() * distance;
}

Vec3 GetPosInFrontOf(Ptr<SceneObject> target, float distance, bool& isOutdoor) {
    isOutdoor = target->Get<PhysicalObject>()->isOutdoor;
    // The detour through the 2D position drops the target's own height, so that the height comes
    // from the ground at the new place.
    Vec2 place = GetLogicPosByPhysicPos(isOutdoor, GetForwardPos(target, distance));
    return GetRayCastPhysicPosByLogicPos(isOutdoor, place, LayerDef::maskForGroundHeight);
}

StandingSpot FindEmptyPositionAroundActor(Ptr<PhysicalObject> actor, float optimalDistance, int searchRadius) {
    if (!actor) return {};
    // Converting to a cell and back snaps the center to the grid. The search starts where the
    // actor is heading, while the fallback below uses the cell where it is now.
    Vec2 center = GetLogicPosByGridPos(GetGridPosByLogicPos(actor->targetPosition));
    auto cells = GridSystem::Instance().GenerateEmptinessHeatMapForCharacter(
        actor->isOutdoor, center, searchRadius, int(optimalDistance));
    // The lowest score wins, and the first cell wins a tie. The distance given to the heat map is
    // a whole number: 2.7 counts as 2.
    auto best = std::ranges::min_element(cells, {}, &GridSystem::ScoredCell::score);
    GridPos cell = best == cells.end() ? actor->CurrentGridPos() : best->pos;
    return {
        GetLogicPosByGridPos(cell), GetRaycastHeightByGridPos(actor->isOutdoor, cell, LayerDef::maskForGroundHeight)};
}

bool IsOnTheGround(bool /*outdoor*/, int gridX, int gridY, Blueprint::Direction direction, Ref<Orvo::GrSize> area) {
    GridRect cells = MathFunctions::GetGridRectBySize(gridX, gridY, direction, area, /*pivotOffset=*/Vec2());
    // Both ends belong to the rectangle: x from 4 to 5 and y from 7 to 9 are six cells. One
    // occupied cell is enough to refuse.
    for (int y = cells.yMin; y <= cells.yMax; ++y)
        for (int x = cells.xMin; x <= cells.xMax; ++x)
            if (NPCManager::Instance().IsGridOccupied(x, y) || AvatarManager::Instance().IsGridOccupied(x, y))
                return false;
    return true;
}

// ---- places in the scene

static constexpr char MarkerTag[] = "EditorObject", WarpTag[] = "Warp";

static Pose PoseOf(Ptr<SceneObject> point) { return {point->WorldPosition(), point->WorldAngles()}; }

std::optional<Pose> FindSpawnPoint(std::string name) {
    for (auto& marker : Scene::ObjectsWithTag(MarkerTag))
        if (marker->name == name) return PoseOf(marker);
    return {};
}

// Only a warp with floor 0 counts as the exit; tagged objects without a Warp are passed over.
Ptr<Warp> FindExitWarp() {
    for (auto& door : Scene::ObjectsWithTag(WarpTag))
        if (auto warp = door->Get<Warp>(); warp && warp->floor == 0) return warp;
    return nullptr;
}

// Unlike FindExitWarp, accepts a warp of any floor. The position comes from the warp, but the
// angles come from its object.
std::optional<Pose> GetIndoorSpawnPoint() {
    for (auto& door : Scene::ObjectsWithTag(WarpTag))
        if (auto warp = door->Get<Warp>()) return Pose{warp->GetPhysicPos(), door->WorldAngles()};
    return {};
}

Ptr<SceneObject> GetBuildingSpawnPoint(Ptr<SceneObject> building) {
    auto entries = building->GetAllInChildren<OutdoorSpawnPoint>();
    // Must come before the search below, because std::ranges::min needs at least one element.
    if (entries.empty()) return nullptr;
    Vec3 camera = GameManager->Scene->MainCamera()->object->WorldPosition();
    auto distance = [&](auto& entry) { return Length(entry->object->WorldPosition() - camera); };
    return std::ranges::min(entries, {}, distance)->object;
}

static std::optional<Pose> EntryOfBuilding(InstanceID id) {
    auto building = FindBuildingObject(id.Type, id.No);
    if (!building) return {};
    // The entry is searched for among the building's children, so the model has to be loaded
    // first.
    if (auto holder = building->Get<BuildingObject>()) holder->EnsureModelLoaded();
    auto entry = building->GetInChildren<OutdoorSpawnPoint>();
    // Only the first spawn point found is tested; if it has another type, the building counts as
    // having no entry.
    if (!entry || entry->spotType != OutdoorSpawnPoint::PointType::BuildingEntry) return {};
    return PoseOf(entry->object);
}

std::optional<Pose> GetOutdoorSpawnPoint(OutdoorSpawnPoint::PointType spotType, InstanceID buildingID) {
    if (spotType == OutdoorSpawnPoint::PointType::BuildingEntry) return EntryOfBuilding(buildingID);
    for (auto& marker : Scene::ObjectsWithTag(MarkerTag))
        if (auto point = marker->Get<OutdoorSpawnPoint>(); point && point->spotType == spotType) return PoseOf(marker);
    return {};
}

Ptr<SceneObject> FindBuildingObject(IdentifierType type, int64_t no) {
    // Tries `no` as an instance number among the direct children of the building group first, and
    // only then as a table row among the active objects of the world. If both would match, the
    // instance wins.
    auto& scene = *GameManager->Scene;
    for (auto& building : scene.BuildingGroup->Children())
        if (auto identity = building->Get<Identity>(); identity && identity->ID() == InstanceID{type, no})
            return building;
    for (auto& identity : scene.World->GetAllInChildren<Identity>(/*activeOnly=*/true))
        if (identity->ID().Type == type && identity->refID == int32_t(no)) return identity->object;
    return nullptr;
}

Ptr<FieldSlot> FindFieldSlot(IdentifierType type, int slotNo) {
    auto root = GameManager->Scene->FieldSlot;
    // The slot's number is padded to three digits, so slot 7 is looked up as "007" under the
    // type's name.
    auto marker = root ? root->Find(Format("{0}/{1:000}", Name(type), slotNo)) : nullptr;
    return marker ? marker->Get<FieldSlot>() : nullptr;
}

bool IsInThisScene(const LocalPosition& position) {
    auto& data = DataManager::Instance();
    return position.TownRefID == data.Town->TownRefID && position.interiorID == data.GetWorldScene()->InteriorID;
}

StandingSpot ExtractPositionFromSpawnPoint(bool isOutdoor, float characterSize, bool asFollower, Pose spawnPoint) {
    float angle = spawnPoint.eulerAngles.y;
    Vec3 point = spawnPoint.position;
    // Shifts the point before the height is measured, so that a follower gets the height of its
    // own place. At angle 0 and size 1, the point (10,0,5) becomes (9,0,5).
    if (asFollower) point = point - Turned({characterSize, 0, 0}, angle);
    float height = GetCharacterHeightByPhysicPos(isOutdoor, point, characterSize, LayerDef::maskForGroundHeight);
    return {GetLogicPosByPhysicPos(isOutdoor, point), height, angle};
}

// Reads IsOutdoor() from `position` itself, so the caller must have filled in the area and room
// beforehand. Without a spawn point, `position` keeps its old values.
void MoveToSpawnPoint(LocalPosition& position, std::optional<Pose> spawnPoint, bool asFollower) {
    if (!spawnPoint) return DCon::LogError("Cannot find spawn point. Check out {0} scene", Scene::Name());
    auto spot =
        ExtractPositionFromSpawnPoint(position.IsOutdoor(), PhysicalObject::characterSize, asFollower, *spawnPoint);
    position.x = spot.position.x;
    position.y = spot.position.y;
    position.height = spot.height;
    position.angle = spot.angle;
}
}
