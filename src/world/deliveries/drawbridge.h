// The drawbridge over the canal. It rises for rafts. Its three components are in the template "Drawbridge".
#pragma once
#include "engine/object/component.h"

class BridgeRaftLeave;
class CharacterBase;
class ClipPlayer;
class PlayerCharacter;
class TraitPropFixture;

// Stops characters who reach an end of the raised bridge. It is active only while the bridge is up.
class BridgeCharacterEnter final : public Component {
public:
    void OnTriggerEnter(Ptr<Collider> other) override;

private:
    Routine StopAtFrameEnd(Ptr<CharacterBase> character);
};

// Raises the bridge for a raft, once all characters have left the bridge. The raft waits if the player can't leave yet.
class BridgeRaftEnter final : public Component {
public:
    Ptr<ClipPlayer> bridgeAnim; // on a parent of the bridge, with the clips "start01" and "end01"
    Ptr<TraitPropFixture> bridgePropFixture;
    std::vector<Ptr<SceneObject>> safeZones; // beside the bridge; at least one
    std::vector<Ptr<BridgeCharacterEnter>> characterStopZones;
    Ptr<BridgeRaftLeave> raftLeave;

    bool IsOnBridge(Ptr<CharacterBase> character) const;
    // Returns false while the player is fishing, talking or looking at a reward.
    static bool CanOpenBridge(Ptr<PlayerCharacter> player);
    void OpenBridge();

    void OnTriggerEnter(Ptr<Collider> other) override;
    void OnDisable() override;

private:
    Routine WaitForOpenReady(Ptr<PlayerCharacter> player);
    Routine WaitForOpeningBridge();
    void LeadPlayerOff(Ptr<PlayerCharacter> player, Vec3 target);
    void StopLeadingPlayer();
    Ptr<SceneObject> NearestSafeZone(const CharacterBase& character) const;
    void WarpOffBridge(Ptr<CharacterBase> character) const; // warps a character on the bridge to the nearest safe zone

    bool isLeadingPlayer = false; // true while the player is being led away, in cinematic mode
};

// Closes the bridge once a raft has passed it, or as soon as the raft is no longer departing.
class BridgeRaftLeave final : public Component {
public:
    Ptr<ClipPlayer> bridgeAnim;
    Ptr<TraitPropFixture> bridgePropFixture;
    std::vector<Ptr<BridgeCharacterEnter>> characterStopZones;

    void CloseBridge();
    void SetBridgeClosed(); // closes the bridge immediately and frees its cells
    void CheckUntilAcrossBridge() { StartRoutine(WaitUntilAcrossBridge()); }
    static bool IsRaftDeparting();

    void OnEnable() override;
    void OnTriggerEnter(Ptr<Collider> other) override;

private:
    Routine WaitUntilBridgeClose(float length);
    Routine WaitUntilAcrossBridge();
};
