// The bridge over the rafts' canal rises for them. Its three components stand in the template "Drawbridge".
#pragma once
#include "engine/object/component.h"

class BridgeRaftLeave;
class CharacterBase;
class ClipPlayer;
class PlayerCharacter;
class TraitPropFixture;

// At an end of the raised bridge: who walks in stops there. It is switched on with the bridge.
class BridgeCharacterEnter final : public Component {
public:
    void OnTriggerEnter(Ptr<Collider> other) override;

private:
    Routine StopAtFrameEnd(Ptr<CharacterBase> character);
};

// Where rafts come to the bridge: everybody leaves it, then it rises. A raft waits for who can't leave yet.
class BridgeRaftEnter final : public Component {
public:
    Ptr<ClipPlayer> bridgeAnim; // above the bridge, with the clips "start01" and "end01"
    Ptr<TraitPropFixture> bridgePropFixture;
    std::vector<Ptr<SceneObject>> safeZones; // beside the bridge; at least one
    std::vector<Ptr<BridgeCharacterEnter>> characterStopZones;
    Ptr<BridgeRaftLeave> raftLeave;

    bool IsOnBridge(Ptr<CharacterBase> character) const;
    static bool CanOpenBridge(Ptr<PlayerCharacter> player); // he doesn't fish, talk or look at a reward
    void OpenBridge();

    void OnTriggerEnter(Ptr<Collider> other) override;
    void OnDisable() override;

private:
    Routine WaitForOpenReady(Ptr<PlayerCharacter> player);
    Routine WaitForOpeningBridge();
    void LeadAway(Ptr<PlayerCharacter> player, Vec3 target);
    void EndLeading();
    Ptr<SceneObject> NearestSafeZone(const CharacterBase& character) const;
    void TakeOff(Ptr<CharacterBase> character) const; // to the nearest safe zone, if it stands on the bridge

    bool leads = false; // the player, in cinematic mode
};

// Where rafts have passed the bridge: it comes down again. So it does when the raft has gone otherwise.
class BridgeRaftLeave final : public Component {
public:
    Ptr<ClipPlayer> bridgeAnim;
    Ptr<TraitPropFixture> bridgePropFixture;
    std::vector<Ptr<BridgeCharacterEnter>> characterStopZones;

    void CloseBridge();
    void SetBridgeClosed(); // its cells are free from then on
    void CheckUntilAcrossBridge() { StartRoutine(WaitUntilAcrossBridge()); }
    static bool IsRaftDeparting();

    void OnEnable() override;
    void OnTriggerEnter(Ptr<Collider> other) override;

private:
    Routine WaitUntilBridgeClose(float length);
    Routine WaitUntilAcrossBridge();
};
