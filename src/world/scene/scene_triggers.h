// Zones of a map or room that react when a character or train enters them. Each uses its object's collider.
#pragma once
#include "engine/object/component.h"

class ClipPlayer;

// The inside of a lift. Plays the clip "open" of its parent when the player enters, and "close" when they leave.
class ElevatorPoint final : public Component {
public:
    void Awake() override;
    void OnEnable() override { Init(); }
    void Update() override;
    void OnTriggerEnter(Ptr<Collider> other) override;
    void OnTriggerExit(Ptr<Collider> other) override;
    void Init(); // closes the lift

private:
    Ptr<ClipPlayer> elevatorAnim;
    bool isOpened = false, playerIsInside = false;
};

// The zone around the pond. If the player takes part in a fishing contest, shows them how to fish.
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

// The mouth of a tunnel. Turns the train's smoke on when the train comes out, and off when it goes in.
class TunnelTrainEnter final : public Component {
public:
    void OnTriggerEnter(Ptr<Collider> other) override;
};
