#pragma once
#include "engine/object/scene_object.h"

namespace GOHelper { // TODO the searches below and around an object
inline Ptr<SceneObject> DetectBelowObject(Ptr<SceneObject>) { return nullptr; }
inline void DisableMoutableColliders(Ptr<SceneObject>) {}
inline void EnableMoutableColliders(Ptr<SceneObject>) {}
}
