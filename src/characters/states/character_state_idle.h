// Standing still, alone or while watching somebody.
#pragma once
#include "characters/states/character_state.h"

class PhysicalObject;

// The character is idle, and walks as soon as it has somewhere to go. Nearly all other states end in this one.
class CharacterStateIdle final : public CharacterState {
public:
    CharacterStateIdle() : CharacterState(IDLE) {}
    void Enter() override { PlayOnEnter("idle01"); }
    void Update() override;
};

// Stands still while an emotion plays. CharacterBase::BecomeIdleAfterEmotion ends the state afterwards.
class CharacterStateIdleForEmotion final : public CharacterState {
public:
    CharacterStateIdleForEmotion() : CharacterState(IDLE_FOR_EMOTION) {}
    void Enter() override { PlayOnEnter("idle01"); }
    void Leave() override;
};

// Base of the two states that keep facing a target.
class CharacterStateWatching : public CharacterState {
public:
    CharacterStateWatching(E_CHARACTER_STATE id, Ptr<PhysicalObject> target) : CharacterState(id), target(target) {}
    void Enter() override;

protected:
    // Call this every frame. Returns true if the character has made a small turn in one step, and should now wait for
    // RestSeconds.
    bool KeepFacingTarget(const char* turnClip);
    static constexpr float RestSeconds = 0.1f;

private:
    Ptr<PhysicalObject> target;
    bool turning = false;
    float initialAngle = 0, targetAngle = 0;
    float turned = 0; // the part of the turn that is done, from 0 to 1
};

// Idle, facing the target.
class CharacterStateIdleLookAt final : public CharacterStateWatching {
public:
    explicit CharacterStateIdleLookAt(Ptr<PhysicalObject> target) : CharacterStateWatching(IDLE_LOOK_AT, target) {}
    Routine Run() override;
};

// Faces the target and makes a gesture now and then, until another state follows.
class CharacterStateStandLookAt final : public CharacterStateWatching {
public:
    explicit CharacterStateStandLookAt(Ptr<PhysicalObject> target) : CharacterStateWatching(STAND_LOOK_AT, target) {}
    Routine Run() override;

private:
    float PlayRandomGesture();
};
