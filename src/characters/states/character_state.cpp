#include "characters/states/character_state.h"
#include "characters/base/character_base.h"

Ref<Wait> CharacterState::PlayClip(const std::string& clip) {
    return WaitForSeconds(character->ChangeCharacterAnimation(clip, false, false) + 0.2f);
}
