#pragma once
#include "engine/app/application.h"
#include "engine/object/scene_object.h"
#include "foundation/format.h"

// Switches for objects that may not be there: then nothing happens.
namespace EngineUtil {
inline Ptr<SceneObject> FindChild(Ptr<SceneObject> object, const std::string& path) {
    return object ? object->Find(path) : nullptr;
}
inline void SetActive(Ptr<SceneObject> object, bool active) {
    if (object) object->SetActive(active);
}
inline void SetActive(Ptr<SceneObject> object, const std::string& path, bool active) {
    SetActive(FindChild(object, path), active);
}
inline void Activate(Ptr<SceneObject> object, const std::string& path = "") { SetActive(object, path, true); }
inline void Deactivate(Ptr<SceneObject> object, const std::string& path = "") { SetActive(object, path, false); }

inline std::string GetPersistentDataPath() { return Application::DataFolder(); }
inline std::string GetMemory(int64_t bytes) { // 1.50 GB
    constexpr int64_t mb = 1 << 20, gb = 1 << 30;
    return bytes >= gb   ? Format("{0:f2} GB", double(bytes) / gb)
           : bytes >= mb ? Format("{0:f2} MB", double(bytes) / mb)
                         : Format("{0:f2} KB", double(bytes) / 1024);
}
}
