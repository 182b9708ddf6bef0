#pragma once
#include "engine/math/bounds.h"
#include "engine/tween/tween_curve.h"
#include "foundation/transform_extensions.h"

// Functions for a scene object and its whole subtree: first the object itself, then its children in order. They include
// inactive objects, unless noted otherwise.
namespace GOHelper {
void ForeachRecursively(Ptr<SceneObject> object, const Action<Ptr<SceneObject>>& f);
Ptr<SceneObject> FindChild(Ptr<SceneObject> object, const std::string& name, bool onlyActive = false);
Ptr<SceneObject> FindChildEndsWith(Ptr<SceneObject> object, const std::string& text);
void FindChildrenStartsWith(Ptr<SceneObject> object, const std::string& prefix, std::vector<Ptr<SceneObject>>& found);
void SetLayerRecursively(Ptr<SceneObject> object, int layer);
// Gets the box around the colliders of active objects, except touch-only colliders. Returns false if there are none.
bool GetBounds(Ptr<SceneObject> object, Bounds& bounds);

using ::GetOrAddComponent;
// Searches the object, then its ancestors. Without includeInactive, the search ends at the first inactive object.
template<class T> Ptr<T> GetComponentInParent(Ptr<SceneObject> object, bool includeInactive = false) {
    for (; object && (includeInactive || object->ActiveSelf()); object = object->Parent())
        if (auto found = object->Get<T>()) return found;
    return nullptr;
}
// Returns the object itself or an ancestor, whichever is touchable. For a TouchProxy, returns the thing it stands for.
Ptr<SceneObject> FindTouchableObject(Ptr<SceneObject> object);
// Returns the whole thing that this object is part of. For touch-only objects such as marks, returns the object itself.
Ptr<SceneObject> FindWholeObstacle(Ptr<SceneObject> object);
inline bool IsActive(Ptr<Component> c) { return c && c->object && c->object->Active(); }

// ---- looks
// Unless noted otherwise, these only change the renderers of active objects.
void SetRenderQueue(Ptr<SceneObject> object, int queueOffset); // 0: the shader's own queue
void EnableAlpha(Ptr<SceneObject> object, int queueOffset);    // uses the transparent variant of each shader
void DisableAlpha(Ptr<SceneObject> object);
void SetAlpha(Ptr<SceneObject> object, float alpha);
// Ends a fade. Includes inactive objects, such as models that return to a pool.
void MakeOpaque(Ptr<SceneObject> object);
Routine FadeAlpha(Ptr<SceneObject> object, float from, float to, float seconds, TweenType curve); // needs EnableAlpha
inline void SetHeightScale(Ptr<SceneObject> object, float scale) { object->scale = {1, scale, 1}; }
void SetAs3DGUIObject(Ptr<SceneObject> object); // makes the object, without its children, visible in the UI

// ---- drawing a thing over everything else while the player is placing it
using SavedLayers = std::vector<std::pair<Ptr<SceneObject>, int>>;
void EnableOverlayRendering(Ptr<SceneObject> object, SavedLayers& saved);
void DisableOverlayRendering(SavedLayers& saved);

// ---- what characters stand on
void DisableMoutableColliders(Ptr<SceneObject> object);
void EnableMoutableColliders(Ptr<SceneObject> object);
// Returns the object at most half a unit below `object`. Returns null if nothing is there, or if it has no Identity.
Ptr<SceneObject> DetectBelowObject(Ptr<SceneObject> object);
}
