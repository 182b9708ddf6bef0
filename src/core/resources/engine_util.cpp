/*
 * Changes scene objects and their widgets for callers that don't check for null first. The setters
 * of a single coordinate read the whole vector, replace one part and write it back through the
 * full setter, so the null check sits in one place. The functions for boxes go through ComponentOf
 * or WithWidget, which turn an object without a widget into null and so into a call that does
 * nothing. The rest turns memory sizes into text, reports the shape of the screen, loads built-in
 * assets and works out angles.
 */
#include "core/resources/engine_util.h"
#include "core/locale/locale.h"
#include "engine/app/application.h"
#include "engine/assets/assets.h"
#include "engine/object/template.h"
#include "engine/render/screen.h"
#include "engine/ui/controls.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/text_input.h"
#include "engine/ui/touch_box.h"
#include "foundation/transform_extensions.h"
#include <algorithm>
#include <numbers>

namespace EngineUtil {
namespace {
constexpr float radiansPerDegree = std::numbers::pi_v<float> / 180;

template<class T> Ptr<T> ComponentOf(Object o) { return o ? o->Get<T>() : nullptr; }

// Passes the object on only if it has a widget. Returning null otherwise lets the anchored
// functions reuse the local position ones as they are.
Object WithWidget(Object o) { return ComponentOf<Element>(o); }

Vec3 With(Vec3 v, float Vec3::* coordinate, float value) {
    v.*coordinate = value;
    return v;
}

// Moves a corner of a widget's box to a position in the parent. `corner`: 0,0 is the lower left, 1,1 the upper right.
void MoveCorner(Object o, Vec3 corner, Vec2 to) {
    auto widget = ComponentOf<Element>(o);
    if (!widget) return;
    // The corner opposite the moved one is the fixed point. Take a widget of 100 by 50 at 0,0 with
    // a centred pivot whose upper right corner goes to 80,25: the fixed corner is -50,-25, the
    // size becomes 130 by 50 and the position 15,0.
    Vec3 pivot = PivotOffset(widget->pivot), opposite = Vec3{1, 1, 0} - corner;
    Vec3 fixed = o->position + Times(opposite - pivot, widget->size);
    // For x and y, corner - opposite is 1 or -1, which keeps the size positive for either corner
    // as long as it doesn't cross the fixed one.
    widget->size = Times(Vec3{to.x, to.y, 0} - fixed, corner - opposite);
    // Has to come after the new size, because the distance from the pivot to the fixed corner
    // depends on it.
    o->position = fixed - Times(opposite - pivot, widget->size);
}

Vec3 PivotOf(Object o) {
    auto widget = ComponentOf<Element>(o);
    return widget ? PivotOffset(widget->pivot) : Vec3{};
}
}

// ---- objects and components
Ptr<SceneObject> Instantiate(Object o) { return o ? Clone(o) : nullptr; }

void Destroy(Object o) {
    if (o) ::Destroy(Ptr<SceneObject>(o));
}

void DestroyImmediate(Object o) {
    if (o) DestroyNow(Ptr<SceneObject>(o));
}

void DestroyComponent(Ptr<Component> component) {
    if (component) ::Destroy(component);
}

void DestroyImmediateComponent(Ptr<Component> component) {
    if (component) DestroyNow(component);
}

void SetActive(Object o, bool active) {
    if (o) o->SetActive(active);
}

void SetActive(Object o, const std::string& path, bool active) { SetActive(FindChild(o, path), active); }

void SetSceneObjectName(Object o, std::string name) {
    if (o) o->name = std::move(name);
}

// ---- the tree
void AddChild(Object parent, Object child, bool reset) {
    if (!parent || !child) return;
    child->SetParentInPlace(parent);
    child->layer = parent->layer;
    if (reset) ResetLocal(child);
}

void AddChild(Object parent, Object child, Vec3 scale, Vec3 position, Vec3 angles) {
    if (!parent || !child) return;
    AddChild(parent, child);
    child->scale = scale;
    child->position = position;
    child->SetAngles(angles);
}

void ClearChildren(Object o) {
    if (!o) return;
    for (auto& child : ToEnumerable(o)) {
        ::Destroy(child);
        // The destruction above waits until the end of the frame. Without this line, the old
        // children would still be found under the parent, next to those added later in the same
        // frame.
        child->SetParentInPlace(nullptr);
    }
}

int SortByName(const SceneObject& a, const SceneObject& b) {
    return Locale::Current()->Culture()->Compare(a.name, b.name);
}

void SortTransform(Object o, Comparison comparison) {
    // SortChildren is told whether a comes before b, so only a result below 0 counts, and equal
    // names give false both ways.
    if (o) o->SortChildren([=](const SceneObject& a, const SceneObject& b) { return comparison(a, b) < 0; });
}

// ---- position, scale and angles
void SetLocalPosition(Object o, Vec3 position) {
    if (o) o->position = position;
}

void SetLocalPositionX(Object o, float x) { SetLocalPosition(o, With(GetLocalPosition(o), &Vec3::x, x)); }

void SetLocalPositionY(Object o, float y) { SetLocalPosition(o, With(GetLocalPosition(o), &Vec3::y, y)); }

void SetLocalPositionZ(Object o, float z) { SetLocalPosition(o, With(GetLocalPosition(o), &Vec3::z, z)); }

void SetLocalScale(Object o, Vec3 scale) {
    if (o) o->scale = scale;
}

void SetLocalScaleX(Object o, float x) { SetLocalScale(o, With(GetLocalScale(o), &Vec3::x, x)); }

void SetLocalScaleY(Object o, float y) { SetLocalScale(o, With(GetLocalScale(o), &Vec3::y, y)); }

void SetLocalScaleZ(Object o, float z) { SetLocalScale(o, With(GetLocalScale(o), &Vec3::z, z)); }

void SetLocalEulerAngles(Object o, Vec3 degrees) {
    if (o) o->SetAngles(degrees);
}

void SetLocalEulerAnglesX(Object o, float x) { SetLocalEulerAngles(o, With(GetLocalEulerAngles(o), &Vec3::x, x)); }

void SetLocalEulerAnglesY(Object o, float y) { SetLocalEulerAngles(o, With(GetLocalEulerAngles(o), &Vec3::y, y)); }

void SetLocalEulerAnglesZ(Object o, float z) { SetLocalEulerAngles(o, With(GetLocalEulerAngles(o), &Vec3::z, z)); }

// ---- boxes
Vec3 GetAnchoredPosition(Object o) { return GetLocalPosition(WithWidget(o)); }

void SetAnchoredPosition(Object o, Vec3 position) { SetLocalPosition(WithWidget(o), position); }

void SetAnchoredPosition(Object o, Vec2 position) {
    SetAnchoredPosition(o, position.x, position.y, GetAnchoredPositionZ(o));
}

void SetAnchoredPositionX(Object o, float x) { SetLocalPositionX(WithWidget(o), x); }

void SetAnchoredPositionY(Object o, float y) { SetLocalPositionY(WithWidget(o), y); }

void SetAnchoredPositionZ(Object o, float z) { SetLocalPositionZ(WithWidget(o), z); }

Vec2 GetSizeDelta(Object o) {
    auto widget = ComponentOf<Element>(o);
    return widget ? Vec2{widget->size.x, widget->size.y} : Vec2{};
}

void SetSizeDelta(Object o, Vec2 size) {
    if (auto widget = ComponentOf<Element>(o)) widget->size = {size.x, size.y, 0};
}

void SetOffsetMin(Object o, Vec2 corner) { MoveCorner(o, PivotOffset(Pivot::BottomLeft), corner); }

void SetOffsetMax(Object o, Vec2 corner) { MoveCorner(o, PivotOffset(Pivot::TopRight), corner); }

void SetPivot(Object o, Vec2 pivot) {
    // Turns 0 to 1 into 0, 1 or 2: 0.2 gives 0, 0.3 gives 1 and 0.75 gives 2. Clamping first keeps
    // the number below within the nine pivots.
    auto third = [](float part) { return int(std::lround(std::clamp(part, 0.f, 1.f) * 2)); };
    // Pivots are numbered row by row from the top, hence 1 - y: the lower right, 1,0, gives 2 * 3
    // + 2 = 8.
    if (auto widget = ComponentOf<Element>(o)) widget->pivot = Pivot(third(1 - pivot.y) * 3 + third(pivot.x));
}

void SetPivotX(Object o, float x) { SetPivot(o, {x, PivotOf(o).y}); }

void SetPivotY(Object o, float y) { SetPivot(o, {PivotOf(o).x, y}); }

// ---- appearance and touches
void SetColor(Object o, Color color) {
    if (auto widget = ComponentOf<Element>(o)) widget->color = color;
}

void SetAlpha(Object o, float alpha) {
    if (auto widget = ComponentOf<Element>(o))
        widget->color.a = alpha;
    else if (auto panel = ComponentOf<LayerPanel>(o))
        panel->alpha = alpha;
}

void SetRaycasts(Object o, bool touchable) {
    if (auto panel = ComponentOf<LayerPanel>(o))
        panel->touchable = touchable;
    else if (auto box = ComponentOf<TouchBox>(o))
        box->SetEnabled(touchable);
}

void SetInteractable(Object o, bool interactable) {
    // Only the first component found is switched, so a button on an object with a panel keeps its
    // own setting.
    if (auto panel = ComponentOf<LayerPanel>(o))
        panel->interactable = interactable;
    else if (auto button = ComponentOf<PushButton>(o))
        button->SetEnabled(interactable);
    else if (auto toggle = ComponentOf<Toggle>(o))
        toggle->SetEnabled(interactable);
    else if (auto slider = ComponentOf<SlideBar>(o))
        slider->SetEnabled(interactable);
    else if (auto field = ComponentOf<TextInput>(o))
        field->SetEnabled(interactable);
}

void SetSpriteGray(Ptr<Element> widget, bool gray) {
    if (widget) widget->gray = gray ? 1 : 0;
}

// ---- texts, the screen, files
std::string GetMemory(int64_t bytes) {
    auto n = double(bytes);
    if (n >= GB_LENGTH) return Format("{0:f2} GB", n / GB_LENGTH);
    if (n >= MB_LENGTH) return Format("{0:f2} MB", n / MB_LENGTH);
    // Anything under 1 MB is shown in KB, even 0: 1536 bytes give 1.50 KB.
    return Format("{0:f2} KB", n / KB_LENGTH);
}

bool IsLandscape() { return Screen->width >= Screen->height; }

bool IsPortrait() { return Screen->height >= Screen->width; }

std::string GetPersistentDataPath() { return Application::DataFolder(); }

Ref<Obj> LoadResource(const std::string& path, const AssetKind& kind) { return Assets::BuiltIn()->Load(path, kind); }

// ---- angles on the screen
float GetAngle(Vec3 start, Vec3 end) {
    Vec3 way = end - start;
    // With x before y in atan2, 0 is straight up: a way of 1,0 gives 90, and -1,0 gives -90, which
    // the other overload turns into 270. z is ignored, and equal points give 0.
    return GetAngle(std::atan2(way.x, way.y) / radiansPerDegree);
}

float GetAngle(float degrees) {
    float rest = std::fmod(degrees, 360.f);
    return rest < 0 ? std::fmod(rest + 360, 360.f) : rest; // a tiny angle below 0 would otherwise round to 360
}

Vec3 GetAngleNormalize(float degrees) {
    constexpr Vec3 axes[] = {{0, 1, 0}, {1, 0, 0}, {0, -1, 0}, {-1, 0, 0}}; // exact, unlike sine and cosine
    float angle = GetAngle(degrees);
    // The angle is below 360, so the index is 0 to 3: 450 becomes 90 and picks axes[1].
    if (std::fmod(angle, 90.f) == 0) return axes[int(angle) / 90];
    return {std::sin(angle * radiansPerDegree), std::cos(angle * radiansPerDegree), 0};
}
}
