// How the player's character reacts to taps and drags.
#include "characters/base/character_helper.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/players/player_character.h"
#include "characters/states/character_state_gestures.h"
#include "characters/states/character_state_idle.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/time/local_clock.h"
#include "features/fishing/fishing_message_widget.h"
#include "features/fishing/fishing_rod_widget.h"
#include "foundation/math/math_functions.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/player_camera.h"
#include "world/camera/touch_ray.h"
#include "world/fish/waters.h"
#include "world/fish/wild_fish_manager.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include "world/scene/warp.h"

// ---- drags

InputResult PlayerCharacter::OnTouchBegin(Ptr<SceneObject>, Ray, Vec3) {
    if (GameManager->IsTownActive()) dragging = false;
    return InputResult::Fallback;
}

InputResult PlayerCharacter::OnTouchMove(Ray, Vec3 screenPos) {
    auto& ui = UIManager::Instance();
    auto& input = InputManager::Instance();
    if (!GameManager->IsTownActive() || !ui.IsAllowCameraMove() || ui.GetSelectedTarget()) return InputResult::Fallback;
    if (!dragging && input.TouchDragDistance() > InputManager::MaxTapDistance) {
        GameManager->Scene->CameraController->ReleaseLookAtTarget();
        dragging = true;
        lastCameraDragTime = LocalClock::Now();
    }
    if (dragging) GameManager->Scene->GetPlayerCamera()->TouchMoveDelta(input.LastTouchDragPos(), screenPos);
    return InputResult::Fallback;
}

InputResult PlayerCharacter::OnTouchEnd(Ray ray, Vec3) {
    if (!GameManager->IsTownActive()) return InputResult::Fallback;
    if (std::exchange(dragging, false))
        lastCameraDragTime = LocalClock::Now();
    else if (On())
        OnTap(ray, InputManager::Instance().GetSelectedObject());
    return InputResult::Fallback;
}

bool PlayerCharacter::IsCameraDragging() const {
    return dragging || lastCameraDragTime + Seconds(7) > LocalClock::Now();
}

// ---- taps

// Returns true if the character is getting off a prop or the train.
static bool WillSoonBeFree(E_CHARACTER_STATE state) {
    return CharacterHelper::IsPropEndState(state) || state == E_CHARACTER_STATE::TRAIN_GET_OFF;
}

static bool PlaysWithOthers(E_CHARACTER_STATE state) { // true: the character gets off once the round has ended
    using enum E_CHARACTER_STATE;
    return state == COPLAY_HOLD || state == COPLAY_START || state == COPLAY_IDLE;
}

// Returns true if the character uses `thing`, is on its way there, or is getting up from it.
bool PlayerCharacter::IsOccupying(Ptr<SceneObject> thing) const {
    auto prop = GetOccupyingProp();
    auto holder = prop ? prop->object->GetInParents<Identity>() : nullptr;
    return thing && holder && holder->object == thing;
}

// Stops the character while it is still walking or turning to a prop, and frees its place there.
void PlayerCharacter::CancelWalkToProp() {
    StopPathMove(/*lookAtCamera=*/false);
    ChangeState(New<CharacterStateIdle>());
    UnoccupyProp();
}

void PlayerCharacter::OnTap(Ray ray, Ptr<SceneObject> touched) {
    constexpr float usualDistance = 40, birdsEyeDistance = 80;
    auto state = GetCurrentCharacterState();
    auto& ui = UIManager::Instance();
    float rayLength = TouchRayLength(ui.GetCurrentState() == UIState::BirdsEyeView ? birdsEyeDistance : usualDistance);
    const bool isOwnPlace = IsOccupying(touched);
    if (ui.IsAllowAvatarMove() && CharacterHelper::IsWalkableState(state) &&
        !CharacterHelper::IsPropAttachedState(state)) {
        if (!touched || !GetOccupyingProp()) return HandleGroundTap(ray, rayLength);
        if (isOwnPlace) return; // the character is already on its way there
        CancelWalkToProp();
        return RepeatTap(ray, touched);
    }
    if (!WillSoonBeFree(state)) {
        if (!GetOccupyingProp()) return;
        auto hit = Physics::Raycast(ray, rayLength, LayerDef::maskForGroundHeight);
        // Also accepts touchable objects, because the player may have tapped a door without a floor behind it.
        if (!hit) hit = Physics::Raycast(ray, rayLength, LayerDef::Mask(LayerDef::touchable));
        if (!hit) return;
        ReleasePropAndDoAction(hit->point, nullptr, ReleasePropOptions::SendSync);
        if (!WillSoonBeFree(GetCurrentCharacterState()) && !PlaysWithOthers(state)) return;
    }
    if (tapInWaiting) tapInWaiting->Stop();
    // A tap on the prop that the character is using only makes it get up.
    StartUnlessRunning(tapInWaiting, RepeatTapOnceFree(ray, isOwnPlace ? nullptr : touched));
}

Routine PlayerCharacter::RepeatTapOnceFree(Ray ray, Ptr<SceneObject> touched) {
    auto isBusy = [](E_CHARACTER_STATE state) { return WillSoonBeFree(state) || PlaysWithOthers(state); };
    const int order = LatestMoveID();
    while (isBusy(GetCurrentCharacterState())) YIELD();
    if (order != LatestMoveID()) co_return; // the character has been sent elsewhere since
    RepeatTap(ray, touched);
    if (auto exit = touched ? touched->Get<Warp>() : nullptr) exit->OnTouch();
}

