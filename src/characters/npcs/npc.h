#pragma once
#include "characters/base/character_base.h"

class NpcData;
class PlayerCharacter;
class SceneChangedEventArgs;

// A character controlled by the game. Its agent sets its movement in NpcData and calls ResetMove. The NPC then moves on
// its own: it watches the player, makes way for them, follows its target or walks its waypoints.
class NPC : public CharacterBase {
public:
    Ref<NpcData> GetNpcData() const; // null: the NPC is only a model without an agent
    void SetNpcData(Ref<NpcData> data);

    NPC();
    ~NPC() override;
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    bool OnMessage(Ref<EventBase> msg) override;

    // These two functions make the NPC move as its NpcData says. They do nothing while it is riding.
    void ResetMove() override;
    void ResetPosition() override;
    void NotifySpawn(); // sends CHARACTER_SPAWNED once if the character or its location is new
    // Sets the position in `data` for an NPC who enters the scene together with the player. Returns false if the NPC
    // is riding and the player is indoors.
    bool UpdatePositionDataAtBeginningScene(NpcData& data, Ref<SceneChangedEventArgs> args);

    void Follow(Ptr<SceneObject> target) override; // logs an error: NPCs follow the target in their NpcData
    void OnTargetReached() override;
    bool HasWaypoints() const override { return !waypoints.empty(); }

    void CheckForFollow(Ptr<PhysicalObject> target);
    void CheckForIdleLookAt(Ptr<PhysicalObject> target);
    void CheckForStepAwayFrom(Ptr<PhysicalObject> player);

protected:
    void OnSpawned() override;

private:
    void UpdateMovement();
    void CopyMovementFromData();
    void CopyRidePosition();
    void TurnWhileSitting(); // turns to the player during a conversation, and then back to the raft's bow
    void WalkStraightTo(Vec2 place);
    // Returns where to step if another character has come to stand in the same place. Returns nullopt if the NPC
    // should stay where it is.
    std::optional<Vec2> SpotToStepAside() const;
    // Returns true if the player is too close, and the NPC is within its range and has ground to step away to.
    bool ShouldStepAwayFrom(const PhysicalObject& player) const;
    void OnScenePreparing(Ref<SceneChangedEventArgs> args);
    void OnDialogOpened();
    void OnDialogClosed();

    Ref<NpcData> npcData;
    bool lookAtPlayer = false, stepAwayFromPlayer = false;
    Ptr<PlayerCharacter> playerCharacter;
};
