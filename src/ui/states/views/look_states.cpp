#include "ui/states/views/look_states.h"
#include "characters/base/character_base.h"
#include "characters/players/own_look.h"
#include "engine/render/camera.h"
#include "features/shops/try_on/display_widgets.h"
#include "features/wardrobe/avatar_equip_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/camera/camera_states.h"
#include "world/interiors/shop_display.h"

// ---- turning the player

InputResult UIStateTurningAvatar::OnTouchMove(Ray, Vec3 screenPos) {
    OnTurned(OwnLook::Turn(screenPos.x - InputManager::Instance().LastTouchDragPos().x));
    return InputResult::Fallback;
}

// ---- close up

static void TurnToCamera() {
    if (auto player = StateSteps::PlayersCharacter())
        player->UpdateTargetAngle(Camera::Main()->object->WorldPosition());
}

void UIStateAvatarCloseUp::Update() {
    if (auto player = StateSteps::PlayersCharacter()) KeepInView({player->object});
}

void UIStateAvatarCloseUp::FaceTheMirror() {
    if (auto player = StateSteps::PlayersCharacter()) {
        player->ReleasePropAndDoAction(
            {}, WhileCurrent(&TurnToCamera), ReleasePropOptions::SendSync | ReleasePropOptions::MandatoryRelease);
        player->StopPathMove(/*lookAtCamera=*/false);
    }
    StateSteps::ChangeCamera(New<CameraStateMyCostume>());
    StateSteps::ClearScreen();
}

Ptr<WidgetBase> UIStateAvatarCloseUp::OpenScreen(const std::string& id) {
    TurnToCamera();
    StateSteps::PlayPopSound();
    UndoOnLeave(&StateSteps::PlayPopSound);
    StateSteps::ResetRangeEvents();
    return ShowUntilLeft(id);
}

void UIStateChangeAvatar::Enter() {
    UIStateBase::Enter();
    FaceTheMirror();
    OpenScreen("Avatar Change Widget");
}

void UIStateMyCostume::Enter() {
    UIStateBase::Enter();
    FaceTheMirror();
    InstanceID me{IdentifierType::Avatar, DataManager::Instance().MyAvatar->ID};
    As<AvatarEquipWidget>(OpenScreen(AvatarEquipWidget::Id))->SetTargetID(me);
}

void UIStateTryOn::Enter() {
    UIStateBase::Enter();
    StateSteps::HideDialog();
    StateSteps::ShrinkHudBottom(/*expandOthers=*/true);
    StateSteps::HideSideWidgets();
    As<TryOnWidget>(OpenScreen(TryOnWidget::Id))->SetDisplay(*equipmentDP);
    UIManager::Instance().DeselectObject();
    StateSteps::ChangeCamera(New<CameraStateTryOn>());
    HideMannequins();
}

// They would crowd around the player, as his doubles.
void UIStateTryOn::HideMannequins() {
    for (Ptr<SceneObject> it = equipmentDP->object; it; it = it->Parent())
        if (it->name == "SocketDisplay") HideUntilLeft(it);
}
