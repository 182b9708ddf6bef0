// Getting somewhere: walking, running, turning, and keeping near or away from somebody.
#pragma once
#include "characters/states/character_state.h"
#include "engine/math/vec2.h"

class PhysicalObject;

// Base of the states that move the character. The player's steps are heard when the clip's feet touch the ground.
class CharacterStateMoveBase : public CharacterState {
public:
    using CharacterState::CharacterState;

protected:
    enum class Gait { Standing, Walking, Running };
    Gait CurrentGait() const { return gait; }
    void SetGait(Gait next); // plays its clip, unless it has that gait
    float SpeedOfGait() const;
    void PlayFootsteps(); // of this frame
    void PlayFootstep();

private:
    Gait gait = Gait::Standing;
    float walkTime = 0, walkLength = 0; // within the clip, and of it
};

class CharacterStateWalk final : public CharacterStateMoveBase {
public:
    CharacterStateWalk() : CharacterStateMoveBase(WALK) {}
    void Enter() override;
    void Update() override;
    void Leave() override;

private:
    float idleTimer = 0; // seconds of waiting for the next waypoint
};

// Never stops by itself: near the end it walks.
class CharacterStateRun final : public CharacterStateMoveBase {
public:
    CharacterStateRun() : CharacterStateMoveBase(RUN) {}
    void Enter() override;
    void Update() override;
    void Leave() override;
};

// On the spot. One of the two handlers follows.
class CharacterStateTurn final : public CharacterState {
public:
    static constexpr float TurnsPerSecond = 2.5f;

    explicit CharacterStateTurn(float targetAngle, Action<> completeHandler = nullptr, Action<> cancelHandler = nullptr)
        : CharacterState(TURN), targetAngle(targetAngle), completeHandler(completeHandler),
          cancelHandler(cancelHandler) {}
    Routine Run() override;
    void Leave() override;

private:
    const float targetAngle;
    Action<> completeHandler, cancelHandler;
    bool completed = false;
};

// Base of the two that go to a point `minDistance` from a target, and choose another when the target is more than
// `retargetDistance` from that. They end idle, facing the target; also when it has gone.
class CharacterStateKeepingDistance : public CharacterStateMoveBase {
public:
    CharacterStateKeepingDistance(
        E_CHARACTER_STATE id, Ptr<PhysicalObject> target, float minDistance, float retargetDistance)
        : CharacterStateMoveBase(id), target(target), minDistance(minDistance), retargetDistance(retargetDistance) {}
    void Enter() override;
    void Update() override;
    void Leave() override;

protected:
    virtual bool MayGoTo(Vec2 /*point*/) const { return true; }

private:
    void Retarget();
    void ChooseGait();

    Ptr<PhysicalObject> target;
    const float minDistance, retargetDistance;
    Vec2 targetLogicPos;
    bool hasPlaceToGo = false;
};

class CharacterStateFollow final : public CharacterStateKeepingDistance {
public:
    struct Distances {
        float tooNear, tooFar, outOfSight;   // of the target: when to set out
        float minDistance, retargetDistance; // under way
    };
    static void BeginIfApart(CharacterBase& follower, Ptr<PhysicalObject> target, const Distances& distances);

    CharacterStateFollow(Ptr<PhysicalObject> target, float minDistance, float retargetDistance)
        : CharacterStateKeepingDistance(FOLLOW, target, minDistance, retargetDistance) {}
};

// Makes room, where there is walkable ground.
class CharacterStateStepAway final : public CharacterStateKeepingDistance {
public:
    // Whether there is open ground behind the character, and nobody on it. It must not begin without: it would end at once, in
    // every frame, or send the character back to where the target is too near again.
    static bool IsPossible(const CharacterBase& character, const PhysicalObject& target, float minDistance);

    CharacterStateStepAway(Ptr<PhysicalObject> target, float minDistance, float retargetDistance)
        : CharacterStateKeepingDistance(STEP_AWAY, target, minDistance, retargetDistance) {}

protected:
    bool MayGoTo(Vec2 point) const override;
};
