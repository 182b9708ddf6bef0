/*
 * Stores what an agent wants of an NPC, namely where it appears and how it moves, and turns
 * targets of several kinds into positions. The functions that set a mode clear the previous
 * movement and then fill in fields, which take effect when the NPC copies them in ResetMove or
 * ResetPosition. Positions exist in two forms: logic positions with x and y on the ground plus a
 * height, and physical points in the world. A path taken from the WaypointPool stays with the NPC
 * through changes of mode until it is replaced or released.
 */
#include "characters/npcs/npc_data.h"
#include "characters/agents/agent_data.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/movement/spawn_points.h"
#include "characters/npcs/npc_manager.h"
#include "characters/npcs/waypoint_pool.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/world_scene_data.h"
#include "core/resources/layer_def.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/math_functions.h"
#include "protocol/dweller.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "state/avatar/character_appearence_data.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/house_controller.h"
#include "world/objects/ground_casts.h"

// Where there is no ground, the result is (0, 0, 0), which callers can't tell from a real point
// there.
static Vec3 GroundPointAt(Vec2 logicPos) { return MathFunctions::FindGroundAt(logicPos).value_or(Vec3()); }

static Vec2 LogicPosOfPoint(Vec3 physicPos) {
    return MathFunctions::GetLogicPosByPhysicPos(DataManager::Instance().IsOutdoor(), physicPos);
}

// Returns the point on the ground at a target, which must be a position or a cell.
static Vec3 GroundPointOf(const Reactive::TargetBase& target) {
    if (auto cell = dynamic_cast<const Reactive::TargetGrid*>(&target))
        return GroundPointAt(MathFunctions::GetLogicPosByGridPos({cell->x, cell->y}));
    // The cast to a reference throws std::bad_cast for other kinds of target, so callers check
    // targetType first.
    auto& position = dynamic_cast<const Reactive::TargetPos&>(target);
    return GroundPointAt({position.x, position.y});
}

// Returns false if the location isn't in the current scene. Always accepts the kinds of rooms in the list below. For
// other shops, only the type must match, because the keeper is the same in all of a shop's grades.
static bool IsInThisScene(const AgentLocation& location) {
    using enum IdentifierType;
    auto scene = DataManager::Instance().GetWorldScene();
    if (!location.indoor) return scene->IsOutdoor();
    for (auto room : {HouseInterior, AquariumInterior, BeautyShopInterior, CraftShopInterior})
        if (location.interiorID.Type == room) return true;
    auto shopOnScreen = Row<Blueprint::Shop>(int32_t(scene->InteriorID.No));
    auto ownShop = Row<Blueprint::Shop>(int32_t(location.interiorID.No));
    // If either shop has no row, the location counts as being elsewhere.
    return shopOnScreen && ownShop && shopOnScreen->ShopType == ownShop->ShopType;
}

NpcData::NpcData() : appearence(New<CharacterAppearenceData>()) {}

// npcRef must not be null, because the outfit is read from its row at once.
NpcData::NpcData(InstanceID id, Ref<Blueprint::Npc> npcRef)
    : id(id), npcRef(npcRef), appearence(New<CharacterAppearenceData>()) {
    auto& row = *npcRef;
    appearence->Gender = row.Gender;
    appearence->SetHairColor(row.HairColorID);
    appearence->SetSkinColor(row.SkinColorID);
    for (int32_t piece : {row.Hair, row.Face, row.Body, row.HeadAcc, row.BodyAcc, row.RightHand, row.LeftHand})
        appearence->SetEquipment(piece);
}

void NpcData::LogFault(std::string fault) const { DCon::LogError("[NPC:{0}] {1}", L10N(npcRef)->ExtName, fault); }

// ---- position
void NpcData::SetSpawnLoc(Ref<AgentLocation> location) {
    spawnLoc = location;
    // Even a location equal to the old one counts as new. The flag stays set until NotifySpawn
    // clears it and sends the event, and null clears it without one.
    spawnLocDirty = bool(location);
}

bool NpcData::UpdatePositionFromSpawnLoc(WaypointPool& waypointPool) {
    using Reactive::Targets;
    if (!spawnLoc || !IsInThisScene(*spawnLoc)) return false;
    // From here on the old movement is gone, even if the target turns out to be unusable and the
    // result is false. The check above leaves everything as it was.
    ClearMove();
    auto& target = *spawnLoc->targetPos;
    switch (target.targetType) {
    case Targets::Pos:
    case Targets::Grid: SpawnAt(GroundPointOf(target)); return true;
    case Targets::SpawnPoint: {
        auto point = SceneHelper::FindSpawnPoint(dynamic_cast<Reactive::TargetSpawnPoint&>(target).name);
        if (point) SpawnAt(point->position);
        return bool(point);
    }
    case Targets::Waypoint: return SpawnOnPath(dynamic_cast<Reactive::TargetWaypoint&>(target), waypointPool);
    case Targets::Player: {
        auto player = AvatarManager::Instance().GetPlayerCharacter();
        auto spot = SceneHelper::FindEmptyPositionAroundActor(player, /*optimalDistance=*/2, /*searchRadius=*/4);
        SpawnAt(spot.position, spot.height, spot.angle);
        return true;
    }
    case Targets::Object: {
        Vec3 point = GetPhysicPosFromTargetObject(dynamic_cast<Reactive::TargetObject&>(target));
        SpawnAt(LogicPosOfPoint(point), point.y, /*angle=*/0);
        return true;
    }
    // Accepts the location but keeps the position that the data already has.
    case Targets::Building: return true;
    case Targets::Room: SpawnAt(Vec2(), /*height=*/0, /*angle=*/0); return true;
    default: return false;
    }
}

