/*
 * Gives states short ways to play a clip on their character and to return to idle. The three play
 * methods differ in the flags they pass on: PlayOnEnter uses the state's own `reset`, and
 * PlayAgain accepts the clip that is already playing.
 */
#include "characters/states/character_state.h"
#include "characters/players/player_character.h"
#include "characters/states/character_state_idle.h"

float CharacterState::Play(const std::string& clip) {
    return character->ChangeCharacterAnimation(clip, /*reset=*/false, /*allowSameAnim=*/false);
}

float CharacterState::PlayOnEnter(const std::string& clip) {
    return character->ChangeCharacterAnimation(clip, reset, /*allowSameAnim=*/false);
}

float CharacterState::PlayAgain(const std::string& clip) {
    return character->ChangeCharacterAnimation(clip, /*reset=*/false, /*allowSameAnim=*/true);
}

Routine CharacterState::IdleAfter(float seconds) {
    YIELD(WaitForSeconds(seconds));
    BecomeIdle();
}

void CharacterState::BecomeIdle() { manager->ChangeState(New<CharacterStateIdle>()); }

bool CharacterState::IsPlayer() const { return bool(As<PlayerCharacter>(character)); }
