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

// An NPC of the town: its looks, where it is, and how it is to move. Its agent works on this also while the NPC has no
// character in the scene, so places are logic positions. A kind of target that an operation can't use leaves the NPC
// without a way to move, and "Not implemented!" in the log.
class NpcData final : public Obj {
public:
    static constexpr float waypointSpeed = 0.3f;

    NpcData();
    NpcData(InstanceID id, Ref<Blueprint::Npc> npcRef);

    InstanceID id;
    Ref<Blueprint::Npc> npcRef;
    const Ref<CharacterAppearenceData> appearence;
    Ptr<NPC> npc; // none: not in the scene
    bool spokeGreeting = false;

    // ---- where it is
    LocalPosition pos;
    bool spawnLocDirty = false; // its agent wants it elsewhere; the NPC manager sees to that
    Ref<AgentLocation> SpawnLoc() const { return spawnLoc; }
    void SetSpawnLoc(Ref<AgentLocation> location);               // null: it is not to appear
    bool UpdatePositionFromSpawnLoc(WaypointPool& waypointPool); // false: there is no such place in this scene
    void SetPosition(Vec2 position, float height, float angle);  // and stays there
    void UpdatePosBack();                                        // from its character, when that is active
    Vec3 GetPhysicPosFromTargetObject(const Reactive::TargetObject& target) const; // (0, 0, 0) when that is gone

    // ---- how it moves
    CharacterBase::MoveType moveType = CharacterBase::MoveType::Undefined;
    bool run = false, lookAtPlayer = false, stepAwayFromPlayer = false;
    float standRange = 0;
    Ref<Waypoints> allocatedWaypoints; // the path that it has from the pool; null: none
    std::vector<Vec3> waypoints;       // x and y are the logic position
    CharacterBase::WaypointPlayMode waypointPlayMode = CharacterBase::WaypointPlayMode::Loop;
    float followRange = 0;
    Ptr<PhysicalObject> followTarget;

    float WalkSpeed() const; // its row's, or the usual one
    float RunSpeed() const;
    void ClearMove();
    void SetStandMode(bool looksAtPlayer, bool stepsAwayFromPlayer, float range);
    // Gives the point in the world that its character is to walk to.
    Vec3 SetMoveToMode(bool runs, bool looksAtPlayer, const Reactive::TargetBase& target);
    // A target without a group means the path that it has.
    void SetMoveAlongMode(CharacterBase::WaypointPlayMode playMode, bool connectStartPos,
        const Reactive::TargetBase& target, WaypointPool& waypointPool);
    void SetFollowMode(bool runs, const Reactive::TargetBase& target);

    void SetWaypoint(Vec3 point) { waypoints = {point}; }
    void SetWaypoints(std::vector<Vec3> points, bool connectStartPos); // connected, they begin where it is
    void ReleaseWaypoints(WaypointPool& waypointPool);

private:
    bool AllocateWaypoints(const Reactive::TargetWaypoint& target, WaypointPool& waypointPool);
    bool SpawnOnPath(const Reactive::TargetWaypoint& target, WaypointPool& waypointPool);
    void SpawnAt(Vec2 position, float height, float angle);
    void SpawnAt(Vec3 physicPos);
    void LogFault(std::string fault) const;

    Ref<AgentLocation> spawnLoc;
};
