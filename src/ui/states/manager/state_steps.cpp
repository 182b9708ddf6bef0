/*
 * Small steps that UI states share to clear the screen, move the camera and halt the player. None
 * of them keeps state of its own; they fetch the managers anew on every call. The larger steps are
 * built from the smaller ones, so a change to HideSideWidgets also reaches HideHudAndDialog and
 * ShowOnlyTopHud. The HUD is shrunk or expanded in place, while other widgets are hidden by ID.
 */
#include "ui/states/manager/state_steps.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "features/avatar/emotion_widget.h"
#include "features/chat/chat_widget.h"
#include "features/chat/line_notices.h"
#include "features/main_hud/main_hud_widget.h"
#include "platform/publisher/zentro_config.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/hud_tips.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/camera/player_camera.h"

namespace StateSteps {
void ShowHud() {
    WidgetManager::Instance().TryWith<MainHUDWidget>([](auto hud) { hud->ExpandAll(); });
}

void HideHud() {
    WidgetManager::Instance().TryWith<MainHUDWidget>([](auto hud) { hud->ShrinkAll(); });
}

void HideHudBottom(bool showOthers) {
    WidgetManager::Instance().TryWith<MainHUDWidget>([=](auto hud) { hud->ShrinkBottom(showOthers); });
}

void HideDialog() { WidgetManager::Instance().Hide(DialogScreen); }

// A true flag only skips the hiding; it doesn't bring back a widget that is already hidden.
// HideSideWidgets(true) leaves the quest widget as it is, but hides the chat, the emotions, the
// event banner and the modeless popups.
void HideSideWidgets(bool questView, bool chatView) {
    auto& widgets = WidgetManager::Instance();
    if (!questView) widgets.Hide(QuestScreen);
    if (!chatView) widgets.Hide(ChatWidget::Id);
    widgets.Hide(EmotionWidget::Id);
    widgets.Hide(EventBannerScreen);
    Screens::HideAllModelessPopups();
}

void HideLineNotices() {
    for (auto* id : AllLineNotices) WidgetManager::Instance().Hide(id);
}

void HideHudAndDialog() {
    HideDialog();
    HideHud();
    HideSideWidgets();
}

void ShowOnlyTopHud() {
    HideDialog();
    HideHudBottom(/*showOthers=*/true);
    HideSideWidgets();
    PlayPopSound();
    ResetRangeEvents();
}

void ResetRangeEvents() { DialogManager::Instance().ResetRangeEvents(); }

void PlayPopSound() { SoundManager::Instance().PlayUI(0, "2D-Pop-UP", 0.5f, /*loop=*/false); }

void MoveCameraTo(Vec3 place) {
    UIManager::Instance().DeselectObject();
    GameManager->Scene->CameraController->SetLookAtTarget(place);
}

void ChangeCameraState(Ref<CameraState> state) {
    if (auto camera = GameManager->Scene->GetPlayerCamera()) camera->ChangeState(std::move(state));
}

bool IsCameraSetToFacePeople() { return ZentroConfig->CameraType == 0 || ZentroConfig->CameraType == 1; }

// Asks the AvatarManager only if there is a character, because otherwise the manager would log a warning.
Ptr<CharacterBase> PlayersCharacter() {
    auto me = DataManager::Instance().MyAvatar;
    return me && me->Character ? AvatarManager::Instance().GetPlayerCharacter() : nullptr;
}

void StopPlayer() {
    auto player = PlayersCharacter();
    if (!player) return;
    // Has to be read before StopPathMove, because stopping ends the very path move that this tests
    // for. For other kinds of movement, no stop is sent.
    const bool wasWalking = player->moveType == CharacterBase::MoveType::Path;
    player->StopPathMove(/*lookAtCamera=*/false);
    if (wasWalking) player->Get<CharacterNetSync>()->SendStop();
}

void KeepLanternFromHidingFaces() {
    constexpr float SideBySide = 2;
    // This runs every frame, so without the check the manager's warning would be repeated for as
    // long as there is no character.
    if (!PlayersCharacter()) return;
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    std::vector people{player->object};
    auto other = AvatarManager::Instance().FindNearestFriend();
    // The distance must be below the limit: a friend at 1.5 is added, one at exactly 2 isn't.
    // Without a friend nearby, the list holds just the player.
    if (other && player->DistanceTo(*other->Character) < SideBySide) people.push_back(other->Character->object);
    player->MoveLanternAsideFor(people);
}
}
