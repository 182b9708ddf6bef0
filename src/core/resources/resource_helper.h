#pragma once
#include "engine/object/scene_object.h"

// Makes scene objects from templates and keeps freed models for the next of their kind.
namespace ResourceHelper { // TODO bundles, pools, asynchronous loading
inline constexpr bool IsObjectPoolingActive = true;
Ptr<SceneObject> CreateFarm(Ptr<SceneObject> parent, int32_t refID, const std::string& name);
Ptr<SceneObject> CreateCrop(Ptr<SceneObject> parent, int32_t refID, const std::string& name);
Ptr<SceneObject> CreateEffect(Ptr<SceneObject> parent, const std::string& name);
void DestroyFarm(int32_t refID, Ptr<SceneObject> model);
void EnableOverlayRendering(Ptr<SceneObject> model);

inline void Initialize() {} // TODO the pools, in all of these
inline void Uninitialize() {}
inline void CompactObjectPool(bool /*trashAll*/) {}
inline void ScheduledCompactObjectPool() {}
inline void StopObjectPooling() {}
inline void UnloadUnusedAssets(bool /*forced*/) {}
}
