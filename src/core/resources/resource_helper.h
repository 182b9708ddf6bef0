#pragma once
#include "core/assets/asset_bundle_loader.h"
#include "engine/assets/assets.h"
#include "engine/object/scene_object.h"
#include "engine/render/image.h"

// Makes scene objects from templates and keeps freed models for the next of their kind.
namespace ResourceHelper { // TODO pools
inline constexpr bool IsObjectPoolingActive = true;
Ptr<SceneObject> CreateFarm(Ptr<SceneObject> parent, int32_t refID, const std::string& name);
Ptr<SceneObject> CreateCrop(Ptr<SceneObject> parent, int32_t refID, const std::string& name);
Ptr<SceneObject> CreateEffect(Ptr<SceneObject> parent, const std::string& name);
void DestroyFarm(int32_t refID, Ptr<SceneObject> model);

void Initialize();
Ptr<AssetBundleLoader> GetAssetBundleLoader();

// An asset by its name, with or without extension; null when there is none.
template<class T> Ref<T> Load(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& name) {
    return As<T>(GetAssetBundleLoader()->Load(bundleType, bundleNumber, name, T::Kind));
}
template<class T> Ref<AssetRequest> LoadAsync(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& name) {
    return GetAssetBundleLoader()->LoadAsync(bundleType, bundleNumber, name, T::Kind);
}

// A picture for the time of loading, and the number of the tip that goes with it; 0: there are none yet.
inline Ref<gfx::Image> GetLoadingTipTexture(int& tipNumber) { // TODO
    tipNumber = 0;
    return nullptr;
}

inline void Uninitialize() {} // TODO the pools, in all of these
inline void CompactObjectPool(bool /*trashAll*/) {}
inline void ScheduledCompactObjectPool() {}
inline void StopObjectPooling() {}
inline void UnloadUnusedAssets(bool /*forced*/) {}
}
