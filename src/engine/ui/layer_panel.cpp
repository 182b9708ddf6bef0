/*
 * Opens drawing layers for panels and moves panels smoothly. AddToWalk derives a panel's layer
 * from the one around it, and the widgets below the panel then go into the new layer. PanelSpring
 * moves the panel's object and shifts the clip region the opposite way, so that the content
 * scrolls behind a region that stands still.
 */
#include "engine/ui/layer_panel.h"
#include "engine/object/component_type.h"
#include <algorithm>
#include <cmath>

COMPONENT(LayerPanel, UIPart, (depth, alpha, size, center, clips, touchable, softness))
COMPONENT(PanelSpring, Component)

static float ShiftIntoRange(float min, float max, float low, float high, float rest) {
    // A box at 10..30 in a range of 0..100 is shifted by -10 if `rest` is 0, and by 70 if it is 1.
    if (max - min <= high - low) return std::lerp(low - min, high - max, rest);
    // A box larger than the range only has to leave no gap: 20..200 in 0..100 is shifted by -20,
    // -150..50 by 50, and -50..150 not at all.
    return min > low ? low - min : max < high ? high - max : 0;
}

gfx::Rect LayerPanel::Region() const {
    Vec3 at = center + clipShift_ - size * 0.5f;
    return {at.x, at.y, size.x, size.y};
}

void LayerPanel::SetClipShift(Vec3 shift) {
    if (shift == clipShift_) return;
    clipShift_ = shift;
    Call(onClipMove, Ptr(this));
}

Vec3 LayerPanel::GetShiftIntoView(Vec3 min, Vec3 max, Pivot rest) const {
    gfx::Rect r = Region();
    Vec3 side = PivotOffset(rest);
    return {
        ShiftIntoRange(min.x, max.x, r.x, r.x + r.w, side.x), ShiftIntoRange(min.y, max.y, r.y, r.y + r.h, side.y), 0};
}

void LayerPanel::AddToWalk(UIWalk& walk, UIWalk::Spot& spot) const {
    spot.hidden = !Enabled();
    spot.alpha *= alpha;
    auto& around = walk.layers[spot.layer];
    UIWalk::Layer layer{
        around.root, depth, around.pixelsPerUnit, around.touchable && touchable, around.options, {}, {}};
    if (clips) {
        // The intersection keeps a nested panel from showing anything outside the panels around
        // it.
        layer.options.clip = layer.options.clip.Intersection(spot.place.Box(Region()));
        float pixels = std::abs(spot.place.xx) + std::abs(spot.place.xy);
        layer.options.soft = {softness.x * pixels, softness.y * pixels};
    }
    // The index of the new layer, so it must be read before push_back. `around` must not be used
    // after that, as the vector may have moved its elements.
    spot.layer = walk.layers.size();
    walk.layers.push_back(std::move(layer));
}

Ptr<PanelSpring> PanelSpring::Begin(Ptr<SceneObject> panel, Vec3 target, float strength) {
    auto spring = panel->GetOrAdd<PanelSpring>();
    spring->target = target;
    spring->strength = strength;
    // Drops the handlers of an earlier movement, so callers must set their own after Begin.
    spring->onFinished = nullptr;
    spring->SetEnabled(true);
    return spring;
}

void PanelSpring::Stop(Ptr<SceneObject> panel) {
    if (auto spring = panel->Get<PanelSpring>()) spring->SetEnabled(false);
}

void PanelSpring::Update() {
    // Covers a fraction of the remaining way: with a strength of 10, a frame of 0.02 seconds
    // covers a fifth. The limit of 1 prevents overshooting in long frames.
    Vec3 old = object->position, now = old + (target - old) * std::min(1.f, Time::delta * strength);
    now.z = old.z;
    bool arrived = std::abs(now.x - target.x) + std::abs(now.y - target.y) < 0.5f;
    if (arrived) now = {target.x, target.y, old.z};
    object->position = now;
    if (auto panel = Get<LayerPanel>()) panel->SetClipShift(panel->ClipShift() - (now - old));
    if (!arrived) return;
    // Disabled before the handlers run, so that one of them can begin a new movement.
    SetEnabled(false);
    Call(onFinished);
}
