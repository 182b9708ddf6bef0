#pragma once
#include "core/events/event_manager.h"
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "protocol/names.h"

class CharacterBase;

// Sends the moves of the player's character to the other players in the town, at most once a second, and introduces the
// character to players who arrive.
class CharacterNetSync : public Component, public EventListener {
public:
    // The character is watched only in the Update stage, while other players are in the town.
    enum class SyncStage { Idle, Begin, Update, End };

    SyncStage Stage() const { return syncStage; }
    void SetStage(SyncStage stage) { syncStage = stage; }
    void BeginStage() { syncStage = SyncStage::Update; }
    void EndStage() { syncStage = SyncStage::Idle; }

    // Routes with the same ID are replayed as one action, so a route that continues an action takes the current ID.
    int64_t GetCurrentSyncID() const { return syncID; }
    int64_t NextSyncID() { return ++syncID; }

    void FlushSync();   // sends a noticed change immediately, however small it is
    void SendStop();    // sends where the character has stopped, without waiting for an open screen to close
    void DiscardSync(); // treats a noticed change as sent
    void ClearDirty();  // treats the character's current target as known to the other players
    // Sends the character's position and activity, either to the whole group or to one player's host. Includes the
    // player's details if somebody doesn't have them yet.
    void NotifySpawn(int groupOrHost);
    void NotifySpawnToAll(); // calls NotifySpawn for the whole group; the other players respond with theirs

    void Start() override;
    void Update() override;
    void OnDestroy() override;
    bool OnMessage(Ref<EventBase> msg) override;

private:
    static constexpr float SYNC_UPDATE_INTERVAL = 0.2f, SYNC_SEND_INTERVAL = 1; // real seconds
    enum class DirtyFlags { Clear, Position, Path };
    struct Target { // the character's target, as known to the other players
        Vec2 position;
        float height = 0, angle = 0, stopDistance = 0;
        bool fastMove = false;
    };

    Ptr<CharacterBase> Character() const;
    void Sample();
    void DetectChange();
    bool IsAwayFromSentPosition() const; // true: the character is away from the position that was last sent
    bool IsChangeBigEnough() const;
    void MarkChangeSent();

    SyncStage syncStage = SyncStage::Idle;
    DirtyFlags dirtyFlag = DirtyFlags::Clear;
    Target saved;
    Vec2 pathTargetPosition; // the end of the path in the change that was noticed
    double lastUpdate = 0, lastSync = 0;
    bool isOutdoor = false; // whether the character was outdoors when it was last introduced
    int64_t syncID = 0;
};
