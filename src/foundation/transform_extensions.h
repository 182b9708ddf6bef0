// Short names for what is done to many a scene object.
#pragma once
#include "engine/object/component.h"

template<class T> Ptr<T> GetOrAddComponent(Ptr<SceneObject> object) { return object->GetOrAdd<T>(); }
template<class T> Ptr<T> GetOrAddComponent(Ptr<Component> beside) { return beside->GetOrAdd<T>(); }

inline std::vector<Ptr<SceneObject>> ToEnumerable(Ptr<SceneObject> object) { // its children, as they are now
    return {object->Children().begin(), object->Children().end()};
}
inline void ResetLocal(Ptr<SceneObject> object) { // as if it had just been made where its parent stands
    object->position = {};
    object->rotation = {};
    object->scale = {1, 1, 1};
}
inline void DestroyImmediateChildren(Ptr<SceneObject> object) {
    for (auto& child : ToEnumerable(object))
        if (child) DestroyNow(child);
}
