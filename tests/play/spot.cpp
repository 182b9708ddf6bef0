/*
 * Turns a description of something in the game into the pixel where a finger would touch it, or
 * into the reason why it can't be touched. A spot holds either a grid cell or a finder that
 * searches the live scene for an object. Aiming asks the finder, tells widgets from things in the
 * town, projects a point to the screen and then asks the game what lies under that pixel. An empty
 * obstacle in the result means that the aim is good. For things and cells in the town, dragging
 * ignores widgets that cover them.
 */
#include "play/spot.h"
#include "core/resources/layer_def.h"
#include "engine/object/scene.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/flat/layout.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/screen.h"
#include "engine/ui/element.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "engine/ui/ui_walk.h"
#include "foundation/text/format.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/objects/go_helper.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include <sstream>

// ---- finding

static Ptr<SceneObject> FirstActive(const Fn<bool(SceneObject&)>& fits) {
    for (auto& root : Scene::Roots())
        if (auto found = root->First([&](SceneObject& o) { return o.Active() && fits(o); })) return found;
    return nullptr;
}

static Ptr<SceneObject> FirstWithIdentity(const Fn<bool(const Identity&)>& fits) {
    return FirstActive([&](SceneObject& o) { return o.Get<Identity>() && fits(*o.Get<Identity>()); });
}

// Matches the last name exactly and the earlier ones anywhere above it in the same order, so
// levels may be left out. For A/C and an object C under B under A, C matches, B is passed over and
// A completes the path.
static Ptr<SceneObject> FindByNames(const std::string& path) {
    std::vector<std::string> names;
    std::istringstream stream(path);
    for (std::string name; std::getline(stream, name, '/');) names.push_back(name);
    return FirstActive([&](SceneObject& o) {
        if (o.name != names.back()) return false;
        auto wanted = names.rbegin();
        for (Ptr<SceneObject> above = &o; above && wanted != names.rend(); above = above->Parent())
            if (above->name == *wanted) ++wanted;
        return wanted == names.rend();
    });
}

// A collapsed menu gives nothing, so the aim reports that the button isn't there.
static Ptr<SceneObject> FindActionButton(ActionButtonID id) {
    auto menu = WidgetManager::Instance().Get<TargetActionWidget>();
    return menu && menu->IsExpanded() ? menu->GetButton(id) : nullptr;
}

static std::vector<const TextLabel*> LabelsOnScreen() {
    constexpr float faintestAlpha = 0.1f;
    std::vector<const TextLabel*> labels;
    UIWalk walk;
    for (auto& layer : walk.layers)
        for (auto& widget : layer.widgets) {
            auto* label = dynamic_cast<const TextLabel*>(widget.element);
            if (label && !label->text.empty() && widget.alpha >= faintestAlpha) labels.push_back(label);
        }
    return labels;
}

std::vector<std::string> TextsOnScreen() {
    std::vector<std::string> texts;
    for (auto* label : LabelsOnScreen()) texts.push_back(gfx::WithoutMarkup(label->text));
    return texts;
}

Spot::Spot(Ptr<SceneObject> object) : Spot(object ? object->name : "nothing", [object] { return object; }) {}

Spot::Spot(InstanceID thing)
    : Spot(thing.ToString(), [thing] { return FirstWithIdentity([&](auto& it) { return it.ID() == thing; }); }) {}

Spot::Spot(GridPos cell) : description(Format("cell {0},{1}", cell.gridX, cell.gridY)), cell(cell) {}

Spot::Spot(ActionButtonID button) : Spot("the action " + Name(button), [button] { return FindActionButton(button); }) {}

Spot::Spot(const char* path) : Spot(path, [names = std::string(path)] { return FindByNames(names); }) {}

// A refID of 0 accepts any row of the kind.
Spot Thing(IdentifierType kind, int32_t refID) {
    auto fits = [=](const Identity& it) { return it.ID().Type == kind && (refID == 0 || it.refID == refID); };
    return {Name(kind) + (refID ? Format(" of row {0}", refID) : ""), [fits] { return FirstWithIdentity(fits); }};
}

// Needs the whole text, not a part of it, and of several matches keeps the last in the walk. The
// text is translated when the spot is made, while the description keeps it as given.
Spot Labelled(std::string text) {
    auto find = [text = TextInPlayersLanguage(text)] {
        Ptr<SceneObject> topmost;
        for (auto* label : LabelsOnScreen())
            if (gfx::WithoutMarkup(label->text) == text) topmost = label->object;
        return topmost;
    };
    return {'"' + text + '"', find};
}

// Climbs from the neighbour and searches below each ancestor in turn, so the nearest match wins:
// from a label in a list row, the row's own button is found before the climb reaches the whole
// list.
Spot Beside(Spot neighbour, std::string name) {
    auto find = [=]() -> Ptr<SceneObject> {
        for (auto around = neighbour.Object(); around; around = around->Parent())
            if (auto found = around->First([&](SceneObject& o) { return o.Active() && o.name == name; })) return found;
        return nullptr;
    };
    return {name + " beside " + neighbour.Description(), find};
}

// ---- aiming

static bool IsWidget(Ptr<SceneObject> object) { return bool(object->GetInParents<UIRoot>()); }

static bool IsOnScreen(Vec2 pixel, float margin) {
    float width = float(Screen->width), height = float(Screen->height);
    return gfx::Rect{margin, margin, width - 2 * margin, height - 2 * margin}.Has(pixel.x, pixel.y);
}

