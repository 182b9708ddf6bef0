#pragma once
#include "characters/base/character_base.h"

class NpcData;
class PlayerCharacter;
class SceneChangedEventArgs;

// A character that the game itself steers. Its agent writes into its NpcData how it is to move, and calls ResetMove;
// from then on it watches the player, makes way for him, follows or walks its waypoints by itself.
class NPC : public CharacterBase {
public:
    Ref<NpcData> GetNpcData() const; // null: it is only a figure
    void SetNpcData(Ref<NpcData> data);

    NPC();
    ~NPC() override;
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    bool OnMessage(Ref<EventBase> msg) override;

    // These two move the NPC as its NpcData says. They do nothing while it rides.
    void ResetMove() override;
    void ResetPosition() override;
    void NotifySpawn(); // sends CHARACTER_SPAWNED, once for each place that its agent has given it
    // Puts the data's place where somebody enters the scene who comes along with the player. False: it stays away.
    bool UpdatePositionDataAtBeginningScene(NpcData& data, Ref<SceneChangedEventArgs> args);

    void Follow(Ptr<SceneObject> target) override; // is refused: an NPC follows by its data
    void OnTargetReached() override;
    bool HasWaypoints() const override { return !waypoints.empty(); }

    void CheckForFollow(Ptr<PhysicalObject> target);
    void CheckForIdleLookAt(Ptr<PhysicalObject> target);
    void CheckForStepAwayFrom(Ptr<PhysicalObject> player);

protected:
    void OnSpawned() override;

private:
    void Steer();
    void TakeWaysFromData();
    void KeepPlaceOfRide();
    void TurnOnSeat(); // to whom he speaks to, and then back to the bow
    void WalkStraightTo(Vec2 place);
    std::optional<Vec2> WhereToMakeRoom() const;              // for who has come to stand in it
    bool CanStepAwayFrom(const PhysicalObject& player) const; // who has come too near, and where there is ground
    void OnScenePreparing(Ref<SceneChangedEventArgs> args);
    void OnDialogOpened();
    void OnDialogClosed();

    Ref<NpcData> npcData;
    bool lookAtPlayer = false, stepAwayFromPlayer = false;
    Ptr<PlayerCharacter> playerCharacter;
};
