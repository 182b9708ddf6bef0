// Going through doors, and getting on and off the train.
#pragma once
#include "characters/states/character_state_walk.h"

class Train;
class Warp;

// Walks into the exit of a room, which the player then leaves.
class CharacterStateEnterWarp final : public CharacterStateMoveBase {
public:
    explicit CharacterStateEnterWarp(Ptr<Warp> warp) : CharacterStateMoveBase(ENTER_WARP), warp(warp) {}
    void Enter() override;
    void Update() override;

private:
    void ChooseGait();

    Ptr<Warp> warp;
    bool used = false;
};

class CharacterStateOpenDoor final : public CharacterStateMoveBase {
public:
    CharacterStateOpenDoor() : CharacterStateMoveBase(OPEN_DOOR) {}
    void Enter() override;
    Routine Run() override { return IdleAfter(Play("dooropen01")); }
    void Leave() override;
};

// Makes the character stand in place, idle.
class CharacterStateTrainGetOn final : public CharacterState {
public:
    CharacterStateTrainGetOn() : CharacterState(TRAIN_GET_ON) {}
    void Enter() override { BecomeIdle(); }
    void Leave() override;
};

// Rides along until the train stops. Change the passenger's state before you destroy the train.
class CharacterStateTrainRun final : public CharacterState {
public:
    explicit CharacterStateTrainRun(Ptr<Train> train) : CharacterState(TRAIN_RUN), train(train) {}
    void Enter() override;
    void Update() override;
    void Leave() override;

private:
    Ptr<Train> train;
    Ptr<SceneObject> parent; // the character's parent before the ride
};

// Walks onto the platform. The town counts as loaded when the player arrives there.
class CharacterStateTrainGetOff final : public CharacterStateMoveBase {
public:
    explicit CharacterStateTrainGetOff(Ptr<Train> train) : CharacterStateMoveBase(TRAIN_GET_OFF), train(train) {}
    void Enter() override;
    void Update() override;
    void Leave() override;

private:
    Ptr<Train> train;
    Vec2 spotOnPlatform;
};

// The state of a character whose train has left for another town.
class CharacterStateTrainDestroyed final : public CharacterState {
public:
    CharacterStateTrainDestroyed() : CharacterState(TRAIN_DESTROYED) {}
};

// ---- on a raft, which chooses its sailor's state

class SailorStateIdle final : public CharacterState {
public:
    SailorStateIdle() : CharacterState(SAILOR_IDLE) {}
    void Enter() override;
};

class SailorStateRowing final : public CharacterState {
public:
    SailorStateRowing() : CharacterState(SAILOR_ROWING) {}
    void Enter() override;
};
