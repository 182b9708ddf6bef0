#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/render/color.h"
#include "foundation/text/format.h"
#include "foundation/text/text_encoding.h"

struct AssetKind;
class Element;

// Functions for scene objects that may be null. If so, setters do nothing, and getters return null, zero or an empty
// string. The exceptions are the scale of a null component, which is 1, and ClearComponent, which needs an object.
namespace EngineUtil {
// A scene object. Any of its components can be passed instead.
struct Object : Ptr<SceneObject> {
    Object(std::nullptr_t) {}
    Object(const Ptr<SceneObject>& object) : Ptr(object) {}
    template<std::derived_from<Component> C>
    Object(const Ptr<C>& component) : Ptr(component ? component->object : nullptr) {}
    Object(const Component* component) : Ptr(component ? component->object : nullptr) {}
};

// ---- objects and components
template<class T> Ptr<T> GetComponent(Object o) { return o ? o->GetOrAdd<T>() : nullptr; } // adds it if it is missing
template<class T> Ptr<T> AddComponent(Object o) { return GetComponent<T>(o); }             // doesn't add a second one
template<class T> void ClearComponent(Object o) {
    for (auto& component : o->GetAll<T>()) DestroyNow(Ptr<Component>(component));
}
Ptr<SceneObject> Instantiate(Object o); // returns a copy
void Destroy(Object o);                 // takes effect at the end of the frame
void DestroyImmediate(Object o);
void DestroyComponent(Ptr<Component> component);
void DestroyImmediateComponent(Ptr<Component> component);
template<class T> void DestroyAsset(Ref<T>& asset) { asset = nullptr; } // the asset is freed with its last reference
template<class T> void DestroyImmediateAsset(Ref<T>& asset) { DestroyAsset(asset); }

void SetActive(Object o, bool active);
void SetActive(Object o, const std::string& path, bool active);
inline void Activate(Object o, const std::string& path = "") { SetActive(o, path, true); }
inline void Deactivate(Object o, const std::string& path = "") { SetActive(o, path, false); }
inline bool IsActive(Object o) { return o && o->ActiveSelf(); } // regardless of its parents

void SetSceneObjectName(Object o, std::string name);
inline std::string GetSceneObjectName(Object o) { return o ? o->name : ""; }
inline std::string GetSceneObjectFullName(Object o) { return o ? o->Path() : ""; }

// ---- the tree
inline Ptr<SceneObject> GetParent(Object o) { return o ? o->Parent() : nullptr; }
inline Ptr<SceneObject> FindChild(Object o, const std::string& path) { return o ? o->Find(path) : nullptr; }
template<class T> Ptr<T> FindChild(Object o, const std::string& path) {
    auto child = FindChild(o, path);
    return child ? child->Get<T>() : nullptr;
}
// The child gets the parent's layer. Without `reset`, it keeps its position in the world.
void AddChild(Object parent, Object child, bool reset = true);
void AddChild(Object parent, Object child, Vec3 scale, Vec3 position, Vec3 angles);
void ClearChildren(Object o); // detaches the children immediately and destroys them at the end of the frame

using Comparison = Fn<int(const SceneObject& a, const SceneObject& b)>; // below 0: a comes first
int SortByName(const SceneObject& a, const SceneObject& b); // alphabetically, by the rules of the player's language
inline int ReverseSortByName(const SceneObject& a, const SceneObject& b) { return SortByName(b, a); }
void SortTransform(Object o, Comparison comparison = SortByName); // sorts the children of the object

// ---- position, scale and angles within the parent
inline Vec3 GetLocalPosition(Object o) { return o ? o->position : Vec3{}; }
inline float GetLocalPositionX(Object o) { return GetLocalPosition(o).x; }
inline float GetLocalPositionY(Object o) { return GetLocalPosition(o).y; }
inline float GetLocalPositionZ(Object o) { return GetLocalPosition(o).z; }
void SetLocalPosition(Object o, Vec3 position);
inline void SetLocalPosition(Object o, float x, float y, float z) { SetLocalPosition(o, {x, y, z}); }
void SetLocalPositionX(Object o, float x);
void SetLocalPositionY(Object o, float y);
void SetLocalPositionZ(Object o, float z);

inline Vec3 GetLocalScale(Ptr<SceneObject> o) { return o ? o->scale : Vec3{}; }
inline Vec3 GetLocalScale(Ptr<Component> c) { return c ? GetLocalScale(c->object) : Vec3{1, 1, 1}; }
void SetLocalScale(Object o, Vec3 scale);
inline void SetLocalScale(Object o, float x, float y, float z) { SetLocalScale(o, {x, y, z}); }
void SetLocalScaleX(Object o, float x);
void SetLocalScaleY(Object o, float y);
void SetLocalScaleZ(Object o, float z);

inline Vec3 GetLocalEulerAngles(Object o) { return o ? o->Angles() : Vec3{}; }
inline float GetLocalEulerAnglesX(Object o) { return GetLocalEulerAngles(o).x; }
inline float GetLocalEulerAnglesY(Object o) { return GetLocalEulerAngles(o).y; }
inline float GetLocalEulerAnglesZ(Object o) { return GetLocalEulerAngles(o).z; }
void SetLocalEulerAngles(Object o, Vec3 degrees);
inline void SetLocalEulerAngles(Object o, float x, float y, float z) { SetLocalEulerAngles(o, {x, y, z}); }
void SetLocalEulerAnglesX(Object o, float x);
void SetLocalEulerAnglesY(Object o, float y);
void SetLocalEulerAnglesZ(Object o, float z);

// ---- the box of an object's widget
// An object without a widget is treated like null.
Vec3 GetAnchoredPosition(Object o);
inline float GetAnchoredPositionX(Object o) { return GetAnchoredPosition(o).x; }
inline float GetAnchoredPositionY(Object o) { return GetAnchoredPosition(o).y; }
inline float GetAnchoredPositionZ(Object o) { return GetAnchoredPosition(o).z; }
void SetAnchoredPosition(Object o, Vec3 position);
void SetAnchoredPosition(Object o, Vec2 position); // keeps z
inline void SetAnchoredPosition(Object o, float x, float y) { SetAnchoredPosition(o, Vec2{x, y}); }
inline void SetAnchoredPosition(Object o, float x, float y, float z) { SetAnchoredPosition(o, Vec3{x, y, z}); }
void SetAnchoredPositionX(Object o, float x);
void SetAnchoredPositionY(Object o, float y);
void SetAnchoredPositionZ(Object o, float z);

Vec2 GetSizeDelta(Object o);
inline float GetSizeDeltaX(Object o) { return GetSizeDelta(o).x; }
inline float GetSizeDeltaY(Object o) { return GetSizeDelta(o).y; }
void SetSizeDelta(Object o, Vec2 size);
inline void SetSizeDelta(Object o, float x, float y) { SetSizeDelta(o, {x, y}); }
inline void SetSizeDeltaX(Object o, float x) { SetSizeDelta(o, x, GetSizeDeltaY(o)); }
inline void SetSizeDeltaY(Object o, float y) { SetSizeDelta(o, GetSizeDeltaX(o), y); }
inline void SetSizeDeltaWidth(Object o, float width) { SetSizeDeltaX(o, width); }
inline void SetSizeDeltaHeight(Object o, float height) { SetSizeDeltaY(o, height); }
// These two move one corner of the box to a position in the parent. The opposite corner stays where it is.
void SetOffsetMin(Object o, Vec2 corner); // the lower left corner
void SetOffsetMax(Object o, Vec2 corner); // the upper right corner

// `pivot`: from 0,0 at the lower left to 1,1 at the upper right. Uses the nearest of a widget's nine possible pivots.
void SetPivot(Object o, Vec2 pivot);
void SetPivotX(Object o, float x);
void SetPivotY(Object o, float y);

// ---- appearance and touches
void SetColor(Object o, Color color); // sets the widget's colour
void SetAlpha(Object o, float alpha); // sets the widget's alpha; without a widget, the panel's
// These two apply to the object's panel and everything in it. Without a panel, SetRaycasts applies to the object's
// touch box, and SetInteractable to its button, toggle, slider or text field.
void SetRaycasts(Object o, bool touchable);
void SetInteractable(Object o, bool interactable);
void SetSpriteGray(Ptr<Element> widget, bool gray);

// ---- texts, the screen, files
using ::Format;
using TextEncoding::ToBytes;
using TextEncoding::ToString;
inline constexpr double KB_LENGTH = 1 << 10, MB_LENGTH = 1 << 20, GB_LENGTH = 1 << 30;
std::string GetMemory(int64_t bytes); // 1.50 GB
bool IsLandscape();                   // a square screen counts as both landscape and portrait
bool IsPortrait();
std::string GetPersistentDataPath();
Ref<Obj> LoadResource(const std::string& path, const AssetKind& kind); // a built-in asset of the program, or null
template<class T> Ref<T> LoadResource(const std::string& path) { return As<T>(LoadResource(path, T::Kind)); }

// ---- angles on the screen: degrees from 0 up to 360, clockwise from +y
inline float Distance(Vec2 a, Vec2 b) { return Length(b - a); }
inline float Distance(float x1, float y1, float x2, float y2) { return Distance({x1, y1}, {x2, y2}); }
float GetAngle(Vec3 start, Vec3 end);
float GetAngle(float degrees);
Vec3 GetAngleNormalize(float degrees); // the unit vector in this direction
}
