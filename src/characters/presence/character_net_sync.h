#pragma once
#include "core/events/event_manager.h"
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "protocol/names.h"

class CharacterBase;

// On the player's character: tells the other players in the town where it is going, once a second at most, and
// introduces it to those who arrive.
class CharacterNetSync : public Component, public EventListener {
public:
    enum class SyncStage {
        Idle,
        Begin,
        Update,
        End
    }; // it watches the character only in Update, while others are there

    SyncStage Stage() const { return syncStage; }
    void SetStage(SyncStage stage) { syncStage = stage; }
    void BeginStage() { syncStage = SyncStage::Update; }
    void EndStage() { syncStage = SyncStage::Idle; }

    // Routes with the same id are replayed as one action: what continues an action takes the current id.
    int64_t GetCurrentSyncID() const { return syncID; }
    int64_t NextSyncID() { return ++syncID; }

    void FlushSync();   // sends a change that it has noticed, however small or soon
    void DiscardSync(); // such a change counts as sent
    void ClearDirty();  // the others know where the character is heading now
    // Place, looks and activity: to the group of all, or to the host of one player.
    void NotifySpawn(int groupOrHost);
    void NotifyAll(); // who then tell the same of themselves

    void Start() override;
    void Update() override;
    void OnDestroy() override;
    bool OnMessage(Ref<EventBase> msg) override;

private:
    static constexpr float SYNC_UPDATE_INTERVAL = 0.2f, SYNC_SEND_INTERVAL = 1; // real seconds
    enum class DirtyFlags { Clear, Position, Path };
    struct Target { // as the others know it
        Vec2 position;
        float height = 0, angle = 0, stopDistance = 0;
        bool fastMove = false;
    };

    Ptr<CharacterBase> Character() const;
    void Sample();
    void LookForChange();
    bool StandsElsewhere() const; // than where the others were told last
    bool IsChangeBigEnough() const;
    void SaveChange();

    SyncStage syncStage = SyncStage::Idle;
    DirtyFlags dirtyFlag = DirtyFlags::Clear;
    Target saved;
    Vec2 pathTargetPosition; // of the change that was noticed
    double lastUpdate = 0, lastSync = 0;
    bool isOutdoor = false; // when it was last introduced
    int64_t syncID = 0;
};
