// Where characters appear, and where they walk to. Distances are in world units.
#pragma once
#include "characters/base/character_base.h"
#include "core/game/instance_id.h"
#include "world/scene/spawn_points.h"
#include <optional>

class FieldSlot;
class Warp;
struct LocalPosition;

namespace SceneHelper {
struct StandingSpot {
    Vec2 position; // on the ground
    float height = 0, angle = 0;
};

// ---- near an object
// Returns the point on the actor's side of the target, `distance` in front of its colliders, or of its position if it
// has none.
Vec3 GetApproachPos(Vec3 actorPos, Ptr<SceneObject> target, float distance);
Vec3 GetApproachPos(Ptr<SceneObject> actor, Ptr<SceneObject> target, float distance);
Vec3 GetPlayerApproachPos(Ptr<SceneObject> target, float distance);
Vec3 GetForwardPos(Ptr<SceneObject> target, float distance); // `distance` in front of the target's position
// Returns a point on the ground. The target must be a PhysicalObject.
Vec3 GetPosInFrontOf(Ptr<SceneObject> target, float distance, bool& isOutdoor);
// Returns the best free cell around the actor's target position, or the actor's own cell if none is free.
StandingSpot FindEmptyPositionAroundActor(Ptr<PhysicalObject> actor, float optimalDistance, int searchRadius);
// Returns true if no character stands on the cells that an object of this size would cover.
bool IsOnTheGround(bool outdoor, int gridX, int gridY, Blueprint::Direction direction, Ref<Orvo::GrSize> area);

// ---- places in the scene
// These functions return nullopt or null if the scene has no such place.
std::optional<Pose> FindSpawnPoint(std::string name); // finds the marker with this name and the tag EditorObject
Ptr<Warp> FindExitWarp();
std::optional<Pose> GetIndoorSpawnPoint();                         // just inside the room's door
Ptr<SceneObject> GetBuildingSpawnPoint(Ptr<SceneObject> building); // the entry nearest to the camera
std::optional<Pose> GetOutdoorSpawnPoint(OutdoorSpawnPoint::PointType spotType, InstanceID buildingID = {});
// `no`: the number in the building's InstanceID, or the building's table row if it belongs to the map.
Ptr<SceneObject> FindBuildingObject(IdentifierType type, int64_t no);
Ptr<FieldSlot> FindFieldSlot(IdentifierType type, int slotNo);

// Returns true if the position is in the same area as the player, and in the same room or, like the player, outdoors.
bool IsInThisScene(const LocalPosition& position);
// Returns where a character stands at the spawn point. A follower stands one `characterSize` to the left of it.
StandingSpot ExtractPositionFromSpawnPoint(bool isOutdoor, float characterSize, bool asFollower, Pose spawnPoint);
// Sets the position of a character who enters the scene. Without a spawn point, only logs an error.
void MoveToSpawnPoint(LocalPosition& position, std::optional<Pose> spawnPoint, bool asFollower);
}
