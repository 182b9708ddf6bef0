/*
 * Carries out the cutscene steps that move the camera or show effects. None of them waits: the
 * shaking and the fading go on as tweens while the next steps run.
 */
#include "characters/movies/movie_steps.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/render/particle_system.h"
#include "engine/render/screen.h"
#include "engine/tween/tween.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/player_camera.h"

void MovieSteps::SetCameraPositionAndZoom(const MovieSetting& step) {
    auto camera = GameManager->Scene->CameraController;
    camera->SetLookAtGround(step.position);
    if (!step.value.empty()) camera->SetZoomRate(ValueAsNumber(step));
    // Comes last, so that it acts on both the new position and the new zoom.
    camera->FlushCamera();
}

// Each frame drags the view from its resting position, so that the swing is equally wide at any frame rate.
void MovieSteps::ShakeCamera(const MovieSetting& step) {
    constexpr int swings = 3;
    auto camera = GameManager->Scene->CameraController;
    auto playerCamera = GameManager->Scene->GetPlayerCamera();
    // The camera lets go of its target before the resting position is read, so that following the
    // target doesn't disturb the swing.
    camera->ReleaseLookAtTarget();
    const Vec3 middle{float(Screen->width) / 2, float(Screen->height) / 2, 0}, rest = camera->GetLookAtPos();
    // `side` runs from -1 to 1: with a position of (40,0,0), the drag goes from 40 pixels on one
    // side through rest to 40 on the other.
    auto swing = [=](float side) {
        camera->SetLookAtGround(rest);
        playerCamera->TouchMoveDelta(middle, middle + step.position * side);
    };
    auto settle = [=] {
        camera->UnboostSpeed();
        camera->SetLookAtGround(rest);
    };
    Tween::Value(playerCamera->object, -1, 1, ValueAsNumber(step), {}, swing, settle).PingPong(swings);
}

void MovieSteps::SpawnEffect(const MovieSetting& step) {
    auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, step.value, GameManager->Scene->FXGroup);
    if (!effect) return;
    // RemoveEffect finds the effect by this name.
    effect->name = step.value;
    effect->SetWorldPosition(step.position);
}

void MovieSteps::RemoveEffect(const MovieSetting& step) {
    constexpr float fadeSeconds = 5;
    auto effect = GameManager->Scene->FXGroup->Find(step.value);
    if (!effect) return;
    auto particles = effect->GetInChildren<ParticleSystem>(/*activeOnly=*/true);
    if (!particles) return Destroy(effect);
    auto fade = [particles](float alpha) { particles->startColor.a = alpha; };
    // The fade starts slowly: halfway through, the eased progress is 0.5³ = 0.125, so alpha is
    // still 0.875.
    Tween::Value(effect, 1, 0, fadeSeconds, TweenType::easeInCubic, fade, [effect] { Destroy(effect); });
}
