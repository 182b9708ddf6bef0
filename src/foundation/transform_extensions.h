// Short names for what is done to many a scene object.
#pragma once
#include "engine/object/scene_object.h"

inline void ResetLocal(Ptr<SceneObject> object) { // as if it had just been made where its parent stands
    object->position = {};
    object->rotation = {};
    object->scale = {1, 1, 1};
}
inline void DestroyImmediateChildren(Ptr<SceneObject> object) {
    while (!object->Children().empty()) DestroyNow(Ptr<SceneObject>(object->Children()[0]));
}
