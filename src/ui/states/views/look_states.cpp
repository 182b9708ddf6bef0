#include "ui/states/views/look_states.h"
#include "characters/base/character_base.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/shops/try_on/display_widgets.h"
#include "features/wardrobe/avatar_equip_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/camera/camera_states.h"
#include "world/interiors/shop_display.h"

void UIStateAvatarCloseUp::FaceTheMirror() {
    if (auto player = StateSteps::PlayersCharacter()) {
        player->ReleasePropAndDoAction(
            {}, nullptr, ReleasePropOptions::SendSync | ReleasePropOptions::MandatoryRelease);
        player->StopPathMove(/*lookAtCamera=*/false);
    }
    StateSteps::ChangeCamera(New<CameraStateMyCostume>());
    StateSteps::ClearScreen();
}

Ptr<WidgetBase> UIStateAvatarCloseUp::OpenScreen(const std::string& id) {
    if (auto player = StateSteps::PlayersCharacter())
        player->UpdateTargetAngle(Camera::Main()->object->WorldPosition());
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
    UndoOnLeave(&MainHUDWidget::SetDirtyNewIcon);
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

// They would stand between the mirror and the player.
void UIStateTryOn::HideMannequins() {
    for (Ptr<SceneObject> it = equipmentDP->object; it; it = it->Parent())
        if (it->name == "SocketDisplay")
            for (auto& renderer : it->GetAllInChildren<Renderer>(/*activeOnly=*/true)) DisableUntilLeft(renderer);
}
