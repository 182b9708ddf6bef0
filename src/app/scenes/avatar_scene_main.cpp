/*
 * Prepares the scene for creating an avatar and turns drags into rotation. Awake hands the scene's
 * camera and light to the shared world objects, which the routine SetUp then uses to place the
 * camera, reset the maker and apply the environment.
 */
#include "app/scenes/avatar_scene_main.h"
#include "characters/players/own_look.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "features/avatar/avatar_maker.h"
#include "ui/states/input/input_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/environment/environment_controller.h"

COMPONENT(AvatarSceneMain, SceneMainBase, (makeoverHandler, camera, light), (BackToFrontmenu))

void AvatarSceneMain::Awake() {
    SceneMainBase::Awake();
    GameManager->Scene->InitWorldEnvironment(camera, light);
    // InputManager is active in all scenes and so outlives this one. OnDestroy must therefore
    // remove the listener, or touches would go to a destroyed object.
    InputManager::Instance().AddInputListener(this, /*high=*/false);
    SoundManager::Instance().PlayBgmAndAmbienceSound();
}

void AvatarSceneMain::OnDestroy() {
    SceneMainBase::OnDestroy();
    InputManager::Instance().RemoveInputListener(this);
}

void AvatarSceneMain::Start() {
    SceneMainBase::Start();
    SendSceneChanged();
    StartRoutine(SetUp());
}

Routine AvatarSceneMain::SetUp() {
    makeoverHandler->SetActive(false); // enabled again once the camera is in position
    GameManager->Scene->CameraController->ApplyPreset(E_CAMERA_STATE::AvatarMaker);
    GameManager->Scene->CameraController->FlushCamera();
    makeoverHandler->SetActive(true);
    makeoverHandler->Reset(Blueprint::Gender::Undefined);
    // The environment is applied only when the routine resumes, after the maker has been reset.
    YIELD();
    GameManager->Scene->EnvironmentController->ApplyEnvironment(E_SKY_STATE::SceneAvatar);
}

void AvatarSceneMain::BackToFrontmenu() { GameManager->LoadLevel("FrontendMenu"); }

InputResult AvatarSceneMain::OnTouchMove(Ray, Vec3 screenPos) {
    // Only the horizontal distance since the last position counts: a drag from x 300 to 320 turns
    // by 20, and vertical movement does nothing.
    OwnLook::Turn(screenPos.x - InputManager::Instance().LastTouchDragPos().x);
    return InputResult::Fallback;
}
