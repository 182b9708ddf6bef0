#include "ui/states/views/look_states.h"
#include "characters/base/character_base.h"
#include "characters/players/own_look.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "features/shops/try_on/display_widgets.h"
#include "features/wardrobe/avatar_equip_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/interiors/shop_display.h"

// ---- turning the player

InputResult UIStateTurningAvatar::OnTouchMove(Ray, Vec3 screenPos) {
    OnTurned(OwnLook::Turn(screenPos.x - InputManager::Instance().LastTouchDragPos().x));
    return InputResult::Fallback;
}

// ---- close up

// The camera may still be on its way, from wherever the player has looked.
static void TurnToCamera() {
    auto player = StateSteps::PlayersCharacter();
    if (!player) return;
    const Vec3 towardsIt = Turned({0, 0, -1}, GameManager->Scene->CameraController->GoalYaw());
    player->UpdateTargetAngle(player->currentPosition + Vec2{towardsIt.x, towardsIt.z});
}

void UIStateAvatarCloseUp::Update() {
    auto player = StateSteps::PlayersCharacter();
    if (!player) return;
    KeepInView({player->object});
    HideCompanyOf(player->object);
}

void UIStateAvatarCloseUp::HideCompanyOf(Ptr<SceneObject> avatar) {
    constexpr float Nearness = 4;
    constexpr int People = LayerDef::Mask(LayerDef::character, LayerDef::touchable);
    std::array<Ptr<Collider>, 16> met;
    const size_t count = Physics::OverlapSphere(avatar->WorldPosition(), Nearness, People, met);
    for (auto& collider : std::span(met).first(count)) {
        auto somebody = collider->object->GetInParents<CharacterBase>();
        if (somebody && somebody->object != avatar) HideUntilLeft(somebody->object);
    }
}

void UIStateAvatarCloseUp::FaceTheMirror() {
    if (auto player = StateSteps::PlayersCharacter()) {
        player->ReleasePropAndDoAction(
            {}, WhileCurrent(&TurnToCamera), ReleasePropOptions::SendSync | ReleasePropOptions::MandatoryRelease);
        player->StopPathMove(/*lookAtCamera=*/false);
    }
    StateSteps::ChangeCamera(New<CameraStateMyCostume>());
    HideMarksUntilLeft();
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
    for (stands = equipmentDP->object; stands && stands->name != "SocketDisplay";) stands = stands->Parent();
    HideStands();
}

void UIStateTryOn::Leave() {
    HideStands(); // there is a new sign on the one that he has emptied
    UIStateAvatarCloseUp::Leave();
}

// The mannequins would crowd around the player, as his doubles.
void UIStateTryOn::HideStands() {
    if (stands) HideUntilLeft(stands);
}