void NpcData::SpawnAt(Vec2 position, float height, float angle) {
    // The position is tied to the scene that is on screen now, so this must only run when the
    // location belongs to that scene.
    pos.interiorID = DataManager::Instance().GetWorldScene()->InteriorID;
    pos.direction = Blueprint::Direction::Undefined;
    SetPosition(position, height, angle);
}

// The NPC keeps its angle, and its waypoints are removed.
void NpcData::SpawnAt(Vec3 physicPos) {
    SpawnAt(LogicPosOfPoint(physicPos), physicPos.y, pos.angle);
    // Has to follow SpawnAt, which through SetPosition leaves the new position as a single
    // waypoint.
    waypoints.clear();
}

bool NpcData::SpawnOnPath(const Reactive::TargetWaypoint& target, WaypointPool& waypointPool) {
    constexpr float dropHeight = 1;
    if (!AllocateWaypoints(target, waypointPool)) {
        // Only a failed search through a whole group is logged. If one particular path can't be
        // had, the caller just gets false.
        if (target.id == 0) LogFault("Path not found: GroupID=" + target.group);
        return false;
    }
    // A path needs at least one point, otherwise at() throws. AddWaypoints therefore leaves out
    // empty sets.
    Vec3 first = allocatedWaypoints->data.at(0);
    Vec2 start{first.x, first.y};
    float ground = MathFunctions::GetRaycastHeightByLogicPos(
        DataManager::Instance().IsOutdoor(), start, LayerDef::maskForGroundHeight);
    // Places the NPC 1 above the ground, so at a ground height of 3.2 it starts at 4.2. Only the
    // start is used here: the path stays allocated, and SetMoveAlongMode can walk it when its
    // target names no group.
    SpawnAt(start, ground + dropHeight, /*angle=*/0);
    return true;
}

void NpcData::SetPosition(Vec2 position, float height, float angle) {
    pos.x = position.x;
    pos.y = position.y;
    pos.height = height;
    pos.angle = angle;
    // Callers that want a longer path must set it after the position, because this overwrites the
    // list.
    SetWaypoint({position.x, position.y, 0});
}

void NpcData::UpdatePosBack() {
    // Without an active character, the last known position stays.
    if (npc && npc->object->Active()) SetPosition(npc->currentPosition, npc->currentHeight, npc->currentAngle);
}

Vec3 NpcData::GetPhysicPosFromTargetObject(const Reactive::TargetObject& target) const {
    auto object = target.GetSceneObject();
    if (!object) return {};
    // Keeping a distance needs a character to approach from. Without one, the object's own
    // position is used and the distance is ignored.
    bool approaches = target.distance > 0 && npc;
    Vec3 point =
        approaches ? SceneHelper::GetApproachPos(npc->object, object, target.distance) : object->WorldPosition();
    Vec2 offset{target.offsetX, target.offsetY};
    // The offset is added in logic coordinates, and the height is then taken from the ground
    // there. Without an offset, the point keeps the height of the object.
    return offset == Vec2() ? point : GroundPointAt(LogicPosOfPoint(point) + offset);
}

// ---- movement
float NpcData::WalkSpeed() const { return npcRef->WalkSpeed > 0 ? npcRef->WalkSpeed : 2; }

float NpcData::RunSpeed() const { return npcRef->RunSpeed > 0 ? npcRef->RunSpeed : 4.5f; }

// Leaves run, standRange and the path from the pool as they are. SetMoveAlongMode relies on this
// when it continues on the current path.
void NpcData::ClearMove() {
    moveType = CharacterBase::MoveType::Undefined;
    waypoints.clear();
    followRange = 0;
    followTarget = nullptr;
    lookAtPlayer = stepAwayFromPlayer = false;
}

void NpcData::SetStandMode(bool looksAtPlayer, bool stepsAwayFromPlayer, float range) {
    ClearMove();
    moveType = CharacterBase::MoveType::Fixed;
    lookAtPlayer = looksAtPlayer;
    stepAwayFromPlayer = stepsAwayFromPlayer;
    standRange = range;
}

