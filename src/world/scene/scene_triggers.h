// Zones of a map or a room that notice who comes in. Each works with the collider beside it.
#pragma once
#include "engine/object/component.h"

class ClipPlayer;

// Within a lift: its parent's clips "open" and "close" follow the player.
class ElevatorPoint final : public Component {
public:
    void Awake() override;
    void OnEnable() override { Init(); }
    void Update() override;
    void OnTriggerEnter(Ptr<Collider> other) override;
    void OnTriggerExit(Ptr<Collider> other) override;
    void Init(); // closed

private:
    Ptr<ClipPlayer> elevatorAnim;
    bool isOpened = false, playerIsInside = false;
};

// Around the pond: tells the player who takes part in a contest that this is the place.
class PondCharacterEnter final : public Component {
public:
    void OnTriggerEnter(Ptr<Collider> other) override { OnTriggerStay(other); }
    void OnTriggerStay(Ptr<Collider> other) override;
    void OnTriggerExit(Ptr<Collider> other) override;
    void OnDisable() override { HidePondAlert(); }
    void OpenPondFishingGuide();
    void HidePondAlert();

private:
    Routine ShowPondAlert();
};

// In a tunnel's mouth: the train smokes from where it comes out until it goes in.
class TunnelTrainEnter final : public Component {
public:
    void OnTriggerEnter(Ptr<Collider> other) override;
};
