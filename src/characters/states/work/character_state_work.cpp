/*
 * Gives the states of work their shared steps: turning, sounds and tools. Sounds and the selection
 * are touched only for the player, so other characters work silently and leave the UI alone.
 */
#include "characters/states/work/character_state_work.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "core/audio/sound_manager.h"
#include "ui/states/manager/ui_manager.h"

void CharacterStateWork::TurnToTarget() {
    if (!target) return;
    character->UpdateTargetAngle(target->WorldPosition());
    if (IsPlayer()) UIManager::Instance().DeselectTarget(target);
}

void CharacterStateWork::PlaySound(const std::string& sound, float volume) const {
    if (target && IsPlayer()) SoundManager::Instance().PlayOnTarget(0, sound, volume, /*loop=*/false, target);
}

void CharacterStateWork::PutToolInHand(int32_t equipmentRefID) {
    CharacterHelper::PutToolInHand(character, equipmentRefID);
}

// Leave in this class doesn't call this, so a state that should end with an empty hand has to do
// so itself.
void CharacterStateWork::PutToolAway() { CharacterHelper::UnequipTool(character, /*playAnim=*/false); }
