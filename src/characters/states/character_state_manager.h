#pragma once
#include "characters/states/character_state.h"
#include "foundation/states/state_manager.h"

// What a character does. However it leaves the states on a prop, it ends beside the prop, and its place there is free.
class CharacterStateManager : public StateManager {
public:
    explicit CharacterStateManager(Ptr<CharacterBase> owner) : character(owner) {}

protected:
    void OnChangeState(Ref<StateBase> prevState, Ref<StateBase> nextState) override;
    void OnSetupState(Ref<StateBase> state, bool reset) override;

private:
    Ptr<CharacterBase> character;
    Ref<CharacterState> stateOnProp; // the current state, while that is one on a prop
};
