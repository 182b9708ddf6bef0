/*
 * Builds the scene's groups, cameras and controllers, and brings the ground of a map in and out.
 * InitWorldScene() comes first. PreloadWorldInObjectPool() can then fetch a map's ground and
 * decoration into the pool, and IsWorldReady() tells when the ground no longer has to be waited
 * for. RebuildWorldScene() takes both from the pool or loads them itself, and UnloadWorldScene()
 * returns them. Preloading and rebuilding share the two Load records, so a background load begun
 * by one can be continued by the other.
 */
#include "world/cached_scene_objects.h"
#include "core/audio/sound_manager.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/jobs/runner_root.h"
#include "core/quality/quality_controller.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "core/resources/resource_manager.h"
#include "engine/audio/audio_source.h"
#include "engine/object/template.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "foundation/text/format.h"
#include "world/camera/camera_controller.h"
#include "world/camera/player_camera.h"
#include "world/environment/environment_controller.h"
#include "world/scene/ground.h"
#include "world/scene/ground_deco.h"

CachedSceneObjects::CachedSceneObjects() { CreateGroups(); }
CachedSceneObjects::~CachedSceneObjects() = default;

// Before the town camera has been spawned, or after it is gone, the engine's main camera is used
// instead.
Ptr<Camera> CachedSceneObjects::MainCamera() const { return TownCamera ? TownCamera->Get<Camera>() : Camera::Main(); }

Ptr<PlayerCamera> CachedSceneObjects::GetPlayerCamera() const {
    return TownCamera ? TownCamera->Get<PlayerCamera>() : nullptr;
}

// The member Ground hides the class of the same name, so the class has to be written as ::Ground.
Ptr<Ground> CachedSceneObjects::GetGround() const { return Ground ? Ground->Get<::Ground>() : nullptr; }

Ptr<GroundDeco> CachedSceneObjects::GetGroundDeco() const {
    return GroundDeco ? GroundDeco->Get<::GroundDeco>() : nullptr;
}

// ---- the scene

void CachedSceneObjects::CreateGroups() {
    objectRoot = SceneObject::Create("Object Root");
    auto group = [&](const char* name) { return SceneObject::Create(name, objectRoot); };
    World = group("World");
    FXGroup = group("FX");
    CharacterGroup = group("Character");
    AnimalGroup = group("Animal");
    FishGroup = group("Fish");
    PlantGroup = group("Plant");
    BuildingGroup = group("Building");
    InteriorGroup = group("Interior");
    WildGroup = group("Wild");
    OutdoorPropGroup = group("Prop (Outdoor)");
    OutdoorMarkGroup = group("Mark (Outdoor)");
    IndoorPropGroup = group("Prop (Indoor)");
    Physics::IsolateLayer(LayerDef::touch_only);
}

static Ptr<SceneObject> SpawnUtility(const std::string& name) {
    return ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::UtilityObject, name, nullptr);
}

void CachedSceneObjects::InitWorldScene() {
    if (!objectRoot) CreateGroups(); // the groups were destroyed with the previous scene
    // The camera template also contains the scene's light, which is looked up among its children
    // below.
    TownCamera = SpawnUtility("Town Camera");
    InitWorldEnvironment(TownCamera->Get<Camera>(), TownCamera->GetInChildren<Light>());
}

void CachedSceneObjects::InitWorldEnvironment(Ptr<Camera> camera, Ptr<Light> light) {
    QualityController = SpawnUtility("Quality Controller")->Get<::QualityController>();
    QualityController->ApplyPreset(GameConfig::CurrentSetting->Quality);

    CameraController = SpawnUtility("Camera Controller")->Get<::CameraController>();
    CameraController->targetCamera = camera;
    CameraController->playerCameraEnabled = true;
    // A missing listener is accepted: the camera controller then simply isn't given a transform
    // for it.
    if (auto listener = SoundManager::Instance().GetAudioListener())
        CameraController->audioListenerTransform = listener->object;

    EnvironmentController = SpawnUtility("Environment Controller")->Get<::EnvironmentController>();
    EnvironmentController->dynamicSkyEnabled = true;
    EnvironmentController->light = light;
    // The weather effects are spawned under the camera, so they move with it. They must exist
    // before FindEffectsIn() can collect them.
    EnvironmentController->Get<WeatherFXController>()->FindEffectsIn(
        ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_Weather", camera->object));
}

// The FX, character and fish groups aren't switched here and keep their state. The ground needs no
// entry of its own, because it is a child of World. FieldSlot is listed separately because it
// hangs directly under the object root, and it can be null if the map has none.
void CachedSceneObjects::SetIndoorMode(bool indoorMode) {
    for (auto& group :
        {World, AnimalGroup, PlantGroup, BuildingGroup, WildGroup, OutdoorPropGroup, OutdoorMarkGroup, FieldSlot})
        if (group) group->SetActive(!indoorMode);
    for (auto& group : {InteriorGroup, IndoorPropGroup})
        if (group) group->SetActive(indoorMode);
}

// The root is passed by reference, so the first call creates it and stores it in the caller's
// member; later calls reuse it. It is created without a parent, and so isn't destroyed along with
// the object root.
static void AttachToLastingRoot(Ptr<SceneObject> object, Ptr<SceneObject>& root, const char* rootName) {
    if (!root) root = SceneObject::Create(rootName)->Add<RunnerRoot>()->object;
    object->SetParent(root);
}

void CachedSceneObjects::AttachRunner(Ptr<SceneObject> runner) {
    AttachToLastingRoot(runner, runnerRoot, "Runner Root");
}

void CachedSceneObjects::AttachMovie(Ptr<SceneObject> movie) { AttachToLastingRoot(movie, movieRoot, "Movie Root"); }

// ---- the map

static std::string GroundName(int32_t mapType) { return Format("ground{0:00}", mapType); }
// The format pads the number to at least two digits: map type 3 gives "ground_deco03", and 12
// gives "ground_deco12". The results serve both as template names and as keys in the pool.
static std::string GroundDecoName(int32_t mapType) { return Format("ground_deco{0:00}", mapType); }

void CachedSceneObjects::Load::Cancel() {
    if (id) ResourceManager::Instance().CancelAsyncOperation(id);
    request = nullptr;
}

// Passes a new instance of the template to `use`, if the template exists. If the template is already being loaded in
// the background, this continues that load.
void CachedSceneObjects::SpawnTemplate(
    Load& load, const std::string& name, bool inBackground, Action<Ptr<SceneObject>> use) {
    // The request must be saved before Cancel() clears it. It is reused only if the name matches,
    // so a load for another map is never continued. For example, if the decoration is still being
    // preloaded when the map is rebuilt, the same request goes on, but its result now goes into
    // the world instead of the pool.
    auto request = load.name == name ? load.request : nullptr;
    load.Cancel();
    if (!inBackground) {
        // Without background loading, `use` runs before this function returns. If the template is
        // missing, it isn't called at all.
        if (auto object = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::World, name, nullptr)) use(object);
        return;
    }
    load.name = name;
    load.request = request ? request : ResourceHelper::LoadAsync<Template>(E_BUNDLE_TYPE::World, -1, name);
    // The callback holds a reference to `load`, so the record must live until the load ends or is
    // cancelled. Both callers pass members, not local variables.
    load.id = ResourceManager::Instance().AddAsyncOperation(load.request, [&load, use](int64_t, Ref<Obj> loaded) {
        // The record is cleared before `use` runs, so that the load no longer counts as pending.
        load = {};
        use(Instantiate(As<Template>(loaded)));
    });
}

