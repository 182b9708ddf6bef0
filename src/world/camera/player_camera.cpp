#include "world/camera/player_camera.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/object/component_type.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "features/main_hud/main_hud_widget.h"
#include "platform/publisher/zentro_config.h"
#include "state/data_manager.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/effects/vfx_transparent.h"
#include "world/objects/go_helper.h"

COMPONENT(PlayerCamera, Component)

// Returns the position of the character's chest. Only objects in front of this point become see-through, not those that
// hide only the feet, or that the character is lying on.
static Vec3 ChestOf(const SceneObject& somebody) { return somebody.WorldPosition() + Vec3{0, 0.8f, 0}; }

// Returns true if the point is in view. Only then do the objects in front of it have to become see-through.
static bool IsInView(const Camera& camera, Vec3 point) { return camera.ViewFrustum().Sees({point, point}); }

void PlayerCamera::Start() {
    InputManager::Instance().AddInputListener(Ptr<InputListener>::Of(this, this), /*high=*/false);
    if (GetCurrentState() == E_CAMERA_STATE::None) ChangeState(New<CameraStateSceneChange>());
}

void PlayerCamera::OnDestroy() {
    cameraStateManager->ReleaseState();
    InputManager::Instance().RemoveInputListener(Ptr<InputListener>::Of(this, this));
}

void PlayerCamera::Update() {
    constexpr float transparentCheckInterval = 0.1f;
    auto controller = GameManager->Scene->CameraController;
    if (GameManager->CurrentScene == SceneType::TownIdle || !controller || !controller->playerCameraEnabled) return;
    cameraStateManager->Update();
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    CheckCameraState(player);
    UpdateSeeThroughScenery(player);

    transparentCheckTimer += Time::delta;
    if (transparentCheckTimer <= transparentCheckInterval) return;
    transparentCheckTimer = 0;
    if (player) CheckTransparentObject(player);
}

Ptr<SceneObject> PlayerCamera::TargetToKeepVisible() const {
    return thingToKeepVisible ? thingToKeepVisible : GameManager->Scene->CameraController->GetLookAtTarget();
}

// The terrain's scenery has no VFXTransparent. Instead, this sets the point that must stay visible, and Terrain makes
// the scenery in front of it see-through.
void PlayerCamera::UpdateSeeThroughScenery(Ptr<CharacterBase> player) {
    constexpr float stageOfTalk = 2.5f, stageOfWardrobe = 1, growthPerSecond = 5;
    const auto camera = GameManager->Scene->CameraController;
    const auto state = GetCurrentState();
    const bool isTalk = state == E_CAMERA_STATE::Talk;
    Vec3 seen = player ? ChestOf(*player->object) : Vec3{};
    if (isTalk)
        seen = camera->GetLookAtPos(); // the point between the two characters who are talking
    else if (auto target = TargetToKeepVisible())
        seen = ChestOf(*target);
    const float step = growthPerSecond * Time::delta;
    const float wanted = isTalk ? stageOfTalk : state == E_CAMERA_STATE::MyCostume ? stageOfWardrobe : 0;
    clearRadius += std::clamp(wanted - clearRadius, -step, step);
    const bool isWanted = player && !disabledTransparentVfx && IsInView(*Get<Camera>(), seen);
    GlobalValues->SetVector("_SeenThroughScenery", {seen.x, seen.y, seen.z, isWanted ? 1.f : 0.f});
    GlobalValues->SetFloat("_StageInScenery", clearRadius);
}

// ---- states

void PlayerCamera::ChangeState(Ref<CameraState> state) {
    zoomRateInputForBirdsEyeView = 1; // otherwise the next bird's-eye view would end at the first pinch
    cameraStateManager->ChangeState(state);
}

E_CAMERA_STATE PlayerCamera::GetCurrentState() const {
    auto state = cameraStateManager->GetCurrentState();
    return state ? E_CAMERA_STATE(state->ID) : E_CAMERA_STATE::None;
}

void PlayerCamera::ApplyPresetAgain() {
    if (GetCurrentState() == E_CAMERA_STATE::TownArrive) return; // keeps its own view until the train has stopped
    GameManager->Scene->CameraController->ApplyPreset(GetCurrentState());
}

void PlayerCamera::CheckCameraState(Ptr<CharacterBase> playerCharacter) {
    if (auto ui = UIManager::Instance().GetUIStateBase(); ui && ui->HasCameraStateControl()) return;
    SceneType scene = GameManager->CurrentScene;
    if (scene == SceneType::Avatar) CheckCameraStateAtAvatarScene();
    if (scene == SceneType::Outdoor || scene == SceneType::Indoor) CheckCameraStateAtTownScene(playerCharacter);
}

void PlayerCamera::CheckCameraStateAtAvatarScene() {
    if (GetCurrentState() != E_CAMERA_STATE::AvatarMaker) ChangeState(New<CameraStateAvatarMaker>());
}

void PlayerCamera::CheckCameraStateAtTownScene(Ptr<CharacterBase> character) {
    using enum E_CAMERA_STATE;
    const E_CAMERA_STATE current = GetCurrentState();
    if (character && character->object->Active() && character->onRiding) {
        if (current != TownArrive && character->GetCurrentCharacterState() == E_CHARACTER_STATE::TRAIN_RUN)
            ChangeState(New<CameraStateTownArrive>());
    } else if (!DataManager::Instance().IsOutdoor()) {
        if (current != Indoor) ChangeState(New<CameraStateIndoor>());
    } else if (current == TownArrive) {
        ChangeState(New<CameraStateOutdoorInit>());
    } else if (current != Outdoor) {
        ChangeState(New<CameraStateOutdoor>());
    }
}

