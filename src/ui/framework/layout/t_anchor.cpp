/*
 * Finds the container's box and the object whose local coordinates it uses, picks the point of the
 * box that belongs to `side`, adds the offsets and moves the object there in world space. Start
 * may replace the pixel offset, so it has to run before the first placing. An Update that can't
 * place the object leaves the component enabled, and the next one tries again.
 */
#include "ui/framework/layout/t_anchor.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_root.h"
#include "ui/framework/gui_util.h"
#include <cmath>

COMPONENT(TAnchor, Component, (container, side, runOnlyOnce, relativeOffset, pixelOffset, ignoreSafeArea))

namespace {
struct Area {
    Bounds box;
    Ptr<SceneObject> space; // `box` is in this object's local coordinates
};
}

static Area ScreenArea(const SceneObject& o) {
    auto root = o.GetInParents<UIRoot>();
    if (!root) return {};
    Vec3 half{float(root->WidthInUnits()) / 2, float(root->HeightInUnits()) / 2, 0};
    return {{-half, half}, root->object};
}

// An element counts first, then a panel, then the bounds of the widgets inside. The box of a
// clipping panel is in the panel's own coordinates, the other local boxes are in its parent's.
static Area AreaOf(Ptr<SceneObject> container) {
    auto space = container->Parent() ? container->Parent() : container;
    if (auto widget = container->Get<Element>()) {
        Bounds box;
        for (Vec3 corner : widget->WorldCorners()) box.Include(space->ToLocal(corner));
        return {box, space};
    }
    auto panel = container->Get<LayerPanel>();
    if (!panel) return {WidgetBounds(space, container), space};
    if (!panel->clips) return ScreenArea(*container);
    auto region = panel->Region();
    return {{{region.x, region.y, 0}, {region.x + region.w, region.y + region.h, 0}}, container};
}

void TAnchor::Start() {
    Component::Start();
    if (!ignoreSafeArea) pixelOffset = GUIUtil::GetPixelOffsetOfSafeArea(object, side);
}

void TAnchor::Update() {
    Component::Update();
    if (Place() && runOnlyOnce) SetEnabled(false);
}

// Moves the object to its place. Returns false if an animation is moving it or the container is empty.
bool TAnchor::Place() {
    // A `runOnlyOnce` anchor stays enabled here, so it waits for the animation to end.
    if (auto player = Get<ClipPlayer>(); player && player->On() && player->IsPlaying()) return false;
    auto [box, space] = container ? AreaOf(container) : ScreenArea(*object);
    if (!space || box.Empty()) return false;
    Vec3 size = box.Size(), at = box.min + Times(size, PivotOffset(side));
    // In a box 800 wide, a relative offset of 0.1 and a pixel offset of 5 add 85 to x.
    at.x = std::nearbyint(at.x + pixelOffset.x + relativeOffset.x * size.x);
    at.y = std::nearbyint(at.y + pixelOffset.y + relativeOffset.y * size.y);
    Vec3 world = space->ToWorld({at.x, at.y, 0});
    // The object keeps its own depth, whatever the depth of the container.
    world.z = object->WorldPosition().z;
    object->SetWorldPosition(world);
    return true;
}
