/*
 * Hands out assets and scene objects, from the pools where possible and otherwise from the asset
 * bundles. The functions share one Helpers object with the bundle loader, which is created on
 * first use, and the pool manager, which exists only between Initialize and Uninitialize.
 * CreateTemplateInstance asks the pool first and makes a new model if that fails; FreePool is its
 * counterpart and needs the same pool type and refID. The functions ending in Async fall back to
 * loading immediately, and then call the handler before they return 0.
 */
#include "core/resources/resource_helper.h"
#include "core/assets/asset_bundle_loader.h"
#include "core/config/game_config.h"
#include "core/resources/resource_manager.h"
#include "core/resources/town_model.h"
#include "engine/assets/assets.h"
#include "engine/device/digest.h"
#include "engine/object/template.h"
#include "engine/render/library.h"
#include "foundation/log/log_channels.h"

namespace {
struct Helpers final : Obj {
    Ptr<AssetBundleLoader> assetBundleLoader;
    Ptr<ObjectPoolManager> objectPoolManager;
    int64_t allocatedMemSize = 0, lowestAllocatedSize = 0; // bytes; 0: not measured yet
};
PerGame<Helpers> helpers;
}

namespace ResourceHelper {
void Initialize() {
    LCon::Log("ResourceHelper.Initialize");
    // Called for its side effect: it creates the loader if there is none yet. Together with the
    // check below, this makes a second Initialize harmless to existing pools.
    GetAssetBundleLoader();
    if (!helpers->objectPoolManager)
        helpers->objectPoolManager = SceneObject::Create("Object Pool")->Add<ObjectPoolManager>();
}

void Uninitialize() {
    LCon::Log("ResourceHelper.Uninitialize");
    // The pointer is cleared before the object is destroyed, so a PoolableComponent destroyed
    // along with it finds pooling inactive. The bundle loader stays.
    if (auto pools = std::exchange(helpers->objectPoolManager, nullptr)) Destroy(pools->object);
}

Ptr<AssetBundleLoader> GetAssetBundleLoader() {
    if (!helpers->assetBundleLoader)
        helpers->assetBundleLoader = SceneObject::Create("Asset Bundle Loader")->Add<AssetBundleLoader>();
    return helpers->assetBundleLoader;
}

void SetAssetBundleUrls(std::vector<std::string> assetAddrs) { GetAssetBundleLoader()->SetAssetBundleUrls(assetAddrs); }

void SetBlueprintsUrls(std::vector<std::string> blueprintsAddrs) {
    GetAssetBundleLoader()->SetBlueprintsUrls(blueprintsAddrs);
}

bool IsFullAssetsLoaded() { return GetAssetBundleLoader()->IsFullAssetsLoaded(); }

// ---- assets

Ref<Obj> Load(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) {
    return GetAssetBundleLoader()->Load(bundleType, bundleNumber, resourceName, kind);
}

Ref<AssetRequest> LoadAsync(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) {
    return GetAssetBundleLoader()->LoadAsync(bundleType, bundleNumber, resourceName, kind);
}

int GetBundleNumber(E_BUNDLE_TYPE bundleType, const std::string& resourceName) {
    return GetAssetBundleLoader()->GetBundleNumber(bundleType, resourceName);
}

std::vector<Ref<Obj>> LoadAll(E_BUNDLE_TYPE bundleType, const std::string& resourcePath, const AssetKind& kind) {
    return GetAssetBundleLoader()->LoadAll(bundleType, resourcePath, kind);
}

bool Contains(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName) {
    return GetAssetBundleLoader()->Contains(bundleType, bundleNumber, resourceName);
}

void UnloadAll(E_BUNDLE_TYPE bundleType, int bundleNumber) {
    GetAssetBundleLoader()->UnloadAll(bundleType, bundleNumber);
}

static float Megabytes(int64_t bytes) { return float(bytes / 1024) / 1024; }

// Unless `forced`, does nothing until memory use has risen well above a mark. The mark follows the memory use, so that
// unused assets aren't searched for again and again after a small increase.
void UnloadUnusedAssets(bool forced) {
    auto &mark = helpers->allocatedMemSize, &lowest = helpers->lowestAllocatedSize;
    auto& config = *GameConfig::AssetBundle;
    auto before = int64_t(Assets::HeapBytesInUse());
    // The first call only sets the starting point. Unless forced, it normally ends at the next
    // check, as memory use then equals the mark.
    if (!mark) mark = lowest = before;
    if (!forced && before <= mark + config.MemoryIncreaseSizeOnPurgeUnusedAssets) {
        // Each call that unloads nothing moves the mark some way down to the lowest one so far:
        // from 300 MB with a lowest of 200 MB and a rate of 0.1, it goes to 290 MB. A slow
        // increase therefore still leads to unloading in time.
        mark -= int64_t(double(mark - lowest) * config.MemoryWatermarkDecRateOnPurgeUnusedAssets);
        return;
    }
    AssetBundle::UnloadUnused();
    Library::UnloadUnusedTextures();
    auto after = int64_t(Assets::HeapBytesInUse());
    LCon::Log("<color=orange>UnloadUnusedAssets (Mem={0:F2}M->{1:F2}M->{2:F2}M)</color>", Megabytes(mark),
        Megabytes(before), Megabytes(after));
    // If more memory is still in use than the mark, the mark rises only by a share of the
    // difference: from 200 MB with 260 MB in use and a rate of 0.5, it goes to 230 MB. If less is
    // in use, it drops to that value at once.
    auto rise = int64_t(double(after - mark) * config.MemoryWatermarkIncRateOnPurgeUnusedAssets);
    mark = after > mark ? mark + rise : after;
    lowest = std::min(lowest, mark);
}

// ---- scene objects without a pool

static Object Place(Object object, Object parent) {
    // The parent comes first because the values below are relative to it: the object ends up at
    // the parent's origin, unrotated and at normal size.
    object->SetParent(parent);
    object->position = {};
    object->rotation = {};
    object->scale = {1, 1, 1};
    return object;
}

Ref<Template> LoadTemplate(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName) {
    return Load<Template>(bundleType, bundleNumber, resourceName);
}

Object SpawnTemplate(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, Object parent) {
    auto made = LoadTemplate(bundleType, bundleNumber, resourceName);
    return made ? Place(Instantiate(made), parent) : nullptr;
}

Object SpawnTemplate(E_BUNDLE_TYPE bundleType, const std::string& resourceName, Object parent) {
    return SpawnTemplate(bundleType, -1, resourceName, parent);
}

static bool CanLoadAsync(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName) {
    // Both conditions have to hold. If the loader doesn't have the template, the callers take the
    // immediate path, where a failed load simply gives null.
    return GameConfig::IsSupportedAsyncLoading() &&
           GetAssetBundleLoader()->Contains(bundleType, bundleNumber, resourceName, Template::Kind);
}

int64_t SpawnTemplateAsync(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, Object parent,
    Action<Object> loadHandler) {
    // The handler is copied into the callback, as it runs after this function has returned. On the
    // other path it runs before the caller has received the return value, so it mustn't rely on a
    // stored ID.
    if (CanLoadAsync(bundleType, bundleNumber, resourceName))
        return ResourceManager::Instance().AddAsyncOperation(
            LoadAsync<Template>(bundleType, bundleNumber, resourceName),
            [=](int64_t, Ref<Obj> made) { loadHandler(Place(Instantiate(As<Template>(made)), parent)); });
    if (auto object = SpawnTemplate(bundleType, bundleNumber, resourceName, parent)) loadHandler(object);
    return 0;
}

// ---- pools

uint32_t GetResourceHash(const std::string& resName) { return resName.empty() ? 0 : Xxh32(resName); }

bool ContainsInPool(E_POOL_TYPE poolType, uint32_t refID) {
    return helpers->objectPoolManager && helpers->objectPoolManager->Contains(poolType, refID);
}

Object LoadPool(E_POOL_TYPE poolType, uint32_t refID) {
    // A refID of 0, which an empty name also gives, stands for an object that isn't pooled, so the
    // pool isn't even asked.
    return refID && helpers->objectPoolManager ? helpers->objectPoolManager->Load(poolType, refID) : nullptr;
}

Object LoadPool(E_POOL_TYPE poolType, const std::string& resName) {
    return LoadPool(poolType, GetResourceHash(resName));
}

void FreePool(E_POOL_TYPE poolType, uint32_t refID, Object obj) {
    // The counterpart of the check in LoadPool: an object without a refID could never be found
    // again, so it is destroyed instead of kept.
    if (!refID)
        Destroy(obj);
    else if (helpers->objectPoolManager)
        helpers->objectPoolManager->Free(poolType, refID, obj);
}

void FreePool(E_POOL_TYPE poolType, const std::string& resName, Object obj) {
    FreePool(poolType, GetResourceHash(resName), obj);
}

void CompactObjectPool(bool trashAll) {
    if (auto pools = helpers->objectPoolManager) pools->Compact(trashAll);
}

void ScheduledCompactObjectPool() {
    if (auto pools = helpers->objectPoolManager) pools->ScheduledCompact();
}

void StopObjectPooling() {
    // The manager itself stays, but LoadPool finds nothing from now on, so CreateTemplateInstance
    // makes a new model each time.
    if (auto pools = helpers->objectPoolManager) pools->Stop();
}

bool IsObjectPoolingActive() { return helpers->objectPoolManager && helpers->objectPoolManager->IsPoolingActive(); }

void PrintObjectPoolStats() {
    if (auto pools = helpers->objectPoolManager) pools->PrintStats();
}

Object CreateTemplateInstance(E_POOL_TYPE poolType, E_BUNDLE_TYPE bundleType, int bundleNumber, uint32_t refID,
    const std::string& resName, Object parent) {
    auto object = LoadPool(poolType, refID);
    if (!object) object = MakeTownModel(poolType, bundleType, bundleNumber, resName);
    return object ? Place(object, parent) : nullptr;
}

int64_t CreateTemplateInstanceAsync(E_POOL_TYPE poolType, E_BUNDLE_TYPE bundleType, int bundleNumber, uint32_t refID,
    const std::string& resName, Object parent, LoadHandler loadHandler) {
    // An object waiting in the pool needs no loading, so it is delivered immediately even where
    // loading in the background is possible.
    if (!ContainsInPool(poolType, refID) && CanLoadAsync(bundleType, bundleNumber, resName))
        return ResourceManager::Instance().AddAsyncOperation(
            LoadAsync<Template>(bundleType, bundleNumber, resName), [=](int64_t, Ref<Obj> made) {
                // The parent or the receiver may have gone while the template was loading.
                // Checking before Instantiate avoids creating a model that nobody would own.
                if (!parent || !loadHandler->IsAlive()) return;
                auto object = Instantiate(As<Template>(made));
                object->name = resName;
                loadHandler->Do(Place(object, parent));
            });
    if (auto object = CreateTemplateInstance(poolType, bundleType, bundleNumber, refID, resName, parent))
        loadHandler->Do(object);
    return 0;
}
}
