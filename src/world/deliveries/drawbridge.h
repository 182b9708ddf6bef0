// The bridge over the rafts' canal, which rises for them. Its three components are in the template "Drawbridge".
#pragma once
#include "engine/object/component.h"

class BridgeRaftLeave;
class CharacterBase;
class ClipPlayer;
class PlayerCharacter;
class TraitPropFixture;

// At an end of the raised bridge: stops characters who walk into it. It is active only while the bridge is up.
class BridgeCharacterEnter final : public Component {
public:
    void OnTriggerEnter(Ptr<Collider> other) override;

private:
    Routine StopAtFrameEnd(Ptr<CharacterBase> character);
};

// Where rafts reach the bridge: all characters leave it, then it rises. The raft waits if the player can't leave yet.
class BridgeRaftEnter final : public Component {
public:
    Ptr<ClipPlayer> bridgeAnim; // on a parent of the bridge, with the clips "start01" and "end01"
    Ptr<TraitPropFixture> bridgePropFixture;
    std::vector<Ptr<SceneObject>> safeZones; // beside the bridge; at least one
    std::vector<Ptr<BridgeCharacterEnter>> characterStopZones;
    Ptr<BridgeRaftLeave> raftLeave;

    bool IsOnBridge(Ptr<CharacterBase> character) const;
    static bool CanOpenBridge(Ptr<PlayerCharacter> player); // false while the player fishes, talks or looks at a reward
    void OpenBridge();

    void OnTriggerEnter(Ptr<Collider> other) override;
    void OnDisable() override;

private:
    Routine WaitForOpenReady(Ptr<PlayerCharacter> player);
    Routine WaitForOpeningBridge();
    void LeadAway(Ptr<PlayerCharacter> player, Vec3 target);
    void EndLeading();
    Ptr<SceneObject> NearestSafeZone(const CharacterBase& character) const;
    void TakeOff(Ptr<CharacterBase> character) const; // warps a character on the bridge to the nearest safe zone

    bool leads = false; // true while it leads the player away, in cinematic mode
};

// Where rafts have passed the bridge: it closes again. It also closes if the raft stops departing for another reason.
class BridgeRaftLeave final : public Component {
public:
    Ptr<ClipPlayer> bridgeAnim;
    Ptr<TraitPropFixture> bridgePropFixture;
    std::vector<Ptr<BridgeCharacterEnter>> characterStopZones;

    void CloseBridge();
    void SetBridgeClosed(); // also frees its cells
    void CheckUntilAcrossBridge() { StartRoutine(WaitUntilAcrossBridge()); }
    static bool IsRaftDeparting();

    void OnEnable() override;
    void OnTriggerEnter(Ptr<Collider> other) override;

private:
    Routine WaitUntilBridgeClose(float length);
    Routine WaitUntilAcrossBridge();
};
