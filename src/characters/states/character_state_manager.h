#pragma once
#include "characters/states/character_state.h"
#include "foundation/states/state_manager.h"

// Runs the states of a character. However the character leaves a prop, it ends up beside the prop and frees its place.
class CharacterStateManager : public StateManager {
public:
    explicit CharacterStateManager(Ptr<CharacterBase> owner) : character(owner) {}

protected:
    void OnChangeState(Ref<StateBase> prevState, Ref<StateBase> nextState) override;
    void OnSetupState(Ref<StateBase> state, bool reset) override;

private:
    Ptr<CharacterBase> character;
    Ref<CharacterState> stateOnProp; // the current state if it is on a prop, otherwise null
};
