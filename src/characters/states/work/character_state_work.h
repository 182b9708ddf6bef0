#pragma once
#include "characters/states/character_state.h"

// Base of what a character does to a thing of the town. Only the player acts on the thing; any other character only
// goes through the motions.
class CharacterStateWork : public CharacterState {
public:
    void Leave() override { Call(std::exchange(afterAction, nullptr)); }

protected:
    // `afterAction` runs however the state ends. It may be none.
    CharacterStateWork(E_CHARACTER_STATE id, Ptr<SceneObject> target, Action<> afterAction)
        : CharacterState(id), target(target), afterAction(std::move(afterAction)) {}

    void TurnToTarget(); // the player's target is no longer selected then. Nothing happens without one
    void PlaySound(const std::string& sound, float volume) const; // at the target
    void HoldTool(int32_t equipmentRefID);
    void PutToolAway();

    const Ptr<SceneObject> target;
    Action<> afterAction;
};