// Falls back step by step: the game's own bounds, then those of the active meshes, then the bare
// position, so something without a mesh still has a point to aim at.
static Bounds ExtentOf(Ptr<SceneObject> thing) {
    Bounds extent;
    if (GOHelper::GetBounds(thing, extent)) return extent;
    for (auto& part : thing->GetAllInChildren<MeshRenderer>(/*activeOnly=*/true)) extent.Include(part->WorldBounds());
    if (extent.Empty()) extent.Include(thing->WorldPosition());
    return extent;
}

static Ptr<SceneObject> ThingAt(Vec2 pixel) { return InputManager::Instance().ThingUnder(pixel); }

static Spot::Aim AimAtWidget(Ptr<SceneObject> widget) {
    auto box = widget->GetInParents<TouchBox>(); // a label is tapped through its button
    // A touch box that belongs to the widget's own branch is preferred to one above it.
    if (auto own = widget->GetInChildren<TouchBox>(/*activeOnly=*/true)) box = own;
    if (!box) return {{}, "it takes no touches"};
    Vec3 centre = widget->WorldPosition();
    // A box may lie off its widget's origin, so its middle is aimed at; for a box elsewhere the
    // widget's own position is used.
    if (box->object == widget) {
        gfx::Rect rect = box->Box();
        centre = widget->ToWorld({rect.x + rect.w / 2, rect.y + rect.h / 2, 0});
    }
    Vec2 pixel = widget->GetInParents<UIRoot>()->ToScreen(centre);
    if (!IsOnScreen(pixel, /*margin=*/0)) return {pixel, "it is off the screen"};
    auto touched = UITouches->At(pixel);
    if (touched && touched == box->Receiver()) return {pixel, ""};
    return {pixel, touched ? "it is covered by " + touched->Path() : "it is clipped, or takes no touches now"};
}

static Spot::Aim AimAtPoint(Vec3 point, bool throughWidgets) {
    constexpr float rimOfTheScreen = 60; // pixels, where nobody aims
    if (!Camera::Main()) return {{}, "no town is shown"};
    Vec3 seen = Camera::Main()->WorldToScreen(point);
    Vec2 pixel{seen.x, seen.y};
    // A z of 0 or less is not in front of the camera, though x and y may still look like a pixel.
    // With a width of 1280, x has to be between 60 and 1220.
    if (seen.z <= 0 || !IsOnScreen(pixel, rimOfTheScreen)) return {pixel, "it is out of view"};
    auto widget = throughWidgets ? nullptr : UITouches->At(pixel);
    return {pixel, widget ? "it is covered by " + widget->Path() : ""};
}

// Starts in the middle and goes outwards, because a player would tap any visible part.
static std::vector<Vec3> PointsWithin(const Bounds& extent) {
    // Three shares on three axes give 27 points. For a thing 10 wide, x is tried at the centre, 3
    // to one side and 3 to the other.
    constexpr float shares[] = {0, 0.3f, -0.3f};
    std::vector<Vec3> points;
    Vec3 size = extent.Size();
    for (float x : shares)
        for (float z : shares)
            for (float y : shares) points.push_back(extent.Center() + Vec3{x * size.x, y * size.y, z * size.z});
    return points;
}

static Spot::Aim AimAtThing(Ptr<SceneObject> thing, bool throughWidgets) {
    // The first point is the centre, so if every point fails, the reason reported is the one found
    // there; the list is never empty, which makes the final dereference valid.
    std::optional<Spot::Aim> atItsMiddle;
    for (Vec3 point : PointsWithin(ExtentOf(thing))) {
        auto aim = AimAtPoint(point, throughWidgets);
        if (aim.obstacle.empty()) {
            auto touched = ThingAt(aim.pixel);
            if (touched && touched == GOHelper::FindTouchableObject(thing)) return aim;
            aim.obstacle = touched ? "it is behind " + touched->name : "it takes no touches";
        }
        if (!atItsMiddle) atItsMiddle = aim;
    }
    return *atItsMiddle;
}

static Spot::Aim AimAtObject(Ptr<SceneObject> object, bool throughWidgets) {
    if (!object || !object->Active()) return {{}, "it isn't there"};
    return IsWidget(object) ? AimAtWidget(object) : AimAtThing(object, throughWidgets);
}

static Vec3 TopOfCell(GridPos cell, int layerMask) {
    float height = MathFunctions::GetRaycastHeightByGridPos(DataManager::Instance().IsOutdoor(), cell, layerMask);
    // If no valid height is found, the cell is taken to lie at height 0.
    return {float(cell.gridX), height == MathFunctions::InvalidHeight ? 0 : height, float(cell.gridY)};
}

std::optional<Vec3> Spot::PlaceInTown() const {
    if (cell) return TopOfCell(*cell, LayerDef::maskForGroundHeight);
    auto object = Object();
    if (!object || IsWidget(object)) return {};
    return ExtentOf(object).Center();
}

Spot::Aim Spot::AimToTouch() const {
    if (!cell) return AimAtObject(Object(), /*throughWidgets=*/false);
    // The dereference holds because a cell gives a place without any search.
    auto aim = AimAtPoint(*PlaceInTown(), /*throughWidgets=*/false);
    // Anything found under the finger would take the touch instead of the ground.
    if (auto thing = aim.obstacle.empty() ? ThingAt(aim.pixel) : nullptr) aim.obstacle = "it is behind " + thing->name;
    return aim;
}

Spot::Aim Spot::AimToDragOver() const {
    if (!cell) return AimAtObject(Object(), /*throughWidgets=*/true);
    return AimAtPoint(TopOfCell(*cell, LayerDef::maskForGround), /*throughWidgets=*/true); // not a thing held above it
}