void CachedSceneObjects::PreloadWorldInObjectPool(int32_t mapType) {
    auto preload = [](Load& load, const std::string& name) {
        // What is already in the pool isn't loaded a second time.
        if (ResourceHelper::ContainsInPool(E_POOL_TYPE::World, ResourceHelper::GetResourceHash(name))) return;
        SpawnTemplate(load, name, GameConfig::IsSupportedAsyncLoading(),
            [name](Ptr<SceneObject> object) { ResourceHelper::FreePool(E_POOL_TYPE::World, name, object); });
    };
    preload(groundLoad, GroundName(mapType));
    preload(groundDecoLoad, GroundDecoName(mapType));
}

// Only the ground is checked. The decoration may still be loading, because RebuildWorldScene() can
// add it later.
bool CachedSceneObjects::IsWorldReady() const {
    // A request that has finished without an asset also ends the wait, or a missing template would
    // hold up the caller for ever. RebuildWorldScene() then tries once more and throws if there is
    // still no ground.
    bool failed = groundLoad.request && groundLoad.request->Done() && !groundLoad.request->asset;
    return groundLoad.id == 0 || failed;
}

Ptr<SceneObject> CachedSceneObjects::AddToWorld(Ptr<SceneObject> object, const std::string& name) const {
    // UnloadWorldScene() uses this name as the pool key. If it differed from the name used for
    // loading, LoadPool() wouldn't find the object again.
    object->name = name;
    object->position = {};
    object->SetParent(World);
    return object;
}

// The ground is required and is fetched at once, even if that means loading it here. The
// decoration and the field slot are optional.
void CachedSceneObjects::RebuildWorldScene(int32_t mapType) {
    const std::string groundName = GroundName(mapType), decoName = GroundDecoName(mapType);
    auto ground = ResourceHelper::LoadPool(E_POOL_TYPE::World, groundName);
    if (!ground) ground = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::World, groundName, nullptr);
    if (!ground)
        throw SystemResultException(
            SystemResult::New(SystemResultCode::Data_PreloadException)->SetLog(groundName + " is missing"));
    Ground = AddToWorld(ground, groundName);

    // This may run after the function has returned, when a background load ends. The name is
    // therefore captured by value, and GetGroundDeco() can return null until then.
    auto installDeco = [SELF, decoName](Ptr<SceneObject> deco) { GroundDeco = AddToWorld(deco, decoName); };
    if (auto deco = ResourceHelper::LoadPool(E_POOL_TYPE::World, decoName))
        installDeco(deco);
    else
        SpawnTemplate(groundDecoLoad, decoName, GameConfig::IsSupportedAsyncLoading(), installDeco);

    // The field slot isn't pooled: each rebuild spawns it, and UnloadWorldScene() destroys it.
    // That is why it can be renamed freely.
    FieldSlot = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::World, Format("FieldSlot{0:00}", mapType), objectRoot);
    if (FieldSlot) FieldSlot->name = "Field Slot";
}

void CachedSceneObjects::UnloadWorldScene() {
    if (movieRoot)
        for (auto& movie : movieRoot->Children()) Destroy(Ptr<SceneObject>(movie));
    DestroyNow(FieldSlot);
    // Each member is emptied before its object goes to the pool. GetGround() and GetGroundDeco()
    // then return null, and a second unload can't put the same object into the pool twice.
    for (auto* member : {&Ground, &GroundDeco})
        if (auto object = std::exchange(*member, nullptr))
            ResourceHelper::FreePool(E_POOL_TYPE::World, object->name, object);
    // A load that is still running must not add its result to the pool or the world after the map
    // has been unloaded.
    groundLoad.Cancel();
    groundDecoLoad.Cancel();
    // This comes last, when the field slot has been destroyed and the requests have been dropped,
    // so that their assets can count as unused.
    GameManager->UnloadUnusedAssetsAfterUnloadWorld();
}
