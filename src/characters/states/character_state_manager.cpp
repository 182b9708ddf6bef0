/*
 * Gives each new state its character and notices when a chain of states on a prop ends.
 */
#include "characters/states/character_state_manager.h"
#include "characters/base/character_helper.h"
#include "characters/players/player_character.h"
#include "platform/eventlog/event_log_manager.h"

void CharacterStateManager::OnChangeState(Ref<StateBase>, Ref<StateBase> nextState) {
    if (As<PlayerCharacter>(character))
        EventLogManager::Instance().SetSceneData(EventKeys::PlayerState, ClassName(*nextState));
}

void CharacterStateManager::OnSetupState(Ref<StateBase> state, bool reset) {
    using Occupation = CharacterBase::Occupation;
    // States read `character` from Enter on, so Setup must come first. Each state given to this
    // manager must be a CharacterState.
    auto next = As<CharacterState>(state);
    next->Setup(character, reset);
    if (CharacterHelper::IsPropAttachedState(E_CHARACTER_STATE(next->ID))) {
        stateOnProp = next;
        if (character->occupation == Occupation::Reserved) character->occupation = Occupation::InUse;
    } else if (auto left = std::exchange(stateOnProp, nullptr)) {
        // `stateOnProp` is already null here, so a state change during these calls can't abandon
        // the prop twice.
        character->StepOffProp();
        left->OnPropAbandoned();
    }
}
