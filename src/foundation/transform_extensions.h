// Shortcuts for common operations on scene objects.
#pragma once
#include "engine/object/component.h"

template<class T> Ptr<T> GetOrAddComponent(Ptr<SceneObject> object) { return object->GetOrAdd<T>(); }
template<class T> Ptr<T> GetOrAddComponent(Ptr<Component> beside) { return beside->GetOrAdd<T>(); }

inline std::vector<Ptr<SceneObject>> ToEnumerable(Ptr<SceneObject> object) { // returns a copy of the list of children
    return {object->Children().begin(), object->Children().end()};
}
inline void ResetLocal(Ptr<SceneObject> object) { // moves the object to its parent's origin, without rotation or scale
    object->position = {};
    object->rotation = {};
    object->scale = {1, 1, 1};
}
inline void DestroyImmediateChildren(Ptr<SceneObject> object) {
    for (auto& child : ToEnumerable(object))
        if (child) DestroyNow(child);
}
