#pragma once
#include "characters/states/character_state.h"
#include "world/action_points/trait_prop_action_point.h"

// Base of the states that bring a character onto a prop and let it rest there. Left before its time, such a state frees
// the prop and calls its cancel handler.
class CharacterStateOnProp : public CharacterState {
public:
    CharacterStateOnProp(E_CHARACTER_STATE id, Action<> cancelHandler)
        : CharacterState(id), cancelHandler(std::move(cancelHandler)) {}
    void Leave() override;

protected:
    void PlaceOnSocket(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint);
    Action<> cancelHandler;
    bool canceled = true;
};

// Base of the states that bring it off again: the prop is free before the handler runs.
class CharacterStateOffProp : public CharacterState {
public:
    CharacterStateOffProp(E_CHARACTER_STATE id, Ptr<TraitPropActionPoint> traitActionPoint,
        Ptr<SceneObject> actionPoint, Action<> handler)
        : CharacterState(id), traitActionPoint(traitActionPoint), actionPoint(actionPoint),
          handler(std::move(handler)) {}
    void Enter() override;

protected:
    void GetOff(float turn, std::string_view message); // for Leave
    Ptr<TraitPropActionPoint> traitActionPoint;
    Ptr<SceneObject> actionPoint;
    Action<> handler;
    PropActionPointDirection endDir = PropActionPointDirection::Unknown;
    Vec3 endPos, endEulerAngles;
};

// Tells the prop of an action point, or the nearest one above, what a character does on it.
void SendToProp(Ptr<TraitPropActionPoint> traitActionPoint, std::string_view method);
