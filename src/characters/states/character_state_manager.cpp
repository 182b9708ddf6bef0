#include "characters/states/character_state_manager.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state.h"
#include "platform/eventlog/event_log_manager.h"

void CharacterStateManager::OnChangeState(Ref<StateBase>, Ref<StateBase> nextState) {
    if (As<PlayerCharacter>(character))
        EventLogManager::Instance().SetSceneData(EventKeys::PlayerState, ClassName(*nextState));
}

void CharacterStateManager::OnSetupState(Ref<StateBase> state, bool reset) {
    As<CharacterState>(state)->Setup(character, reset);
}
