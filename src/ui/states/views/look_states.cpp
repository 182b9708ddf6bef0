#include "ui/states/views/look_states.h"
#include "characters/base/character_base.h"
#include "characters/players/own_look.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "features/shops/try_on/display_widgets.h"
#include "features/wardrobe/avatar_equip_widget.h"
#include "state/avatar/avatar_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/interiors/shop_display.h"
#include "world/objects/go_helper.h"
#include "world/production/farms/crop_object.h"
#include "world/production/farms/farm_manager.h"
#include <algorithm>

// ---- turning the player

InputResult UIStateTurningAvatar::OnTouchMove(Ray, Vec3 screenPos) {
    OnTurned(OwnLook::Turn(screenPos.x - InputManager::Instance().LastTouchDragPos().x));
    return InputResult::Fallback;
}

// ---- close up

// Turns the avatar to where the camera will be, because the camera may still be moving.
static void TurnToCamera() {
    auto player = StateSteps::PlayersCharacter();
    if (!player) return;
    const Vec3 towardsIt = Turned({0, 0, -1}, GameManager->Scene->CameraController->GoalYaw());
    player->UpdateTargetAngle(player->currentPosition + Vec2{towardsIt.x, towardsIt.z});
}

static bool IsBetween(const Bounds& thing, Vec3 from, Vec3 to) {
    float enter = 0, leave = 1;
    for (float Vec3::* axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        // If the line is perpendicular to an axis, `way` is 0, and `a` and `b` are infinite.
        const float start = from.*axis, way = to.*axis - start;
        const float a = (thing.min.*axis - start) / way, b = (thing.max.*axis - start) / way;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    return enter <= leave;
}

// Returns the plots whose plants hide the character. Compares the plants' bounds, because a plot's collider is flat no
// matter what grows there, so that a physics cast would miss the plants.
static std::vector<Ref<FarmController>> PlotsHiding(Ptr<SceneObject> character, Vec3 camera) {
    constexpr float HalfWidth = 0.6f;
    const Vec3 feet = character->WorldPosition();
    auto isInTheWay = [&](const Ref<FarmController>& farm) {
        if (!farm->Crop) return false;
        auto plants = farm->Crop->object->GetAllInChildren<Renderer>(/*activeOnly=*/true);
        return std::ranges::any_of(plants, [&](auto& part) {
            Bounds extent = part->WorldBounds();
            if (extent.Empty()) return false;
            extent.min = extent.min - Vec3{HalfWidth, 0, HalfWidth};
            extent.max = extent.max + Vec3{HalfWidth, 0, HalfWidth};
            return IsBetween(extent, feet, camera);
        });
    };
    return FarmManager::Instance().FindAll(feet, isInTheWay);
}

void UIStateAvatarCloseUp::Update() {
    auto player = StateSteps::PlayersCharacter();
    if (!player) return;
    HideWhatCovers({player->object});
    HideCharactersAround(player->object);
    for (auto& farm : PlotsHiding(player->object, Camera::Main()->object->WorldPosition()))
        HideUntilLeft(farm->Crop->object);
}

// Hides the characters near the avatar, and those further behind it. Otherwise it could look as if the avatar were
// wearing their hats.
void UIStateAvatarCloseUp::HideCharactersAround(Ptr<SceneObject> avatar) {
    constexpr float Nearness = 4, HeadHeight = 1.3f, Aside = 1.2f, Background = 20;
    constexpr int People = LayerDef::Mask(LayerDef::character, LayerDef::touchable);
    auto hide = [&](const Collider& met) {
        auto somebody = met.object->GetInParents<CharacterBase>();
        if (somebody && somebody->object != avatar) HideUntilLeft(somebody->object);
    };
    std::array<Ptr<Collider>, 16> met;
    const size_t count = Physics::OverlapSphere(avatar->WorldPosition(), Nearness, People, met);
    for (auto& collider : std::span(met).first(count)) hide(*collider);
    const Vec3 camera = Camera::Main()->object->WorldPosition();
    const Vec3 way = avatar->WorldPosition() + Vec3{0, HeadHeight, 0} - camera;
    for (auto& hit : Physics::SphereCastAll({camera, Normalized(way)}, Aside, Length(way) + Background, People))
        hide(*hit.collider);
    // Physics casts miss avatars who are sitting, perhaps on a bench that is hidden.
    for (auto& [id, other] : AvatarManager::Instance().Avatars) {
        if (!GOHelper::IsActive(other->Character) || other->Character->object == avatar) continue;
        auto character = other->Character->object;
        if (Length(character->WorldPosition() - avatar->WorldPosition()) < Nearness) HideUntilLeft(character);
    }
}

void UIStateAvatarCloseUp::StartCloseUp() {
    UIManager::Instance().DeselectObject(); // otherwise the object's menu would stay in front of the screen
    if (auto player = StateSteps::PlayersCharacter())
        player->ReleasePropAndDoAction(
            {}, WhileCurrent(&TurnToCamera), ReleasePropOptions::SendSync | ReleasePropOptions::MandatoryRelease);
    StateSteps::StopPlayer();
    StateSteps::ChangeCameraState(New<CameraStateMyCostume>());
    HideMarksUntilLeft();
    StateSteps::HideHudAndDialog();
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
    StartCloseUp();
    OpenScreen("Avatar Change Widget");
}

void UIStateMyCostume::Enter() {
    UIStateBase::Enter();
    StartCloseUp();
    InstanceID me{IdentifierType::Avatar, DataManager::Instance().MyAvatar->ID};
    As<AvatarEquipWidget>(OpenScreen(AvatarEquipWidget::Id))->SetTargetID(me);
}

void UIStateTryOn::Enter() {
    UIStateBase::Enter();
    StateSteps::HideDialog();
    StateSteps::HideHudBottom(/*showOthers=*/true);
    StateSteps::HideSideWidgets();
    As<TryOnWidget>(OpenScreen(TryOnWidget::Id))->SetDisplay(*equipmentDP);
    UIManager::Instance().DeselectObject();
    StateSteps::ChangeCameraState(New<CameraStateTryOn>());
    for (stands = equipmentDP->object; stands && stands->name != "SocketDisplay";) stands = stands->Parent();
    HideStands();
}

void UIStateTryOn::Leave() {
    // Hides the stands again, because one that the player has just emptied shows a new sign.
    HideStands();
    UIStateAvatarCloseUp::Leave();
}

// Hides the display stands. Otherwise, their mannequins would crowd around the avatar and look like its doubles.
void UIStateTryOn::HideStands() {
    if (stands) HideUntilLeft(stands);
}
