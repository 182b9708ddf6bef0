#pragma once
#include "characters/npcs/npc.h"
#include "state/session/peer_location.h"

class CharacterAppearenceData;
class WaypointPool;
struct AgentLocation;
struct Waypoints;
namespace Reactive {
struct TargetBase;
struct TargetObject;
struct TargetWaypoint;
}

// An NPC of the town: its outfit, where it is, and how it should move. Its agent also uses this while the NPC has no
// character in the scene. The functions for movement log "Not implemented!" if they can't use a kind of target.
class NpcData final : public Obj {
public:
    static constexpr float waypointSpeed = 0.3f;

    NpcData();
    NpcData(InstanceID id, Ref<Blueprint::Npc> npcRef);

    InstanceID id;
    Ref<Blueprint::Npc> npcRef;
    const Ref<CharacterAppearenceData> appearence;
    Ptr<NPC> npc; // null: not in the scene
    bool spokeGreeting = false;

    // ---- position
    LocalPosition pos;
    bool spawnLocDirty = false; // the NPC hasn't appeared yet where its agent wants it
    Ref<AgentLocation> SpawnLoc() const { return spawnLoc; }
    void SetSpawnLoc(Ref<AgentLocation> location);               // null: the NPC shouldn't appear
    bool UpdatePositionFromSpawnLoc(WaypointPool& waypointPool); // false: this scene has no such location
    void SetPosition(Vec2 position, float height, float angle);  // also replaces its waypoints
    void UpdatePosBack(); // copies the position of the NPC's character, if the character is active
    Vec3 GetPhysicPosFromTargetObject(const Reactive::TargetObject& target) const; // (0, 0, 0): no such object

    // ---- movement
    CharacterBase::MoveType moveType = CharacterBase::MoveType::Undefined;
    bool run = false, lookAtPlayer = false, stepAwayFromPlayer = false;
    float standRange = 0;
    Ref<Waypoints> allocatedWaypoints; // the path that the NPC has taken from the pool; null: none
    std::vector<Vec3> waypoints;       // x and y on the ground, z is the height
    CharacterBase::WaypointPlayMode waypointPlayMode = CharacterBase::WaypointPlayMode::Loop;
    float followRange = 0;
    Ptr<PhysicalObject> followTarget;

    float WalkSpeed() const; // the speed in its row, or the default
    float RunSpeed() const;
    void ClearMove();
    void SetStandMode(bool looksAtPlayer, bool stepsAwayFromPlayer, float range);
    // Returns the point in the world that its character should walk to.
    Vec3 SetMoveToMode(bool runs, bool looksAtPlayer, const Reactive::TargetBase& target);
    // Makes the NPC walk along a path of the target's group or, if the target has no group, along its current path.
    void SetMoveAlongMode(CharacterBase::WaypointPlayMode playMode, bool connectStartPos,
        const Reactive::TargetBase& target, WaypointPool& waypointPool);
    void SetFollowMode(bool runs, const Reactive::TargetBase& target);

    void SetWaypoint(Vec3 point) { waypoints = {point}; }
    // With `connectStartPos`, the path starts at the NPC's position.
    void SetWaypoints(std::vector<Vec3> points, bool connectStartPos);
    void ReleaseWaypoints(WaypointPool& waypointPool);

private:
    bool AllocateWaypoints(const Reactive::TargetWaypoint& target, WaypointPool& waypointPool);
    bool SpawnOnPath(const Reactive::TargetWaypoint& target, WaypointPool& waypointPool);
    void SpawnAt(Vec2 position, float height, float angle);
    void SpawnAt(Vec3 physicPos);
    void LogFault(std::string fault) const;

    Ref<AgentLocation> spawnLoc;
};
