/*
 * Dresses and turns the player's character on the client only. Each preview applies a whole
 * outfit, usually a changed Copy of the stored one, so Restore just previews an unchanged copy.
 * PreviewWith also manages a delayed turn, which is tied to the current UI state's hostage object
 * so that the next preview can end it early.
 */
#include "characters/players/own_look.h"
#include "characters/looks/character_outfit.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/states/character_state_wardrobe.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "engine/tween/tween.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/manager/ui_state_base.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/traits/character_traits.h"

namespace OwnLook {
Ref<CharacterAppearenceData> Copy() {
    auto look = New<CharacterAppearenceData>();
    look->CopyFrom(*DataManager::Instance().MyAvatar->Appearence);
    return look;
}

void Preview(Ref<CharacterAppearenceData> look, Blueprint::Socket playAnimSocket) {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    if (!player) return;
    // The gender has to match before the outfit is applied to the character.
    if (player->Gender() != look->Gender) player->ResetGender(look->Gender);
    CharacterHelper::ApplyOutfitKeepingTools(look, player, playAnimSocket);
}

// Turns the character's back to the camera. Undoes the turn after a while, or when the player tries on another item.
static void ShowBackBriefly(Ptr<CharacterBase> player, Ptr<SceneObject> whileTryingOn) {
    constexpr float TimeToLook = 2;
    // Kept as a difference, so that undoing it preserves any dragging in the meantime. With the
    // character at 30 and the camera at 100, the turn is 70. If Turn then adds 20, the character
    // ends at 120 - 70 = 50, which is 30 plus the drag.
    const float turn = WrapAngle(GameManager->Scene->CameraController->GoalYaw() - player->targetAngle);
    player->targetAngle += turn;
    Tween::After(whileTryingOn, TimeToLook, [player, turn] { player->targetAngle -= turn; });
}

void PreviewWith(Ref<Blueprint::Equipment> piece) {
    // Starts from the stored outfit, so items tried on earlier don't add up.
    auto look = Copy();
    look->SetEquipment(piece);
    Preview(look, piece->Socket);
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    if (!player) return;
    auto whileTryingOn = UIManager::Instance().GetUIStateBase()->GetUIStateHostage();
    // Completing a pending turn undoes it immediately. This must happen before ShowBackBriefly
    // measures the angle for the next one.
    Tween::CancelAll(whileTryingOn, /*completes=*/true);
    // Searches the character's own objects for the trait, so this has to come after Preview has
    // put the item on.
    if (piece->Socket == Blueprint::Socket::BodyAcc && player->object->GetInChildren<TraitWornOnTheBack>())
        ShowBackBriefly(player, whileTryingOn);
}

void Restore() { Preview(Copy()); }

// Returns true on a screen for trying things on. The wardrobe doesn't count, because it sends each choice to the server
// immediately.
static bool IsTryingSomethingOn() {
    return UIManager::Instance().IsInState({UIState::TryOn, UIState::BeautyShop, UIState::ChangeAvatar});
}

void RestoreUnlessTryingOn() {
    if (!IsTryingSomethingOn()) Restore();
}

float Turn(float pixels) {
    constexpr float PixelsPerDegree = -3;
    // Dragging by 30 pixels gives 30 / -3 = -10 degrees. The result is returned even if there is
    // no character to turn.
    float degrees = pixels / PixelsPerDegree;
    if (auto player = AvatarManager::Instance().GetPlayerCharacter()) player->targetAngle += degrees;
    return degrees;
}

void PlayMakeOverSound() {
    constexpr float Volume = 0.7f;
    SoundManager::Instance().PlayUI(-1, "2D-Avatar-MakeOver", Volume, /*loop=*/false);
}

void PlayMakeOver() {
    if (auto player = AvatarManager::Instance().GetPlayerCharacter())
        player->ChangeState(New<CharacterStateChangePart>(), /*reset=*/true);
    // Outside the check, so the sound plays even without a character.
    PlayMakeOverSound();
}
}
