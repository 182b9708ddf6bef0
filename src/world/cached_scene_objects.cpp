#include "world/cached_scene_objects.h"
#include "core/game/game_manager.h"
#include "core/jobs/runner_root.h"
#include "world/camera/camera_controller.h"

void CachedSceneObjects::AttachRunner(Ptr<SceneObject> runner) {
    if (!runnerRoot) runnerRoot = SceneObject::Create("Runner Root")->Add<RunnerRoot>()->object;
    runner->SetParent(runnerRoot);
}

void CachedSceneObjects::InitWorldScene() { // TODO the camera itself, and the groups
    if (!CameraController) CameraController = SceneObject::Create("Town Camera")->Add<::CameraController>();
}

void CachedSceneObjects::UnloadWorldScene() { GameManager->UnloadUnusedAssetsAfterUnloadWorld(); } // TODO the ground
