#pragma once
#include "characters/states/character_state.h"

// Base of the states in which a character works on an object in the town. Only the player changes the object. Any other
// character only plays the animation.
class CharacterStateWork : public CharacterState {
public:
    void Leave() override { Call(std::exchange(afterAction, nullptr)); }

protected:
    // `afterAction` runs however the state ends. It may be null.
    CharacterStateWork(E_CHARACTER_STATE id, Ptr<SceneObject> target, Action<> afterAction)
        : CharacterState(id), target(target), afterAction(std::move(afterAction)) {}

    void TurnToTarget(); // also deselects the player's target; does nothing without a target
    void PlaySound(const std::string& sound, float volume) const; // plays it at the target, and only for the player
    void PutToolInHand(int32_t equipmentRefID);
    void PutToolAway();

    const Ptr<SceneObject> target;
    Action<> afterAction;
};
