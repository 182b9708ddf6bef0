// Zones of a map or room that react when a character or train enters them. Each uses its object's collider.
#pragma once
#include "engine/object/component.h"

class ClipPlayer;

// Inside a lift: plays the clip "open" of its parent when the player enters, and "close" when the player leaves.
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

// Around the pond: tells a player who takes part in a fishing contest how to fish.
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

// At a tunnel's mouth: turns the smoke on when the train comes out, and off when it goes in.
class TunnelTrainEnter final : public Component {
public:
    void OnTriggerEnter(Ptr<Collider> other) override;
};
