#include "world/cached_scene_objects.h"
#include "core/game/game_manager.h"
#include "core/jobs/runner_root.h"
#include "core/resources/resource_helper.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "foundation/text/format.h"
#include "world/camera/camera_controller.h"

Ptr<Camera> CachedSceneObjects::MainCamera() const { return Camera::Main(); }

void CachedSceneObjects::AttachRunner(Ptr<SceneObject> runner) {
    if (!runnerRoot) runnerRoot = SceneObject::Create("Runner Root")->Add<RunnerRoot>()->object;
    runner->SetParent(runnerRoot);
}

void CachedSceneObjects::InitWorldScene() { // TODO the other groups; the controllers of quality and environment
    if (!FXGroup) FXGroup = SceneObject::Create("FX"); // the groups went with the last scene
    if (!CharacterGroup) CharacterGroup = SceneObject::Create("Character");
    if (!OutdoorPropGroup) OutdoorPropGroup = SceneObject::Create("Prop (Outdoor)");
    if (!CameraController) CameraController = Instantiate(LoadTemplate("Town Camera"))->Add<::CameraController>();
}

void CachedSceneObjects::RebuildWorldScene(int32_t mapType) { // TODO in the background; decoration and field slots
    DestroyNow(ground);
    ground = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::World, Format("ground{0:00}", mapType), nullptr);
}

void CachedSceneObjects::UnloadWorldScene() {
    DestroyNow(ground);
    GameManager->UnloadUnusedAssetsAfterUnloadWorld();
}
