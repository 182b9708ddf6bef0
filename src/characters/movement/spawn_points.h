// Where characters appear, and where they walk to. Distances are world units.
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
    Vec2 position; // a logic position
    float height = 0, angle = 0;
};

// ---- near a thing
// On the actor's side of the target, `distance` before its colliders, or before its place when it has none.
Vec3 GetApproachPos(Vec3 actorPos, Ptr<SceneObject> target, float distance);
Vec3 GetApproachPos(Ptr<SceneObject> actor, Ptr<SceneObject> target, float distance);
Vec3 GetPlayerApproachPos(Ptr<SceneObject> target, float distance);
Vec3 GetForwardPos(Ptr<SceneObject> target, float distance);
Vec3 GetPosInFrontOf(Ptr<SceneObject> target, float distance, bool& isOutdoor); // on the ground; of a PhysicalObject
// The free cell that lies best around the actor's goal; the actor's own when none is free.
StandingSpot FindEmptyPositionAroundActor(Ptr<PhysicalObject> actor, float optimalDistance, int searchRadius);
// No character stands on the cells that such a thing would cover.
bool IsOnTheGround(bool outdoor, int gridX, int gridY, Blueprint::Direction direction, Ref<Orvo::GrSize> area);

// ---- places of the scene; nothing, or null, when it has no such place
std::optional<Pose> FindSpawnPoint(std::string name); // a marker, tagged EditorObject
Ptr<Warp> FindExitWarp();
std::optional<Pose> GetIndoorSpawnPoint();                         // inside the room's door
Ptr<SceneObject> GetBuildingSpawnPoint(Ptr<SceneObject> building); // of its entries, the one nearest to the camera
std::optional<Pose> GetOutdoorSpawnPoint(OutdoorSpawnPoint::PointType spotType, InstanceID buildingID = {});
Ptr<SceneObject> FindBuildingObject(IdentifierType type, int64_t no); // of the map's own, `no` is the row
Ptr<FieldSlot> FindFieldSlot(IdentifierType type, int slotNo);

bool IsInThisScene(const LocalPosition& position); // in the area on screen, and in the same room or outdoors too
// A follower stands one `characterSize` to the left of the point.
StandingSpot ExtractPositionFromSpawnPoint(bool isOutdoor, float characterSize, bool asFollower, Pose spawnPoint);
// For a character who enters the scene. Without a point `position` stays, and the log gets an error.
void MoveToSpawnPoint(LocalPosition& position, std::optional<Pose> spawnPoint, bool asFollower);
}