// ---- gestures

void PlayerCamera::TouchMoveDelta(Vec3 screenFrom, Vec3 screenTo) {
    if (auto state = As<CameraState>(cameraStateManager->GetCurrentState())) state->OnTouchMove(screenFrom, screenTo);
}

InputResult PlayerCamera::OnZoom(float zoomRate) {
    auto secondsSinceLast = float(Time::unscaled - std::exchange(lastZoomTime, Time::unscaled));
    auto controller = GameManager->Scene->CameraController;
    if (!controller->currentSetting.zoomEnabled || !GameManager->IsTownScene() || !UIManager::Instance().IsAllowZoom())
        return InputResult::Fallback;

    float rate = controller->currentSetting.zoomRate.value * zoomRate;
    // While the selected object's actions are shown, the player can't zoom in so far that the buttons have no room.
    if (WidgetManager::Instance().IsActive("BackscreenEmpty"))
        rate = std::max(rate, DataManager::Instance().IsOutdoor()
                                  ? GameConfig::CameraSettings::ZoomOutRateForOutdoorUserInteraction
                                  : GameConfig::CameraSettings::ZoomOutRateForIndoorUserInteraction);
    controller->userControlledZoomRate = rate;
    controller->SetZoomRate(rate);
    LeaveBirdsEyeViewIfZoomedIn(zoomRate, secondsSinceLast);
    return InputResult::Fallback;
}

void PlayerCamera::LeaveBirdsEyeViewIfZoomedIn(float zoomRate, float secondsSinceLast) {
    if (UIManager::Instance().GetCurrentState() != UIState::BirdsEyeView) {
        zoomRateInputForBirdsEyeView = 1;
        return;
    }
    if (zoomRate >= 1) return;
    float forgotten = std::min(secondsSinceLast / GameConfig::Camera->BirdsEyeViewZoomInputDescentTime, 1.f);
    zoomRateInputForBirdsEyeView *= std::lerp(zoomRate, 1.f, forgotten);
    if (zoomRateInputForBirdsEyeView < GameConfig::Camera->BirdsEyeViewLeaveZoomInputSumThreshold)
        UIManager::Instance().ChangeToBasicState();
}

InputResult PlayerCamera::OnRotate(float deltaAngle) {
    auto controller = GameManager->Scene->CameraController;
    bool settingForbids = ZentroConfig->CameraType == 1 || ZentroConfig->CameraType == 3;
    if (!GameManager->IsTownActive() || UIManager::Instance().IsTutorialMode() || settingForbids ||
        controller->currentSetting.rotateDisable || controller->IgnoresRotateInput())
        return InputResult::Fallback;

    controller->SetYaw(controller->currentSetting.yaw.value + deltaAngle);
    if (auto hud = WidgetManager::Instance().Get<MainHUDWidget>()) hud->UpdateCompass();
    return InputResult::Fallback;
}

// Returns true if an arrow points at the thing, which must then stay visible, because the player is supposed to tap it.
static bool IsPointedAt(Ptr<SceneObject> thing) {
    auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::InTown);
    return thing && arrow && arrow->IsExpanded() && arrow->Target() == thing;
}

// Fades the whole thing that the obstacle belongs to, including its door, its windows, and the bird on its roof.
static void HideObstacle(Ptr<SceneObject> obstacle, Ptr<SceneObject> seen) {
    auto thing = GOHelper::FindTouchableObject(obstacle);
    if (thing == seen || IsPointedAt(thing)) return;
    auto fader = thing ? thing->GetInChildren<VFXTransparent>() : obstacle->GetInParents<VFXTransparent>();
    if (!fader || !fader->On()) return;
    fader->Hide();
    if (!thing) return;
    for (auto& part : thing->GetAllInChildren<Renderer>(/*activeOnly=*/true))
        part->object->GetOrAdd<VFXTransparent>()->Hide();
}

static void HideObstaclesInFrontOf(Ptr<SceneObject> seen, const Camera& camera) {
    constexpr int allThatHides = ~LayerDef::Mask(LayerDef::touch_only);
    Vec3 from = ChestOf(*seen), way = camera.object->WorldPosition() - from;
    if (!IsInView(camera, from)) return;
    std::array<RayHit, 20> hits;
    size_t count = Physics::RaycastAll({from, Normalized(way)}, std::max(Length(way) - 1, 0.001f), allThatHides, hits);
    for (auto& hit : std::span(hits).first(count)) HideObstacle(hit.collider->object, seen);
}

void PlayerCamera::CheckTransparentObject(Ptr<CharacterBase> character) {
    if (disabledTransparentVfx) return;
    if (GetCurrentState() == E_CAMERA_STATE::TownArrive) return; // otherwise, the stall beside the train would fade
    const Camera& camera = *Get<Camera>();
    HideObstaclesInFrontOf(character->object, camera);
    auto target = TargetToKeepVisible();
    if (target && target != character->object) HideObstaclesInFrontOf(target, camera);
}
