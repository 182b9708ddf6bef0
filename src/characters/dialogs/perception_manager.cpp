/*
 * Collects the characters near the player by measuring the distance to the known avatars and NPCs
 * at a configured interval.
 */
#include "characters/dialogs/perception_manager.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"

void PerceptionManager::Update() {
    auto& config = *GameConfig::Dialog;
    if (!GameManager->IsTownActive() || Time::now < lastScanTime + config.PeripheralScanInterval) return;
    Ptr<CharacterBase> player = AvatarManager::Instance().GetPlayerCharacter();
    // These cases leave lastScanTime and the old list alone, so a scan that is due happens once
    // they end.
    if (!player || !player->GetCharacterStateManager()->GetCurrentState() || player->onRiding) return;
    lastScanTime = Time::now;

    auto& data = DataManager::Instance();
    periCharacters.clear();
    auto addIfNear = [&](Ptr<CharacterBase> other) {
        // Skips a missing character and the player, but includes a character exactly at the limit
        // of the range.
        if (other && other != player && other->isOutdoor == data.IsOutdoor() &&
            other->CurrentGridPos().Distance(player->CurrentGridPos()) <= config.PeripheralScanRangeCharacter)
            periCharacters.push_back(other);
    };
    for (auto& [id, avatar] : data.Avatars) addIfNear(avatar->Character);
    for (auto& npc : NPCManager::Instance().GetNPCList()) addIfNear(npc);
}
