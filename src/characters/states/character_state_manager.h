#pragma once
#include "foundation/states/state_manager.h"

class CharacterBase;

class CharacterStateManager : public StateManager {
public:
    explicit CharacterStateManager(Ptr<CharacterBase> owner) : character(owner) {}
    void OnChangeState(Ref<StateBase> prevState, Ref<StateBase> nextState) override;
    void OnSetupState(Ref<StateBase> state, bool reset) override;

private:
    Ptr<CharacterBase> character;
};
