#include "ui/states/views/look_states.h"
#include "characters/base/character_base.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "features/shops/try_on/display_widgets.h"
#include "features/wardrobe/avatar_equip_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/camera/camera_states.h"
#include "world/interiors/shop_display.h"
#include "world/objects/go_helper.h"

// ---- turning the player

InputResult UIStateTurningAvatar::OnTouchBegin(Ptr<SceneObject>, Ray, Vec3 screenPos) {
    lastTouchPos = screenPos;
    return InputResult::Fallback;
}

InputResult UIStateTurningAvatar::OnTouchMove(Ray, Vec3 screenPos) {
    constexpr float PixelsPerDegree = -3;
    float degrees = (screenPos.x - std::exchange(lastTouchPos, screenPos).x) / PixelsPerDegree;
    if (auto player = StateSteps::PlayersCharacter()) player->targetAngle += degrees;
    OnTurned(degrees);
    return InputResult::Fallback;
}

// ---- close up

static void TurnToCamera() {
    if (auto player = StateSteps::PlayersCharacter())
        player->UpdateTargetAngle(Camera::Main()->object->WorldPosition());
}

// What stands between the camera and the player is not drawn until the screen is left.
void UIStateAvatarCloseUp::Update() {
    constexpr float ChestHeight = 0.8f, HalfWidth = 0.35f;
    constexpr int Obstacles = ~(LayerDef::maskForGround | LayerDef::maskForGUI);
    auto player = StateSteps::PlayersCharacter();
    if (!player) return;
    Vec3 chest = player->object->WorldPosition() + Vec3{0, ChestHeight, 0};
    Vec3 way = Camera::Main()->object->WorldPosition() - chest;
    for (auto& hit : Physics::SphereCastAll({chest, Normalized(way)}, HalfWidth, Length(way), Obstacles)) {
        auto met = hit.collider->object, thing = GOHelper::FindTouchableObject(met);
        HideUntilLeft(thing ? thing : met);
    }
}

void UIStateAvatarCloseUp::HideUntilLeft(Ptr<SceneObject> thing) {
    for (auto& part : thing->GetAllInChildren<Renderer>(/*activeOnly=*/true))
        if (part->Enabled()) DisableUntilLeft(part);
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
