/*
 * Plays the equip clip and lets the character become idle afterwards, unless the state has become
 * invalid meanwhile.
 */
#include "characters/states/character_state_wardrobe.h"
#include "ui/states/manager/ui_manager.h"

Routine CharacterStateEquip::Run() {
    float seconds = PlayAgain("equip01");
    auto& ui = UIManager::Instance();
    if (IsPlayer() && ui.GetCurrentState() == UIState::Normal) ui.ChangeToBasicState();
    if (!Invalid) YIELD(IdleAfter(seconds));
}