// Repeats a tap that couldn't select its target because the character still had a place on a prop.
void PlayerCharacter::RepeatTap(Ray ray, Ptr<SceneObject> touched) {
    auto& ui = UIManager::Instance();
    const bool isOffered = touched && ui.IsAllowAvatarMove() && ui.IsObjectTangible(touched);
    if (!isOffered || !ui.TryToUpdateSingleTargetSelection(touched)) OnTap(ray, touched);
}

// Returns true if the walk leads away from the centre of the screen. Only then does the camera return to the character.
static bool LeadsAwayFromCentre(Vec3 from, Vec3 to, Camera& camera, float rayLength) {
    auto center = Physics::Raycast(camera.ViewportToRay({0.5f, 0.5f, 0}), rayLength, LayerDef::maskForGroundHeight);
    return !center || Length(to - center->point) > Length(from - center->point);
}

void PlayerCharacter::HandleGroundTap(Ray ray, float rayLength) {
    auto camera = GameManager->Scene->CameraController;
    auto hit = Physics::Raycast(ray, rayLength, LayerDef::maskForGroundHeight | LayerDef::Mask(LayerDef::touchable));
    if (!hit) return;
    if (hit->collider->object->layer == LayerDef::water) return DoFishing(camera, hit->point);
    // In these states, the camera stays where the player is looking: at the gems, or at the names in bird's-eye view.
    bool keepsView = UIManager::Instance().IsInState({UIState::LemurGame, UIState::BirdsEyeView});
    if (!keepsView && LeadsAwayFromCentre(object->WorldPosition(), hit->point, *camera->targetCamera, rayLength))
        camera->SetLookAtTarget(object);
    MoveToTouch(ray, rayLength, LayerDef::maskForTouchMove);
}

bool PlayerCharacter::MoveToTouch(Ray ray, float distance, int layerMask) {
    auto hit = Physics::Raycast(ray, distance, layerMask);
    if (hit) OnUserRequestMove(*hit);
    return bool(hit);
}

void PlayerCharacter::OnUserRequestMove(const RayHit& hit) {
    if (moveType != MoveType::UserControlled && moveType != MoveType::Path) return;
    Vec3 goal = MathFunctions::GetRayCastPhysicPosByPhysicPos(isOutdoor, hit.point, LayerDef::maskForAllCollision);
    if (goal == Vec3()) goal = {hit.point.x, 0, hit.point.z};
    MoveTo(goal, ReleasePropOptions::None, MoveToOptions::ShowTarget);
    SoundManager::Instance().PlayUI(0, "2D-Touch", /*volume=*/0.2f, /*loop=*/false);
}

// ---- taps on the water

// Returns a spot nearby with enough water around it. At the water's edge, the float and the fish would sink into the
// ground.
static Vec3 AwayFromShore(Vec3 spot) {
    constexpr float room = 1.5f, step = 0.25f;
    constexpr int mostSteps = 8, directions = 8;
    for (int i = 0; i < mostSteps; ++i) {
        Vec3 offshore;
        for (int side = 0; side < directions; ++side)
            if (Vec3 way = Turned({0, 0, room}, 360.f / directions * float(side)); !HabitatAt(spot + way))
                offshore -= way;
        if (Length(offshore) < step) break; // there is only water around, or as much land on both sides
        spot += Normalized(offshore) * step;
    }
    return spot;
}

static void OfferRod(Ptr<CameraController> camera, Vec3 spot, Blueprint::FishHabitat habitat) {
    auto target = UIManager::Instance().SetFishingTarget(spot);
    camera->SetLookAtTarget(target->WorldPosition());
    GameManager->Scene->GetPlayerCamera()->SetThingToKeepVisible(target);
    WidgetManager::Instance().Show("BackscreenEmpty");
    WidgetManager::Instance().Show<FishingRodWidget>(target, [habitat](auto rod) { rod->habitat = habitat; });
}

void PlayerCharacter::DoFishing(Ptr<CameraController> cameraController, Vec3 spot) {
    SoundManager::Instance().PlayPosition(0, "3D-Water-Select", /*volume=*/0.8f, /*loop=*/false, spot);
    auto habitat = HabitatAt(spot);
    if (!habitat || !UIManager::Instance().IsAllowFishing()) return ShowRipples(spot);

    WildFishManager::Instance().Dismiss(spot);
    auto me = DataManager::Instance().MyAvatar;
    if (!BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Fishing))
        RefuseToFish(spot);
    else if (!me->Keepnet.empty())
        FishingMessageWidget::Open(FishingMessage::FishNetFull);
    else
        OfferRod(cameraController, AwayFromShore(spot), *habitat);
}

void PlayerCharacter::RefuseToFish(Vec3 spot) {
    ShowRipples(spot);
    DialogManager::Instance().SpeakMessage("MPC_LevelLimited_Fishing");
    TurnTo(spot,
        [self = Ptr(this)] { self->ChangeState(New<CharacterStatePlayAnim>("notallowed01", /*playOnce=*/true)); });
}
