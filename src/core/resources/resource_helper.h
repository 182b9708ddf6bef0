#pragma once
#include "core/assets/bundle_type.h"
#include "engine/assets/assets.h"
#include "engine/object/scene_object.h"
#include "engine/render/image.h"

// Makes scene objects from templates and keeps freed models for the next of their kind.
namespace ResourceHelper { // TODO bundles, pools, asynchronous loading
inline constexpr bool IsObjectPoolingActive = true;
Ptr<SceneObject> CreateFarm(Ptr<SceneObject> parent, int32_t refID, const std::string& name);
Ptr<SceneObject> CreateCrop(Ptr<SceneObject> parent, int32_t refID, const std::string& name);
Ptr<SceneObject> CreateEffect(Ptr<SceneObject> parent, const std::string& name);
void DestroyFarm(int32_t refID, Ptr<SceneObject> model);

// An asset by its name, with or without extension; null when there is none.
template<class T> Ref<T> Load(E_BUNDLE_TYPE, int /*bundleNumber*/, const std::string& name) {
    return Assets::BuiltIn()->Load<T>(name);
}
template<class T> Ref<AssetRequest> LoadAsync(E_BUNDLE_TYPE, int /*bundleNumber*/, const std::string& name) {
    return Assets::BuiltIn()->LoadAsync<T>(name);
}

// A picture for the time of loading, and the number of the tip that goes with it; 0: there are none yet.
inline Ref<gfx::Image> GetLoadingTipTexture(int& tipNumber) { // TODO
    tipNumber = 0;
    return nullptr;
}

inline void Initialize() {} // TODO the pools, in all of these
inline void Uninitialize() {}
inline void CompactObjectPool(bool /*trashAll*/) {}
inline void ScheduledCompactObjectPool() {}
inline void StopObjectPooling() {}
inline void UnloadUnusedAssets(bool /*forced*/) {}
}