Vec3 NpcData::SetMoveToMode(bool runs, bool looksAtPlayer, const Reactive::TargetBase& target) {
    using Reactive::Targets;
    ClearMove();
    Vec3 goal;
    switch (target.targetType) {
    case Targets::Pos:
    case Targets::Grid: goal = GroundPointOf(target); break;
    case Targets::Waypoint:
        goal = NPCManager::Instance().GetOutdoorSpawnLoc(dynamic_cast<const Reactive::TargetWaypoint&>(target).id);
        break;
    case Targets::Player: goal = NTAgentHelper::GetPosNearPlayer(/*distance=*/1.5f); break;
    case Targets::Object:
        goal = GetPhysicPosFromTargetObject(dynamic_cast<const Reactive::TargetObject&>(target));
        break;
    // The old movement has been cleared by now, so moveType stays Undefined.
    default: DCon::LogError(Reactive::UnusableTarget); return {};
    }
    // Fixed has no walking of its own. The caller has to send the character to the returned point.
    moveType = CharacterBase::MoveType::Fixed;
    run = runs;
    lookAtPlayer = looksAtPlayer;
    return goal;
}

void NpcData::SetMoveAlongMode(CharacterBase::WaypointPlayMode playMode, bool connectStartPos,
    const Reactive::TargetBase& target, WaypointPool& waypointPool) {
    auto path = dynamic_cast<const Reactive::TargetWaypoint*>(&target);
    // Checked before ClearMove, so a wrong kind of target doesn't disturb the current movement.
    if (!path) return DCon::LogError(Reactive::UnusableTarget);
    ClearMove();
    if (path->group.empty() && !allocatedWaypoints) return LogFault("No preallocated path");

    int32_t roomRefID = DataManager::Instance().GetWorldScene()->InteriorRefID;
    // An NPC whose path already fits the target keeps it. Otherwise, repeating the same order
    // could move it to another path of the group.
    bool keepsItsPath =
        path->group.empty() || (allocatedWaypoints && waypointPool.IsWaypointInGroup(allocatedWaypoints->waypointID,
                                                          roomRefID, {path->group}, path->id));
    if (!keepsItsPath && !AllocateWaypoints(*path, waypointPool))
        return LogFault("Path not found: GroupID=" + path->group + (path->id ? " ID=" + std::to_string(path->id) : ""));

    moveType = CharacterBase::MoveType::Waypoint;
    waypointPlayMode = playMode;
    // Must run before SetWaypoints, which starts the path at this position. Done afterwards, it
    // would replace the whole path with one point.
    if (connectStartPos) UpdatePosBack();
    SetWaypoints(allocatedWaypoints->data, connectStartPos);
}

void NpcData::SetFollowMode(bool runs, const Reactive::TargetBase& target) {
    using Reactive::Targets;
    ClearMove();
    switch (target.targetType) {
    case Targets::Player: followTarget = AvatarManager::Instance().GetPlayerCharacter(); break;
    case Targets::Building:
        if (auto house = BuildingManager::Instance().FindHouse())
            followTarget = house->GetSceneObject()->Get<PhysicalObject>();
        break;
    case Targets::Object:
        if (auto object = dynamic_cast<const Reactive::TargetObject&>(target).GetSceneObject())
            followTarget = object->Get<PhysicalObject>();
        break;
    default: return DCon::LogError(Reactive::UnusableTarget);
    }
    // The target can still be null here, for example if the object isn't found. The NPC is then in
    // Follow mode but stays put, because CheckForFollow ignores a null target.
    moveType = CharacterBase::MoveType::Follow;
    run = runs;
}

void NpcData::SetWaypoints(std::vector<Vec3> points, bool connectStartPos) {
    waypoints = std::move(points);
    // From position (3, 4), a path of A and B becomes (3, 4, 0), A, B. An empty path stays empty,
    // so the NPC doesn't get a route that consists only of its own position.
    if (connectStartPos && !waypoints.empty()) waypoints.insert(waypoints.begin(), {pos.x, pos.y, 0});
}

// Returns the NPC's path to the pool and takes the path with the target's ID. If the target has no ID, takes any path
// that isn't blocked.
bool NpcData::AllocateWaypoints(const Reactive::TargetWaypoint& target, WaypointPool& waypointPool) {
    auto& data = DataManager::Instance();
    int32_t roomRefID = data.GetWorldScene()->InteriorRefID;
    // Released first, so that the NPC never holds two paths. If the search then fails, it has
    // none.
    ReleaseWaypoints(waypointPool);
    allocatedWaypoints = target.id != 0
                             ? waypointPool.Get(roomRefID, {target.group}, data.Town->Level, target.id)
                             : waypointPool.GetRandom(roomRefID, {target.group}, data.Town->Level, /*validOnly=*/true);
    return bool(allocatedWaypoints);
}

void NpcData::ReleaseWaypoints(WaypointPool& waypointPool) {
    if (allocatedWaypoints) waypointPool.Release(allocatedWaypoints->waypointID);
    // Clearing the reference makes a second call do nothing, so a path can't be returned twice.
    allocatedWaypoints = nullptr;
}
