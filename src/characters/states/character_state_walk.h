// Movement: walking, running, turning, and staying near or away from somebody.
#pragma once
#include "characters/states/character_state.h"
#include "engine/math/vec2.h"

class PhysicalObject;

// Base of the states that move the character. Plays the player's footsteps when the clip's feet touch the ground.
class CharacterStateMoveBase : public CharacterState {
public:
    using CharacterState::CharacterState;

protected:
    enum class Gait { Standing, Walking, Running };
    Gait CurrentGait() const { return gait; }
    void SetGait(Gait next); // plays the gait's clip, unless that gait is already set
    float SpeedOfGait() const;
    void PlayFootsteps(); // plays the sounds of the steps in this frame
    void PlayFootstep();

private:
    Gait gait = Gait::Standing;
    float walkTime = 0, walkLength = 0; // seconds: the position in the clip, and its length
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

// The character runs. Shortly before its target, it changes to walking.
class CharacterStateRun final : public CharacterStateMoveBase {
public:
    CharacterStateRun() : CharacterStateMoveBase(RUN) {}
    void Enter() override;
    void Update() override;
    void Leave() override;
};

// Turns on the spot. Then calls `completeHandler`, or `cancelHandler` if the state was interrupted.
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

// Base of the two states that walk to a point `minDistance` from a target. They choose a new point when the target is
// more than `retargetDistance` from the old one. At the end, the character is idle and faces the target. They also end
// when the target is destroyed.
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
        // The follower sets out when the target is nearer than tooNear, or between tooFar and outOfSight.
        float tooNear, tooFar, outOfSight;
        float minDistance, retargetDistance; // see CharacterStateKeepingDistance
    };
    static void BeginIfNeeded(CharacterBase& follower, Ptr<PhysicalObject> target, const Distances& distances);

    CharacterStateFollow(Ptr<PhysicalObject> target, float minDistance, float retargetDistance)
        : CharacterStateKeepingDistance(FOLLOW, target, minDistance, retargetDistance) {}
};

// Steps back from the target, if the ground there is walkable.
class CharacterStateStepAway final : public CharacterStateKeepingDistance {
public:
    // Returns true if there is open ground behind the character and nobody stands on it. Check this before you enter
    // the state. Otherwise, the character might enter and leave the state every frame, or end up too near the target
    // again.
    static bool IsPossible(const CharacterBase& character, const PhysicalObject& target, float minDistance);

    CharacterStateStepAway(Ptr<PhysicalObject> target, float minDistance, float retargetDistance)
        : CharacterStateKeepingDistance(STEP_AWAY, target, minDistance, retargetDistance) {}

protected:
    bool MayGoTo(Vec2 point) const override;
};
