#pragma once
#include "engine/math/bounds.h"
#include "engine/tween/tween_curve.h"
#include "foundation/transform_extensions.h"

// Works on a scene object with everything below it: the object itself first, then its children in their order, inactive
// ones too where nothing else is said.
namespace GOHelper {
void ForeachRecursively(Ptr<SceneObject> object, const Action<Ptr<SceneObject>>& f);
Ptr<SceneObject> FindChild(Ptr<SceneObject> object, const std::string& name, bool onlyActive = false);
Ptr<SceneObject> FindChildEndsWith(Ptr<SceneObject> object, const std::string& text);
void FindChildrenStartsWith(Ptr<SceneObject> object, const std::string& prefix, std::vector<Ptr<SceneObject>>& found);
void SetLayerRecursively(Ptr<SceneObject> object, int layer);
// Around all colliders that are on, except what only touches meet. False: there are none.
bool GetBounds(Ptr<SceneObject> object, Bounds& bounds);

using ::GetOrAddComponent;
// Here or above. Without includeInactive, nothing above an object that is switched off is found.
template<class T> Ptr<T> GetComponentInParent(Ptr<SceneObject> object, bool includeInactive = false) {
    for (; object && (includeInactive || object->ActiveSelf()); object = object->Parent())
        if (auto found = object->Get<T>()) return found;
    return nullptr;
}
Ptr<SceneObject> FindTouchableObject(Ptr<SceneObject> object); // here or above; of a picture its thing
// What hides somebody together with this part of it: the whole thing, but no more than a mark.
Ptr<SceneObject> FindObstacle(Ptr<SceneObject> object);
inline bool IsActive(Ptr<Component> c) { return c && c->object && c->object->Active(); }

// ---- looks, of the renderers that are active
void SetRenderQueue(Ptr<SceneObject> object, int queueOffset); // 0: back to the shader's own
void EnableAlpha(Ptr<SceneObject> object, int queueOffset);    // with the transparent kind of each shader
void DisableAlpha(Ptr<SceneObject> object);
void SetAlpha(Ptr<SceneObject> object, float alpha);
void MakeOpaque(Ptr<SceneObject> object); // ends a fade, also of what is off: a model that goes back to its pool is
Routine FadeAlpha(Ptr<SceneObject> object, float from, float to, float seconds, TweenType curve); // after EnableAlpha
inline void SetHeightScale(Ptr<SceneObject> object, float scale) { object->scale = {1, scale, 1}; }
void SetAs3DGUIObject(Ptr<SceneObject> object); // the object alone: to be seen within the UI

// ---- drawn over everything else while it is placed
using SavedLayers = std::vector<std::pair<Ptr<SceneObject>, int>>;
void EnableOverlayRendering(Ptr<SceneObject> object, SavedLayers& saved);
void DisableOverlayRendering(SavedLayers& saved);

// ---- what characters stand on
void DisableMoutableColliders(Ptr<SceneObject> object);
void EnableMoutableColliders(Ptr<SceneObject> object);
Ptr<SceneObject> DetectBelowObject(Ptr<SceneObject> object); // with an identity, half a unit down at most
}
