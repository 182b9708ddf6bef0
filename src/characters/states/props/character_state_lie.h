// Lying on a bed or mat: getting on, resting, getting off.
#pragma once
#include "characters/states/props/character_state_on_prop.h"
#include "world/action_points/trait_prop_action_point_lie.h"

// Doesn't call `lieHandler` itself but passes it on, so an interruption while getting on runs just
// the cancel handler.
class CharacterStateLieStart final : public CharacterStateOnProp {
public:
    CharacterStateLieStart(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint,
        Action<> lieHandler, Action<> cancelHandler);
    Routine Run() override;

private:
    Ptr<TraitPropActionPoint> traitActionPoint;
    Ptr<SceneObject> actionPoint;
    Action<> lieHandler;
};

// Asks the character for the prop it occupies, and therefore takes no prop as an argument.
class CharacterStateLieIdle final : public CharacterStateOnProp {
public:
    CharacterStateLieIdle(Action<> lieHandler, Action<> cancelHandler);
    void Enter() override;
    Routine Run() override;

private:
    Action<> lieHandler;
};

// The base calls `unlieHandler` in Leave, so it also runs when the clip is cut short.
class CharacterStateLieEnd final : public CharacterStateOffProp {
public:
    CharacterStateLieEnd(
        Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint, Action<> unlieHandler);
    Routine Run() override;
};
