/*
 * Writes the account's nickname into the labels once, then keeps this object above the player's
 * head on each update, and hides its children while the character is out of the picture.
 */
#include "features/screenshot/screen_shot_player_name.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "state/session/account_info.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/above_head.h"

COMPONENT(ScreenShotPlayerName, Component)

void ScreenShotPlayerName::Start() {
    for (auto& label : object->GetAllInChildren<TextLabel>()) label->text = GameManager->Account->Nickname;
}

void ScreenShotPlayerName::AfterUpdate() {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    if (!player) return;
    Vec2 point = PointAboveHead(player);
    object->position = {point.x, point.y, 0};
    // The neck decides, not the point above the head, so the name may stay on while that point is
    // off the screen.
    const bool isInPicture = GUIUtil::IsInScreen(player->GetNeckTransform()->WorldPosition());
    for (auto& label : object->Children()) label->SetActive(isInPicture);
}
